using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>The triangles of a model, to bump into and to hit with rays. Made once and shared by all colliders that use it.</summary>
public sealed class CollisionMesh
{
    internal readonly Vector3[] Points;
    internal readonly int[] Corners;
    internal readonly Vector2[]? TextureCoordinates;
    private TriangleTree? _tree;
    private Vector3[]? _hull;

    /// <param name="points">Corner points in the model's space.</param>
    /// <param name="corners">Three indices for each triangle. The cross product of its first and second side points out of its front.</param>
    /// <param name="textureCoordinates">One for each point, or none.</param>
    public CollisionMesh(Vector3[] points, int[] corners, Vector2[]? textureCoordinates = null)
    {
        if (corners.Length % 3 != 0) throw new ArgumentException($"{corners.Length} corners make no whole triangles.", nameof(corners));
        if (textureCoordinates != null && textureCoordinates.Length != points.Length)
            throw new ArgumentException($"{points.Length} points have {textureCoordinates.Length} texture coordinates.", nameof(textureCoordinates));
        foreach (var corner in corners)
            if ((uint)corner >= (uint)points.Length) throw new ArgumentException($"There is no point {corner}, only {points.Length}.", nameof(corners));

        (Points, Corners, TextureCoordinates) = (points, corners, textureCoordinates);
    }

    public int TriangleCount => Corners.Length / 3;
    public Bounds Bounds => Tree.Bounds;

    internal TriangleTree Tree => _tree ??= new TriangleTree(Points, Corners);

    /// <summary>The points that a convex body around the mesh needs.</summary>
    internal Vector3[] Hull => _hull ??= HullPoints.Of(Points);

    internal (Vector3 A, Vector3 B, Vector3 C) GetCorners(int triangle) =>
        (Points[Corners[3 * triangle]], Points[Corners[3 * triangle + 1]], Points[Corners[3 * triangle + 2]]);

    internal Vector2? GetTextureCoordinate(int triangle, float towardsB, float towardsC)
    {
        if (TextureCoordinates == null) return null;

        var (a, b, c) = (Corners[3 * triangle], Corners[3 * triangle + 1], Corners[3 * triangle + 2]);
        return TextureCoordinates[a] * (1f - towardsB - towardsC) + TextureCoordinates[b] * towardsB + TextureCoordinates[c] * towardsC;
    }

    internal TriangleForm GetTriangle(int index, Vector3 scale)
    {
        var (a, b, c) = GetCorners(index);
        (a, b, c) = (a * scale, b * scale, c * scale);
        // A mirror turns the front to the back, and another order of the corners turns it round again.
        return scale.X * scale.Y * scale.Z < 0f ? new TriangleForm(a, c, b) : new TriangleForm(a, b, c);
    }
}

/// <summary>Finds the outermost points of many.</summary>
internal static class HullPoints
{
    private const int Directions = 256;
    private const int FewEnough = 24;

    public static Vector3[] Of(Vector3[] points)
    {
        var distinct = points.Distinct().ToArray();
        if (distinct.Length == 0) return [Vector3.Zero];
        if (distinct.Length <= FewEnough) return distinct;

        var found = new HashSet<Vector3>();
        for (var i = 0; i < Directions; i++) found.Add(Farthest(distinct, Direction(i)));
        return [.. found];
    }

    // Spread evenly over the sphere by turning with the golden angle from pole to pole.
    private static Vector3 Direction(int index)
    {
        var y = 1f - (index + 0.5f) * 2f / Directions;
        var (sin, cos) = MathF.SinCos(index * 2.3999632f);
        var radius = MathF.Sqrt(1f - y * y);
        return new Vector3(cos * radius, y, sin * radius);
    }

    private static Vector3 Farthest(Vector3[] points, Vector3 direction)
    {
        var best = points[0];
        foreach (var point in points)
            if (Vector3.Dot(point, direction) > Vector3.Dot(best, direction)) best = point;
        return best;
    }
}
