namespace Quorrin.Art.Workshop;

/// <summary>Fills the triangles of a texture layout, pixel by pixel. Those that none covers stay empty.</summary>
internal sealed class TextureRaster<T>(int side) where T : struct
{
    public T?[] Pixels { get; private set; } = new T?[side * side];

    /// <param name="mix">Is given the weights of the second and the third corner.</param>
    public void Fill(in Vertex a, in Vertex b, in Vertex c, Func<float, float, T> mix)
    {
        var from = a.Texture * side;
        var toB = (b.Texture - a.Texture) * side;
        var toC = (c.Texture - a.Texture) * side;

        // A triangle may be too small to cover the middle of any pixel.
        var middle = from + (toB + toC) / 3;
        Pixels[IndexOf((int)middle.X, (int)middle.Y)] ??= mix(0, 0);

        var area = Cross(toB, toC);
        var min = from + Vector2.Min(Vector2.Zero, Vector2.Min(toB, toC));
        var max = from + Vector2.Max(Vector2.Zero, Vector2.Max(toB, toC));
        for (var y = (int)min.Y; y <= max.Y; y++)
            for (var x = (int)min.X; x <= max.X; x++)
            {
                var offset = new Vector2(x + 0.5f, y + 0.5f) - from;
                var (u, v) = (Cross(offset, toC) / area, Cross(toB, offset) / area);
                if (u >= 0 && v >= 0 && u + v <= 1) Pixels[IndexOf(x, y)] = mix(u, v);
            }
    }

    /// <summary>Filtering and mipmaps read beyond the edge of a piece, so what lies there goes on for some pixels.</summary>
    public void Bleed(int pixels)
    {
        for (var i = 0; i < pixels; i++)
        {
            var wider = (T?[])Pixels.Clone();
            for (var y = 0; y < side; y++)
                for (var x = 0; x < side; x++)
                    wider[IndexOf(x, y)] ??= Pixels[IndexOf(x - 1, y)] ?? Pixels[IndexOf(x + 1, y)]
                        ?? Pixels[IndexOf(x, y - 1)] ?? Pixels[IndexOf(x, y + 1)];
            Pixels = wider;
        }
    }

    // Texture coordinates count from the bottom, the rows of a file from the top.
    private int IndexOf(int x, int y) => (side - 1 - Math.Clamp(y, 0, side - 1)) * side + Math.Clamp(x, 0, side - 1);

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
