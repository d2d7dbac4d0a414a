using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>What a collider is made of and where it sits, seen from its body's object or else from the world.</summary>
internal readonly struct Solid(ConvexShape form, CollisionMesh? mesh, Vector3 scale, Vector3 position, Quaternion rotation)
{
    public readonly ConvexShape ConvexShape = form;
    public readonly CollisionMesh? Mesh = mesh;
    public readonly Vector3 Scale = scale;
    public readonly Vector3 Position = position;
    public readonly Quaternion Rotation = rotation;

    /// <summary>False for NaN, or so far out that single numbers can't tell one metre from the next.</summary>
    public bool IsSomewhere => IsNear(Position) && IsNear(Scale) && Rotation.IsFinite();

    public Bounds Bounds => GetBounds(Position, Rotation);

    /// <summary>Every move of a body rounds the numbers anew; that alone is no change.</summary>
    public bool IsLike(in Solid other)
    {
        const float Nothing = 0.0001f;
        return ReferenceEquals(Mesh, other.Mesh) && ConvexShape.IsLike(other.ConvexShape, Nothing)
            && Vector3.DistanceSquared(Position, other.Position) < Nothing * Nothing
            && Vector3.DistanceSquared(Scale, other.Scale) < Nothing * Nothing
            && (Rotation - other.Rotation).LengthSquared() < Nothing * Nothing;
    }

    public Bounds GetBounds(Vector3 position, Quaternion rotation)
    {
        if (Mesh == null) return ConvexShape.GetBounds(position, rotation);

        var matrix = Matrix4x4.CreateScale(Scale) * Matrix4x4.CreateFromQuaternion(rotation);
        matrix.Translation = position;
        return Mesh.Bounds.Transformed(matrix);
    }

    /// <summary>Adds the triangles near a box that is seen from the mesh's own place.</summary>
    public void FindTriangles(Bounds near, List<int> into)
    {
        var (a, b) = (near.Min / Scale, near.Max / Scale);
        Mesh!.Tree.Find(new Bounds(Vector3.Min(a, b), Vector3.Max(a, b)), into);
    }

    public TriangleShape GetTriangle(int index) => Mesh!.GetTriangle(index, Scale);

    private static bool IsNear(Vector3 place) => place.LengthSquared() < 1e14f;
}
