/*
 * Builds closed 2D lines as arrays of points, the last joined to the first without being repeated,
 * and divides the surface within them into triangles. Ellipse and Rectangle run counter-clockwise
 * for positive sizes, and Rounded keeps the direction it is given. Triangulate relies on that
 * direction, because FindEar takes a left turn for a corner that sticks out; the sign of Area
 * tells which way a line runs.
 */
namespace Quorrin.Art.Kit;

/// <summary>Flat closed lines: what a saw would follow.</summary>
public static class Outline
{
    public static Vector2[] Of(params (float X, float Y)[] points) => [.. points.Select(p => new Vector2(p.X, p.Y))];

    public static Vector2[] Ellipse(int points, float halfWidth, float halfHeight, float x = 0, float y = 0, float turn = 0)
    {
        points = Detail.Sides(points, 6);
        var result = new Vector2[points];
        var turned = Matrix3x2.CreateRotation(turn * Angles.ToRadians);
        for (var i = 0; i < points; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / points);
            // Turned before it is moved, so the ellipse turns about its own middle, not about the
            // origin.
            result[i] = new Vector2(x, y) + Vector2.Transform(new Vector2(cos * halfWidth, sin * halfHeight), turned);
        }

        return result;
    }

    /// <summary>A rectangle around the origin with round corners.</summary>
    public static Vector2[] Rectangle(float width, float height, float round, int steps = 2) =>
        Of((-width / 2, -height / 2), (width / 2, -height / 2), (width / 2, height / 2), (-width / 2, height / 2)).Rounded(round, steps);

    /// <summary>The same line with its corners cut round.</summary>
    public static Vector2[] Rounded(this Vector2[] points, float radius, int steps = 2)
    {
        // One step keeps just the two ends of the curve, so the corner becomes a straight cut.
        if (Detail.IsFar) steps = 1;

        var result = new List<Vector2>();
        for (var i = 0; i < points.Length; i++)
        {
            var corner = points[i];
            var before = points[(i + points.Length - 1) % points.Length];
            var after = points[(i + 1) % points.Length];
            var back = (before - corner).Normalized();
            var on = (after - corner).Normalized();

            // Rounding can push the dot product just past 1, where Acos gives NaN.
            var half = MathF.Acos(Math.Clamp(Vector2.Dot(back, on), -1, 1)) / 2;
            var room = MathF.Min((before - corner).Length(), (after - corner).Length()) * 0.49f;
            // In a square corner half is 45 degrees, so the cut equals the radius. Held to 0.49 of
            // the shorter side, the cuts from both ends of a side cannot meet.
            var cut = MathF.Min(radius / MathF.Tan(half), room);
            for (var k = 0; k <= steps; k++)
            {
                var t = k / (float)steps;
                // A quadratic curve pulled towards the corner: at (1, 1) in a 2 by 2 square with a
                // cut of 0.2, two steps give (1, 0.8), (0.95, 0.95) and (0.8, 1).
                result.Add((1 - t) * (1 - t) * (corner + back * cut) + 2 * t * (1 - t) * corner + t * t * (corner + on * cut));
            }
        }

        return [.. result];
    }

    /// <summary>Twice the surface within; positive when the line runs counter-clockwise.</summary>
    internal static float Area(this IReadOnlyList<Vector2> points)
    {
        var sum = 0f;
        for (var i = 0; i < points.Count; i++)
        {
            var (a, b) = (points[i], points[(i + 1) % points.Count]);
            sum += a.X * b.Y - b.X * a.Y;
        }

        return sum;
    }

    /// <summary>Divides the surface within a counter-clockwise line into triangles, by cutting off ears.</summary>
    internal static List<(int A, int B, int C)> Triangulate(this IReadOnlyList<Vector2> points)
    {
        var triangles = new List<(int, int, int)>();
        var left = Enumerable.Range(0, points.Count).ToList();
        while (left.Count > 2)
        {
            var ear = FindEar(points, left);
            triangles.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            // One corner goes in each round, even without a true ear, so the loop ends after
            // points.Count - 2 triangles.
            left.RemoveAt(ear);
        }

        return triangles;
    }

    private static int FindEar(IReadOnlyList<Vector2> points, List<int> left)
    {
        for (var i = 0; i < left.Count; i++)
        {
            var ia = left[(i + left.Count - 1) % left.Count];
            var ib = left[i];
            var ic = left[(i + 1) % left.Count];
            var a = points[ia];
            var b = points[ib];
            var c = points[ic];
            // Skips corners that turn inwards or run straight on.
            if (Side(a, b, c) <= 1e-9f) continue;
            if (!left.Any(k => k != ia && k != ib && k != ic && IsWithin(points[k], a, b, c))) return i;
        }

        return 0;   // only a line that touches itself gets here; any corner is as good
    }

    /// <summary>
    /// Twice the signed area of the triangle: positive when c lies to the left of the way from a to
    /// b.
    /// </summary>
    private static float Side(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    private static bool IsWithin(Vector2 p, Vector2 a, Vector2 b, Vector2 c) =>
        Side(a, b, p) >= 0 && Side(b, c, p) >= 0 && Side(c, a, p) >= 0;
}
