using System.Numerics;
using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>One of the game's models with white vertices and another material, so that a texture shows in its own colours.</summary>
public sealed class PaintableModel
{
    // Every model on show fits into a ball of this radius, whatever its real size.
    private const float ShownRadius = 0.8f;

    // The fourth byte of a vertex colour is baked occlusion, which stays.
    private const uint White = 0x00FFFFFF;

    private readonly Model _model;

    public PaintableModel(Model original, Material material)
    {
        var nodes = Array.ConvertAll(original.Nodes, node => node.Mesh == null ? node : Whitened(node, material));
        _model = new Model(original.Name, nodes, original.Clips) { Notes = original.Notes };
    }

    /// <summary>The parts of skin and hair that are not drawn below it.</summary>
    public IEnumerable<string> Hides => _model.Notes["hides"]?.AsArray().GetValues<string>() ?? [];

    private IEnumerable<ModelNode> Parts => _model.Nodes.Where(node => node.Mesh != null && !node.IsSpare);

    /// <summary>At rest around a point, with its good side to the camera and a mesh collider for each part.</summary>
    public SceneObject Show(Vector3 position)
    {
        var points = Parts.SelectMany(part => part.Mesh!.Points).ToArray();

        // The mirror brush needs the model's own plane of symmetry at x = 0.
        var middle = Bounds.Of(points).Center with { X = 0 };
        var scale = ShownRadius / points.Max(point => Vector3.Distance(point, middle));
        var isWornBehind = (string?)_model.Notes["slot"] == "Backpack";

        var shown = new SceneObject(_model.Name) { Position = position };
        var turned = new SceneObject("Turned", shown) { Rotation = Angles.FromEuler(0, isWornBehind ? 0 : 180, 0) };
        turned.Transform.LocalScale = new Vector3(scale);
        foreach (var part in Parts) AddAtRest(turned, part).Transform.LocalPosition = -middle;
        return shown;
    }

    /// <summary>Clothes take the wearer's bones by their names, an animal keeps its own, and stiff things hang on the slot.</summary>
    public SceneObject Wear(SceneObject slot, Transform skeleton)
    {
        var worn = _model.AddTo(slot);
        if (_model.FindClip("idle") is { } idle) Ornaments.Play(worn, idle);
        else
            foreach (var part in worn.GetAllBelow<SkinnedRenderer>()) part.BindTo(skeleton);
        return worn;
    }

    /// <summary>For as long as it is painted: it takes 8 MB.</summary>
    public PaintSurface MakeSurface() => new([.. Parts.Select(part => part.Mesh!)]);

    private static SceneObject AddAtRest(SceneObject parent, ModelNode part)
    {
        var mesh = Copy(part.Mesh!, skin: null);
        var added = new SceneObject(part.Name, parent);
        added.Add<MeshCollider>(collider => collider.Mesh = CollisionMesh.Of(part.Mesh!));
        added.Add<MeshRenderer>(renderer =>
        {
            renderer.Mesh = mesh;
            renderer.Material = part.Material!;
        });
        return added;
    }

    private static ModelNode Whitened(ModelNode part, Material material)
    {
        var mesh = Copy(part.Mesh!, part.Mesh!.Skin);
        mesh.Colors = Array.ConvertAll(mesh.Colors, color => color | White);
        mesh.Footprint = part.Mesh.Footprint;
        return new ModelNode
        {
            Name = part.Name,
            Parent = part.Parent,
            Position = part.Position,
            Rotation = part.Rotation,
            Scale = part.Scale,
            IsSpare = part.IsSpare,
            Mesh = mesh,
            Material = material,
        };
    }

    private static Mesh Copy(Mesh mesh, Skin? skin) => new()
    {
        Name = mesh.Name,
        Points = mesh.Points,
        Indices = mesh.Indices,
        Normals = mesh.Normals,
        TextureSpots = mesh.TextureSpots,
        Colors = mesh.Colors,
        Surfaces = mesh.Surfaces,
        Skin = skin,
    };
}
