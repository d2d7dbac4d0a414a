using System.Numerics;

namespace Quorrin.Engine.Drawing;

/// <summary>The six planes around what a camera sees.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 _left, _right, _bottom, _top, _near, _far;

    public Frustum(in Matrix4x4 worldToClip)
    {
        var m = worldToClip;
        var (x, y) = (new Vector4(m.M11, m.M21, m.M31, m.M41), new Vector4(m.M12, m.M22, m.M32, m.M42));
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        _left = Plane(w + x);
        _right = Plane(w - x);
        _bottom = Plane(w + y);
        _top = Plane(w - y);
        _near = Plane(w + z);
        _far = Plane(w - z);
    }

    /// <summary>Whether a ball (middle, radius) may be in view.</summary>
    public bool Sees(Vector4 ball)
    {
        var middle = ball with { W = 1f };
        var limit = -ball.W;
        return Vector4.Dot(_left, middle) >= limit && Vector4.Dot(_right, middle) >= limit
            && Vector4.Dot(_near, middle) >= limit && Vector4.Dot(_far, middle) >= limit
            && Vector4.Dot(_bottom, middle) >= limit && Vector4.Dot(_top, middle) >= limit;
    }

    /// <summary>Whether the shadow of a ball, which falls along a way, may reach into view.</summary>
    public bool SeesShadow(Vector4 ball, Vector3 way)
    {
        var middle = ball with { W = 1f };
        var fall = new Vector4(way, 0f);
        var limit = -ball.W;
        return Reaches(_left, middle, fall, limit) && Reaches(_right, middle, fall, limit)
            && Reaches(_near, middle, fall, limit) && Reaches(_far, middle, fall, limit)
            && Reaches(_bottom, middle, fall, limit) && Reaches(_top, middle, fall, limit);
    }

    private static bool Reaches(Vector4 plane, Vector4 middle, Vector4 fall, float limit) =>
        Vector4.Dot(plane, middle) + MathF.Max(0f, Vector4.Dot(plane, fall)) >= limit;

    private static Vector4 Plane(Vector4 p) => p / new Vector3(p.X, p.Y, p.Z).Length();
}
