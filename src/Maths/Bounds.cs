/*
 * Describes a box by its lowest and highest corner, and derives centre, size and tests from these
 * two. Boxes are built by starting from Empty and widening with With, as Of does for a list of
 * points. The values never change: With, Grown and Transformed return a new box or the same value.
 * Faces belong to the box in Contains, Overlaps and IsHitBy alike.
 */
using System.Numerics;

namespace Quorrin.Maths;

/// <summary>A box along the axes.</summary>
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    /// <summary>Contains nothing; growing it by a point gives a box around that point.</summary>
    public static readonly Bounds Empty = new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public Vector3 Center => (Min + Max) * 0.5f;
    public Vector3 Extents => (Max - Min) * 0.5f;
    public Vector3 Size => Max - Min;
    /// <summary>
    /// Looks at X alone, which is enough for Empty, whose Min is above its Max on all axes.
    /// </summary>
    public bool IsEmpty => Min.X > Max.X;

    public static Bounds Around(Vector3 center, Vector3 extents) => new(center - extents, center + extents);

    public static Bounds Of(ReadOnlySpan<Vector3> points)
    {
        // Without any points the result stays Empty.
        var bounds = Empty;
        foreach (var point in points) bounds = bounds.With(point);
        return bounds;
    }

    public Bounds With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));
    public Bounds With(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));
    /// <summary>
    /// A negative amount shrinks the box; more than half its width turns Min and Max around in X,
    /// and it then counts as empty.
    /// </summary>
    public Bounds Grown(float by) => new(Min - new Vector3(by), Max + new Vector3(by));

    /// <summary>
    /// Clamping leaves a point as it is only when it lies within the box or on a face.
    /// </summary>
    public bool Contains(Vector3 point) => ClosestPoint(point) == point;

    public bool Overlaps(Bounds other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y && Min.Z <= other.Max.Z
        && Max.Z >= other.Min.Z;

    /// <summary>Whether a ray meets it, from outside or from within.</summary>
    public bool IsHitBy(Ray ray)
    {
        // Distances to the planes of the faces, in multiples of the direction's length. Only their
        // order and sign matter, so the direction needs no normalizing.
        var toMin = (Min - ray.Origin) / ray.Direction;
        var toMax = (Max - ray.Origin) / ray.Direction;
        var entry = Vector3.Min(toMin, toMax);
        var exit = Vector3.Max(toMin, toMax);
        // The ray is inside from the last entry to the first exit. For a box from 1 to 3 on each
        // axis, origin 0 and direction (1, 1, 1), it enters at 1 and leaves at 3. A negative exit
        // means the box lies behind.
        var left = MathF.Min(exit.X, MathF.Min(exit.Y, exit.Z));
        return left >= 0 && MathF.Max(entry.X, MathF.Max(entry.Y, entry.Z)) <= left;
    }

    public Vector3 ClosestPoint(Vector3 point) => Vector3.Clamp(point, Min, Max);

    /// <summary>The box along the axes around this one after a transform.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        // The infinities of Empty would turn into NaN in the sums below.
        if (IsEmpty) return this;

        var extents = Extents;
        var center = Vector3.Transform(Center, matrix);
        // Absolute values add up the furthest any corner gets on each axis; translation is already
        // in the centre. Extents of 1 turned 45 degrees about y reach about 1.41 in X and Z.
        var reach = new Vector3(
            MathF.Abs(matrix.M11) * extents.X + MathF.Abs(matrix.M21) * extents.Y + MathF.Abs(matrix.M31) * extents.Z,
            MathF.Abs(matrix.M12) * extents.X + MathF.Abs(matrix.M22) * extents.Y + MathF.Abs(matrix.M32) * extents.Z,
            MathF.Abs(matrix.M13) * extents.X + MathF.Abs(matrix.M23) * extents.Y + MathF.Abs(matrix.M33) * extents.Z);
        return Around(center, reach);
    }
}
