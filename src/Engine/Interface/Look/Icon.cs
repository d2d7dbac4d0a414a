using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>
/// A one-coloured drawing on a grid of 24 x 24. Its shape is a list of paths, each behind an "S" (a line) or an "F" (a filled shape).
/// </summary>
public sealed class Icon(string shape)
{
    private const float Grid = 24f;
    private const float LineWidth = 2.4f;
    private const float FillRim = 1.6f;

    // Small icons keep lines that can still be seen.
    private const float SmallLineWidth = 2.8f;

    private readonly Lazy<Part[]> _parts = new(() => Read(shape));

    private readonly record struct Part(SKPath Path, bool IsFilled);

    internal void Paint(SKCanvas canvas, Rect area, Color color, SKPaint paint)
    {
        var scale = area.Width / Grid;
        canvas.Save();
        canvas.Translate(area.X, area.Y);
        canvas.Scale(scale);
        paint.ColorF = color.ToSkia();
        paint.StrokeCap = SKStrokeCap.Round;
        paint.StrokeJoin = SKStrokeJoin.Round;
        foreach (var part in _parts.Value)
        {
            paint.Style = part.IsFilled ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Stroke;
            paint.StrokeWidth = part.IsFilled ? FillRim : area.Width < Grid ? SmallLineWidth : LineWidth;
            canvas.DrawPath(part.Path, paint);
        }

        canvas.Restore();
    }

    private static Part[] Read(string shape)
    {
        var parts = new List<Part>();
        for (var start = 0; start < shape.Length;)
        {
            var next = shape.IndexOfAny(['S', 'F'], start + 2);
            // An "S" right behind a number or a letter is a curve; a part begins after a blank.
            while (next > 0 && !(shape[next - 1] == ' ' && shape[next + 1] == ' ')) next = shape.IndexOfAny(['S', 'F'], next + 1);
            var end = next < 0 ? shape.Length : next;
            parts.Add(new Part(SKPath.ParseSvgPathData(shape[(start + 2)..end]), shape[start] == 'F'));
            start = end;
        }

        return [.. parts];
    }
}
