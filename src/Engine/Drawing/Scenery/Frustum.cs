using System.Numerics;
using System.Runtime.CompilerServices;

namespace Quorrin.Engine.Drawing;

/// <summary>The six planes around what a camera sees.</summary>
internal readonly struct Frustum
{
    private readonly Planes _sides, _ends;

    public Frustum(in Matrix4x4 worldToClip)
    {
        var m = worldToClip;
        var (x, y) = (new Vector4(m.M11, m.M21, m.M31, m.M41), new Vector4(m.M12, m.M22, m.M32, m.M42));
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        _sides = new Planes(w + x, w - x, w + y, w - y);
        _ends = new Planes(w + z, w - z, w + z, w - z);
    }

    private Frustum(Planes sides, Planes ends)
    {
        _sides = sides;
        _ends = ends;
    }

    /// <summary>Whether a ball (middle, radius) may be in view.</summary>
    // Called for everything in the scene. The JIT inlines it only when told to.
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Sees(Vector4 ball) => _sides.Reach(ball) && _ends.Reach(ball);

    /// <summary>Whether a box along the axes may be in view.</summary>
    public bool Sees(Vector3 center, Vector3 extents) => _sides.Reach(center, extents) && _ends.Reach(center, extents);

    /// <summary>Sees also what gets into view when it falls along a way, as shadows do.</summary>
    public Frustum With(Vector3 way) => new(_sides.MovedAgainst(way), _ends.MovedAgainst(way));

    /// <summary>Four planes side by side, so that one instruction works on all of them.</summary>
    private readonly struct Planes
    {
        private readonly Vector4 _x, _y, _z, _distance;

        public Planes(Vector4 a, Vector4 b, Vector4 c, Vector4 d)
        {
            a /= new Vector3(a.X, a.Y, a.Z).Length();
            b /= new Vector3(b.X, b.Y, b.Z).Length();
            c /= new Vector3(c.X, c.Y, c.Z).Length();
            d /= new Vector3(d.X, d.Y, d.Z).Length();
            _x = new Vector4(a.X, b.X, c.X, d.X);
            _y = new Vector4(a.Y, b.Y, c.Y, d.Y);
            _z = new Vector4(a.Z, b.Z, c.Z, d.Z);
            _distance = new Vector4(a.W, b.W, c.W, d.W);
        }

        private Planes(in Planes planes, Vector4 distance)
        {
            this = planes;
            _distance = distance;
        }

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        public bool Reach(Vector4 ball) =>
            Vector4.GreaterThanOrEqualAll(_x * ball.X + _y * ball.Y + _z * ball.Z + _distance, new Vector4(-ball.W));

        public bool Reach(Vector3 center, Vector3 extents) => Vector4.GreaterThanOrEqualAll(
            _x * center.X + _y * center.Y + _z * center.Z + _distance
            + Vector4.Abs(_x) * extents.X + Vector4.Abs(_y) * extents.Y + Vector4.Abs(_z) * extents.Z,
            Vector4.Zero);

        public Planes MovedAgainst(Vector3 way) =>
            new(this, _distance + Vector4.Max(Vector4.Zero, _x * way.X + _y * way.Y + _z * way.Z));
    }
}
