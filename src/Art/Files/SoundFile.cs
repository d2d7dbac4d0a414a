/*
 * Writes a 44-byte header and then the samples in the order they have in the sound, channels
 * interleaved.
 */
using System.Text;

namespace Quorrin.Art.Files;

/// <summary>Writes a sound as a .wav with 16 bits a sample.</summary>
public static class SoundFile
{
    public static byte[] Write(Sound sound)
    {
        var size = sound.Samples.Length * 2;
        var file = new MemoryStream(44 + size);
        using var writer = new BinaryWriter(file, Encoding.ASCII);
        writer.Write("RIFF"u8);
        // The size of what follows this field: the whole file without its first eight bytes.
        writer.Write(36 + size);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);                            // plain samples
        writer.Write((short)sound.Channels);
        writer.Write(Sound.Rate);
        writer.Write(Sound.Rate * sound.Channels * 2);     // bytes a second
        writer.Write((short)(sound.Channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(size);
        // Louder samples are cut off, since the cast would wrap them into clicks. 1 becomes 32767
        // and -1 becomes -32767.
        foreach (var sample in sound.Samples) writer.Write((short)MathF.Round(Math.Clamp(sample, -1, 1) * short.MaxValue));
        return file.ToArray();
    }
}
