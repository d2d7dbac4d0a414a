/*
 * Registers mono sounds that are mixed on tapes from basic instruments and from two compound ones,
 * Patter and Gulp. These two return bare samples and not a tape, so that a recipe can lay them
 * down with a start and a volume like any other layer. Thrice, TreeFall and Fill build whole tapes
 * in loops, with pitch, time or volume depending on the counter.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The sounds of chopping, mining, shooting, cooking and eating.</summary>
public sealed class WorkNoises : NoiseFamily
{
    public WorkNoises()
    {
        AddNoise("pick", () => new Tape().Add(0, Rustle(4200, 1700, 0.07f, rise: 0.01f)).Add(0, Knock(640, 0.007f), 0.9f)
            .Add(0.003f, Knock(1130, 0.005f), 0.6f).Add(0, Knock(170, 0.025f), 0.7f).Add(0.05f, Patter(0.2f, 6, 900, 2400), 0.25f));
        AddNoise("blow", () => new Tape().Add(0, Knock(150, 0.045f)).Add(0, Bubble(190, 70, 0.12f), 0.9f));
        AddNoise("swing", () => new Tape().Add(0, Rustle(500, 1500, 0.2f, rise: 0.6f)));
        AddNoise("rustle", () => new Tape().Add(0, Rustle(2200, 1300, 0.22f, rise: 0.15f))
            .Add(0.12f, Rustle(2800, 1500, 0.28f, rise: 0.2f, seed: 1), 0.7f));
        AddNoise("crumble", () => new Tape().Add(0, Patter(0.7f, 9, 180, 520)).Add(0, Bubble(160, 60, 0.25f), 1.4f));
        AddNoise("tree_fall", TreeFall);
        AddNoise("bow", () => new Tape().Add(0, Guitar(147, 0.08f)).Add(0.01f, Rustle(2600, 900, 0.25f, rise: 0.1f), 0.3f));
        AddNoise("snap", () => new Tape().Add(0, Knock(720, 0.012f)).Add(0.11f, Knock(190, 0.05f), 1.2f));
        AddNoise("hurt", () => new Tape().Add(0, Knock(130, 0.04f)).Add(0.02f, Bubble(520, 260, 0.22f), 0.8f));
        // The slide takes 0.9 s and the thud waits until 1.1 s, which leaves a short silence
        // before the fall ends.
        AddNoise("faint", () => new Tape().Add(0, Bubble(620, 150, 0.9f), 0.6f).Add(1.1f, Bubble(140, 60, 0.25f)));
        AddNoise("eat", () => Thrice(bite => Rustle(1900 - bite * 250, 800, 0.11f, rise: 0.03f, seed: bite)));
        AddNoise("drink", () => Thrice(gulp => Gulp(170 + gulp * 20, 0.13f, gulp)));
        AddNoise("fill", Fill);
        AddNoise("fire", () => new Tape().Add(0, Patter(0.9f, 8, 1100, 2600)).Add(0, Rustle(260, 620, 0.8f, rise: 0.25f), 1.2f));
        AddNoise("sizzle", () => new Tape().Add(0, Patter(1.8f, 16, 1800, 3400)).Add(0, Rustle(4200, 3600, 1.7f, rise: 0.1f), 0.5f));
    }

    /// <summary>Small knocks at random, each softer than the last.</summary>
    private static float[] Patter(float seconds, int count, float low, float high)
    {
        // The extra 0.1 s gives the last knocks room to ring out.
        var samples = new float[(int)((seconds + 0.1f) * Sound.Rate)];
        for (var i = 0; i < count; i++)
        {
            // Every knock has its own slot, in the first 80 % of the time. With 8 knocks in 0.9 s
            // the fifth starts at 0.36 s plus its scatter.
            var start = (int)(seconds * (i + Scatter.At(i, 3)) / count * 0.8f * Sound.Rate);
            var knock = Knock(Scatter.Between(low, high, i), 0.012f);
            // Knocks may overlap, so they are summed, and what would run past the buffer is
            // dropped. Of 8 knocks the first has volume 0.8 and the last 0.275.
            for (var k = 0; k < knock.Length && start + k < samples.Length; k++) samples[start + k] += knock[k] * (0.8f - 0.6f * i / count);
        }

        return samples;
    }

    /// <summary>Air that changes places with water: more noise than tone.</summary>
    private static float[] Gulp(float pitch, float seconds, int seed)
    {
        var samples = Bubble(pitch, pitch * 1.8f, seconds);
        var water = Rustle(pitch * 2.5f, pitch * 5, seconds, rise: 0.3f, seed: seed);
        // Both arrays are read at the same index, so the noise must be at least as long as the
        // bubble. That is why both get the same seconds.
        for (var i = 0; i < samples.Length; i++) samples[i] = 0.6f * samples[i] + 0.7f * water[i];
        return samples;
    }

    private static Tape Thrice(Func<int, float[]> sound)
    {
        var tape = new Tape();
        // The starts are 0, 0.19 and 0.38 s, the volumes 1, 0.85 and 0.7.
        for (var i = 0; i < 3; i++) tape.Add(i * 0.19f, sound(i), 1 - 0.15f * i);
        return tape;
    }

    // The trunk creaks faster and faster, the crown rushes down and lands.
    private static Tape TreeFall()
    {
        var tape = new Tape().Add(0.35f, Rustle(900, 2400, 0.9f, rise: 0.72f), 0.5f).Add(1f, Bubble(130, 45, 0.45f), 1.6f);
        // The square root draws the creaks together: the first three come at 0, 0.2 and 0.28 s,
        // the last at 0.57 s.
        for (var i = 0; i < 9; i++) tape.Add(0.6f * MathF.Sqrt(i / 9f), Knock(300 - i * 14, 0.014f), 0.5f);
        return tape.Add(1f, Knock(110, 0.07f));
    }

    // The stream into a bottle rises in pitch as the bottle fills.
    private static Tape Fill()
    {
        var tape = new Tape().Add(0, Rustle(900, 2600, 0.75f, rise: 0.6f), 0.5f);
        // The step of 0.05 s is shorter than a gulp of 0.09 s, so the gulps run into one stream.
        // Their pitch climbs from 240 to 548.
        for (var i = 0; i < 12; i++)
            tape.Add(i * 0.05f + Scatter.At(i) * 0.03f, Gulp(240 + i * 28, 0.09f, i), Scatter.Between(0.3f, 0.8f, i, 1));
        return tape;
    }
}
