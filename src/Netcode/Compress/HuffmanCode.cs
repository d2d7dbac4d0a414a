/*
 * Decodes Huffman codes whose bits arrive lowest first. Build turns code lengths into a table for
 * short codes and into per-length counts with sorted symbols for the rest; it can be called again
 * to reuse the arrays. Find tries the table and falls back on FindSlowly.
 */
namespace Corvane.Netcode.Compress;

/// <summary>Finds the symbol that the next bits stand for.</summary>
internal sealed class HuffmanCode
{
    private const int LongestCode = 15;
    private const int FastBits = 9;

    // Most codes are short: one look tells symbol and length. 0 sends us to the slow way.
    private readonly ushort[] _fast = new ushort[1 << FastBits];
    private readonly ushort[] _counts = new ushort[LongestCode + 1];
    private readonly ushort[] _symbols = new ushort[288];

    public HuffmanCode() { }

    public HuffmanCode(ReadOnlySpan<byte> lengths) => Build(lengths);

    /// <summary>The code follows from the length that each symbol's code has; 0 for a symbol without one.</summary>
    public void Build(ReadOnlySpan<byte> lengths)
    {
        Array.Clear(_fast);
        Array.Clear(_counts);
        foreach (var length in lengths) _counts[length]++;
        _counts[0] = 0;

        // Next code and next index in _symbols for each length. Lengths 2, 1, 2 give symbol 1 the
        // code 0, symbol 0 the code 10 and symbol 2 the code 11, with _symbols as 1, 0, 2. The
        // extra element takes the write at length + 1.
        Span<int> code = stackalloc int[LongestCode + 2];
        Span<int> place = stackalloc int[LongestCode + 2];
        for (var length = 1; length <= LongestCode; length++)
        {
            if (code[length] + _counts[length] > 1 << length) throw new InvalidDataException("Compressed data has more codes than fit");
            code[length + 1] = (code[length] + _counts[length]) << 1;
            place[length + 1] = place[length] + _counts[length];
        }

        for (var symbol = 0; symbol < lengths.Length; symbol++)
        {
            var length = lengths[symbol];
            if (length == 0) continue;

            _symbols[place[length]++] = (ushort)symbol;
            if (length <= FastBits) AddFast(symbol, code[length], length);
            code[length]++;
        }
    }

    /// <summary>The symbol and the length of its code.</summary>
    public (int Symbol, int Length) Find(uint bits)
    {
        // An entry is the symbol above 4 bits of length. The length may exceed the bits the caller
        // really has, so the caller must compare.
        var entry = _fast[bits & ((1 << FastBits) - 1)];
        return entry != 0 ? (entry >> 4, entry & 15) : FindSlowly(bits);
    }

    private void AddFast(int symbol, int code, int length)
    {
        // The bits above a short code belong to what follows, so a 7-bit code fills 4 of the 512
        // entries.
        for (var bits = DeflateCodes.Reverse(code, length); bits < _fast.Length; bits += 1 << length)
            _fast[bits] = (ushort)(symbol << 4 | length);
    }

    private (int Symbol, int Length) FindSlowly(uint bits)
    {
        var code = 0;
        var first = 0;
        var place = 0;
        for (var length = 1; length <= LongestCode; length++)
        {
            code |= (int)(bits & 1);
            bits >>= 1;
            // With the codes 0, 10 and 11, bits 1, 1 miss at length 1; then first is 2, code is 3
            // and place is 1, which gives _symbols[2].
            if (code - first < _counts[length]) return (_symbols[place + code - first], length);

            place += _counts[length];
            first = (first + _counts[length]) << 1;
            code <<= 1;
        }

        throw new InvalidDataException("Compressed data has an unknown code");
    }
}
