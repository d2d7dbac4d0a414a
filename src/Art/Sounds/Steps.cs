/*
 * Builds footsteps as layers over a common dull thud from Sole and registers them under names such
 * as step_grass_1. The number of the foot runs through a whole recipe, as seed and by way of Near,
 * and is what makes the four variants of a ground differ.
 */
using static Quorrin.Art.Sounds.Instruments;

namespace Quorrin.Art.Sounds;

/// <summary>Feet on each kind of ground, four of each, since two equal steps sound like a machine.</summary>
public sealed class Steps : NoiseFamily
{
    private const int Feet = 4;

    public Steps()
    {
        Add("grass", foot => Sole(150, 0.8f, foot).Add(0.008f, Rustle(Near(1500, foot), 800, 0.13f, rise: 0.12f, seed: foot), 0.45f)
            .Add(0.02f, Rustle(Near(4200, foot), 3000, 0.11f, rise: 0.3f, seed: foot), 0.15f));
        Add("sand", foot => Sole(120, 0.5f, foot).Add(0, Rustle(Near(2300, foot), 1300, 0.17f, rise: 0.25f, seed: foot), 0.6f)
            .Add(0.03f, Rustle(Near(5600, foot), 4400, 0.14f, rise: 0.3f, seed: foot), 0.25f));
        Add("stone", foot => Sole(190, 0.6f, foot).Add(0, Knock(Near(360, foot), 0.012f), 0.6f)
            .Add(0, Rustle(Near(2600, foot), 1500, 0.08f, rise: 0.04f, seed: foot), 0.4f)
            .Add(0.04f, Rustle(Near(4600, foot), 3600, 0.09f, rise: 0.3f, seed: foot), 0.2f));
        Add("wood", foot => Sole(120, 0.5f, foot).Add(0, Knock(Near(185, foot), 0.03f)).Add(0.002f, Knock(Near(440, foot), 0.012f), 0.4f)
            .Add(0, Rustle(Near(1700, foot), 1000, 0.05f, rise: 0.02f, seed: foot), 0.35f));
        Add("water", foot => Sole(130, 0.5f, foot).Add(0, Rustle(Near(1100, foot), 2900, 0.24f, rise: 0.12f, seed: foot), 0.6f)
            .Add(0.07f, Bubble(Near(480, foot), 800, 0.05f), 0.25f).Add(0.15f, Bubble(Near(720, foot), 1200, 0.04f), 0.15f));
    }

    private void Add(string ground, Func<int, Tape> step)
    {
        // A foreach variable is new in each round, so every recipe keeps its own foot. A counter
        // of a for loop would be shared by them.
        foreach (var foot in Enumerable.Range(1, Feet)) AddNoise($"step_{ground}_{foot}", () => step(foot));
    }

    private static Tape Sole(float pitch, float volume, int foot) => new Tape().Add(0, Bubble(Near(pitch, foot), 70, 0.07f), volume);

    /// <summary>
    /// A pitch of 1500 lands between 1290 and 1740. The pitch is also part of the scatter's key, so
    /// the layers of one step shift independently.
    /// </summary>
    private static float Near(float pitch, int foot) => pitch * Scatter.Between(0.86f, 1.16f, foot, (int)pitch);
}
