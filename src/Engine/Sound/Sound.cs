namespace Quorrin.Engine;

/// <summary>A recorded sound, ready to play any number of times at once.</summary>
public sealed class Sound
{
    /// <param name="samples">All channels of one moment, then those of the next.</param>
    public Sound(string name, short[] samples, int channels, int rate)
    {
        if (channels is not (1 or 2)) throw new InvalidDataException($"Sound '{name}' has {channels} channels; it must have 1 or 2.");
        if (rate is < 4000 or > 192_000) throw new InvalidDataException($"Sound '{name}' has {rate} samples a second.");

        Name = name;
        PlainSamples = samples;
        Channels = channels;
        Rate = rate;
        MomentCount = samples.Length / channels;
    }

    internal Sound(string name, PackedMusic music)
    {
        Name = name;
        Music = music;
        Channels = music.Channels;
        Rate = PackedMusic.Rate;
        MomentCount = music.MomentCount;
    }

    public string Name { get; }
    public int Channels { get; }

    /// <summary>Moments in a second.</summary>
    public int Rate { get; }

    /// <summary>The whole sound. Music is unpacked for each call, which takes a second.</summary>
    public ReadOnlySpan<short> Samples => Music == null ? PlainSamples : Unpack();

    public float Seconds => (float)MomentCount / Rate;

    internal int MomentCount { get; }

    /// <summary>Only of what is unpacked while it plays.</summary>
    internal PackedMusic? Music { get; }

    /// <summary>None of music.</summary>
    internal short[] PlainSamples { get; } = [];

    /// <summary>From a .wav or .ogg file; anything else is an error that names the sound.</summary>
    public static Sound Read(string name, byte[] file) =>
        file.AsSpan().StartsWith("OggS"u8) ? OggFile.Read(name, file) : WavFile.Read(name, file);

    private short[] Unpack()
    {
        var samples = new short[MomentCount * Channels];
        var window = new SampleWindow(this);
        for (var moment = 0; moment < MomentCount; moment++)
        {
            window.MoveTo(moment);
            window.Samples.Slice((moment - window.First) * Channels, Channels).CopyTo(samples.AsSpan(moment * Channels));
        }

        return samples;
    }

    public override string ToString() => $"sound '{Name}'";
}
