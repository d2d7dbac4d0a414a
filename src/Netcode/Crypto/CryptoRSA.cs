using System.Security.Cryptography;

namespace Corvane.Netcode.Crypto;

/// <summary>
/// Signatures with a 2048-bit RSA key (PKCS #1 v1.5, SHA-256). Without an imported key it makes one of its own:
/// <c>ExportPrivateKey</c> goes into the server's settings, <c>ExportPublicKey</c> to the clients.
/// </summary>
public sealed class CryptoRSA : ICryptoAuthenticator, IDisposable
{
    private const int Length = 256;
    private const int Half = Length / 2;
    private const int PrivateKeyLength = 2 * Length + 5 * Half;

    private static readonly byte[] s_exponent = [1, 0, 1];

    private readonly Lazy<RSA> _rsa = new(CreateRSA);
    private bool _disposed;

    public int SignatureLength => Length;

    /// <summary>Its random key pair is made when it is first needed.</summary>
    public static RSA CreateRSA() => RSA.Create(8 * Length);

    public void Dispose()
    {
        _disposed = true;
        if (_rsa.IsValueCreated) _rsa.Value.Dispose();
    }

    /// <summary>The modulus as Base64 text.</summary>
    public string ExportPublicKey()
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        return Convert.ToBase64String(_rsa.Value.ExportParameters(false).Modulus!);
    }

    /// <summary>D, DP, DQ, InverseQ, modulus, P and Q behind each other as Base64 text.</summary>
    public string ExportPrivateKey()
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        var key = _rsa.Value.ExportParameters(true);
        return Convert.ToBase64String([.. key.D!, .. key.DP!, .. key.DQ!, .. key.InverseQ!, .. key.Modulus!, .. key.P!, .. key.Q!]);
    }

    public void ImportPrivateKey(string privateKey)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (privateKey == null) throw new ArgumentNullException(nameof(privateKey), "Private key is null");

        var bytes = Convert.FromBase64String(privateKey);
        if (bytes.Length != PrivateKeyLength)
            throw new ArgumentOutOfRangeException(nameof(privateKey), $"Private key length {bytes.Length} is not {PrivateKeyLength}");

        var used = 0;
        byte[] Next(int length) => bytes[used..(used += length)];
        _rsa.Value.ImportParameters(new RSAParameters
        {
            Exponent = s_exponent,
            D = Next(Length),
            DP = Next(Half),
            DQ = Next(Half),
            InverseQ = Next(Half),
            Modulus = Next(Length),
            P = Next(Half),
            Q = Next(Half),
        });
    }

    public void Sign(ArraySegment<byte> data, ArraySegment<byte> output)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (output.Count != Length)
            throw new ArgumentOutOfRangeException(nameof(output), $"Output signature count {output.Count} is not {Length}");

        // The system's key object does not say that two may sign with it at once.
        lock (_rsa) _rsa.Value.SignData(data, output, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
    }

    public bool Verify(ArraySegment<byte> data, ArraySegment<byte> signature, string remotePublicKey)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (remotePublicKey == null) throw new ArgumentNullException(nameof(remotePublicKey), "Remote public key is null");
        if (signature.Count != Length)
            throw new ArgumentOutOfRangeException(nameof(signature), $"Signature count {signature.Count} is not {Length}");

        var modulus = Convert.FromBase64String(remotePublicKey);
        if (modulus.Length != Length)
            throw new ArgumentOutOfRangeException(nameof(remotePublicKey), $"Remote public key length {modulus.Length} is not {Length}");

        using var remote = RSA.Create(new RSAParameters { Modulus = modulus, Exponent = s_exponent });
        return remote.VerifyData(data, signature, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
    }
}
