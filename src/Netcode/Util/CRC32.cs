using System.Numerics;
using System.Runtime.InteropServices;

namespace Corvane.Netcode.Util;

/// <summary>The CRC-32C checksum (Castagnoli) that guards packets against damage.</summary>
public static class CRC32
{
    public static uint Compute(byte[] array, int offset, int count)
    {
        if (array == null) throw new ArgumentNullException(nameof(array), "Array is null.");
        ArrayChecks.CheckRange(array, offset, count);

        return Compute(array.AsSpan(offset, count));
    }

    public static uint Compute(ReadOnlySpan<byte> bytes)
    {
        // The processor has an instruction for eight bytes at once.
        var crc = uint.MaxValue;
        var words = MemoryMarshal.Cast<byte, ulong>(bytes);
        foreach (var word in words) crc = BitOperations.Crc32C(crc, word);
        foreach (var rest in bytes[(words.Length * sizeof(ulong))..]) crc = BitOperations.Crc32C(crc, rest);
        return ~crc;
    }
}
