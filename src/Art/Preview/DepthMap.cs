namespace Quorrin.Art.Preview;

/// <summary>For each pixel the nearest triangle and how near it is. Draws the picture as well as the sun's shadows.</summary>
internal sealed class DepthMap
{
    public int Width { get; }
    public int Height { get; }

    private readonly float[] _depths;
    private readonly int[] _triangles;

    public DepthMap(int width, int height)
    {
        Width = width;
        Height = height;
        _depths = new float[width * height];
        _triangles = new int[width * height];
        Array.Fill(_depths, float.PositiveInfinity);
        Array.Fill(_triangles, -1);
    }

    public float DepthAt(int x, int y) => _depths[y * Width + x];

    /// <summary>The place of a triangle in what was drawn, or -1.</summary>
    public int TriangleAt(int x, int y) => _triangles[y * Width + x];

    /// <summary>Draws triangles given as three points each (pixels and depth). Those seen from behind are left out if asked.</summary>
    public void Draw(Vector3[] points, bool onlyFronts)
    {
        const int Bands = 32;
        Parallel.For(0, Bands, band =>
        {
            var (from, to) = (Height * band / Bands, Height * (band + 1) / Bands);
            for (var i = 0; i < points.Length; i += 3) Draw(i / 3, points[i], points[i + 1], points[i + 2], from, to, onlyFronts);
        });
    }

    private void Draw(int triangle, Vector3 a, Vector3 b, Vector3 c, int from, int to, bool onlyFronts)
    {
        var area = Cross(a, b, c);
        if (area == 0 || !float.IsFinite(area)) return;
        if (area < 0)
        {
            if (onlyFronts) return;
            (b, c, area) = (c, b, -area);
        }

        var top = Math.Max(from, (int)MathF.Floor(MathF.Min(a.Y, MathF.Min(b.Y, c.Y))));
        var bottom = Math.Min(to - 1, (int)MathF.Ceiling(MathF.Max(a.Y, MathF.Max(b.Y, c.Y))));
        var left = Math.Max(0, (int)MathF.Floor(MathF.Min(a.X, MathF.Min(b.X, c.X))));
        var right = Math.Min(Width - 1, (int)MathF.Ceiling(MathF.Max(a.X, MathF.Max(b.X, c.X))));
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var p = new Vector3(x + 0.5f, y + 0.5f, 0);
                var u = Cross(b, c, p);
                var v = Cross(c, a, p);
                var w = Cross(a, b, p);
                if (u < 0 || v < 0 || w < 0) continue;

                var depth = (a.Z * u + b.Z * v + c.Z * w) / area;
                if (depth >= _depths[y * Width + x]) continue;

                _depths[y * Width + x] = depth;
                _triangles[y * Width + x] = triangle;
            }
    }

    private static float Cross(Vector3 a, Vector3 b, Vector3 p) => (b.X - a.X) * (p.Y - a.Y) - (b.Y - a.Y) * (p.X - a.X);
}
