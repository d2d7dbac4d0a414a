using System.Numerics;

namespace Quorrin.Engine;

/// <summary>The triangles of a model, or the convex body around them. What the solver moves is always convex.</summary>
public sealed class MeshCollider : Collider
{
    /// <summary>Without one, the collider isn't there.</summary>
    public CollisionMesh? Mesh { get; set => Set(ref field, value); }

    public bool IsConvex { get; set => Set(ref field, value); }

    private protected override bool IsEmpty => Mesh == null;

    private protected override CollisionMesh? Triangles => IsConvex ? null : Mesh;

    private protected override ConvexShape GetForm(Vector3 scale) => ConvexShape.Hull(Mesh!.Hull, scale);
}
