/*
 * Parses a .glb file and walks its node tree from the first root of the default scene, making a
 * flat list of model nodes with parents before children. On the way each node with geometry gets a
 * mesh from MeshReader and a material, and ClipReader turns the animations into clips. Far
 * versions are collected by name first, since the walk looks them up and leaves them out as nodes.
 * An instance serves one file and holds the lists that the steps share.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Quorrin.Maths;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;
using GltfMaterial = SharpGLTF.Schema2.Material;

namespace Quorrin.Engine.Drawing;

/// <summary>
/// Reads .glb files. They are right-handed and count texture coordinates from the top; the game is left-handed and counts from the bottom.
/// </summary>
internal sealed class ModelReader
{
    private const string FarSuffix = ".far";
    private const string SharedPaint = "Paint";

    private static readonly ReadSettings s_settings = new() { Validation = ValidationMode.Skip };

    private readonly string _name;
    private readonly ModelRoot _file;
    private readonly Node _root;
    private readonly Dictionary<string, Node> _farParts = [];
    /// <summary>
    /// Keyed by name, so parts that name the same material share one object.
    /// </summary>
    private readonly Dictionary<string, Material> _materials = [];
    private readonly List<ModelNode> _nodes = [];

    private ModelReader(byte[] file, string name)
    {
        _name = name;
        _file = ModelRoot.ParseGLB(file, s_settings);
        _root = _file.DefaultScene.VisualChildren.First();
    }

    public static Model Read(byte[] file, string name)
    {
        try
        {
            return new ModelReader(file, name).Read();
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            // Whatever goes wrong, from a broken file to an extra of the wrong type, reaches the
            // caller as one kind of exception that names the model.
            throw new InvalidDataException($"Model '{name}' can't be read: {error.Message}", error);
        }
    }

    private Model Read()
    {
        // Two far parts of the same name make Add throw, and the model isn't read.
        foreach (var node in _file.LogicalNodes)
            if (node.Name.EndsWith(FarSuffix)) _farParts.Add(node.Name, node);

        AddNode(_root, -1);
        return new Model(_name, [.. _nodes], [.. _file.LogicalAnimations.Select(ClipReader.Read)])
        {
            Notes = _root.Extras as JsonObject ?? [],
        };
    }

    private void AddNode(Node node, int parent)
    {
        // Leaves out whatever hangs below a far part as well.
        if (node.Name.EndsWith(FarSuffix)) return;

        var place = node.LocalTransform.GetDecomposed();
        var index = _nodes.Count;
        // The node is added before its children are visited, so its index is settled when they
        // store it as their parent. Whether shadows are cast is asked of the root and holds for
        // the whole model, while "spare" belongs to the single node.
        _nodes.Add(new ModelNode
        {
            Name = node.Name,
            Parent = parent,
            Position = Mirrored(place.Translation),
            Rotation = Mirrored(place.Rotation),
            Scale = place.Scale,
            Mesh = node.Mesh == null ? null : PartOf(node),
            Material = node.Mesh == null ? null : MaterialOf(node),
            CastsShadows = Extra(_root, "casts_shadow")?.GetValue<bool>() ?? true,
            IsSpare = Extra(node, "spare")?.GetValue<bool>() ?? false,
        });
        foreach (var child in node.VisualChildren) AddNode(child, index);
    }

    private Mesh PartOf(Node node)
    {
        var mesh = MeshReader.Read(node);
        mesh.GoneFrom = Extra(_root, "gone_from")?.GetValue<float>() ?? float.PositiveInfinity;
        // Bounds are in the part's own space. A stiff part from y = 0 to 0.1 gets no footprint, as
        // its top isn't above 0.18; one from 0 to 1 does.
        if (Extra(_root, "worn_at") == null && StandsOnTheGround(mesh)) mesh.Footprint = mesh.Bounds;
        // The far version of "Trunk" is the node "Trunk.far", wherever it stands in the file.
        if (!_farParts.TryGetValue(node.Name + FarSuffix, out var far)) return mesh;

        mesh.FarMesh = MeshReader.Read(far);
        mesh.FarFrom = Extra(_root, "far_from")?.GetValue<float>() ?? float.PositiveInfinity;
        return mesh;
    }

    // Flat things need no shade, but the feet of a figure stand for all of it.
    private static bool StandsOnTheGround(Mesh mesh) =>
        mesh.Bounds.Min.Y is > -0.3f and < 0.1f && (mesh.Skin != null || mesh.Bounds.Max.Y > 0.18f);

    /// <summary>
    /// All models share the white paint, so that everything of one kind is drawn at once. What players can paint has a material of its own,
    /// called like the model.
    /// </summary>
    private Material MaterialOf(Node node)
    {
        var surface = node.Mesh.Primitives[0];
        // Texture coordinates mark a part that players can paint; its material takes the model's
        // name, whatever the file calls it.
        if (surface.GetVertexAccessor("TEXCOORD_0") != null) return MaterialNamed(_name, surface.Material);
        if (surface.Material == null || surface.Material.Name == SharedPaint) return Material.Paint;
        return MaterialNamed(surface.Material.Name, surface.Material);
    }

    private Material MaterialNamed(string name, GltfMaterial? source)
    {
        // The first surface that uses a name settles the colour for all later ones.
        if (_materials.TryGetValue(name, out var material)) return material;

        // Without a material or a base colour the tint is white.
        var tint = source?.FindChannel("BaseColor")?.Color ?? Vector4.One;
        material = new Material(name) { Color = Color.FromLinear(new Vector3(tint.X, tint.Y, tint.Z), tint.W) };
        return _materials[name] = material;
    }

    /// <summary>
    /// Null when there are no extras, when they aren't an object or when the name is missing;
    /// callers then fall back to their defaults.
    /// </summary>
    internal static JsonNode? Extra(LogicalChildOfRoot owner, string name) => (owner.Extras as JsonObject)?[name];

    internal static Vector3 Mirrored(Vector3 v) => v with { X = -v.X };

    /// <summary>
    /// A mirror in x keeps turns about x and reverses those about y and z, hence the two signs.
    /// </summary>
    internal static Quaternion Mirrored(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);
}
