/*
 * Packs byte segments as raw Deflate and unpacks them again. Compress first tries real packing,
 * with the size of plain stored blocks as its limit, and falls back to Store when that fails.
 * Input above Deflater.LongestInput takes the route through DeflateStream, other input goes to
 * Deflater. Both public operations check the output and the disposed flag before they touch any
 * data.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Compress;

/// <summary>Raw Deflate (RFC 1951), made for speed.</summary>
public sealed class CompressorDeflate : ICompressor, IDisposable
{
    /// <summary>
    /// One byte of flags, then the length and its complement with two bytes each.
    /// </summary>
    private const int StoredHeader = 5;
    private const int LongestStored = ushort.MaxValue;

    private readonly Allocator _allocator;
    private bool _disposed;

    public CompressorDeflate(Allocator allocator) =>
        _allocator = allocator ?? throw new ArgumentNullException(nameof(allocator), "No allocator");

    /// <summary>
    /// Only makes later calls of Compress and Decompress throw; the allocator stays with whoever
    /// passed it in.
    /// </summary>
    public void Dispose() => _disposed = true;

    /// <summary>
    /// Never below StoredLength, so the fallback fits too: 100000 bytes give 100035 here and 100010
    /// when stored.
    /// </summary>
    public int MaxCompressedLength(int inputLength) => inputLength + 5 * (inputLength / 16383) + 5;

    public int Compress(ArraySegment<byte> input, byte[] output, int offset)
    {
        CheckOutput(output, offset);

        // Bytes without any pattern grow when they are packed. Storing them as they are always fits.
        var room = output.AsSpan(offset);
        var stored = StoredLength(input.Count);
        if (input.Count > Deflater.LongestInput)
            return TryPackLong(input, output, offset, stored, out var longer) ? longer : Store(input, room);
        return Deflater.TryDeflate(input, room, stored, out var length) ? length : Store(input, room);
    }

    public int Decompress(ArraySegment<byte> input, ref byte[] output, int offset)
    {
        CheckOutput(output, offset);
        // The output goes on by reference, so callers must read the array their variable holds
        // afterwards.
        return Inflater.Inflate(_allocator, input, ref output, offset);
    }

    private static bool TryPackLong(ArraySegment<byte> input, byte[] output, int offset, int limit, out int length)
    {
        // A stream over a given array cannot grow, so writing past the limit throws
        // NotSupportedException, which here means that packing does not pay.
        using var packed = new MemoryStream(output, offset, Math.Min(limit, output.Length - offset));
        length = 0;
        try
        {
            // The inner using must end before Position is read, because disposing writes the last
            // bytes; leaveOpen keeps the memory stream usable for that.
            using (var deflate = new DeflateStream(packed, CompressionLevel.Fastest, leaveOpen: true)) deflate.Write(input);
            length = (int)packed.Position;
            return true;
        }
        catch (NotSupportedException)
        {
            return false;   // the stream is full
        }
    }

    /// <summary>
    /// Rounds the number of blocks up, with at least one for empty input: 0 bytes take 5, and 70000
    /// take two blocks and 70010.
    /// </summary>
    private static int StoredLength(int count) => count + StoredHeader * Math.Max(1, (count + LongestStored - 1) / LongestStored);

    private static int Store(ReadOnlySpan<byte> input, Span<byte> output)
    {
        var total = StoredLength(input.Length);
        // Runs once even for empty input, since a Deflate stream needs a final block.
        do
        {
            var block = input[..Math.Min(input.Length, LongestStored)];
            input = input[block.Length..];
            // The input has already moved past this block, so being empty marks the last one.
            output[0] = input.IsEmpty ? (byte)1 : (byte)0;
            BinaryPrimitives.WriteUInt16LittleEndian(output[1..], (ushort)block.Length);
            BinaryPrimitives.WriteUInt16LittleEndian(output[3..], (ushort)~block.Length);
            block.CopyTo(output[StoredHeader..]);
            output = output[(StoredHeader + block.Length)..];
        }
        while (!input.IsEmpty);

        return total;
    }

    private void CheckOutput(byte[] output, int offset)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        ArrayChecks.CheckOutput(output, offset);
    }
}
