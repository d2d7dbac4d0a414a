using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Shows a stiff mesh.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set => Change(ref field, value); }

    public override Bounds Bounds => Mesh == null ? new Bounds(Position, Position) : Mesh.Bounds.Transformed(Transform.WorldMatrix);

    /// <summary>In metres from the start of the ray to the mesh as it is seen; null when the ray passes it.</summary>
    public float? FindDistance(Ray ray, float reach)
    {
        if (Mesh == null) return null;

        var from = Transform.ToLocalPoint(ray.Origin);
        var way = Transform.ToLocalPoint(ray.At(1)) - from;
        return CastHit.FindFront(CollisionMesh.Of(Mesh), from, way, reach);
    }

    private protected override Mesh? Shape => Mesh;
}
