using Quorrin.Art.Files;

namespace Quorrin.Art.Workshop;

/// <summary>A piece of music, saved as an .ogg.</summary>
public sealed class MusicDesign(Family family, string name, Func<Sound> play, Source source) : Design(family, name, source)
{
    protected override string Extension => ".ogg";

    protected override byte[] MakeFile() => MusicFile.Write(play());
}
