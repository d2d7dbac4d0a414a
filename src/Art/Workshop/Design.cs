namespace Quorrin.Art.Workshop;

/// <summary>One work that the workshop can make: its name, and where the code that lists it stands.</summary>
public abstract class Design(Family family, string name, Source source)
{
    public Family Family { get; } = family;
    public string Name { get; } = name;
    public Source Source { get; } = source;

    /// <summary>Its place in the output folder, as in "trees/oak.glb".</summary>
    public string Path => $"{Family.Name}/{Name}{Extension}";

    protected abstract string Extension { get; }

    public byte[] Make()
    {
        try
        {
            return MakeFile();
        }
        catch (Exception error) when (error is not ArtException)
        {
            throw new ArtException(Source.Of(error) ?? Source, $"'{Name}' cannot be made: {error.Message}");
        }
    }

    protected abstract byte[] MakeFile();
}
