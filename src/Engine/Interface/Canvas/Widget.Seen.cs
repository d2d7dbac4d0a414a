using System.Numerics;
using System.Reflection;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

public partial class Widget
{
    private static readonly Dictionary<Type, Type> s_painters = [];

    internal SeenState Seen;

    /// <summary>How the widget was placed when the canvas was last listed; what differs now has to be painted anew.</summary>
    internal struct SeenState
    {
        public bool IsListed;

        /// <summary>From the widget, y down, to its parent, and from the widget to the pixels of the surface.</summary>
        public Matrix3x2 Local, OnSurface;

        /// <summary>What it covers on the surface: alone, and with everything in it.</summary>
        public Rect Own, All;

        private Vector3 _position, _scale;
        private Quaternion _rotation;

        public readonly bool HasMoved(Transform transform) =>
            _position != transform.LocalPosition || _rotation != transform.LocalRotation || _scale != transform.LocalScale;

        public void Note(Transform transform)
        {
            _position = transform.LocalPosition;
            _rotation = transform.LocalRotation;
            _scale = transform.LocalScale;
        }
    }

    /// <summary>Grows, shrinks and shifts the painting of it and all that is in it for the time of a movement; (1, 0) at rest.</summary>
    internal (float Scale, Vector2 Around, Vector2 Shift) Sway
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            if (Canvas.IsAlive(out var canvas)) canvas.IsListed = false;
        }
    } = (1, default, default);

    /// <summary>The movement by which it appears or goes, while there is one.</summary>
    internal Glide? Coming { get; set; }

    /// <summary>Finds out where everything lies on the surface now and damages what was or is elsewhere.</summary>
    /// <param name="hole">What masks around it leave to be seen.</param>
    internal void List(in Matrix3x2 parent, DirtyRegions surface, bool isDamaged, Rect hole)
    {
        Seen.Local = LocalMatrix();
        Seen.Note(Transform);
        // Transforms tell of the next change only after they were read.
        _ = Transform.WorldMatrix;

        var before = Seen;
        Seen.OnSurface = Seen.Local * parent;
        Seen.Own = Overlap(Bounds(new Rect(0, 0, Size.X, Size.Y).Grown(Overhang), Seen.OnSurface), hole);
        if (IsMask) hole = Overlap(Bounds(new Rect(0, 0, Size.X, Size.Y), Seen.OnSurface), hole);
        var hasMoved = !before.IsListed || before.OnSurface != Seen.OnSurface || before.Own != Seen.Own;
        if (hasMoved && !isDamaged && before.IsListed) surface.Damage(before.All);

        Seen.IsListed = true;
        Seen.All = Seen.Own;
        foreach (var child in _children)
        {
            child.List(Seen.OnSurface, surface, isDamaged || hasMoved, hole);
            Seen.All = Union(Seen.All, child.Seen.All);
        }

        if (hasMoved && !isDamaged) surface.Damage(Seen.All);
    }

    internal void PaintTree(Painter painter, Rect damage)
    {
        if (!Seen.IsListed || _alpha <= 0 || !Seen.All.Overlaps(damage)) return;

        var canvas = painter.Canvas;
        var saved = canvas.Save();
        canvas.Concat(ToSkia(Seen.Local));
        if (_alpha < 1) painter.BeginLayer(_alpha);
        if ((Enabled || !IsHiddenWhenOff) && Seen.Own.Overlaps(damage)) OnPaint(painter);
        if (ContentDrop != 0) canvas.Translate(0, ContentDrop);
        if (IsMask) painter.Clip(new Rect(0, 0, Size.X, Size.Y), MaskCorner);
        foreach (var child in _children) child.PaintTree(painter, damage);
        PaintOver(painter);
        canvas.RestoreToCount(saved);
    }

    /// <summary>Adds the places that it and everything in it paint on.</summary>
    internal void AddCovered(DirtyRegions covered)
    {
        if (!Seen.IsListed || _alpha <= 0) return;

        if (PaintsAs(PainterOf(GetType()))) covered.Damage(Seen.Own);
        foreach (var child in _children) child.AddCovered(covered);
    }

    /// <summary>The class in a widget's family that paints it.</summary>
    private static Type PainterOf(Type type)
    {
        if (s_painters.TryGetValue(type, out var painter)) return painter;

        var method = type.GetMethod(nameof(OnPaint), BindingFlags.Instance | BindingFlags.NonPublic)!;
        s_painters.Add(type, method.DeclaringType!);
        return method.DeclaringType!;
    }

    /// <summary>It is gone from the picture, now.</summary>
    private protected void Erase()
    {
        if (Seen.IsListed && Canvas.IsAlive(out var canvas)) canvas.DirtyRegions.Damage(Seen.All);
        Seen.IsListed = false;
    }

    private protected virtual Matrix3x2 LocalMatrix()
    {
        var turn = Matrix4x4.CreateFromQuaternion(Transform.LocalRotation);
        var scale = Transform.LocalScale;
        var rightX = turn.M11 * scale.X;
        var rightY = -turn.M12 * scale.X;
        var downX = -turn.M21 * scale.Y;
        var downY = turn.M22 * scale.Y;

        var position = Transform.LocalPosition;
        var parent = Parent.IsAlive(out var above) ? above.Size * new Vector2(above._pivot.X, 1 - above._pivot.Y) : Vector2.Zero;
        var pivot = Size * new Vector2(_pivot.X, 1 - _pivot.Y);
        var matrix = new Matrix3x2(rightX, rightY, downX, downY, 0, 0)
        {
            Translation = parent + new Vector2(
                position.X, -position.Y) - new Vector2(rightX * pivot.X + downX * pivot.Y, rightY * pivot.X + downY * pivot.Y),
        };
        if (Sway == (1, default, default)) return matrix;
        return Matrix3x2.CreateScale(Sway.Scale, Sway.Around) * Matrix3x2.CreateTranslation(Sway.Shift) * matrix;
    }

    private static Rect Bounds(Rect area, in Matrix3x2 matrix)
    {
        var a = Vector2.Transform(new Vector2(area.X, area.Y), matrix);
        var b = Vector2.Transform(new Vector2(area.Right, area.Y), matrix);
        var c = Vector2.Transform(new Vector2(area.X, area.Bottom), matrix);
        var d = Vector2.Transform(new Vector2(area.Right, area.Bottom), matrix);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var size = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) - min;
        return new Rect(min.X, min.Y, size.X, size.Y);
    }

    private static Rect Overlap(Rect a, Rect b)
    {
        var (x, y) = (MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));
        return new Rect(x, y, MathF.Max(0, MathF.Min(a.Right, b.Right) - x), MathF.Max(0, MathF.Min(a.Bottom, b.Bottom) - y));
    }

    private static Rect Union(Rect a, Rect b)
    {
        if (b.Width <= 0 || b.Height <= 0) return a;
        if (a.Width <= 0 || a.Height <= 0) return b;

        var (x, y) = (MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y));
        return new Rect(x, y, MathF.Max(a.Right, b.Right) - x, MathF.Max(a.Bottom, b.Bottom) - y);
    }

    private static SKMatrix ToSkia(in Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);
}
