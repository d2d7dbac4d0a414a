using System.Numerics;

namespace Quorrin.Engine;

/// <summary>A ball; the largest scale of its object counts for all sides.</summary>
public sealed class SphereCollider : Collider
{
    public float Radius { get; set => Set(ref field, value); } = 0.5f;

    private protected override ConvexShape GetForm(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        return ConvexShape.Sphere(Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)));
    }
}
