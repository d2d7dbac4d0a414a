namespace Quorrin.Art.Nature;

/// <summary>Single leaves as thin as paper, drawn from both sides and lit as if they looked up.</summary>
internal static class Blades
{
    /// <summary>A leaf along points with half its width at each; its tip is the last point. A fold lets both halves hang.</summary>
    public static Mesh Leaf(float fold, params (Vector3 Point, float HalfWidth)[] way)
    {
        var mesh = new Mesh();
        var along = (way[^1].Point - way[0].Point).Flat();
        var side = along == Vector3.Zero ? Vector3.UnitX : Vector3.Cross(Vector3.UnitY, along).Normalized();

        var before = Row(0);
        for (var i = 1; i < way.Length; i++)
        {
            var row = Row(i);
            for (var k = 0; k + 1 < before.Length; k++)
            {
                AddBothSides(before[k], before[k + 1], row[Math.Min(k, row.Length - 1)]);
                if (row.Length > 1) AddBothSides(before[k + 1], row[k + 1], row[k]);
            }

            before = row;
        }

        return mesh;

        int[] Row(int i)
        {
            var (point, half) = way[i];
            if (half <= 0) return [Add(point, 0)];

            var drop = Vector3.UnitY * (half * fold);
            return fold > 0
                ? [Add(point - side * half - drop, -1), Add(point, 0), Add(point + side * half - drop, 1)]
                : [Add(point - side * half, -1), Add(point + side * half, 1)];
        }

        int Add(Vector3 point, int edge) => mesh.AddVertex(point, (Vector3.UnitY + side * (0.35f * edge)).Normalized());

        void AddBothSides(int a, int b, int c)
        {
            mesh.AddTriangleAsIs(a, b, c);
            mesh.AddTriangleAsIs(a, c, b);
        }
    }

    /// <summary>A short blade that rises and bows forward (z), widest in its middle.</summary>
    public static Mesh Bowed(float height, float reach, float halfWidth) => Leaf(0,
        (Vector3.Zero, halfWidth * 0.45f),
        (new(0, height * 0.62f, reach * 0.28f), halfWidth),
        (new(0, height, reach), 0));

    /// <summary>Many of one thing in a ring, each turned outwards and given its number.</summary>
    public static Mesh Ring(int count, float radius, Func<int, Mesh> make) => Mesh.Of(Enumerable.Range(0, count)
        .Select(i => make(i).Move(0, 0, radius).Turn(0, i * 360f / count, 0)));
}
