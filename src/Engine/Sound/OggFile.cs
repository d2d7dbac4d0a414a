using NVorbis;

namespace Quorrin.Engine;

/// <summary>Reads .ogg files.</summary>
internal static class OggFile
{
    public static Sound Read(string name, byte[] file)
    {
        try
        {
            using var reader = new VorbisReader(new MemoryStream(file));
            var samples = new List<short>((int)Math.Clamp(reader.TotalSamples * reader.Channels, 0, 1 << 28));
            var piece = new float[reader.Channels * 4096];
            for (int count; (count = reader.ReadSamples(piece, 0, piece.Length)) > 0;)
                for (var i = 0; i < count; i++) samples.Add((short)(Math.Clamp(piece[i], -1f, 1f) * short.MaxValue));
            return new Sound(name, [.. samples], reader.Channels, reader.SampleRate);
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"Sound '{name}' is a damaged .ogg file: {error.Message}", error);
        }
    }
}
