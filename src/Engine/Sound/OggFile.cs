using System.Buffers.Binary;
using Concentus;

namespace Quorrin.Engine;

/// <summary>Reads .ogg files in Opus, with one stream of one or two channels.</summary>
internal static class OggFile
{
    private const int MostSeconds = 10 * 60;

    // The native coder is on few machines, and a game should sound the same on all.
    static OggFile() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public static Sound Read(string name, byte[] file)
    {
        try
        {
            var packets = ReadPackets(file, out var end);
            if (packets.Count < 2 || packets[0].Length < 19 || !packets[0].AsSpan().StartsWith("OpusHead"u8))
                throw new InvalidDataException($"Sound '{name}' is an .ogg file of another kind than Opus; save it as that, or as .wav.");

            var head = packets[0].AsSpan();
            var channels = head[9];
            var skipped = BinaryPrimitives.ReadUInt16LittleEndian(head[10..]);
            if (channels is not (1 or 2) || end - skipped is not (>= 0 and <= (long)MostSeconds * PackedMusic.Rate))
                throw new InvalidDataException($"Sound '{name}' has {channels} channels and {end} samples, which is no music.");

            return new Sound(name, new PackedMusic(packets[2..], channels, skipped, (int)(end - skipped)));
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"Sound '{name}' is a damaged .ogg file: {error.Message}", error);
        }
    }

    /// <param name="end">How many samples of each channel the packets hold up to the end of the music.</param>
    private static List<byte[]> ReadPackets(ReadOnlySpan<byte> file, out long end)
    {
        var packets = new List<byte[]>();
        var open = new List<byte>();
        end = 0;
        while (file.StartsWith("OggS"u8))
        {
            var segments = file.Slice(27, file[26]);
            end = Math.Max(end, BinaryPrimitives.ReadInt64LittleEndian(file[6..]));
            file = file[(27 + segments.Length)..];
            foreach (var length in segments)
            {
                open.AddRange(file[..length]);
                file = file[length..];

                // A packet goes on while its parts are full.
                if (length == 255) continue;
                packets.Add([.. open]);
                open.Clear();
            }
        }

        return packets;
    }
}
