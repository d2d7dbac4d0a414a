namespace Quorrin.Art.Sounds;

/// <summary>Onto it sounds are laid, one over the other. It is as long as what is on it.</summary>
internal sealed class Tape
{
    private const float FadeSeconds = 0.02f;
    private const float HallSeconds = 2;

    // What is softer than this share of the loudest sample is cut off at the end.
    private const float Inaudible = 0.0015f;

    private const float HighestPeak = 0.9f;

    // A short sound can only be as loud as its kind by a high peak, and that hurts. It stays softer instead.
    private const float HighestStroke = 0.6f;

    // Lengths without common divisors, so that the echoes never line up into a tone.
    private static readonly int[] s_walls = [1559, 1747, 2027, 2239, 2447, 2617];
    private static readonly int[] s_corners = [379, 127];

    private float[] _left = new float[Sound.Rate / 2];
    private float[] _right = new float[Sound.Rate / 2];
    private int _length;

    /// <param name="side">From -1, all left, to 1.</param>
    public Tape Add(float second, float[] samples, float volume = 1, float side = 0)
    {
        var (toRight, toLeft) = MathF.SinCos((side + 1) * MathF.PI / 4);
        var start = Math.Max(0, (int)(second * Sound.Rate));
        Extend(start + samples.Length);
        Mix(samples, _left.AsSpan(start), volume * toLeft);
        Mix(samples, _right.AsSpan(start), volume * toRight);
        return this;
    }

    /// <summary>Lets all that is on the tape ring on as in a wooden hall.</summary>
    public Tape InHall(float share)
    {
        Extend(_length + (int)(HallSeconds * Sound.Rate));
        AddEchoes(_left.AsSpan(0, _length), share, stretch: 0);
        AddEchoes(_right.AsSpan(0, _length), share, stretch: 41);
        return this;
    }

    /// <summary>A short sound, as loud as its kind should be.</summary>
    public Sound ToMono(float level)
    {
        var samples = new float[_length];
        for (var i = 0; i < samples.Length; i++) samples[i] = _left[i] + _right[i];
        return new Sound(EndSoftly(Amplify(samples, level - Loudness.OfLoudestMoment(samples, 1)), 1));
    }

    /// <summary>A piece of music that ends.</summary>
    public Sound ToStereo(float level) => new(EndSoftly(Level(ToPairs(_length), level), 2), 2);

    /// <summary>A piece that goes round: what rings on beyond its end is heard in its beginning.</summary>
    public Sound ToLoop(float seconds, float level, int channels = 2)
    {
        var length = (int)MathF.Round(seconds * Sound.Rate);
        for (var i = length; i < _length; i++)
        {
            _left[i % length] += _left[i];
            _right[i % length] += _right[i];
        }

        Extend(length);
        var pairs = Level(ToPairs(length), level);
        return new Sound(channels == 2 ? pairs : [.. pairs.Where((_, i) => i % 2 == 0)], channels, Loops: true);
    }

    private void Extend(int length)
    {
        if (length > _left.Length)
        {
            Array.Resize(ref _left, Math.Max(length, 2 * _left.Length));
            Array.Resize(ref _right, _left.Length);
        }

        _length = Math.Max(_length, length);
    }

    private static void Mix(ReadOnlySpan<float> samples, Span<float> track, float volume)
    {
        var i = 0;
        for (; i <= samples.Length - Vector<float>.Count; i += Vector<float>.Count)
            (new Vector<float>(track[i..]) + new Vector<float>(samples[i..]) * volume).CopyTo(track[i..]);
        for (; i < samples.Length; i++) track[i] += samples[i] * volume;
    }

    private static void AddEchoes(Span<float> samples, float share, int stretch)
    {
        var echoes = new float[samples.Length];
        foreach (var wall in s_walls) Reflect(samples, echoes, wall + stretch);
        foreach (var corner in s_corners) Blur(echoes, corner + stretch);
        for (var i = 0; i < samples.Length; i++) samples[i] += echoes[i] * share / s_walls.Length;
    }

    // Every round trip takes away some of the sound, and more of its high tones.
    private static void Reflect(ReadOnlySpan<float> samples, float[] echoes, int delay)
    {
        var underWay = new float[delay];
        var dulled = 0f;
        for (int i = 0, at = 0; i < samples.Length; i++, at = at + 1 == delay ? 0 : at + 1)
        {
            echoes[i] += underWay[at];
            dulled += (underWay[at] - dulled) * 0.6f;
            underWay[at] = samples[i] + dulled * 0.78f;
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

    private float[] ToPairs(int length)
    {
        var samples = new float[length * 2];
        for (var i = 0; i < length; i++)
        {
            samples[2 * i] = _left[i];
            samples[2 * i + 1] = _right[i];
        }

        return samples;
    }

    // Halves the difference between soft and loud verses. The music lies below a game, where soft ones would be lost.
    private static void EvenOut(float[] samples)
    {
        const int blockLength = Sound.Rate;   // half a second of both sides
        const int reach = 6;
        var powers = new float[(samples.Length + blockLength - 1) / blockLength];
        for (var i = 0; i < samples.Length; i++) powers[i / blockLength] += samples[i] * samples[i];

        var usual = powers.Average();
        var gains = new float[powers.Length + 1];
        for (var i = 0; i < gains.Length; i++)
        {
            var around = 0f;
            for (var k = i - reach; k < i + reach; k++) around += powers[(k + powers.Length) % powers.Length] / (2 * reach);
            gains[i] = Math.Clamp(MathF.Pow(usual / around, 0.25f), 0.5f, 2);
        }

        for (var i = 0; i < samples.Length; i++)
        {
            var at = (float)i / blockLength;
            samples[i] *= Vectors.Lerp(gains[(int)at], gains[(int)at + 1], at % 1);
        }
    }

    // The few highest peaks of a piece are rounded off.
    private static float[] Level(float[] samples, float level)
    {
        const float knee = 0.6f;
        EvenOut(samples);
        var factor = Factor(level - Loudness.OfWhole(samples, 2));
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = samples[i] * factor;
            var beyond = (MathF.Abs(sample) - knee) / (HighestPeak - knee);
            samples[i] = beyond <= 0 ? sample : MathF.CopySign(knee + (HighestPeak - knee) * MathF.Tanh(beyond), sample);
        }

        return samples;
    }

    private static float[] Amplify(float[] samples, float decibels)
    {
        var factor = MathF.Min(Factor(decibels), HighestStroke / PeakOf(samples));
        for (var i = 0; i < samples.Length; i++) samples[i] *= factor;
        return samples;
    }

    private static float PeakOf(float[] samples)
    {
        var highest = 0f;
        foreach (var sample in samples) highest = MathF.Max(highest, MathF.Abs(sample));
        return highest;
    }

    private static float Factor(float decibels) => MathF.Pow(10, decibels / 20);

    // A sound that ends away from zero ends with a crack.
    private static float[] EndSoftly(float[] samples, int channels)
    {
        var audible = Inaudible * PeakOf(samples);
        var end = Array.FindLastIndex(samples, sample => MathF.Abs(sample) > audible) + 1;
        end = Math.Min(samples.Length, (end + channels - 1) / channels * channels);

        var fade = FadeSeconds * Sound.Rate * channels;
        for (var i = Math.Max(0, end - (int)fade); i < end; i++) samples[i] *= (end - 1 - i) / fade;
        return samples[..end];
    }
}
