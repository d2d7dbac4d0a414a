namespace Quorrin.Art.Kit;

/// <summary>Samples from -1 to 1. With two channels left and right take turns.</summary>
/// <param name="Loops">The beginning follows on the end.</param>
public sealed record Sound(float[] Samples, int Channels = 1, bool Loops = false)
{
    public const int Rate = 48_000;
}
