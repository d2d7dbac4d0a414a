using Quorrin.Art.Workshop;
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>Earth, seeds and water.</summary>
public sealed class FarmSounds : Family
{
    public FarmSounds()
    {
        AddSound("till", () => Clod(new Tape(0.45f), 0).ToMono(0.5f));
        AddSound("shovel", () => Clod(Clod(new Tape(1.5f), 0.35f), 0.95f).Add(0.33f, Rustle(3200, 1500, 0.12f), 0.5f).ToMono(0.5f));
        AddSound("sow", () => Patter(new Tape(0.5f), 0.3f, 8, 1700).Add(0.32f, Bubble(190, 110, 0.12f), 0.8f).ToMono(0.35f));
        AddSound("pour", () => Patter(new Tape(1.3f).Add(0, Rustle(2600, 3400, 1.3f, rise: 0.35f), 0.3f), 1.1f, 46, 900).ToMono(0.35f));
        AddSound("rain", Rain);
    }

    private static Tape Clod(Tape tape, float second) =>
        tape.Add(second, Bubble(150, 65, 0.13f)).Add(second + 0.01f, Rustle(1300, 500, 0.32f, rise: 0.04f), 0.6f);

    private static Tape Patter(Tape tape, float seconds, int drops, float pitch)
    {
        for (var drop = 0; drop < drops; drop++)
        {
            var own = pitch * Scatter.Between(0.7f, 1.6f, drop);
            tape.Add(Scatter.At(drop, 1) * seconds, Bubble(own, own * 1.5f, 0.03f), Scatter.Between(0.1f, 0.4f, drop, 2));
        }

        return tape;
    }

    // It plays in a loop, so its end is faded into its beginning.
    private static Sound Rain()
    {
        const float seconds = 7;
        var tape = Patter(new Tape(seconds), seconds, 520, 1500);
        for (var gust = 0; gust < seconds * 4; gust++)
            tape.Add(gust * 0.25f, Rustle(2300, 2100, 1.5f, rise: 0.3f, seed: gust), 0.16f);

        var samples = tape.ToMono(0.3f).Samples;
        var overlap = Sound.Rate;
        var loop = samples[overlap..^overlap];
        for (var i = 0; i < overlap; i++)
        {
            var (rising, falling) = MathF.SinCos(i * MathF.PI / 2 / overlap);
            loop[i] = loop[i] * rising + samples[samples.Length - overlap + i] * falling;
        }

        return new Sound(loop);
    }
}
