/*
 * Turns the bytes of a .wav file into a Sound of 16-bit samples. Read walks the parts in file
 * order, keeps the format when it meets one and returns at the first samples that follow a known
 * format. ReadFormat lets through only the pairs of kind and bits that ReadSamples can convert.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Quorrin.Engine;

/// <summary>Reads .wav files with plain samples of 8, 16 or 24 bits, or floats.</summary>
internal static class WavFile
{
    private const int Plain = 1, Floats = 3, Extensible = 0xFFFE;

    private readonly record struct Format(int Kind, int Channels, int Rate, int Bits);

    public static Sound Read(string name, ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
            throw new InvalidDataException($"Sound '{name}' is neither a .wav nor an .ogg file.");

        Format? format = null;
        for (var rest = file[12..]; rest.Length >= 8;)
        {
            // A length that claims more than the file holds is cut to what is left, so a file that
            // breaks off still gives the samples it has.
            var length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8);
            var part = rest.Slice(8, length);
            if (rest.StartsWith("fmt "u8)) format = ReadFormat(name, part);
            if (rest.StartsWith("data"u8) && format is { } known)
                return new Sound(name, ReadSamples(part, known), known.Channels, known.Rate);

            // Parts begin at even places.
            rest = rest[Math.Min(8 + length + (length & 1), rest.Length)..];
        }

        throw new InvalidDataException($"Sound '{name}' ends before its samples.");
    }

    private static Format ReadFormat(string name, ReadOnlySpan<byte> part)
    {
        if (part.Length < 16) throw new InvalidDataException($"Sound '{name}' does not tell its format.");

        var kind = BinaryPrimitives.ReadUInt16LittleEndian(part);
        // The extensible form keeps the real kind at byte 24, so a shorter part stays Extensible
        // and is refused below.
        if (kind == Extensible && part.Length >= 26) kind = BinaryPrimitives.ReadUInt16LittleEndian(part[24..]);
        var bits = BinaryPrimitives.ReadUInt16LittleEndian(part[14..]);
        if ((kind, bits) is not ((Plain, 8 or 16 or 24) or (Floats, 32)))
            throw new InvalidDataException($"Sound '{name}' has {bits} bits of kind {kind}; save it with 16 plain bits.");

        return new Format(
            kind, BinaryPrimitives.ReadUInt16LittleEndian(part[2..]), (int)BinaryPrimitives.ReadUInt32LittleEndian(part[4..]), bits);
    }

    private static short[] ReadSamples(ReadOnlySpan<byte> part, Format format)
    {
        if (format.Bits == 16 && BitConverter.IsLittleEndian) return MemoryMarshal.Cast<byte, short>(part).ToArray();

        var size = format.Bits / 8;
        // An incomplete sample at the end is dropped by the division.
        var samples = new short[part.Length / size];
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = part.Slice(i * size, size);
            // 8 bits are unsigned with silence at 128, so 0 becomes -32768 and 255 becomes 32512.
            // Of 24 bits the lowest byte is dropped. Floats beyond 1 are clamped, or they would
            // wrap around.
            samples[i] = format.Bits switch
            {
                8 => (short)((sample[0] - 128) << 8),
                16 => BinaryPrimitives.ReadInt16LittleEndian(sample),
                24 => BinaryPrimitives.ReadInt16LittleEndian(sample[1..]),
                _ => (short)(Math.Clamp(BinaryPrimitives.ReadSingleLittleEndian(sample), -1f, 1f) * short.MaxValue),
            };
        }

        return samples;
    }
}
