/*
 * Registers the noises of field work and a loop of rain, all mixed from short bubbles and rustles.
 * Clod and Patter add to the tape they are given and return it, so calls can be nested, as shovel
 * does with its two clods. Rain starts from Patter as well and lays two more layers over it.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>Earth, seeds and water.</summary>
public sealed class FarmSounds : NoiseFamily
{
    public FarmSounds()
    {
        AddNoise("till", () => Clod(new Tape(), 0));
        AddNoise("shovel", () => Clod(Clod(new Tape(), 0.35f), 0.95f).Add(0.33f, Rustle(3200, 1500, 0.12f), 0.5f));
        AddNoise("sow", () => Patter(new Tape(), 0.3f, 8, 1700).Add(0.32f, Bubble(190, 110, 0.12f), 0.8f));
        AddNoise("pour", () => Patter(new Tape().Add(0, Rustle(2600, 3400, 1.3f, rise: 0.35f), 0.3f), 1.1f, 46, 900));
        AddMusic("rain", Rain);
    }

    private static Tape Clod(Tape tape, float second) =>
        tape.Add(second, Bubble(150, 65, 0.13f)).Add(second + 0.01f, Rustle(1300, 500, 0.32f, rise: 0.04f), 0.6f);

    /// <summary>
    /// Drops fall at scattered times within the given seconds, each gliding up by half: at 1700 Hz
    /// they start between 1190 and 2720 Hz.
    /// </summary>
    private static Tape Patter(Tape tape, float seconds, int drops, float pitch)
    {
        for (var drop = 0; drop < drops; drop++)
        {
            var own = pitch * Scatter.Between(0.7f, 1.6f, drop);
            tape.Add(Scatter.At(drop, 1) * seconds, Bubble(own, own * 1.5f, 0.03f), Scatter.Between(0.1f, 0.4f, drop, 2));
        }

        return tape;
    }

    // Single drops on leaves and puddles before a soft curtain that swells with the wind.
    private static Sound Rain()
    {
        const int seconds = 24;
        var tape = Patter(new Tape(), seconds, 40 * seconds, 1500);
        for (var leaf = 0; leaf < 30 * seconds; leaf++)
            tape.Add(Scatter.At(leaf, 3) * seconds, Rustle(Scatter.Between(2500, 6000, leaf, 4), 2000, 0.02f, rise: 0.02f, seed: leaf),
                Scatter.Between(0.05f, 0.3f, leaf, 5));
        // Gusts last 2.5 s and start every 0.5 s, so about five overlap. Each has its own seed, or
        // they would repeat one noise like an echo.
        for (var gust = 0; gust < seconds * 2; gust++)
            tape.Add(gust * 0.5f, Rustle(3000, 2400, 2.5f, rise: 0.35f, seed: gust), Scatter.Between(0.06f, 0.12f, gust, 6));
        return tape.ToLoop(seconds, Level.Weather, channels: 1);
    }
}
