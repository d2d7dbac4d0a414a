/*
 * Shortens byte sequences by replacing bytes seen before with a length and a distance, and expands
 * them again. Compress borrows a hash table from the allocator for Pack, which looks for repeats
 * and has PutLiterals and PutRepeat write the chunks into space that Room has checked. Decompress
 * walks the control bytes and hands source, output and write position by reference to CopyLiteral
 * and Repeat, which move them on. After Dispose both directions throw.
 */
using System.Buffers.Binary;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Compress;

/// <summary>
/// The LZF format: simpler than Deflate, and longer. A control byte below 32 announces one more literal bytes than
/// it says; above, its high 3 bits hold the length of a repeat less 2 and its low 5 bits start its distance less 1.
/// With all 3 bits set, a further byte adds to the length.
/// </summary>
public sealed class CompressorLZF : ICompressor, IDisposable
{
    private const int HashBits = 14;
    private const int LongestLiteral = 32;
    /// <summary>
    /// The distance less 1 gets 13 bits, 5 in the control byte and 8 in a byte of its own, so it
    /// ends at 8191.
    /// </summary>
    private const int FarthestRepeat = 8192;
    private const int ShortestRepeat = 3;
    /// <summary>
    /// 2 + 7 + 255: the implied 2, the long form's marker and a full extra byte.
    /// </summary>
    private const int LongestRepeat = 264;
    private const int LongForm = 7;

    private readonly Allocator _allocator;
    private bool _disposed;

    public CompressorLZF(Allocator allocator) =>
        _allocator = allocator ?? throw new ArgumentNullException(nameof(allocator), "No allocator");

    public void Dispose() => _disposed = true;

    /// <summary>
    /// Literals alone are the worst case, at one control byte for 32: 33 bytes become 35, and 33 *
    /// 33 / 32 + 1 is 35 too. The long keeps the product from overflowing.
    /// </summary>
    public int MaxCompressedLength(int inputLength) => (int)(33L * inputLength / 32) + 1;

    public int Compress(ArraySegment<byte> input, byte[] output, int offset)
    {
        CheckOutput(output, offset);
        var seen = _allocator.HashTableCreate(1 << HashBits);
        try
        {
            // Pack takes 0 for an empty slot; entries left from another input would point to
            // unrelated positions.
            Array.Clear(seen);
            return Pack(input, output, offset, seen);
        }
        finally
        {
            _allocator.HashTableReturn(seen);
        }
    }

    public int Decompress(ArraySegment<byte> input, ref byte[] output, int offset)
    {
        CheckOutput(output, offset);
        ReadOnlySpan<byte> source = input;
        var position = offset;
        while (!source.IsEmpty)
        {
            var control = source[0];
            source = source[1..];
            if (control < LongestLiteral) CopyLiteral(control + 1, ref source, ref output, ref position);
            else Repeat(control, ref source, ref output, ref position, offset);
        }

        return position - offset;
    }

    private static int Pack(ReadOnlySpan<byte> input, byte[] output, int offset, long[] seen)
    {
        var written = 0;
        var literal = 0;
        var i = 0;
        // The hash reads four bytes at once, so no repeat starts in the last three; what no
        // earlier repeat covers there leaves as literals.
        while (i + ShortestRepeat < input.Length)
        {
            // The shift drops the fourth byte, so equal triples meet in one slot whatever follows
            // them.
            var next = BinaryPrimitives.ReadUInt32LittleEndian(input[i..]) << 8;
            ref var place = ref seen[next * 2654435761u >> (32 - HashBits)];
            // Slots hold the position plus 1, so an empty one gives -1.
            var before = (int)place - 1;
            place = i + 1;

            // Different triples can share a slot, so the bytes themselves decide.
            var length = before >= 0 && i - before <= FarthestRepeat ? input[i..].CommonPrefixLength(input[before..]) : 0;
            if (length < ShortestRepeat)
            {
                i++;
                continue;
            }

            length = Math.Min(length, LongestRepeat);
            written = PutLiterals(input[literal..i], output, offset, written);
            written += PutRepeat(length, i - before - 1, Room(output, offset, written, length - 2 >= LongForm ? 3 : 2));
            i += length;
            literal = i;
        }

        return PutLiterals(input[literal..], output, offset, written);
    }

    /// <summary>
    /// 70 bytes leave as runs of 32, 32 and 6 behind the control bytes 31, 31 and 5. Nothing is
    /// written for an empty span, as between two adjoining repeats.
    /// </summary>
    private static int PutLiterals(ReadOnlySpan<byte> bytes, byte[] output, int offset, int written)
    {
        while (!bytes.IsEmpty)
        {
            var run = bytes[..Math.Min(bytes.Length, LongestLiteral)];
            var chunk = Room(output, offset, written, 1 + run.Length);
            chunk[0] = (byte)(run.Length - 1);
            run.CopyTo(chunk[1..]);
            written += 1 + run.Length;
            bytes = bytes[run.Length..];
        }

        return written;
    }

    /// <summary>
    /// The distance comes in already less 1. Length 10 and distance 300 give 7 &lt;&lt; 5 | 1 =
    /// 225, then 10 - 2 - 7 = 1, then the low byte 44.
    /// </summary>
    private static int PutRepeat(int length, int distance, Span<byte> output)
    {
        var isLong = length - 2 >= LongForm;
        output[0] = (byte)((isLong ? LongForm : length - 2) << 5 | distance >> 8);
        if (isLong) output[1] = (byte)(length - 2 - LongForm);
        output[isLong ? 2 : 1] = (byte)distance;
        return isLong ? 3 : 2;
    }

    private static Span<byte> Room(byte[] output, int offset, int written, int length) => written + length <= output.Length - offset
        ? output.AsSpan(offset + written, length)
        : throw new InvalidOperationException(
            $"Compressed chunk {written + length} extends beyond output length {output.Length} at offset {offset}");

    private void CopyLiteral(int length, ref ReadOnlySpan<byte> source, ref byte[] output, ref int position)
    {
        if (length > source.Length) throw TooShort();

        // The allocator may return another array, so this must come before the write, and the
        // caller gets the new one through the ref.
        output = _allocator.ExpandMessage(output, position, length);
        source[..length].CopyTo(output.AsSpan(position));
        source = source[length..];
        position += length;
    }

    private void Repeat(byte control, ref ReadOnlySpan<byte> source, ref byte[] output, ref int position, int start)
    {
        var length = control >> 5;
        var fields = length == LongForm ? 2 : 1;
        if (source.Length < fields) throw TooShort();

        if (length == LongForm) length += source[0];
        length += 2;
        // The distance byte is the last field. 225, 1, 44 means 7 + 1 + 2 = 10 bytes from 301
        // back.
        var from = position - 1 - ((control & 31) << 8 | source[fields - 1]);
        source = source[fields..];
        // What lies before start is not part of this message, so a repeat must not reach it.
        if (from < start) throw new InvalidOperationException("Bad compressed data");

        // A repeat may reach into what it writes itself, so it goes byte by byte.
        output = _allocator.ExpandMessage(output, position, length);
        for (var i = 0; i < length; i++) output[position++] = output[from + i];
    }

    private static InvalidDataException TooShort() => new("Compressed data ends too early");

    private void CheckOutput(byte[] output, int offset)
    {
        ObjectDisposedException.ThrowIf(_disposed, this);
        ArrayChecks.CheckOutput(output, offset);
    }
}
