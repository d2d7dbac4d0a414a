namespace Quorrin.Art.Sounds;

/// <summary>Plays one note of a pitch in hertz that is held for some seconds. Struck things ring as long as they like.</summary>
internal delegate float[] Instrument(float pitch, float seconds);

/// <summary>What the island's band plays on. Each is a few sine waves that swell and die away.</summary>
internal static class Instruments
{
    /// <param name="Times">Its pitch, as a multiple of the note's.</param>
    /// <param name="Life">Seconds in which it falls to about a third.</param>
    private readonly record struct Overtone(float Times, float Volume, float Life);

    private const float Held = 1000;

    public static float[] Marimba(float pitch, float seconds) =>
        Ring(pitch, 1.2f, attack: 0.003f, release: 0.3f, [new(1, 1, 0.38f), new(3.93f, 0.2f, 0.07f), new(9.2f, 0.04f, 0.02f)]);

    public static float[] MusicBox(float pitch, float seconds) =>
        Ring(pitch, 1.8f, attack: 0.002f, release: 0.6f, [new(1, 1, 0.6f), new(2, 0.16f, 0.35f), new(5.4f, 0.05f, 0.06f)]);

    public static float[] Vibraphone(float pitch, float seconds) => Waver(
        Ring(pitch, seconds + 0.3f, attack: 0.004f, release: 0.5f, [new(1, 1, 1.3f), new(4, 0.13f, 0.25f), new(10, 0.015f, 0.04f)]), 4.6f,
        0.2f);

    /// <summary>Strings of gut, plucked with the thumb.</summary>
    public static float[] Guitar(float pitch, float seconds) => Ring(pitch, seconds, attack: 0.004f, release: 0.25f,
        [new(1, 1, 0.8f), new(2, 0.45f, 0.45f), new(3, 0.24f, 0.26f), new(4, 0.09f, 0.16f), new(6, 0.05f, 0.07f)]);

    public static float[] Bass(float pitch, float seconds) =>
        Ring(
            pitch, seconds, attack: 0.008f, release: 0.12f, [new(1, 1, 0.8f), new(2, 0.5f, 0.4f), new(3, 0.2f, 0.2f), new(4, 0.06f, 0.1f)]);

    public static float[] Flute(float pitch, float seconds) => Waver(
        Ring(pitch, seconds * 0.92f, attack: 0.06f, release: 0.14f, [new(1, 0.6f, 3), new(2, 0.1f, 2), new(3, 0.035f, 1)]), 5.2f, 0.12f);

    /// <summary>Two reeds a hair apart, which makes them beat.</summary>
    public static float[] Squeezebox(float pitch, float seconds) => Ring(pitch, seconds * 0.9f, attack: 0.05f, release: 0.12f,
        [new(1, 0.42f, 4), new(1.004f, 0.15f, 4), new(2, 0.16f, 3), new(2.008f, 0.06f, 3), new(3, 0.11f, 2), new(4, 0.04f, 2),
            new(5, 0.025f, 1)]);

    public static float[] Hum(float pitch, float seconds) =>
        Ring(pitch, seconds, attack: 0.7f, release: 0.8f, [new(1, 0.7f, Held), new(1.003f, 0.3f, Held), new(2, 0.12f, Held)]);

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
        var samples = new float[(int)(seconds * Sound.Rate)];
        var low = 0f;
        var band = 0f;
        for (var i = 0; i < samples.Length; i++)
        {
            var share = (float)i / samples.Length;
            var step = 2 * MathF.Sin(MathF.PI * from * MathF.Pow(to / from, share) / Sound.Rate);
            low += step * band;
            band += step * (Scatter.Between(-1, 1, i, seed) - low - 0.9f * band);
            samples[i] = band / MathF.Sqrt(step) * (share < rise ? share / rise : MathF.Pow((1 - share) / (1 - rise), 3));
        }

        return samples;
    }

    private static float[] Ring(float pitch, float seconds, float attack, float release, ReadOnlySpan<Overtone> overtones)
    {
        var samples = new float[(int)((seconds + release) * Sound.Rate)];
        foreach (var overtone in overtones)
        {
            // A point that circles and sinks inwards: one multiplication for each sample instead of a sine.
            var turn = Complex.FromPolarCoordinates(
                Math.Exp(-1.0 / (overtone.Life * Sound.Rate)), Math.Tau * pitch * overtone.Times / Sound.Rate);
            var point = new Complex(overtone.Volume, 0);
            for (var i = 0; i < samples.Length; i++, point *= turn) samples[i] += (float)point.Imaginary;
        }

        for (var i = 0; i < samples.Length; i++)
            samples[i] *= MathF.Min(1, i / (attack * Sound.Rate)) * MathF.Min(1, (samples.Length - i) / (release * Sound.Rate));
        return samples;
    }

    private static float[] Waver(float[] samples, float timesASecond, float depth)
    {
        for (var i = 0; i < samples.Length; i++) samples[i] *= 1 + depth * MathF.Sin(MathF.Tau * timesASecond * i / Sound.Rate);
        return samples;
    }
}
