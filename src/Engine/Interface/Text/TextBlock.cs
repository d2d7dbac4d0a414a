using System.Numerics;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

public enum TextAlign { Left, Center, Right }

/// <summary>A text broken into lines and ready to paint. It never changes; another text is another block.</summary>
internal sealed class TextBlock
{
    // Lines are centred by their capitals, which stand this much of their size above the baseline.
    private const float CapitalCentre = 0.364f;
    private const float SoftRim = 0.045f;

    public static readonly TextBlock Empty = new("", TextStyle.Body, []);

    private readonly TextStyle _style;
    private readonly TextLine[] _lines;

    internal TextBlock(string text, TextStyle style, TextLine[] lines)
    {
        Text = text;
        _style = style;
        _lines = lines;
        foreach (var line in lines) Width = MathF.Max(Width, line.Width);
    }

    /// <summary>As it is seen, without tags.</summary>
    public string Text { get; }

    public TextStyle Style => _style;

    public float Width { get; }
    public float Height => _lines.Length * _style.Line;
    public Vector2 Size => new(Width, Height);
    public ReadOnlySpan<TextLine> Lines => _lines;

    /// <summary>Some of the text did not fit and ends in "…".</summary>
    public bool IsCut { get; init; }

    /// <param name="outline">Painted first and round, this wide altogether; 0 for none.</param>
    public void Paint(
        SKCanvas canvas, SKPaint paint, Rect area, TextAlign align, Color color, float outline = 0, Color outlineColor = default)
    {
        var top = area.Y + (area.Height - Height) / 2;
        for (var i = 0; i < _lines.Length; i++)
        {
            var line = _lines[i];
            var free = area.Width - line.Width;
            var x = area.X + (align == TextAlign.Left ? 0 : align == TextAlign.Center ? free / 2 : free);
            var baseline = BaselineOf(i, top);
            if (outline > 0) PaintLine(canvas, paint, line, x, baseline, outlineColor, outline, inOneColor: true);
            PaintLine(canvas, paint, line, x, baseline, color, _style.IsSoft ? _style.Size * SoftRim : 0, inOneColor: false);
        }
    }

    /// <summary>Where the caret stands before a character, from the left of its line.</summary>
    public float XOf(int index) => _lines.Length == 0 ? 0 : _lines[LineOf(index)].XOf(index);

    public int LineOf(int index)
    {
        for (var i = _lines.Length - 1; i > 0; i--)
            if (index >= _lines[i].Start) return i;
        return 0;
    }

    /// <summary>The place between two characters that is nearest to a point.</summary>
    public int IndexAt(float x, float y)
    {
        if (_lines.Length == 0) return 0;
        return _lines[Math.Clamp((int)MathF.Floor(y / _style.Line), 0, _lines.Length - 1)].IndexAt(x);
    }

    private float BaselineOf(int line, float top) => top + (line + 0.5f) * _style.Line + CapitalCentre * _style.Size;

    private static void PaintLine(SKCanvas canvas, SKPaint paint, TextLine line, float x, float y, Color color, float rim, bool inOneColor)
    {
        paint.StrokeWidth = rim;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.StrokeCap = SKStrokeCap.Round;
        paint.Style = rim > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        foreach (var piece in line.Pieces)
        {
            paint.ColorF = (inOneColor ? color : piece.Color ?? color).ToSkia();
            canvas.DrawText(piece.Glyphs, x, y, paint);
        }
    }
}

/// <summary>Glyphs of one colour; null is the label's own.</summary>
internal readonly record struct TextPiece(SKTextBlob Glyphs, Color? Color);

/// <summary>One line of a text block.</summary>
/// <param name="Stops">Each character that a caret can stand before, with its place; the last one is the end.</param>
internal sealed record TextLine(TextPiece[] Pieces, float Width, (int Index, float X)[] Stops)
{
    public int Start => Stops[0].Index;
    public int End => Stops[^1].Index;

    public float XOf(int index)
    {
        foreach (var stop in Stops)
            if (stop.Index >= index) return stop.X;
        return Stops[^1].X;
    }

    public int IndexAt(float x)
    {
        var nearest = Stops[0];
        foreach (var stop in Stops)
            if (MathF.Abs(stop.X - x) < MathF.Abs(nearest.X - x)) nearest = stop;
        return nearest.Index;
    }
}
