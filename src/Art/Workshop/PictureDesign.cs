/*
 * Runs the paint callback on a fresh canvas of the given size and returns the PNG bytes, so the
 * callback alone decides what the picture shows.
 */
using SkiaSharp;

namespace Quorrin.Art.Workshop;

/// <summary>A picture, painted on a clear canvas and saved as a .png.</summary>
public sealed class PictureDesign(Family family, string name, int width, int height, Action<SKCanvas> paint, Source source)
    : Design(family, name, source)
{
    protected override string Extension => ".png";

    protected override byte[] MakeFile()
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(SKColors.Transparent);
        paint(surface.Canvas);
        // Comes after painting, because a snapshot holds what the surface shows at that moment.
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }
}
