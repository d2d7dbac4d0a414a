using Quorrin.Art.Files;

namespace Quorrin.Art.Workshop;

/// <summary>A short sound, saved as a .wav.</summary>
public sealed class SoundDesign(Family family, string name, Func<Sound> play, Source source) : Design(family, name, source)
{
    protected override string Extension => ".wav";

    protected override byte[] MakeFile() => SoundFile.Write(play());
}
