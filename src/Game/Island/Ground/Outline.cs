using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>A point of an outline, the way out of the region, and the share of the outline that lies before it.</summary>
internal readonly record struct OutlinePoint(Vector2 Place, Vector2 Out, float Share);

/// <summary>
/// The line in which a region leaves one crossing: the square metre around the corner that four cells share. It always crosses the sides of
/// that square in the same places, so neighbouring crossings fit.
/// </summary>
internal sealed record Outline(OutlinePoint[] Points, int Waves)
{
    private const float Half = 0.5f;
    private const float SharpOuterRadius = 0.16f;
    private const float SharpInnerRadius = 0.33f;

    /// <summary>How deep the edge hangs down at a point: -0.5 between two waves, 0.5 in the middle of one.</summary>
    public float WaveAt(OutlinePoint point) => MathF.Pow(MathF.Abs(MathF.Sin(MathF.PI * point.Share * Waves)), 0.6f) - 0.5f;

    /// <summary>Two cells side by side; the region has the smaller z.</summary>
    /// <param name="first">At the end with the smaller x.</param>
    public static Outline Straight(float inset, int steps, Bend first = Bend.None, Bend last = Bend.None) => new(
        [.. Enumerable.Range(0, steps + 1).Select(i => i / (float)steps)
            .Select(share => Bent(inset, share - Half, share < Half ? first : last) with { Share = share })],
        Waves: 4);

    /// <summary>A single cell of the region, the one with the smaller x and z.</summary>
    public static Outline Outer(float inset, int steps, bool isSharp) =>
        Around(Half - inset, isSharp ? SharpOuterRadius : Half - inset, steps, 1);

    /// <summary>All cells but that one.</summary>
    public static Outline Inner(float inset, int steps, bool isSharp) =>
        Around(Half + inset, isSharp ? SharpInnerRadius : Half + inset, steps, -1);

    /// <summary>The middle part of a quarter circle that begins and ends in the crossings beside this one.</summary>
    public static Outline Wide(float inset, int steps, bool isOuter)
    {
        var radius = isOuter ? 1 - inset : 1 + inset;
        var from = MathF.Asin(Half / radius);
        return new(
            [.. Enumerable.Range(0, steps + 1).Select(i => i / (float)steps).Select(share =>
            {
                var (sin, cos) = MathF.SinCos(float.Lerp(from, MathF.PI / 2 - from, share));
                var way = new Vector2(cos, sin);
                return new OutlinePoint(way * radius - Vector2.One, isOuter ? way : -way, share);
            })],
            Waves: 3);
    }

    public static Outline Soft(float inset, int steps, SoftCurve curve) => new(
        [.. Enumerable.Range(0, steps + 1).Select(i => curve.PointAt(i / (float)steps, inset))],
        Waves: 4);

    private static OutlinePoint Bent(float inset, float x, Bend bend)
    {
        if (bend == Bend.None) return new(new(x, -inset), Vector2.UnitY, 0);

        var side = bend == Bend.Inwards ? 1 : -1;
        var radius = 1 - side * inset;
        var height = MathF.Sqrt(radius * radius - x * x);
        return new(new(x, side * (height - 1)), new Vector2(side * x, height) / radius, 0);
    }

    /// <summary>
    /// A quarter circle around the middle of the first cell, with straight ends if its radius is smaller than its distance.
    /// </summary>
    private static Outline Around(float distance, float radius, int steps, float side)
    {
        var straight = distance - radius;
        var middle = new Vector2(straight - Half);
        var points = new List<OutlinePoint>();
        if (straight > 0.001f) points.Add(new(new Vector2(distance, 0) - new Vector2(Half), Vector2.UnitX * side, 0));
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2 / steps);
            points.Add(new(middle + new Vector2(cos, sin) * radius, new Vector2(cos, sin) * side, i / (float)steps));
        }
        if (straight > 0.001f) points.Add(new(new Vector2(0, distance) - new Vector2(Half), Vector2.UnitY * side, 1));
        return new([.. points], Waves: 3);
    }
}
