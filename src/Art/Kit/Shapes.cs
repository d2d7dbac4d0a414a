namespace Quorrin.Art.Kit;

/// <summary>The solid shapes that most models are put together from. Each stands around the origin; move it into place.</summary>
public static partial class Shapes
{
    /// <summary>A box with bevelled edges. One step gives the flat bevel of carved wood, left out from afar; three a cushion.</summary>
    public static Mesh Box(float width, float height, float depth, float bevel = 0.02f, int steps = 1) => new BoxMaker(
        new Vector3(width, height, depth), Detail.IsFar && steps == 1 ? 0 : bevel, Detail.IsFar ? 1 : steps).Make();

    /// <summary>A ball or egg. Fineness 1 has 20 triangles, 2 has 80, 3 has 180.</summary>
    public static Mesh Ball(float halfWidth, float halfHeight, float halfDepth, int fineness = 3)
    {
        if (Detail.IsFar) fineness = Math.Max(1, fineness - 1);

        var mesh = new Mesh();
        var size = new Vector3(halfWidth, halfHeight, halfDepth);
        var known = new Dictionary<(int, int, int), int>();
        foreach (var (a, b, c) in Icosahedron())
            for (var i = 0; i < fineness; i++)
                for (var j = 0; j < fineness - i; j++)
                {
                    mesh.AddTriangle(Corner(i, j), Corner(i + 1, j), Corner(i, j + 1));
                    if (j < fineness - i - 1) mesh.AddTriangle(Corner(i + 1, j), Corner(i + 1, j + 1), Corner(i, j + 1));

                    int Corner(int u, int v)
                    {
                        var on = (a * (fineness - u - v) + b * u + c * v).Normalized();
                        var key = Smoothing.Rounded(on, 0.0003f);
                        if (known.TryGetValue(key, out var place)) return place;
                        return known[key] = mesh.AddVertex(on * size, (on / size).Normalized());
                    }
                }

        return mesh;
    }

    public static Mesh Ball(float radius, int fineness = 3) => Ball(radius, radius, radius, fineness);

    private static IEnumerable<(Vector3, Vector3, Vector3)> Icosahedron()
    {
        var g = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] points =
        [
            new(-1, g, 0), new(1, g, 0), new(-1, -g, 0), new(1, -g, 0), new(0, -1, g), new(0, 1, g),
            new(0, -1, -g), new(0, 1, -g), new(g, 0, -1), new(g, 0, 1), new(-g, 0, -1), new(-g, 0, 1),
        ];
        // Neighbours lie 2 apart, so every three that are neighbours make a face.
        for (var a = 0; a < 12; a++)
            for (var b = a + 1; b < 12; b++)
                for (var c = b + 1; c < 12; c++)
                    if (AreNear(a, b) && AreNear(b, c) && AreNear(a, c)) yield return (points[a], points[b], points[c]);

        bool AreNear(int i, int j) => Vector3.Distance(points[i], points[j]) < 2.1f;
    }

    /// <summary>
    /// Turns a profile around the y axis: radius and height, from the bottom up on the outside. Lobes change the radius
    /// by angle (radians) and row, which makes folds, scallops and pumpkins.
    /// </summary>
    public static Mesh Lathe(int sides, (float Radius, float Height)[] profile, Func<float, int, float>? lobes = null, float crease = 50)
    {
        sides = Detail.Sides(sides, 6);
        var rings = profile.Select((row, i) => new Vector3[sides].Fill(side =>
        {
            var angle = side * MathF.Tau / sides;
            var radius = row.Radius * (lobes?.Invoke(angle, i) ?? 1);
            return new Vector3(MathF.Cos(angle) * radius, row.Height, MathF.Sin(angle) * radius);
        })).ToArray();
        return Sheath(rings, crease);
    }

    /// <summary>Joins rings of equally many points, from one end to the other, and closes both ends.</summary>
    public static Mesh Sheath(IReadOnlyList<Vector3[]> rings, float crease = 50)
    {
        var mesh = new Mesh();
        var sides = rings[0].Length;
        foreach (var ring in rings)
            foreach (var point in ring) mesh.AddVertex(point, Vector3.Zero);

        for (var i = 0; i + 1 < rings.Count; i++)
            for (var side = 0; side < sides; side++)
            {
                var next = (side + 1) % sides;
                mesh.AddQuadAsIs(i * sides + side, i * sides + next, (i + 1) * sides + next, (i + 1) * sides + side);
            }

        Close(0, reversed: false);
        Close(rings.Count - 1, reversed: true);
        // Which way round the rings run is the caller's choice; a closed body shows by its volume what is outside.
        if (mesh.Volume() < 0) mesh.TurnInsideOut();
        return mesh.Smooth(crease);

        void Close(int ring, bool reversed)
        {
            var middle = rings[ring].Aggregate(Vector3.Zero, (sum, point) => sum + point) / sides;
            if (rings[ring].All(point => Vector3.Distance(point, middle) < 0.0001f)) return;

            var center = mesh.AddVertex(middle, Vector3.Zero);
            for (var i = 0; i < sides; i++)
            {
                var (a, b) = (ring * sides + i, ring * sides + (i + 1) % sides);
                if (reversed) (a, b) = (b, a);
                mesh.AddTriangleAsIs(center, b, a);
            }
        }
    }

    /// <summary>
    /// A tube along points with their radii. Round ends reach out by the radius. A flatness below 1 makes a ribbon,
    /// thin in the direction across both its way and its side.
    /// </summary>
    public static Mesh Tube(int sides, (Vector3 Point, float Radius)[] way, bool roundEnds = true, float flatness = 1)
    {
        sides = Detail.Sides(sides);
        if (roundEnds) way = [.. End(way[0], way[1]), .. way, .. End(way[^1], way[^2]).Reverse()];

        var along = (way[1].Point - way[0].Point).Normalized();
        var side = Vector3.Cross(MathF.Abs(along.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitZ, along).Normalized();
        var rings = way.Select((knot, i) =>
        {
            along = (way[Math.Min(way.Length - 1, i + 1)].Point - way[Math.Max(0, i - 1)].Point).Normalized();
            side = (side - along * Vector3.Dot(side, along)).Normalized();
            var thin = Vector3.Cross(along, side) * flatness;
            return new Vector3[sides].Fill(k =>
            {
                var (sin, cos) = MathF.SinCos(k * MathF.Tau / sides);
                return knot.Point + (side * cos + thin * sin) * knot.Radius;
            });
        }).ToArray();
        return Sheath(rings, 70);
    }

    private static IEnumerable<(Vector3, float)> End((Vector3 Point, float Radius) end, (Vector3 Point, float Radius) next)
    {
        var away = (end.Point - next.Point).Normalized();
        float[] degrees = Detail.IsFar ? [60] : [88, 60, 30];
        foreach (var angle in degrees)
        {
            var (sin, cos) = MathF.SinCos(angle * Angles.ToRadians);
            yield return (end.Point + away * end.Radius * sin, end.Radius * cos);
        }
    }

    private static Vector3[] Fill(this Vector3[] points, Func<int, Vector3> point)
    {
        for (var i = 0; i < points.Length; i++) points[i] = point(i);
        return points;
    }
}
