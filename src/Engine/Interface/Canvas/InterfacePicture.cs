using System.Numerics;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>The interface without the world behind it and without a window, for tests and for looking at screens.</summary>
public static class InterfacePicture
{
    private static SKSurface? s_overlay;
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
        if (s_overlay == null || s_size != Window.Size) Begin();
        ScreenSurface.Update(s_overlay!);
        surface.Canvas.DrawSurface(s_overlay!, 0, 0);
        using var picture = surface.Snapshot();
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }

    private static void Begin()
    {
        s_overlay?.Dispose();
        s_size = Window.Size;
        s_overlay = SKSurface.Create(new SKImageInfo(Window.Width, Window.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }
}
