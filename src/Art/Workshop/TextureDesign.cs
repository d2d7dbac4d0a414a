/*
 * Bakes a model's vertex colours into a square PNG: MakeFile fills the triangles of the near parts
 * at their texture coordinates and widens the filled areas, then Encode turns the pixels into a
 * file.
 */
using SkiaSharp;

namespace Quorrin.Art.Workshop;

/// <summary>The vertex colours of a paintable model, baked into its texture layout: what it wears until a player paints it.</summary>
internal sealed class TextureDesign(ModelDesign model) : Design(model.Family, $"{model.Name}_texture", model.Source)
{
    private const int Side = 512;
    private const int BleedPixels = 8;

    protected override string Extension => ".png";

    protected override byte[] MakeFile()
    {
        var raster = new TextureRaster<SKColor>(Side);
        foreach (var part in model.BuildOnce().Near.Parts)
            for (var i = 0; i < part.Mesh.Corners.Count; i += 3)
            {
                var corners = part.Mesh.Corners.GetRange(i, 3).ConvertAll(corner => part.Mesh.Vertices[corner]);
                var colors = corners.ConvertAll(corner => corner.Color.ToVector4());
                var tint = part.Tint ?? Color.White;
                raster.Fill(corners[0], corners[1], corners[2], (u, v) =>
                {
                    // The three weights add up to 1: u = 0.25 and v = 0.25 leave 0.5 for the first
                    // corner.
                    var mixed = colors[0] * (1 - u - v) + colors[1] * u + colors[2] * v;
                    return ToSkia(new Color(mixed.X, mixed.Y, mixed.Z) * tint);
                });
            }

        // Waits until all parts are filled, because it colours only pixels that are still empty.
        raster.Bleed(BleedPixels);
        return Encode(raster.Pixels);
    }

    private static byte[] Encode(SKColor?[] pixels)
    {
        using var bitmap = new SKBitmap(Side, Side, SKColorType.Rgba8888, SKAlphaType.Opaque);
        // A pixel that neither a triangle nor the bleeding reached is null and gets the colour of
        // white paint.
        bitmap.Pixels = Array.ConvertAll(pixels, pixel => pixel ?? ToSkia(Palette.WhitePaint));
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static SKColor ToSkia(Color color) => (SKColor)new SKColorF(color.R, color.G, color.B);
}
