namespace Quorrin.Art.Kit;

/// <summary>Smooth ways through a few points.</summary>
public static class Curve
{
    /// <summary>Points with radii along a smooth way through the given ones, so many for each piece.</summary>
    public static (Vector3 Point, float Radius)[] Through(int steps, params (Vector3 Point, float Radius)[] knots)
    {
        steps = Detail.Sides(steps, 2);
        var result = new List<(Vector3, float)>();
        for (var i = 0; i + 1 < knots.Length; i++)
            for (var k = 0; k < steps; k++)
            {
                var t = k / (float)steps;
                var point = Between(
                    knots[Math.Max(0, i - 1)].Point, knots[i].Point, knots[i + 1].Point, knots[Math.Min(knots.Length - 1, i + 2)].Point, t);
                result.Add((point, Vectors.Lerp(knots[i].Radius, knots[i + 1].Radius, t)));
            }

        return [.. result, knots[^1]];
    }

    /// <summary>Between b and c on the smooth line (Catmull-Rom) through a, b, c and d.</summary>
    public static Vector3 Between(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
}
