using System.Numerics;
using System.Runtime.CompilerServices;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>The triangles of a model, to bump into and to hit with rays. Made once and shared by all colliders that use it.</summary>
public sealed class CollisionMesh
{
    private static readonly ConditionalWeakTable<Mesh, CollisionMesh> s_ofMeshes = [];

    internal readonly Vector3[] Points;
    internal readonly int[] Corners;
    internal readonly Vector2[]? TextureCoordinates;
    private TriangleTree? _tree;
    private Vector3[]? _hull;
    private int _version;

    /// <param name="points">Corner points in the model's space.</param>
    /// <param name="corners">Three indices for each triangle. Seen from the front they run clockwise.</param>
    /// <param name="textureCoordinates">One for each point, or none.</param>
    public CollisionMesh(Vector3[] points, int[] corners, Vector2[]? textureCoordinates = null)
    {
        if (corners.Length % 3 != 0) throw new ArgumentException($"{corners.Length} corners make no whole triangles.", nameof(corners));
        if (textureCoordinates != null && textureCoordinates.Length != points.Length)
            throw new ArgumentException($"{points.Length} points have {textureCoordinates.Length} texture coordinates.");
        foreach (var corner in corners)
            if ((uint)corner >= (uint)points.Length) throw new ArgumentException($"There is no point {corner}, only {points.Length}.");

        Points = points;
        Corners = corners;
        TextureCoordinates = textureCoordinates;
    }

    /// <summary>Those of a drawn mesh. It is the same one each time until the mesh changes; colliders are then given the new one.</summary>
    public static CollisionMesh Of(Mesh mesh)
    {
        var version = mesh.Version + mesh.ShapeVersion;
        if (s_ofMeshes.TryGetValue(mesh, out var known) && known._version == version) return known;

        var texture = mesh.TextureSpots.Length == mesh.Points.Length ? mesh.TextureSpots : null;
        var made = new CollisionMesh(mesh.Points, mesh.Indices, texture) { _version = version };
        s_ofMeshes.AddOrUpdate(mesh, made);
        return made;
    }

    public Bounds Bounds => Tree.Bounds;

    internal TriangleTree Tree => _tree ??= new TriangleTree(Points, Corners);

    /// <summary>The points that a convex body around the mesh needs.</summary>
    internal Vector3[] Hull => _hull ??= HullPoints.Of(Points);

    internal (Vector3 A, Vector3 B, Vector3 C) GetCorners(int triangle) =>
        (Points[Corners[3 * triangle]], Points[Corners[3 * triangle + 1]], Points[Corners[3 * triangle + 2]]);

    internal Vector2? GetTextureCoordinate(int triangle, float towardsB, float towardsC)
    {
        if (TextureCoordinates == null) return null;

        var a = Corners[3 * triangle];
        var b = Corners[3 * triangle + 1];
        var c = Corners[3 * triangle + 2];
        return TextureCoordinates[a] * (1f - towardsB - towardsC) + TextureCoordinates[b] * towardsB + TextureCoordinates[c] * towardsC;
    }

    internal TriangleShape GetTriangle(int index, Vector3 scale)
    {
        var (a, b, c) = GetCorners(index);
        a = a * scale;
        b = b * scale;
        c = c * scale;
        // A mirror turns the front to the back, and another order of the corners turns it round again.
        return scale.X * scale.Y * scale.Z < 0f ? new TriangleShape(a, c, b) : new TriangleShape(a, b, c);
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
