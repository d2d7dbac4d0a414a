using System.Numerics;
using Jitter2.Collision;
using Jitter2.LinearMath;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// A convex solid around its own origin: a box, a line or a point, each grown by a radius, or the hull of some points. That covers box,
/// capsule, sphere and convex mesh.
/// </summary>
internal readonly struct ConvexShape : ISupportMappable
{
    /// <summary>The solver can't work with flat shapes; a side that is scaled to nothing keeps this half size.</summary>
    public const float Thinnest = 0.0005f;

    public readonly Vector3 Core;
    public readonly float Radius;
    public readonly Vector3[]? Points;

    private ConvexShape(Vector3 core, float radius, Vector3[]? points)
    {
        Core = core;
        Radius = radius;
        Points = points;
    }

    public static ConvexShape Box(Vector3 half) => new(Vector3.Max(Vector3.Abs(half), new Vector3(Thinnest)), 0f, null);
    public static ConvexShape Sphere(float radius) => new(Vector3.Zero, MathF.Max(radius, Thinnest), null);

    /// <summary>Stands along y; the height includes both round ends.</summary>
    public static ConvexShape Capsule(float radius, float height)
    {
        radius = MathF.Max(radius, Thinnest);
        return new(new Vector3(0f, MathF.Max(0f, height / 2f - radius), 0f), radius, null);
    }

    /// <summary>The points are shared, so the scale is applied when they are asked for.</summary>
    public static ConvexShape Hull(Vector3[] points, Vector3 scale) => new(scale, 0f, points);

    /// <summary>A little smaller, so that it doesn't count as overlapping what it only touches.</summary>
    public ConvexShape Shrunk()
    {
        const float Skin = 0.001f;
        if (Points != null) return this;
        return Radius > 0f ? new(Core, MathF.Max(Radius - Skin, Thinnest), null) : Box(Vector3.Max(Core - new Vector3(Skin), Vector3.Zero));
    }

    public bool IsRound => Radius > 0f;
    public bool IsBox => Points == null && Radius == 0f;

    public bool IsLike(in ConvexShape other, float margin) =>
        ReferenceEquals(Points, other.Points) && MathF.Abs(Radius - other.Radius) < margin
        && Vector3.DistanceSquared(Core, other.Core) < margin * margin;

    public void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 towards = direction;
        if (Points != null)
        {
            result = Farthest(towards * Core) * Core;
            return;
        }

        var corner = new Vector3(MathF.CopySign(Core.X, towards.X), MathF.CopySign(Core.Y, towards.Y), MathF.CopySign(Core.Z, towards.Z));
        result = Radius == 0f ? corner : corner + towards.Normalized() * Radius;
    }

    public void GetCenter(out JVector point) => point = Points == null ? Vector3.Zero : Middle() * Core;

    /// <summary>Out of a round surface at one of its points; truer than what a search finds.</summary>
    public Vector3 GetRoundNormal(Vector3 point) => (point - Vector3.Clamp(point, -Core, Core)).Normalized();

    /// <summary>The box along the axes around this form at a pose.</summary>
    public Bounds GetBounds(Vector3 position, Quaternion rotation)
    {
        var turned = Matrix4x4.CreateFromQuaternion(rotation);
        if (Points == null)
        {
            var reach = Vector3.Abs(new Vector3(turned.M11, turned.M12, turned.M13)) * Core.X
                + Vector3.Abs(new Vector3(turned.M21, turned.M22, turned.M23)) * Core.Y
                + Vector3.Abs(new Vector3(turned.M31, turned.M32, turned.M33)) * Core.Z;
            return Bounds.Around(position, reach + new Vector3(Radius));
        }

        var bounds = Bounds.Empty;
        foreach (var point in Points) bounds = bounds.With(Vector3.Transform(point * Core, turned));
        return new Bounds(bounds.Min + position, bounds.Max + position);
    }

    private Vector3 Farthest(Vector3 towards)
    {
        var best = Points![0];
        var reach = float.NegativeInfinity;
        foreach (var point in Points)
        {
            var along = Vector3.Dot(point, towards);
            if (along > reach)
            {
                best = point;
                reach = along;
            }
        }

        return best;
    }

    private Vector3 Middle()
    {
        var sum = Vector3.Zero;
        foreach (var point in Points!) sum += point;
        return sum / Points.Length;
    }
}

/// <summary>One triangle of a mesh, in the world.</summary>
internal readonly struct TriangleShape(Vector3 a, Vector3 b, Vector3 c) : ISupportMappable
{
    public readonly Vector3 A = a, B = b, C = c;

    /// <summary>Out of the front side.</summary>
    public Vector3 Normal => Vector3.Cross(B - A, C - A).Normalized();

    public void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 towards = direction;
        var a = Vector3.Dot(A, towards);
        var b = Vector3.Dot(B, towards);
        var c = Vector3.Dot(C, towards);
        result = a >= b ? a >= c ? A : C : b >= c ? B : C;
    }

    public void GetCenter(out JVector point) => point = (A + B + C) / 3f;
}
