using System.Runtime.InteropServices;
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
    private readonly byte[] _lastEncrypted = new byte[Block];
    private readonly byte[] _lastDecrypted = new byte[Block];

    // Each vector is the cipher of a count and of this mark, which nobody else knows: random to everybody, but never used twice, and we
    // know our own when they come back.
    private readonly ulong _mark = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(sizeof(ulong)));
    private ulong _count;

    private byte[] _plain = [];   // made for the first packet, which a bare request never brings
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

    /// <summary>
    /// Whether packets that this object encrypted are errors for it. Both directions of a connection share one key, so whatever is sent
    /// back to its sender would else pass for an answer.
    /// </summary>
    public bool RefusesOwn { get; set; }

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

            // What comes out of the cipher for the first block is the vector of what follows.
            if (_plain.Length < length) _plain = new byte[Math.Max(length, 2048)];
            Halves(_plain)[0] = Halves(_lastEncrypted)[0] ^ _count++;
            Halves(_plain)[1] = Halves(_lastEncrypted)[1] ^ _mark;
            input.AsSpan().CopyTo(_plain.AsSpan(Block));
            var padding = length - Block - input.Count;
            _plain.AsSpan(length - padding, padding).Fill((byte)padding);
            _encrypt.TransformBlock(_plain, 0, length, output, offset);
            output.AsSpan(offset + length - Block, Block).CopyTo(_lastEncrypted);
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
            var isOwn = (Halves(_scratch)[1] ^ Halves(_lastDecrypted)[1]) == _mark;
            input[^Block..].CopyTo(_lastDecrypted);
            _decrypt.TransformBlock(input.Array!, input.Offset + Block, length, output, offset);
            if (isOwn && RefusesOwn) throw new CryptographicException("The packet came back to its sender.");
        }

        return length - PaddingOf(output.AsSpan(offset, length));
    }

    private static Span<ulong> Halves(byte[] block) => MemoryMarshal.Cast<byte, ulong>(block.AsSpan(0, Block));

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
}
