namespace Quorrin.Art.Kit;

/// <summary>A piece of a model with a material of its own, which the game can hide or colour.</summary>
/// <param name="Name">Unique within the model.</param>
/// <param name="Mesh">Its painted triangles.</param>
/// <param name="Tint">A colour that multiplies the painted ones and that the game may change: skin, hair.</param>
/// <param name="Material">Pieces with the same material name are tinted together.</param>
public sealed record Part(string Name, Mesh Mesh, string Material = "Paint", Color? Tint = null)
{
    /// <summary>Not drawn until the game asks for it, like the eyes of another mood.</summary>
    public bool IsSpare { get; init; }
}

/// <summary>A named place on a model: a seat, a lamp's flame, the grip of a tool.</summary>
/// <param name="Name">What the game looks for.</param>
/// <param name="Position">In the space of the whole model.</param>
/// <param name="Turn">Euler angles in degrees.</param>
/// <param name="Bone">The bone that carries it, if any.</param>
public sealed record Spot(string Name, Vector3 Position, Vector3 Turn = default, string? Bone = null);

/// <summary>Everything that goes into one model file.</summary>
public sealed class Model
{
    public List<Part> Parts { get; } = [];
    public List<Spot> Spots { get; } = [];
    public List<Clip> Clips { get; } = [];
    public Skeleton? Skeleton { get; init; }

    /// <summary>The spot of a body that carries this model, which then stands around that spot.</summary>
    public string? WornAt { get; init; }

    public Model(params IEnumerable<Part> parts) => Parts.AddRange(parts);

    public Model(Mesh mesh) : this(new Part("Body", mesh)) { }

    public static implicit operator Model(Mesh mesh) => new(mesh);

    /// <summary>Triangles of what is drawn at first.</summary>
    public int Triangles => Parts.Where(part => !part.IsSpare).Sum(part => part.Mesh.Triangles);

    public Model With(params IEnumerable<Spot> spots)
    {
        Spots.AddRange(spots);
        return this;
    }

    public Model With(params IEnumerable<Clip> clips)
    {
        Clips.AddRange(clips);
        return this;
    }
}
