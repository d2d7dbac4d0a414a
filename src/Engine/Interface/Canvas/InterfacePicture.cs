using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>The interface without the world behind it and without a window, for tests and for looking at screens.</summary>
public static class InterfacePicture
{
    /// <summary>As large as the window, as a PNG file.</summary>
    /// <param name="behind">A picture file that stands in for the world.</param>
    public static byte[] Take(Color background, string? behind = null)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Window.Width, Window.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(background.ToSkia());
        if (behind != null)
        {
            using var world = SKImage.FromEncodedData(behind);
            surface.Canvas.DrawImage(world, new SKRect(0, 0, Window.Width, Window.Height), new SKSamplingOptions(SKCubicResampler.Mitchell));
        }

        Sheet.PaintOn(surface);
        using var picture = surface.Snapshot();
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }
}
