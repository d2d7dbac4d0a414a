/*
 * Throws for bad arguments before a buffer is touched; CheckRange needs an array that is not null,
 * which CRC32.Compute checks first.
 */
namespace Corvane.Netcode.Util;

/// <summary>Refuses the arrays and ranges of callers in the same words everywhere.</summary>
internal static class ArrayChecks
{
    public static void CheckOutput(byte[] output, int offset)
    {
        if (output == null) throw new ArgumentNullException(nameof(output), "Output buffer is null");
        if (offset < 0) throw new ArgumentOutOfRangeException(nameof(offset), $"Output offset {offset} is negative");
    }

    public static void CheckRange(byte[] array, int offset, int count)
    {
        if (offset < 0) throw new ArgumentException($"Offset {offset} is negative", nameof(offset));
        if (count < 0) throw new ArgumentException($"Count {count} is negative", nameof(count));
        // Subtracting avoids the overflow that offset + count could run into. An offset past the
        // end leaves a negative rest, so even count 0 is refused.
        if (count > array.Length - offset)
            throw new ArgumentException($"Count {count} from offset {offset} extends beyond array length {array.Length}", nameof(count));
    }
}
