/*
 * Decodes Deflate blocks into a buffer that can be exchanged for a longer one on the way. Inflate
 * calls ReadBlock until the last block; that copies stored bytes, or has Expand decode letters and
 * repeats with the fixed codes or those that ReadCodes has just built. Input passes through a bit
 * buffer: Fill loads it, Take and Next check that enough bits are there, and Drop removes them.
 * Damaged or short input ends in an InvalidDataException.
 */
using System.Runtime.InteropServices;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Compress;

/// <summary>Expands raw Deflate data (RFC 1951) without making garbage.</summary>
internal ref struct Inflater
{
    /// <summary>
    /// Threads share the fixed codes, which works because Find does not change them.
    /// </summary>
    private static readonly HuffmanCode s_fixedSymbols = new(DeflateCodes.FixedLengths());
    private static readonly HuffmanCode s_fixedDistances = new(Enumerable.Repeat((byte)5, 30).ToArray());

    /// <summary>
    /// One pair for each thread, rebuilt for each block with its own codes. They start as null on a
    /// new thread, so ReadCodes creates them there.
    /// </summary>
    [ThreadStatic] private static HuffmanCode? s_symbols;
    [ThreadStatic] private static HuffmanCode? s_distances;

    private readonly Allocator _allocator;
    private readonly int _start;
    private ReadOnlySpan<byte> _input;
    private byte[] _output;
    private int _position;
    private ulong _bits;
    private int _bitCount;

    private Inflater(Allocator allocator, ReadOnlySpan<byte> input, byte[] output, int offset)
    {
        _allocator = allocator;
        _input = input;
        _output = output;
        _start = offset;
        _position = offset;
    }

    /// <inheritdoc cref="ICompressor.Decompress"/>
    public static int Inflate(Allocator allocator, ReadOnlySpan<byte> input, ref byte[] output, int offset)
    {
        var inflater = new Inflater(allocator, input, output, offset);
        try
        {
            while (inflater.ReadBlock()) { }
            return inflater._position - offset;
        }
        finally
        {
            // Also on failure, since the allocator may have replaced the caller's array by then.
            output = inflater._output;
        }
    }

    /// <summary>False after the last block.</summary>
    private bool ReadBlock()
    {
        var isLast = Take(1) == 1;
        switch (Take(2))
        {
            case 0: CopyStored(); break;
            case 1: Expand(s_fixedSymbols, s_fixedDistances); break;
            case 2: ReadCodes(); Expand(s_symbols!, s_distances!); break;
            default: throw new InvalidDataException("Compressed data has an unknown kind of block");
        }

        return !isLast;
    }

    private void CopyStored()
    {
        // Stored data starts at a byte boundary. Fill adds whole bytes, so the count modulo 8 is
        // what remains of the current one.
        Drop(_bitCount & 7);
        var length = Take(16);
        // The length comes a second time with its bits inverted: 5 is followed by 65530.
        if (Take(16) != (~length & 0xFFFF)) throw new InvalidDataException("Compressed data has a damaged length");

        MakeRoom(length);
        // Bytes in the bit buffer precede those in _input, so they must be written first.
        for (; length > 0 && _bitCount > 0; length--) _output[_position++] = (byte)Take(8);
        if (length > _input.Length) throw TooShort();

        _input[..length].CopyTo(_output.AsSpan(_position));
        _input = _input[length..];
        _position += length;
    }

    private void Expand(HuffmanCode symbols, HuffmanCode distances)
    {
        while (true)
        {
            var symbol = Next(symbols);
            if (symbol == DeflateCodes.EndOfBlock) return;

            if (symbol < DeflateCodes.EndOfBlock)
            {
                if (_position == _output.Length) MakeRoom(1);
                _output[_position++] = (byte)symbol;
            }
            else
            {
                Repeat(symbol - DeflateCodes.FirstLength, distances);
            }
        }
    }

    private void Repeat(int lengthCode, HuffmanCode distances)
    {
        // The fixed code also has the symbols 286 and 287, which lead to 29 and 30 here, past the
        // end of the table.
        if (lengthCode >= DeflateCodes.LengthBase.Length) throw new InvalidDataException("Compressed data has an unknown length");
        var length = DeflateCodes.LengthBase[lengthCode] + Take(DeflateCodes.LengthExtraBits[lengthCode]);

        var distanceCode = Next(distances);
        if (distanceCode >= DeflateCodes.DistanceBase.Length) throw new InvalidDataException("Compressed data has an unknown distance");
        var distance = DeflateCodes.DistanceBase[distanceCode] + Take(DeflateCodes.DistanceExtraBits[distanceCode]);
        // Measured from _start, not from the array's beginning, so a repeat cannot pick up what
        // precedes the output.
        if (distance > _position - _start) throw new InvalidDataException("Compressed data points before its start");

        MakeRoom(length);
        // Must follow MakeRoom, which may replace _output. from[distance] is the write position.
        var from = _output.AsSpan(_position - distance);
        // A repeat longer than its distance reads what it has just written: distance 1 and length
        // 5 set the last byte five times more. A block copy would not repeat it.
        if (distance >= length) from[..length].CopyTo(from[distance..]);
        else for (var i = 0; i < length; i++) from[distance + i] = from[i];
        _position += length;
    }

    /// <summary>Reads the codes of a block that brings its own; their lengths are coded themselves.</summary>
    private void ReadCodes()
    {
        var symbolCount = Take(5) + 257;
        var distanceCount = Take(5) + 1;
        var lengthCount = Take(4) + 4;
        ReadOnlySpan<byte> order = [16, 17, 18, 0, 8, 7, 9, 6, 10, 5, 11, 4, 12, 3, 13, 2, 14, 1, 15];
        Span<byte> lengths = stackalloc byte[288 + 32];
        lengths.Clear();
        // The lengths come in this fixed order and may stop early; those not sent stay 0.
        for (var i = 0; i < lengthCount; i++) lengths[order[i]] = (byte)Take(3);

        s_symbols ??= new HuffmanCode();
        s_distances ??= new HuffmanCode();
        // s_symbols first serves as the code for the lengths. Build keeps no reference to the
        // span, so ReadLengths can overwrite it, and at least 258 lengths replace these 19.
        s_symbols.Build(lengths[..order.Length]);
        // Symbols and distances form one list, because a repeated length may run across the
        // border.
        ReadLengths(s_symbols, lengths[..(symbolCount + distanceCount)]);
        s_symbols.Build(lengths[..Math.Min(symbolCount, 288)]);
        s_distances.Build(lengths.Slice(symbolCount, distanceCount));
    }

    private void ReadLengths(HuffmanCode code, scoped Span<byte> lengths)
    {
        for (var i = 0; i < lengths.Length;)
        {
            var symbol = Next(code);
            if (symbol < 16)
            {
                lengths[i++] = (byte)symbol;
                continue;
            }

            if (symbol == 16 && i == 0) throw new InvalidDataException("Compressed data repeats a length before the first");
            var length = symbol == 16 ? lengths[i - 1] : (byte)0;
            // 16 repeats the last length 3 to 6 times, 17 writes 3 to 10 zeros, 18 writes 11 to
            // 138.
            var count = symbol switch { 16 => 3 + Take(2), 17 => 3 + Take(3), _ => 11 + Take(7) };
            if (count > lengths.Length - i) throw new InvalidDataException("Compressed data has too many lengths");
            lengths.Slice(i, count).Fill(length);
            i += count;
        }
    }

    private int Next(HuffmanCode code)
    {
        Fill();
        var (symbol, length) = code.Find((uint)_bits);
        // Past the end of the input the missing bits read as 0 and could complete a code, so its
        // length is checked against what is there.
        if (length > _bitCount) throw TooShort();

        Drop(length);
        return symbol;
    }

    private int Take(int count)
    {
        Fill();
        if (count > _bitCount) throw TooShort();

        // A count of 0 gives an empty mask and thus 0, which serves the codes without extra bits.
        var value = (int)(_bits & ((1UL << count) - 1));
        Drop(count);
        return value;
    }

    private void Drop(int count)
    {
        _bits >>= count;
        _bitCount -= count;
    }

    private void Fill()
    {
        // 32 bits cover the longest code of 15 and the largest Take of 16. Loading below that
        // leaves at most 31 + 32 = 63 bits.
        if (_bitCount >= 32) return;

        if (_input.Length >= sizeof(uint))
        {
            _bits |= (ulong)MemoryMarshal.Read<uint>(_input) << _bitCount;
            _bitCount += 32;
            _input = _input[sizeof(uint)..];
            return;
        }

        // The last one to three bytes; with none left the count stays low, and Take and Next
        // throw.
        for (; _input.Length > 0 && _bitCount < 32; _bitCount += 8)
        {
            _bits |= (ulong)_input[0] << _bitCount;
            _input = _input[1..];
        }
    }

    private void MakeRoom(int length) => _output = _allocator.ExpandMessage(_output, _position, length);

    private static InvalidDataException TooShort() => new("Compressed data ends too early");
}
