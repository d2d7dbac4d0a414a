/*
 * Agrees on an encryption key with the other end. The constructor draws a private key and computes
 * the public one, ExportKey copies that out to be sent, and DeriveEncryptor combines the private
 * key with the received public key, which gives both ends the same secret for their CryptoAES.
 */
using System.Security.Cryptography;

namespace Corvane.Netcode.Crypto;

/// <summary>A fresh X25519 key pair for one connection.</summary>
public sealed class CryptoECDH : ICryptoExchanger, IDisposable
{
    private readonly byte[] _privateKey = new byte[Curve25519.KeySize];
    private readonly byte[] _publicKey = new byte[Curve25519.KeySize];
    private bool _disposed;

    public CryptoECDH(ICryptoRandom random)
    {
        random.GetBytes(_privateKey, 0, _privateKey.Length);
        // Clamping changes the array in place and must precede the public key, so that both belong
        // together.
        Curve25519.ClampPrivateKeyInline(_privateKey);
        Curve25519.GetPublicKeyInline(_privateKey, _publicKey);
    }

    public int KeyLength => Curve25519.KeySize;

    public void Dispose()
    {
        _disposed = true;
        CryptographicOperations.ZeroMemory(_privateKey);
    }

    public void ExportKey(ArraySegment<byte> output)
    {
        if (output.Count != KeyLength)
            throw new ArgumentOutOfRangeException(nameof(output), $"Key count {output.Count} is not {KeyLength}");

        _publicKey.CopyTo(output.AsSpan());
    }

    public ICryptoEncryptor DeriveEncryptor(ArraySegment<byte> remoteKey)
    {
        // Dispose has overwritten the private key with zeros, so no secret may be derived after
        // it.
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (remoteKey.Count != KeyLength)
            throw new ArgumentOutOfRangeException(nameof(remoteKey), $"Remote exchange key count {remoteKey.Count} is not {KeyLength}");

        return new CryptoAES(Curve25519.GetSharedSecret(_privateKey, [.. remoteKey]));
    }
}
