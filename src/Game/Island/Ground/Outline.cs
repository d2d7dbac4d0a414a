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

    /// <summary>Two cells side by side; the region has the smaller z.</summary>
    public static Outline Straight(float inset, int steps) => new(
        [.. Enumerable.Range(0, steps + 1)
            .Select(i => new OutlinePoint(new(i / (float)steps - Half, -inset), Vector2.UnitY, i / (float)steps))],
        Waves: 4);

    /// <summary>A single cell of the region, the one with the smaller x and z.</summary>
    public static Outline Outer(float inset, int steps, bool isSharp) =>
        Around(Half - inset, isSharp ? SharpOuterRadius : Half - inset, steps, 1);

    /// <summary>All cells but that one.</summary>
    public static Outline Inner(float inset, int steps, bool isSharp) =>
        Around(Half + inset, isSharp ? SharpInnerRadius : Half + inset, steps, -1);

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
