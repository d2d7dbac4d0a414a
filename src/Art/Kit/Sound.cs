namespace Quorrin.Art.Kit;

/// <summary>Samples from -1 to 1. With two channels left and right take turns.</summary>
public sealed record Sound(float[] Samples, int Channels = 1)
{
    public const int Rate = 44100;
}
