using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Level rectangles that are laid over the ground, unlit and see-through. A renderer's tint gives them their colour.</summary>
internal sealed class FlatMesh
{
    private static readonly Material s_material = MakeMaterial();

    private readonly MeshWriter _mesh = new();

    public static MeshRenderer AddRenderer(SceneObject on, Color color) => on.Add<MeshRenderer>(renderer =>
    {
        renderer.Material = s_material;
        renderer.CastsShadows = false;
        renderer.Tint = color;
    });

    public FlatMesh Add(float left, float back, float right, float front, float height = 0)
    {
        var first = _mesh.Add(new(left, height, back), Vector3.UnitY, uint.MaxValue);
        _mesh.Add(new(left, height, front), Vector3.UnitY, uint.MaxValue);
        _mesh.Add(new(right, height, front), Vector3.UnitY, uint.MaxValue);
        _mesh.Add(new(right, height, back), Vector3.UnitY, uint.MaxValue);
        _mesh.AddTriangle(first, first + 1, first + 2);
        _mesh.AddTriangle(first, first + 2, first + 3);
        return this;
    }

    /// <summary>Null without any rectangle.</summary>
    public Mesh? ToMesh(string name) => _mesh.Count == 0 ? null : _mesh.ToMesh(name);

    private static Material MakeMaterial()
    {
        var material = new Material("Editor marks", MaterialKind.Picture);
        material.SetBlendMode(BlendMode.Fade);
        return material;
    }
}
