namespace Corvane.Netcode.Compress;

/// <summary>Makes packet bodies shorter. Both ends of a connection need the same kind.</summary>
public interface ICompressor
{
    /// <summary>What so many bytes can grow to at worst.</summary>
    int MaxCompressedLength(int inputLength);

    /// <summary>Writes into the output, which does not grow, and returns how many bytes.</summary>
    int Compress(ArraySegment<byte> input, byte[] output, int offset);

    /// <summary>
    /// Returns how many bytes came out. The output is a message buffer of the allocator and is replaced by a longer one when it is full.
    /// </summary>
    int Decompress(ArraySegment<byte> input, ref byte[] output, int offset);
}
