namespace Quorrin.Art.Sounds;

/// <summary>Plays one note of a pitch in hertz that is held for some seconds. Struck things ring as long as they like.</summary>
internal delegate float[] Instrument(float pitch, float seconds);

/// <summary>
/// What the island's band plays on. Each is a row of sine waves that swell and die away, the high ones first, and the noise of the stroke,
/// the bow or the breath.
/// </summary>
internal static class Instruments
{
    /// <param name="Times">Its pitch, as a multiple of the note's.</param>
    /// <param name="Life">Seconds in which it falls to about a third.</param>
    private readonly record struct Overtone(float Times, float Volume, float Life);

    private const float Held = 1000;
    private const float HighestPitch = 15_000;
    private const float Inaudible = 0.0001f;

    public static float[] Marimba(float pitch, float seconds) => Strike(
        Ring(pitch, 1.2f, attack: 0.002f, release: 0.3f,
            [new(1, 1, 0.38f), new(2.01f, 0.07f, 0.2f), new(3.93f, 0.34f, 0.09f), new(6.1f, 0.08f, 0.05f), new(9.2f, 0.13f, 0.03f),
                new(13.4f, 0.06f, 0.015f)]), 3400, 0.03f, 0.22f);

    public static float[] MusicBox(float pitch, float seconds) => Strike(
        Ring(pitch, 1.8f, attack: 0.001f, release: 0.6f,
            [new(1, 1, 0.6f), new(2, 0.22f, 0.4f), new(3.01f, 0.14f, 0.25f), new(5.4f, 0.12f, 0.12f), new(8.2f, 0.07f, 0.07f),
                new(11.3f, 0.04f, 0.04f)]), 6000, 0.012f, 0.12f);

    public static float[] Vibraphone(float pitch, float seconds) => Strike(
        Waver(Ring(pitch, seconds + 0.3f, attack: 0.002f, release: 0.5f,
            [new(1, 1, 1.3f), new(2, 0.06f, 0.6f), new(4, 0.26f, 0.4f), new(6.7f, 0.08f, 0.12f), new(10, 0.08f, 0.07f)]), 4.6f, 0.2f, 0),
        3800, 0.02f, 0.16f);

    /// <summary>Strings of gut, plucked with the thumb.</summary>
    public static float[] Guitar(float pitch, float seconds) =>
        Strike(Ring(pitch, seconds, attack: 0.002f, release: 0.25f, Pluck(14, place: 0.21f, life: 1.1f)), 3000, 0.025f, 0.16f);

    /// <summary>Long thin strings that ring on after the note.</summary>
    public static float[] Harp(float pitch, float seconds) =>
        Strike(Ring(pitch, seconds + 1.2f, attack: 0.002f, release: 0.7f, Pluck(16, place: 0.37f, life: 1.5f)), 4200, 0.015f, 0.1f);

    public static float[] Bass(float pitch, float seconds) =>
        Strike(Ring(pitch, seconds, attack: 0.005f, release: 0.12f, Pluck(14, place: 0.3f, life: 1)), 1500, 0.03f, 0.2f);

    public static float[] Flute(float pitch, float seconds) => Waver(
        Breathe(
            Ring(pitch, seconds * 0.92f, attack: 0.06f, release: 0.14f,
                [new(1, 0.55f, 3), new(2, 0.2f, 2.5f), new(3, 0.1f, 2), new(4, 0.05f, 1.5f), new(5, 0.03f, 1), new(6, 0.015f, 1)]),
            MathF.Max(2600, 3 * pitch), 0.1f), 5.2f, 0.12f, 0.005f);

    /// <summary>A single reed: the odd overtones are the strong ones.</summary>
    public static float[] Clarinet(float pitch, float seconds) => Waver(
        Breathe(
            Ring(pitch, seconds * 0.94f, attack: 0.04f, release: 0.1f,
                [new(1, 0.5f, 4), new(2, 0.03f, 3), new(3, 0.24f, 3), new(4, 0.03f, 3), new(5, 0.12f, 2.5f), new(6, 0.02f, 2),
                    new(7, 0.06f, 2), new(9, 0.03f, 2), new(11, 0.02f, 1.5f), new(13, 0.012f, 1.5f)]),
            4000, 0.035f), 4.8f, 0.08f, 0.003f);

