namespace Quorrin.Art.Sounds;

/// <summary>A stretch of silence onto which sounds are laid, one over the other.</summary>
internal sealed class Tape(float seconds)
{
    private const float FadeSeconds = 0.02f;

    // Lengths without common divisors, so that the echoes never line up into a tone.
    private static readonly int[] s_walls = [1433, 1601, 1867, 2053, 2251, 2399];
    private static readonly int[] s_corners = [347, 113];

    private readonly float[] _left = new float[(int)(seconds * Sound.Rate)];
    private readonly float[] _right = new float[(int)(seconds * Sound.Rate)];

    /// <param name="side">From -1, all left, to 1.</param>
    public Tape Add(float second, float[] samples, float volume = 1, float side = 0)
    {
        var (toRight, toLeft) = MathF.SinCos((side + 1) * MathF.PI / 4);
        var start = Math.Max(0, (int)(second * Sound.Rate));
        for (var i = 0; i < Math.Min(samples.Length, _left.Length - start); i++)
        {
            _left[start + i] += samples[i] * volume * toLeft;
            _right[start + i] += samples[i] * volume * toRight;
        }

        return this;
    }

    /// <summary>Lets all that is on the tape ring on as in a wooden hall.</summary>
    public Tape InHall(float share)
    {
        AddEchoes(_left, share, stretch: 0);
        AddEchoes(_right, share, stretch: 37);
        return this;
    }

    public Sound ToMono(float peak) => new(Finish([.. _left.Zip(_right, (left, right) => left + right)], peak, channels: 1));

    public Sound ToStereo(float peak)
    {
        var samples = new float[_left.Length * 2];
        for (var i = 0; i < _left.Length; i++)
        {
            samples[2 * i] = _left[i];
            samples[2 * i + 1] = _right[i];
        }
        return new Sound(Finish(samples, peak, channels: 2), Channels: 2);
    }

    private static void AddEchoes(float[] samples, float share, int stretch)
    {
        var echoes = new float[samples.Length];
        foreach (var wall in s_walls) Reflect(samples, echoes, wall + stretch);
        foreach (var corner in s_corners) Blur(echoes, corner + stretch);
        for (var i = 0; i < samples.Length; i++) samples[i] += echoes[i] * share / s_walls.Length;
    }

    // Every round trip takes away some of the sound, and more of its high tones.
    private static void Reflect(float[] samples, float[] echoes, int delay)
    {
        var underWay = new float[delay];
        var dulled = 0f;
        for (int i = 0, at = 0; i < samples.Length; i++, at = at + 1 == delay ? 0 : at + 1)
        {
            echoes[i] += underWay[at];
            dulled += (underWay[at] - dulled) * 0.45f;
            underWay[at] = samples[i] + dulled * 0.82f;
        }
    }

    private static void Blur(float[] samples, int delay)
    {
        var underWay = new float[delay];
        for (int i = 0, at = 0; i < samples.Length; i++, at = at + 1 == delay ? 0 : at + 1)
        {
            var arrived = underWay[at];
            underWay[at] = samples[i] + arrived * 0.6f;
            samples[i] = arrived - underWay[at] * 0.6f;
        }
    }

    // A sound that ends away from zero ends with a crack.
    private static float[] Finish(float[] samples, float peak, int channels)
    {
        var loudest = 0f;
        foreach (var sample in samples) loudest = MathF.Max(loudest, MathF.Abs(sample));

        var fade = FadeSeconds * Sound.Rate * channels;
        for (var i = 0; i < samples.Length; i++) samples[i] *= peak / loudest * MathF.Min(1, (samples.Length - 1 - i) / fade);
        return samples;
    }
}
