using System.Security.Cryptography;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Crypto;

/// <summary>AES-256-CBC with PKCS #7 padding. Every packet starts with an initialisation vector of its own.</summary>
public sealed class CryptoAES : ICryptoEncryptor, IDisposable
{
    private const int Block = 16;

    // Both transforms run on from packet to packet, which spares setting up the key each time. In this mode a
    // block depends only on the one before it, so the vector at the head of a packet cuts it off from the last.
    private readonly ICryptoTransform _encrypt;
    private readonly ICryptoTransform _decrypt;
    private readonly byte[] _scratch = new byte[Block];

    // Both are made for the first packet, which a bare request never brings.
    private byte[] _random = [];
    private byte[] _plain = [];
    private int _randomUsed;
    private bool _disposed;

    /// <param name="key">32 bytes. The encryptor keeps no reference to them.</param>
    public CryptoAES(byte[] key)
    {
        if (key == null) throw new ArgumentNullException(nameof(key), "Key is null");
        if (key.Length != 32) throw new ArgumentOutOfRangeException(nameof(key), $"Key length {key.Length} is not 32");

        using var aes = Aes.Create();
        aes.Mode = CipherMode.CBC;
        aes.Padding = PaddingMode.None;
        _encrypt = aes.CreateEncryptor(key, new byte[Block]);
        _decrypt = aes.CreateDecryptor(key, new byte[Block]);
    }

    public void Dispose()
    {
        lock (_encrypt)
            lock (_decrypt)
            {
                _disposed = true;
                _encrypt.Dispose();
                _decrypt.Dispose();
            }
    }

    public int MaxEncryptedLength(int inputLength)
    {
        if (inputLength < 0)
            throw new ArgumentOutOfRangeException(nameof(inputLength), $"Input unencrypted length {inputLength} is negative");

        return (inputLength + 2 * Block) & ~(Block - 1);
    }

    public int MaxDecryptedLength(int inputLength)
    {
        if (inputLength <= Block)
            throw new ArgumentOutOfRangeException(nameof(inputLength), $"Input encrypted length {inputLength} must be over {Block}");

        return inputLength - Block;
    }

    public int Encrypt(ArraySegment<byte> input, byte[] output, int offset)
    {
        var length = MaxEncryptedLength(input.Count);
        CheckOutput(output, offset, length, "encrypt");

        lock (_encrypt)
        {
            ObjectDisposedException.ThrowIf(_disposed, this);

            // A random block comes out of the cipher as a random block: it is the vector of what follows.
            if (_plain.Length < length) _plain = new byte[Math.Max(length, 2048)];
            NextRandom().CopyTo(_plain);
            input.AsSpan().CopyTo(_plain.AsSpan(Block));
            var padding = length - Block - input.Count;
            _plain.AsSpan(length - padding, padding).Fill((byte)padding);
            _encrypt.TransformBlock(_plain, 0, length, output, offset);
            return length;
        }
    }

    public int Decrypt(ArraySegment<byte> input, byte[] output, int offset)
    {
        var length = MaxDecryptedLength(input.Count);
        CheckOutput(output, offset, length, "decrypt");
        if (length % Block != 0) throw new CryptographicException($"Encrypted length {input.Count} is not a multiple of {Block}");

        lock (_decrypt)
        {
            ObjectDisposedException.ThrowIf(_disposed, this);
            _decrypt.TransformBlock(input.Array!, input.Offset, Block, _scratch, 0);
            _decrypt.TransformBlock(input.Array!, input.Offset + Block, length, output, offset);
        }

        return length - PaddingOf(output.AsSpan(offset, length));
    }

    private static int PaddingOf(ReadOnlySpan<byte> plain)
    {
        int padding = plain[^1];
        if (padding is 0 or > Block || plain[^padding..].ContainsAnyExcept((byte)padding))
            throw new CryptographicException("Padding is invalid and cannot be removed.");

        return padding;
    }

    private void CheckOutput(byte[] output, int offset, int length, string action)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        ArrayChecks.CheckOutput(output, offset);
        if (output.Length - offset < length)
            throw new ArgumentOutOfRangeException(
                nameof(output), $"Output {action} length {output.Length} from {offset} is less than {length}");
    }

    /// <summary>A random block that was never used.</summary>
    private ReadOnlySpan<byte> NextRandom()
    {
        if (_randomUsed == _random.Length)
        {
            if (_random.Length == 0) _random = new byte[64 * Block];
            RandomNumberGenerator.Fill(_random);
            _randomUsed = 0;
        }

        _randomUsed += Block;
        return _random.AsSpan(_randomUsed - Block, Block);
    }
}