    /// <summary>Two reeds a hair apart, which makes them beat.</summary>
    public static float[] Squeezebox(float pitch, float seconds)
    {
        var overtones = new Overtone[2 * 14];
        for (var i = 0; i < overtones.Length; i++)
        {
            var times = i / 2 + 1;
            overtones[i] = new(times * (i % 2 == 0 ? 1 : 1.004f), (i % 2 == 0 ? 0.42f : 0.17f) / MathF.Pow(times, 1.45f), 4);
        }

        return Breathe(Ring(pitch, seconds * 0.9f, attack: 0.045f, release: 0.12f, overtones), 3500, 0.03f);
    }

    /// <summary>Voices far away.</summary>
    public static float[] Hum(float pitch, float seconds) => Breathe(
        Ring(pitch, seconds, attack: 0.7f, release: 0.8f,
            [new(1, 0.7f, Held), new(1.003f, 0.3f, Held), new(2, 0.2f, Held), new(2.007f, 0.1f, Held), new(3, 0.1f, Held),
                new(4, 0.07f, Held), new(5, 0.04f, Held), new(7, 0.02f, Held)]), 3000, 0.12f);

    /// <summary>A knuckle on a board.</summary>
    public static float[] Knock(float pitch, float life) =>
        Ring(pitch, life * 5, attack: 0.001f, release: life,
            [new(1, 1, life), new(1.62f, 0.5f, life * 0.6f), new(2.7f, 0.3f, life * 0.35f)]);

    /// <summary>A small piece of metal.</summary>
    public static float[] Clink(float pitch, float life) =>
        Ring(pitch, life * 4, attack: 0.001f, release: life,
            [new(1, 1, life), new(1.51f, 0.35f, life * 0.7f), new(2.76f, 0.2f, life * 0.4f)]);

    /// <summary>A bubble: a short tone that glides from one pitch to another.</summary>
    public static float[] Bubble(float from, float to, float seconds)
    {
        var samples = new float[(int)(seconds * Sound.Rate)];
        var angle = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var share = (float)i / samples.Length;
            angle += MathF.Tau * from * MathF.Pow(to / from, share) / Sound.Rate;
            samples[i] = MathF.Sin(angle) * MathF.Min(1, share * 12) * (1 - share) * (1 - share);
        }

