using System.Numerics;

namespace Quorrin.Maths;

/// <summary>A flat rectangle; which side is up is the caller's business.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Bottom => Y + Height;
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public Vector2 Size => new(Width, Height);

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Bottom;
    public bool Overlaps(Rect other) => X < other.Right && Right > other.X && Y < other.Bottom && Bottom > other.Y;
    public Rect Grown(float by) => new(X - by, Y - by, Width + 2 * by, Height + 2 * by);

    public bool IsEmpty => Width <= 0 || Height <= 0;

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>The smallest rectangle around both; an empty one does not count.</summary>
    public Rect With(Rect other) =>
        IsEmpty ? other
        : other.IsEmpty ? this
        : Between(Vector2.Min(new(X, Y), new(other.X, other.Y)), Vector2.Max(new(Right, Bottom), new(other.Right, other.Bottom)));

    /// <summary>What both have in common; empty when they lie apart.</summary>
    public Rect Within(Rect other) =>
        Between(Vector2.Max(new(X, Y), new(other.X, other.Y)), Vector2.Min(new(Right, Bottom), new(other.Right, other.Bottom)));
}
