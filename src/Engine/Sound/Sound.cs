namespace Quorrin.Engine;

/// <summary>A recorded sound, ready to play any number of times at once.</summary>
public sealed class Sound
{
    private readonly short[] _samples;

    /// <param name="samples">All channels of one moment, then those of the next.</param>
    public Sound(string name, short[] samples, int channels, int rate)
    {
        if (channels is not (1 or 2)) throw new InvalidDataException($"Sound '{name}' has {channels} channels; it must have 1 or 2.");
        if (rate is < 4000 or > 192_000) throw new InvalidDataException($"Sound '{name}' has {rate} samples a second.");

        Name = name;
        _samples = samples;
        Channels = channels;
        Rate = rate;
    }

    public string Name { get; }
    public int Channels { get; }

    /// <summary>Moments in a second.</summary>
    public int Rate { get; }

    public ReadOnlySpan<short> Samples => _samples;

    public float Seconds => (float)MomentCount / Rate;

    internal int MomentCount => _samples.Length / Channels;

    /// <summary>From a .wav or .ogg file; anything else is an error that names the sound.</summary>
    public static Sound Read(string name, byte[] file) =>
        file.AsSpan().StartsWith("OggS"u8) ? OggFile.Read(name, file) : WavFile.Read(name, file);

    public override string ToString() => $"sound '{Name}'";
}
