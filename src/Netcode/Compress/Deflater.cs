/*
 * Writes a short input as a single Deflate block. TryPack finds repeats of four bytes or more
 * through a hash table on the stack, and sends either a letter or a length with its distance to
 * Put, then the end symbol. Put collects bits in _bits and moves them to _output four bytes at a
 * time, so _position lags behind until the last flush. The static tables hold codes ready to
 * write, so packing needs just lookups for them.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvane.Netcode.Compress;

/// <summary>Packs one datagram's worth of bytes as raw Deflate data (RFC 1951) with the fixed codes, fast and without garbage.</summary>
internal ref struct Deflater
{
    /// <summary>Above this, codes made for the data save more than they cost.</summary>
    public const int LongestInput = 4096;

    private const int HashBits = 11;

    // What to write for each letter, match length and distance code: the bits above, their number in the low 5.
    private static readonly uint[] s_symbols = MakeSymbols();
    /// <summary>
    /// Built from s_symbols, so it must stay below it: static fields are initialised in textual
    /// order.
    /// </summary>
    private static readonly uint[] s_lengths = MakeLengths();
    /// <summary>
    /// Indexed by distance up to LongestInput, so the input must not be longer than that.
    /// </summary>
    private static readonly byte[] s_distanceCodes = MakeDistanceCodes();

    // Each step writes less than this.
    private const int Spare = 16;

    private readonly Span<byte> _output;
    private int _position;
    private ulong _bits;
    private int _bitCount;

    private Deflater(Span<byte> output) => _output = output;

    /// <summary>False when the result is longer than the limit or runs out of room; the output holds rubbish then.</summary>
    public static bool TryDeflate(ReadOnlySpan<byte> input, Span<byte> output, int limit, out int length)
    {
        var deflater = new Deflater(output);
        var fits = deflater.TryPack(input, limit);
        length = deflater._position;
        return fits && length <= limit;
    }

    [SkipLocalsInit]   // or the table would be cleared twice
    private bool TryPack(ReadOnlySpan<byte> input, int limit)
    {
        // Holds positions plus 1, with 0 for an empty slot; LongestInput keeps them well within a
        // ushort.
        Span<ushort> seen = stackalloc ushort[1 << HashBits];
        seen.Clear();

        // Lowest bit first: 1 marks the last block, then 01 chooses the fixed codes.
        Put(0b011, 3);
        var i = 0;
        while (i + sizeof(uint) <= input.Length)
        {
            // Gives up as soon as the result is too long, and guarantees room for the step below,
            // as Put does not check it.
            if (_position > limit || _output.Length - _position < Spare) return false;

            var next = MemoryMarshal.Read<uint>(input[i..]);
            ref var place = ref seen[(int)(next * 2654435761u >> (32 - HashBits))];
            var before = place - 1;
            place = (ushort)(i + 1);

            // Slots are shared by different values, so the four bytes are compared; a match is
            // thus at least 4 long.
            if (before >= 0 && MemoryMarshal.Read<uint>(input[before..]) == next)
            {
                var length = MatchLength(input, before, i);
                Put(s_lengths[length]);
                PutDistance(i - before);
                i += length;
            }
            else
            {
                Put(s_symbols[input[i++]]);
            }
        }

        // At most 31 waiting bits, three letters of 9 and the end symbol of 7 remain: 65 bits, or
        // 9 bytes.
        if (_output.Length - _position < Spare) return false;
        while (i < input.Length) Put(s_symbols[input[i++]]);
        Put(s_symbols[DeflateCodes.EndOfBlock]);
        // The last byte is filled up with zero bits.
        for (; _bitCount > 0; _bitCount -= 8, _bits >>= 8) _output[_position++] = (byte)_bits;
        return true;
    }

    private static int MatchLength(ReadOnlySpan<byte> input, int before, int now)
    {
        // The match may run on into the bytes it describes: in a run of one letter, before is now
        // - 1 and the whole rest matches, up to 258.
        var ahead = input[now..];
        if (ahead.Length > DeflateCodes.LongestMatch) ahead = ahead[..DeflateCodes.LongestMatch];
        return ahead.CommonPrefixLength(input[before..]);
    }

    private void PutDistance(int distance)
    {
        // Distance 100 has code 13, which starts at 97 and has 5 extra bits, so 3 goes into those.
        // The code is reversed, the extra bits are not.
        var code = s_distanceCodes[distance];
        Put((uint)DeflateCodes.Reverse(code, 5), 5);
        Put((uint)(distance - DeflateCodes.DistanceBase[code]), DeflateCodes.DistanceExtraBits[code]);
    }

    private void Put(uint entry) => Put(entry >> 5, (int)(entry & 31));

    private void Put(uint bits, int count)
    {
        // Fewer than 32 bits wait between calls, so the new ones fit into the 64.
        _bits |= (ulong)bits << _bitCount;
        _bitCount += count;
        if (_bitCount < 32) return;

        BinaryPrimitives.WriteUInt32LittleEndian(_output[_position..], (uint)_bits);
        _position += sizeof(uint);
        _bits >>= 32;
        _bitCount -= 32;
    }

    private static uint[] MakeSymbols()
    {
        var lengths = DeflateCodes.FixedLengths();
        var symbols = new uint[lengths.Length];
        var code = 0;
        // Codes count up in symbol order and double when the length grows: 24 codes of 7 bits, so
        // those of 8 start at 48; 152 of these, so those of 9 start at 400.
        for (var length = 7; length <= 9; length++, code <<= 1)
            for (var symbol = 0; symbol < lengths.Length; symbol++)
                if (lengths[symbol] == length) symbols[symbol] = (uint)(DeflateCodes.Reverse(code++, length) << 5 | length);
        return symbols;
    }

    private static uint[] MakeLengths()
    {
        var lengths = new uint[DeflateCodes.LongestMatch + 1];
        for (var code = 0; code < DeflateCodes.LengthBase.Length; code++)
        {
            var symbol = s_symbols[DeflateCodes.FirstLength + code];
            var from = DeflateCodes.LengthBase[code];
            var symbolBits = (int)(symbol & 31);
            var extraBits = DeflateCodes.LengthExtraBits[code];
            // Code 27 reaches 227 + 31 = 258 too, but the last code then overwrites that entry
            // with its own, which has no extra bits.
            for (var extra = 0; extra < 1 << extraBits && from + extra < lengths.Length; extra++)
                lengths[from + extra] = ((symbol >> 5) | (uint)extra << symbolBits) << 5 | (uint)(symbolBits + extraBits);
        }

        return lengths;
    }

    private static byte[] MakeDistanceCodes()
    {
        var codes = new byte[LongestInput + 1];
        var code = 0;
        for (var distance = 1; distance < codes.Length; distance++)
        {
            // A distance keeps the code before it until the next base: 97 to 128 share code 13.
            if (distance == DeflateCodes.DistanceBase[code + 1]) code++;
            codes[distance] = (byte)code;
        }

        return codes;
    }
}
