/*
 * Fills the lists for RefreshMesh with a centre point, then each spoke's vertices from the inside
 * out, an order the index loop relies on to join neighbouring spokes.
 */
using System.Numerics;

namespace KorvelEngine;

/// <summary>A disc of lawn, made of rings and spokes.</summary>
public class GrassCircle : FlatGrass
{
    public float radius = 1f;

    /// <summary>The number of sectors.</summary>
    public int precision = 10;

    protected override void Fill(List<Vector3> points, List<Vector2> spots, List<int> indices)
    {
        if (precision <= 0 || radius < Smallest) return;

        // Spacing is only approximated: radius 1 with spacing 0.4 gives 2 rings, 0.5 apart, so the
        // rim stays at the radius.
        var rings = Math.Max(1, (int)MathF.Round(radius / spacing));
        points.Add(Vector3.Zero);
        // One spoke more than sectors: the last repeats the first one's place, so the closing
        // sector needs no wrap-around.
        for (var spoke = 0; spoke <= precision; spoke++)
        {
            var (sin, cos) = MathF.SinCos(spoke * MathF.Tau / precision);
            for (var ring = 1; ring <= rings; ring++)
                points.Add(new Vector3(cos, 0, sin) * radius * ring / rings);
        }

        spots.AddRange(points.Select(
            point => Vector2.Clamp(new Vector2(point.X, point.Z) / radius / 2 + new Vector2(0.5f), Vector2.Zero, Vector2.One)));
        // Steps over the innermost vertex of each spoke but the last.
        for (var first = 1; first <= precision * rings; first += rings)
        {
            indices.AddRange(0, first + rings, first);
            for (var inner = first; inner < first + rings - 1; inner++)
                indices.AddRange(inner, inner + rings, inner + 1, inner + rings, inner + rings + 1, inner + 1);
        }
    }
}
