/*
 * Does the arithmetic beneath the curve's ladder: Read splits 32 bytes into parts, the operators
 * calculate with them, and Write packs the result again. Sums and differences go through Carried,
 * products through Reduced; both push what exceeds 51 bits into the next part and bring the top's
 * excess back to the bottom. Between steps a number may thus stand at or above the modulus, and
 * Write alone makes it unique.
 */
using System.Buffers.Binary;

namespace Corvane.Netcode.Crypto;

/// <summary>A number modulo 2^255 - 19, in five parts of 51 bits. No step depends on its value, so time tells nothing about keys.</summary>
internal readonly struct FieldNumber(ulong a, ulong b, ulong c, ulong d, ulong e)
{
    private const ulong Mask = (1UL << 51) - 1;

    /// <summary>
    /// The value is _a + _b·2^51 + _c·2^102 + _d·2^153 + _e·2^204, so default is zero. After a
    /// carry _b may slightly exceed 51 bits, for which the 64-bit parts leave room.
    /// </summary>
    private readonly ulong _a = a, _b = b, _c = c, _d = d, _e = e;

    public static readonly FieldNumber One = new(1, 0, 0, 0, 0);

    /// <summary>From 32 bytes, the lowest first; the highest bit is ignored.</summary>
    public static FieldNumber Read(ReadOnlySpan<byte> bytes)
    {
        var w0 = BinaryPrimitives.ReadUInt64LittleEndian(bytes);
        var w1 = BinaryPrimitives.ReadUInt64LittleEndian(bytes[8..]);
        var w2 = BinaryPrimitives.ReadUInt64LittleEndian(bytes[16..]);
        var w3 = BinaryPrimitives.ReadUInt64LittleEndian(bytes[24..]);
        // Parts straddle the words: the second takes the top 13 bits of w0 and the low 38 of w1.
        // Values from the modulus up to 2^255 - 1 are kept as they are.
        return new FieldNumber(
            w0 & Mask, (w0 >> 51 | w1 << 13) & Mask, (w1 >> 38 | w2 << 26) & Mask, (w2 >> 25 | w3 << 39) & Mask, w3 >> 12 & Mask);
    }

    public void Write(Span<byte> bytes)
    {
        var n = Carried(_a, _b, _c, _d, _e);

        // Adding 19 overflows 255 bits exactly when the number is 2^255 - 19 or more.
        var over = (n._a + 19) >> 51;
        over = (n._b + over) >> 51;
        over = (n._c + over) >> 51;
        over = (n._d + over) >> 51;
        over = (n._e + over) >> 51;

        // Adding 19 and dropping 2^255 subtracts the modulus once. For 2^255 - 18, over is 1, the
        // sum is 2^255 + 1, and the mask on e leaves 1.
        var a = n._a + 19 * over;
        var b = n._b + (a >> 51);
        var c = n._c + (b >> 51);
        var d = n._d + (c >> 51);
        var e = n._e + (d >> 51);
        a &= Mask;
        b &= Mask;
        c &= Mask;
        d &= Mask;
        e &= Mask;

        BinaryPrimitives.WriteUInt64LittleEndian(bytes, a | b << 51);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[8..], b >> 13 | c << 38);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[16..], c >> 26 | d << 25);
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[24..], d >> 39 | e << 12);
    }

    /// <summary>Swaps two numbers when the bit is 1.</summary>
    public static void Swap(ulong bit, ref FieldNumber x, ref FieldNumber y)
    {
        // Wraps to all ones for 1 and stays 0 for 0, so the bit must be one of these. The masked
        // differences then either exchange the parts or change nothing.
        var all = 0 - bit;
        var a = all & (x._a ^ y._a);
        var b = all & (x._b ^ y._b);
        var c = all & (x._c ^ y._c);
        var d = all & (x._d ^ y._d);
        var e = all & (x._e ^ y._e);
        x = new FieldNumber(x._a ^ a, x._b ^ b, x._c ^ c, x._d ^ d, x._e ^ e);
        y = new FieldNumber(y._a ^ a, y._b ^ b, y._c ^ c, y._d ^ d, y._e ^ e);
    }

    public static FieldNumber operator +(in FieldNumber x, in FieldNumber y) =>
        Carried(x._a + y._a, x._b + y._b, x._c + y._c, x._d + y._d, x._e + y._e);

    // Twice the modulus is added first, so that no part falls below 0.
    public static FieldNumber operator -(in FieldNumber x, in FieldNumber y) => Carried(
        x._a + 2 * (Mask - 18) - y._a, x._b + 2 * Mask - y._b, x._c + 2 * Mask - y._c, x._d + 2 * Mask - y._d, x._e + 2 * Mask - y._e);

    public static FieldNumber operator *(in FieldNumber x, in FieldNumber y)
    {
        // 2^255 is 19 here, so what grows past the top comes back below, 19 times.
        var b = 19 * y._b;
        var c = 19 * y._c;
        var d = 19 * y._d;
        var e = 19 * y._e;
        // Parts i and j belong at i + j; from 5 on they wrap to i + j - 5 with the factor 19, as
        // x._b times y._e does into the lowest.
        return Reduced(
            Big(x._a, y._a) + Big(x._b, e) + Big(x._c, d) + Big(x._d, c) + Big(x._e, b),
            Big(x._a, y._b) + Big(x._b, y._a) + Big(x._c, e) + Big(x._d, d) + Big(x._e, c),
            Big(x._a, y._c) + Big(x._b, y._b) + Big(x._c, y._a) + Big(x._d, e) + Big(x._e, d),
            Big(x._a, y._d) + Big(x._b, y._c) + Big(x._c, y._b) + Big(x._d, y._a) + Big(x._e, e),
            Big(x._a, y._e) + Big(x._b, y._d) + Big(x._c, y._c) + Big(x._d, y._b) + Big(x._e, y._a));
    }

    public static FieldNumber operator *(in FieldNumber x, uint y) =>
        Reduced(Big(x._a, y), Big(x._b, y), Big(x._c, y), Big(x._d, y), Big(x._e, y));

    /// <summary>One divided by this: the power 2^255 - 21, whose bits are all ones but 2 and 4.</summary>
    public FieldNumber Inverse()
    {
        // Starting with the number itself covers bit 254; each round squares, then multiplies
        // where the exponent has a one. Zero yields zero instead of failing.
        var result = this;
        for (var bit = 253; bit >= 0; bit--)
        {
            result *= result;
            if (bit is not (2 or 4)) result *= this;
        }

        return result;
    }

    private static UInt128 Big(ulong x, ulong y)
    {
        var high = Math.BigMul(x, y, out var low);
        return new UInt128(high, low);
    }

    private static FieldNumber Reduced(UInt128 a, UInt128 b, UInt128 c, UInt128 d, UInt128 e)
    {
        b += (ulong)(a >> 51);
        c += (ulong)(b >> 51);
        d += (ulong)(c >> 51);
        e += (ulong)(d >> 51);
        // The top's carry can be far more than one bit, so low is split once more and its excess
        // goes to the second part.
        var low = ((ulong)a & Mask) + 19 * (ulong)(e >> 51);
        return new FieldNumber(low & Mask, ((ulong)b & Mask) + (low >> 51), (ulong)c & Mask, (ulong)d & Mask, (ulong)e & Mask);
    }

    private static FieldNumber Carried(ulong a, ulong b, ulong c, ulong d, ulong e)
    {
        // Lowest first, so that each part has received its carry before passing on its own. If e
        // alone is 2^51, the number is 2^255 and comes out as 19.
        b += a >> 51;
        c += b >> 51;
        d += c >> 51;
        e += d >> 51;
        a = (a & Mask) + 19 * (e >> 51);
        return new FieldNumber(a & Mask, (b & Mask) + (a >> 51), c & Mask, d & Mask, e & Mask);
    }
}
