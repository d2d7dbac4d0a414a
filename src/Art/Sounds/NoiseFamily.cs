using Quorrin.Art.Workshop;

namespace Quorrin.Art.Sounds;

/// <summary>Short sounds that belong together.</summary>
public abstract class NoiseFamily : Family
{
    /// <param name="level">One of <see cref="Level"/>.</param>
    private protected void AddNoise(string name, Func<Tape> play, float level = Level.Hand) => AddSound(name, () => play().ToMono(level));
}
