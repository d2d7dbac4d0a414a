/*
 * Fills a slice of the caller's buffer from the system's generator; disposing sets a flag, after
 * which GetBytes throws.
 */
using System.Security.Cryptography;

namespace Corvane.Netcode.Crypto;

/// <summary>Random bytes from the system's secure generator.</summary>
public class CryptoRandom : ICryptoRandom, IDisposable
{
    private bool _disposed;

    public virtual void Dispose()
    {
        _disposed = true;
        GC.SuppressFinalize(this);
    }

    public virtual void GetBytes(byte[] output, int offset, int count)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        if (output == null) throw new ArgumentNullException(nameof(output), "Output buffer is null");
        if (offset < 0) throw new ArgumentOutOfRangeException(nameof(offset), $"Offset {offset} is negative");
        // Subtracting avoids the overflow that offset + count could bring. With length 10 and
        // offset 8, a count of 3 exceeds 2 and throws; a negative count gets past here, but AsSpan
        // refuses it.
        if (count > output.Length - offset)
            throw new ArgumentOutOfRangeException(
                nameof(count), $"Count {count} from {offset} extends beyond output length {output.Length}");

        RandomNumberGenerator.Fill(output.AsSpan(offset, count));
    }
}
