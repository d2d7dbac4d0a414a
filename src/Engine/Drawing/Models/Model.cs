using System.Numerics;
using System.Text.Json.Nodes;
using Quorrin.Engine.Animation;

namespace Quorrin.Engine.Drawing;

/// <summary>What a model file holds: parts, bones and named places in a tree, and the clips that move them.</summary>
public sealed partial class Model
{
    public string Name { get; }

    /// <summary>The first one is the root; parents stand before their children.</summary>
    public ModelNode[] Nodes { get; }

    public Clip[] Clips { get; }

    /// <summary>Every material of the model once. Copies of the model share them.</summary>
    public Material[] Materials { get; }

    /// <summary>What its maker wrote on the root: the slot it is worn in, the parts it hides, the moods of a face.</summary>
    public JsonObject Notes { get; init; } = [];

    public Model(string name, ModelNode[] nodes, Clip[] clips)
    {
        Name = name;
        Nodes = nodes;
        Clips = clips;
        Materials = nodes.Where(node => node.Material != null).Select(node => node.Material!).Distinct().ToArray();
    }

    public static Model Load(string path) => Read(path, File.ReadAllBytes(path));

    /// <summary>From the bytes of a .glb file; its path gives the name.</summary>
    public static Model Read(string path, byte[] file) => ModelReader.Read(file, Path.GetFileNameWithoutExtension(path));

    public Clip? FindClip(string name) => Array.Find(Clips, clip => clip.Name == name);
}

/// <summary>A part, a bone or a named place of a model, at rest in its parent's space.</summary>
public sealed class ModelNode
{
    public required string Name { get; init; }

    /// <summary>Its place in <see cref="Model.Nodes"/>; -1 for the root.</summary>
    public int Parent { get; init; } = -1;

    public Vector3 Position { get; init; }
    public Quaternion Rotation { get; init; } = Quaternion.Identity;
    public Vector3 Scale { get; init; } = Vector3.One;

    /// <summary>Null for bones and places.</summary>
    public Mesh? Mesh { get; init; }

    public Material? Material { get; init; }
    public bool CastsShadows { get; init; } = true;

    internal Matrix4x4 Place =>
        Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(Rotation) * Matrix4x4.CreateTranslation(Position);

    internal bool IsUnmoved => Position == Vector3.Zero && Rotation == Quaternion.Identity && Scale == Vector3.One;

    /// <summary>Hidden until the game shows it, such as a face that laughs.</summary>
    public bool IsSpare { get; init; }
}
