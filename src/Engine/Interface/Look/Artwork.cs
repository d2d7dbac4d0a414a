using System.Globalization;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>
/// A drawing in several colours. Its steps are painted in order: "#colour path" fills, "#colour/width path" draws a line with round ends,
/// and "clip path" keeps what follows inside, until the next line.
/// </summary>
public sealed class Artwork(float size, params string[] steps)
{
    private readonly Lazy<Step[]> _steps = new(() => [.. steps.Select(Read)]);

    private readonly record struct Step(SKPath Path, Color Color, float LineWidth, bool IsClip);

    /// <summary>The same drawing made of pixels, for widgets and materials that take pictures.</summary>
    public Sprite ToSprite(int pixels = 256)
    {
        var picture = new Picture(pixels, pixels);
        using var surface = SKSurface.Create(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var paint = new SKPaint { IsAntialias = true };
        // Pictures begin with their bottom row.
        surface.Canvas.Scale(1, -1, 0, pixels / 2f);
        Paint(surface.Canvas, new Rect(0, 0, pixels, pixels), paint);
        using var painted = surface.Snapshot();
        Read(painted, picture);
        return new Sprite(new Texture(picture));
    }

    /// <param name="area">A square.</param>
    /// <param name="inOneColor">For shadows: every step takes this colour.</param>
    internal void Paint(SKCanvas canvas, Rect area, SKPaint paint, Color? inOneColor = null)
    {
        var saved = canvas.Save();
        canvas.Translate(area.X, area.Y);
        canvas.Scale(area.Width / size);
        paint.StrokeCap = SKStrokeCap.Round;
        paint.StrokeJoin = SKStrokeJoin.Round;
        var clip = -1;
        foreach (var step in _steps.Value)
        {
            if (step.IsClip)
            {
                clip = canvas.Save();
                canvas.ClipPath(step.Path, antialias: true);
                continue;
            }

            if (step.LineWidth > 0 && clip >= 0)
            {
                canvas.RestoreToCount(clip);
                clip = -1;
            }

            paint.ColorF = (inOneColor ?? step.Color).ToSkia();
            paint.Style = step.LineWidth > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill;
            paint.StrokeWidth = step.LineWidth;
            canvas.DrawPath(step.Path, paint);
        }

        canvas.RestoreToCount(saved);
    }

    private static unsafe void Read(SKImage painted, Picture into)
    {
        fixed (byte* pixels = into.Bytes)
            painted.ReadPixels(new SKImageInfo(into.Width, into.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)pixels);
    }

    private static Step Read(string step)
    {
        var blank = step.IndexOf(' ');
        var how = step[..blank];
        var path = SKPath.ParseSvgPathData(step[(blank + 1)..]);
        if (how == "clip") return new Step(path, default, 0, true);

        var slash = how.IndexOf('/');
        var color = Color.Parse(slash < 0 ? how : how[..slash]);
        return new Step(path, color, slash < 0 ? 0 : float.Parse(how[(slash + 1)..], CultureInfo.InvariantCulture), false);
    }
}
