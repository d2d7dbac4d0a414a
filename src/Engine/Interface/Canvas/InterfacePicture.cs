using System.Numerics;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>The interface without the world behind it and without a window, for tests and for looking at screens.</summary>
public static class InterfacePicture
{
    private static SKSurface? s_sheet;
    private static Vector2 s_size;

    /// <summary>As large as the window, as a PNG file.</summary>
    /// <param name="behind">A picture file that stands in for the world.</param>
    public static byte[] Take(Color background, string? behind = null)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Window.Width, Window.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(background.ToSkia());
        if (behind != null)
        {
            using var world = SKImage.FromEncodedData(behind);
            surface.Canvas.DrawImage(
                world, new SKRect(0, 0, Window.Width, Window.Height), new SKSamplingOptions(SKCubicResampler.Mitchell));
        }

        WorldCanvases.FindSeen();
        WorldCanvases.Paint(surface.Canvas);
        if (s_sheet == null || s_size != Window.Size) Begin();
        Sheet.Update(s_sheet!);
        surface.Canvas.DrawSurface(s_sheet!, 0, 0);
        using var picture = surface.Snapshot();
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    private static void Begin()
    {
        s_sheet?.Dispose();
        s_size = Window.Size;
        s_sheet = SKSurface.Create(new SKImageInfo(Window.Width, Window.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }
}
