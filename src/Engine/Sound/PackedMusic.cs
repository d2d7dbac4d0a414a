namespace Quorrin.Engine;

/// <summary>Music as it stands in its file, in packets of some milliseconds. Unpacked, two minutes of it would take 23 MB.</summary>
/// <param name="Skipped">Moments at the beginning that only warm up the decoder.</param>
/// <param name="MomentCount">Moments that are heard.</param>
internal sealed record PackedMusic(List<byte[]> Packets, int Channels, int Skipped, int MomentCount)
{
    public const int Rate = 48_000;
}
