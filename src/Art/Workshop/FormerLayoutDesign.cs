using SkiaSharp;

namespace Quorrin.Art.Workshop;

/// <summary>
/// Brings paintings of a model's former shape onto its present one. Each pixel tells which spot of the former texture lay nearest on the
/// surface: 12 bits for u and 12 for v, in red, green and blue. It is clear where the model has no surface.
/// </summary>
internal sealed class FormerLayoutDesign(ModelDesign model, Func<Model> former, Func<Vertex, Vertex> place)
    : Design(model.Family, $"{model.Name}_former_layout", model.Source)
{
    private const int Side = 512;
    private const int Steps = 4096;

    // Nobody could paint on slivers of the former layout. Beside them, the paint of their neighbours goes on.
    private const float LeastDensity = 0.25f;

    // A painting is enlarged fourfold from this table, and brushes reach a little over the edge.
    private const int BleedPixels = 3;

    protected override string Extension => ".png";

    protected override byte[] MakeFile()
    {
        var surface = new TexturedSurface(Mesh.Of(former().Parts.Select(part => part.Mesh)));
        float[] densities = [.. Enumerable.Range(0, surface.Faces).Select(surface.DensityOf)];
        var least = densities.Order().ElementAt(densities.Length / 2) * LeastDensity;
        var raster = new TextureRaster<Vector2>(Side);
        foreach (var part in model.BuildOnce().Near.Parts)
            for (var i = 0; i < part.Mesh.Corners.Count; i += 3)
            {
                var corners = part.Mesh.Corners.GetRange(i, 3).ConvertAll(corner => part.Mesh.Vertices[corner]);
                raster.Fill(corners[0], corners[1], corners[2], (u, v) =>
                {
                    var point = corners[0].Position * (1 - u - v) + corners[1].Position * u + corners[2].Position * v;
                    var normal = corners[0].Normal * (1 - u - v) + corners[1].Normal * u + corners[2].Normal * v;
                    var then = place(new Vertex(point, normal.Normalized()));
                    var face = surface.NearestFace(then.Position, then.Normal, face => densities[face] > least);
                    return surface.TextureAt(face, then.Position);
                });
            }

        raster.Bleed(BleedPixels);
        return Encode(raster.Pixels);
    }

    private static byte[] Encode(Vector2?[] pixels)
    {
        using var bitmap = new SKBitmap(Side, Side, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        bitmap.Pixels = Array.ConvertAll(pixels, spot => spot is { } at ? Pack(at) : SKColors.Transparent);
        using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static SKColor Pack(Vector2 spot)
    {
        var u = Math.Clamp((int)(spot.X * Steps), 0, Steps - 1);
        var v = Math.Clamp((int)(spot.Y * Steps), 0, Steps - 1);
        return new SKColor((byte)(u >> 4), (byte)((u & 15) << 4 | v >> 8), (byte)v);
    }
}
