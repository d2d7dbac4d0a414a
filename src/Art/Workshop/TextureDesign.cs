using SkiaSharp;

namespace Quorrin.Art.Workshop;

/// <summary>The vertex colours of a paintable model, baked into its texture layout: what it wears until a player paints it.</summary>
internal sealed class TextureDesign(ModelDesign model) : Design(model.Family, $"{model.Name}_texture", model.Source)
{
    private const int Side = 512;

    // Filtering and mipmaps read beyond the edge of a piece, so its colours go on for some pixels.
    private const int BleedPixels = 8;

    protected override string Extension => ".png";

    protected override byte[] MakeFile()
    {
        var pixels = new SKColor?[Side * Side];
        foreach (var part in model.BuildOnce().Near.Parts)
            for (var i = 0; i < part.Mesh.Corners.Count; i += 3)
            {
                var corners = part.Mesh.Corners.GetRange(i, 3).ConvertAll(corner => part.Mesh.Vertices[corner]);
                Rasterize(pixels, corners[0], corners[1], corners[2], part.Tint ?? Color.White);
            }

        for (var i = 0; i < BleedPixels; i++) pixels = Bleed(pixels);
        return Encode(pixels);
    }

    private static void Rasterize(SKColor?[] pixels, Vertex a, Vertex b, Vertex c, Color tint)
    {
        var from = a.Texture * Side;
        var toB = (b.Texture - a.Texture) * Side;
        var toC = (c.Texture - a.Texture) * Side;

        // A triangle may be too small to cover the middle of any pixel.
        var middle = from + (toB + toC) / 3;
        pixels[IndexOf((int)middle.X, (int)middle.Y)] ??= ToSkia(a.Color * tint);

        var area = Cross(toB, toC);
        var min = from + Vector2.Min(Vector2.Zero, Vector2.Min(toB, toC));
        var max = from + Vector2.Max(Vector2.Zero, Vector2.Max(toB, toC));
        for (var y = (int)min.Y; y <= max.Y; y++)
            for (var x = (int)min.X; x <= max.X; x++)
            {
                var offset = new Vector2(x + 0.5f, y + 0.5f) - from;
                var (u, v) = (Cross(offset, toC) / area, Cross(toB, offset) / area);
                if (!(u >= 0 && v >= 0 && u + v <= 1)) continue;

                var mixed = a.Color.ToVector4() * (1 - u - v) + b.Color.ToVector4() * u + c.Color.ToVector4() * v;
                pixels[IndexOf(x, y)] = ToSkia(new Color(mixed.X, mixed.Y, mixed.Z) * tint);
            }
    }

    private static SKColor?[] Bleed(SKColor?[] pixels)
    {
        var wider = (SKColor?[])pixels.Clone();
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
                wider[IndexOf(x, y)] ??=
                    pixels[IndexOf(x - 1, y)] ?? pixels[IndexOf(x + 1, y)] ?? pixels[IndexOf(x, y - 1)] ?? pixels[IndexOf(x, y + 1)];
        return wider;
    }

    private static byte[] Encode(SKColor?[] pixels)
    {
        using var bitmap = new SKBitmap(Side, Side, SKColorType.Rgba8888, SKAlphaType.Opaque);
        bitmap.Pixels = Array.ConvertAll(pixels, pixel => pixel ?? ToSkia(Palette.WhitePaint));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    // Texture coordinates count from the bottom, the rows of a file from the top.
    private static int IndexOf(int x, int y) => (Side - 1 - Math.Clamp(y, 0, Side - 1)) * Side + Math.Clamp(x, 0, Side - 1);

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    private static SKColor ToSkia(Color color) => (SKColor)new SKColorF(color.R, color.G, color.B);
}
