using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>The sounds of chopping, mining, shooting, cooking and eating.</summary>
public sealed class WorkNoises : Family
{
    public WorkNoises()
    {
        AddSound("pick", () => new Tape(0.4f).Add(0, Clink(1560, 0.035f)).Add(0, Knock(330, 0.02f), 0.8f)
            .Add(0.02f, Rustle(3000, 1400, 0.16f), 0.35f).ToMono(0.5f));
        AddSound("blow", () => new Tape(0.3f).Add(0, Knock(150, 0.045f)).Add(0, Bubble(190, 70, 0.12f), 0.9f).ToMono(0.6f));
        AddSound("swing", () => new Tape(0.25f).Add(0, Rustle(500, 1500, 0.2f, rise: 0.6f)).ToMono(0.18f));
        AddSound("rustle", () => new Tape(0.45f).Add(0, Rustle(2200, 1300, 0.22f, rise: 0.15f))
            .Add(0.12f, Rustle(2800, 1500, 0.28f, rise: 0.2f, seed: 1), 0.7f).ToMono(0.35f));
        AddSound("crumble", () => Patter(0.7f, 9, 180, 520).Add(0, Bubble(160, 60, 0.25f), 1.4f).ToMono(0.6f));
        AddSound("tree_fall", TreeFall);
        AddSound(
            "bow", () => new Tape(0.5f).Add(0, Guitar(147, 0.08f)).Add(0.01f, Rustle(2600, 900, 0.25f, rise: 0.1f), 0.3f).ToMono(0.45f));
        AddSound("snap", () => new Tape(0.4f).Add(0, Knock(720, 0.012f)).Add(0.11f, Knock(190, 0.05f), 1.2f).ToMono(0.55f));
        AddSound("hurt", () => new Tape(0.35f).Add(0, Knock(130, 0.04f)).Add(0.02f, Bubble(520, 260, 0.22f), 0.8f).ToMono(0.5f));
        AddSound("faint", () => new Tape(1.5f).Add(0, Bubble(620, 150, 0.9f), 0.6f).Add(1.1f, Bubble(140, 60, 0.25f)).ToMono(0.5f));
        AddSound("eat", () => Thrice(bite => Rustle(1900 - bite * 250, 800, 0.11f, rise: 0.03f, seed: bite)).ToMono(0.38f));
        AddSound("drink", () => Thrice(gulp => Bubble(210 + gulp * 25, 380 + gulp * 40, 0.12f)).ToMono(0.42f));
        AddSound("fill", Fill);
        AddSound("fire", () => Patter(0.9f, 8, 1100, 2600).Add(0, Rustle(260, 620, 0.8f, rise: 0.25f), 1.2f).ToMono(0.4f));
        AddSound("sizzle", () => Patter(1.8f, 16, 1800, 3400).Add(0, Rustle(4200, 3600, 1.7f, rise: 0.1f), 0.5f).ToMono(0.25f));
    }

    /// <summary>Small knocks at random, each softer than the last.</summary>
    private static Tape Patter(float seconds, int count, float low, float high)
    {
        var tape = new Tape(seconds + 0.2f);
        for (var i = 0; i < count; i++)
            tape.Add(
                seconds * (i + Scatter.At(i, 3)) / count * 0.8f, Knock(Scatter.Between(low, high, i), 0.012f), 0.8f - 0.6f * i / count);
        return tape;
    }

    private static Tape Thrice(Func<int, float[]> sound)
    {
        var tape = new Tape(0.7f);
        for (var i = 0; i < 3; i++) tape.Add(i * 0.19f, sound(i), 1 - 0.15f * i);
        return tape;
    }

    // The trunk creaks faster and faster, the crown rushes down and lands.
    private static Sound TreeFall()
    {
        var tape = new Tape(1.8f).Add(0.35f, Rustle(900, 2400, 0.9f, rise: 0.72f), 0.5f).Add(1f, Bubble(130, 45, 0.45f), 1.6f);
        for (var i = 0; i < 9; i++) tape.Add(0.6f * MathF.Sqrt(i / 9f), Knock(300 - i * 14, 0.014f), 0.5f);
        return tape.Add(1f, Knock(110, 0.07f)).ToMono(0.65f);
    }

    private static Sound Fill()
    {
        var tape = new Tape(0.7f);
        for (var i = 0; i < 7; i++) tape.Add(i * 0.075f, Bubble(300 + i * 60, 480 + i * 90, 0.08f), Scatter.Between(0.6f, 1, i));
        return tape.ToMono(0.38f);
    }
}