        return samples;
    }

    /// <summary>
    /// Grass, cloth and spray: noise around a pitch that may glide, loudest after the share <paramref name="rise"/> of its time.
    /// </summary>
    public static float[] Rustle(float from, float to, float seconds, float rise = 0.05f, int seed = 0)
    {
        var samples = Hiss(from, to, seconds, seed);
        for (var i = 0; i < samples.Length; i++)
        {
            var share = (float)i / samples.Length;
            samples[i] *= share < rise ? share / rise : MathF.Pow((1 - share) / (1 - rise), 3);
        }

        return samples;
    }

    /// <summary>Even noise around a pitch that may glide.</summary>
    public static float[] Hiss(float from, float to, float seconds, int seed = 0)
    {
        const int glide = 64;
        var samples = new float[(int)(seconds * Sound.Rate)];
        var low = 0f;
        var band = 0f;
        var step = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % glide == 0) step = 2 * MathF.Sin(MathF.PI * from * MathF.Pow(to / from, (float)i / samples.Length) / Sound.Rate);
            low += step * band;
            band += step * (Scatter.Between(-1, 1, i, seed) - low - 0.9f * band);
            samples[i] = band / MathF.Sqrt(step);
        }

        return samples;
    }

    /// <summary>A string that is plucked at a share of its length lacks the overtones that do not move there.</summary>
    private static Overtone[] Pluck(int count, float place, float life)
    {
        var overtones = new Overtone[count];
        for (var i = 0; i < count; i++)
        {
            var volume = MathF.Abs(MathF.Sin(MathF.PI * (i + 1) * place)) / MathF.Sin(MathF.PI * place) / MathF.Pow(i + 1, 1.1f);
            overtones[i] = new((i + 1) * (1 + 0.00012f * i * i), volume, life / (1 + 0.45f * i));
        }

        return overtones;
    }

    private static float[] Ring(float pitch, float seconds, float attack, float release, ReadOnlySpan<Overtone> overtones)
    {
        var samples = new float[(int)((seconds + release) * Sound.Rate)];
        foreach (var overtone in overtones)
            if (pitch * overtone.Times < HighestPitch) AddWave(samples, pitch * overtone.Times, overtone);

        for (var i = 0; i < samples.Length; i++)
            samples[i] *= MathF.Min(1, i / (attack * Sound.Rate)) * MathF.Min(1, (samples.Length - i) / (release * Sound.Rate));
        return samples;
    }

    // Points that circle and sink inwards: a few multiplications for each sample instead of a sine. There is one point for each of the
    // samples that the processor adds at once.
    private static void AddWave(float[] samples, float pitch, Overtone overtone)
    {
        var lanes = Vector<float>.Count;
        var angle = Math.Tau * pitch / Sound.Rate;
        var sinking = -1.0 / (overtone.Life * Sound.Rate);
        Span<float> starts = stackalloc float[2 * lanes];
        for (var i = 0; i < lanes; i++)
        {
            starts[i] = overtone.Volume * (float)(Math.Exp(sinking * i) * Math.Cos(angle * i));
            starts[lanes + i] = overtone.Volume * (float)(Math.Exp(sinking * i) * Math.Sin(angle * i));
        }

        var x = new Vector<float>(starts);
        var y = new Vector<float>(starts[lanes..]);
        var cos = (float)(Math.Exp(sinking * lanes) * Math.Cos(angle * lanes));
        var sin = (float)(Math.Exp(sinking * lanes) * Math.Sin(angle * lanes));
        var count = Math.Min(samples.Length, (int)(overtone.Life * MathF.Log(overtone.Volume / Inaudible) * Sound.Rate));
        for (var i = 0; i <= count - lanes; i += lanes)
        {
            (new Vector<float>(samples, i) + y).CopyTo(samples, i);
            (x, y) = (x * cos - y * sin, x * sin + y * cos);
        }
    }

    /// <summary>Adds the short noise with which a mallet or a finger meets the instrument.</summary>
    private static float[] Strike(float[] samples, float pitch, float seconds, float volume)
    {
        var noise = Rustle(pitch, pitch * 0.7f, seconds, rise: 0.02f);
        for (var i = 0; i < Math.Min(noise.Length, samples.Length); i++) samples[i] += noise[i] * volume;
        return samples;
    }

    /// <summary>Adds the air that goes past the reed, most of it when the note begins.</summary>
    private static float[] Breathe(float[] samples, float pitch, float volume)
    {
        var air = Hiss(pitch, pitch, (float)samples.Length / Sound.Rate);
        var loudness = 0f;
        for (var i = 0; i < Math.Min(air.Length, samples.Length); i++)
        {
            loudness += (MathF.Abs(samples[i]) - loudness) * 0.002f;
            samples[i] += air[i] * volume * loudness * (1 + 2 * MathF.Exp(-i / 2400f));
        }

        return samples;
    }

    /// <param name="depth">Of the loudness.</param>
    /// <param name="glide">Of the pitch.</param>
    private static float[] Waver(float[] samples, float timesASecond, float depth, float glide)
    {
        var wavered = new float[samples.Length];
        var reach = glide * Sound.Rate / (MathF.Tau * timesASecond);
        for (var i = 0; i < samples.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * timesASecond * i / Sound.Rate);
            var at = Math.Clamp(i + reach * (1 - cos), 0, samples.Length - 1);
            var next = Math.Min((int)at + 1, samples.Length - 1);
            wavered[i] = Vectors.Lerp(samples[(int)at], samples[next], at % 1) * (1 + depth * sin);
        }

        return wavered;
    }
}
