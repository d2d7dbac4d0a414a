using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>Paints shapes, icons and texts in the game's manner. Lengths are canvas units, y counts down.</summary>
public sealed class Painter
{
    private const int MostTexts = 2000;

    private static readonly SKSamplingOptions s_smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private static readonly SKColorFilter s_grey = SKColorFilter.CreateColorMatrix(
    [
        0.3f, 0.6f, 0.1f, 0, 0,
        0.3f, 0.6f, 0.1f, 0, 0,
        0.3f, 0.6f, 0.1f, 0, 0,
        0, 0, 0, 1, 0,
    ]);

    private readonly SKPaint _paint = new() { IsAntialias = true };
    private readonly SKPaint _layer = new();
    private readonly Dictionary<float, SKMaskFilter> _blurs = [];
    private readonly Dictionary<(string, TextStyle, float, float), TextBlock> _texts = [];
    private SKCanvas? _canvas;

    /// <summary>For shapes that have no method here. Leave its state as it was.</summary>
    public SKCanvas Canvas { get => _canvas!; internal set => _canvas = value; }

    /// <summary>Of the canvas that it paints: small letters grow where a unit has few pixels.</summary>
    internal float PixelsPerUnit { get; set; } = 1;

    public void Fill(Rect area, float corner, Color color)
    {
        var paint = Filling(color);
        if (corner > 0) Canvas.DrawRoundRect(area.ToSkia(), corner, corner, paint);
        else Canvas.DrawRect(area.ToSkia(), paint);
    }

    /// <summary>A line along the inner side of a rounded rectangle.</summary>
    public void Frame(Rect area, float corner, float width, Color color)
    {
        Canvas.DrawRoundRect(area.Grown(-width / 2).ToSkia(), corner - width / 2, corner - width / 2, Drawing(color, width));
    }

    public void Disc(Vector2 center, float radius, Color color) => Canvas.DrawCircle(center.X, center.Y, radius, Filling(color));

    public void Circle(Vector2 center, float radius, float width, Color color) =>
        Canvas.DrawCircle(center.X, center.Y, radius, Drawing(color, width));

    /// <summary>A part of a circle with round ends, clockwise from the top; 1 is all of it.</summary>
    public void Arc(Vector2 center, float radius, float width, float from, float part, Color color)
    {
        if (part <= 0) return;

        var around = new SKRect(center.X - radius, center.Y - radius, center.X + radius, center.Y + radius);
        if (part >= 1) Circle(center, radius, width, color);
        else Canvas.DrawArc(around, from * 360 - 90, part * 360, false, Drawing(color, width));
    }

    public void Line(Vector2 from, Vector2 to, float width, Color color) =>
        Canvas.DrawLine(from.X, from.Y, to.X, to.Y, Drawing(color, width));

    public void Fill(SKPath path, Color color) => Canvas.DrawPath(path, Filling(color));

    public void Draw(SKPath path, float width, Color color) => Canvas.DrawPath(path, Drawing(color, width));

    /// <summary>A face that stands on a lip and can be pressed.</summary>
    /// <param name="sunk">So much of the lip is pressed down.</param>
    public void Raised(Rect face, float corner, Look look, float sunk = 0)
    {
        if (look.Lip > sunk) Fill(face with { Y = face.Y + look.Lip - sunk }, corner, look.LipColor);
        if (look.Edge > 0) Fill(face with { Height = MathF.Min(face.Height, corner * 2 + look.Edge) }, corner, look.EdgeColor);
        Fill(face with { Y = face.Y + look.Edge, Height = face.Height - look.Edge }, corner, look.Color);
    }

    /// <summary>A place that holds something; its upper rim throws a shadow into it.</summary>
    public void Sunken(Rect area, float corner, Color color, float depth = 4)
    {
        Raised(area, corner, new Look(color, Color.Lerp(color, Palette.DarkRim, 0.4f), depth));
    }

    /// <summary>The soft shadow of a rounded rectangle that floats.</summary>
    public void Shadow(Rect area, float corner, Shade shade)
    {
        if (!_blurs.TryGetValue(shade.Softness, out var blur))
        {
            blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shade.Softness);
            _blurs.Add(shade.Softness, blur);
        }

        var paint = Filling(Palette.Shadow.WithAlpha(shade.Strength));
        paint.MaskFilter = blur;
        Canvas.DrawRoundRect((area with { Y = area.Y + shade.Drop }).ToSkia(), corner, corner, paint);
        paint.MaskFilter = null;
    }

    /// <summary>An icon in the middle of an area.</summary>
    public void Icon(Icon icon, Rect area, float size, Color color)
    {
        icon.Paint(Canvas, new Rect(area.Center.X - size / 2, area.Center.Y - size / 2, size, size), color, _paint);
    }

    /// <summary>A drawing as large as fits into an area.</summary>
    public void Artwork(Artwork artwork, Rect area, Color? inOneColor = null)
    {
        var size = MathF.Min(area.Width, area.Height);
        artwork.Paint(Canvas, new Rect(area.Center.X - size / 2, area.Center.Y - size / 2, size, size), _paint, inOneColor);
    }

    /// <summary>A picture made of pixels.</summary>
    /// <param name="keepsShape">Fits it into the area; off, it fills all of it.</param>
    public void Sprite(Sprite sprite, Rect area, Color tint, bool keepsShape = true, bool isGrey = false)
    {
        if (SpriteImages.Of(sprite.Texture) is not { } image) return;

        if (keepsShape)
        {
            var size = sprite.Part.Size * MathF.Min(area.Width / sprite.Part.Width, area.Height / sprite.Part.Height);
            area = new Rect(area.Center.X - size.X / 2, area.Center.Y - size.Y / 2, size.X, size.Y);
        }

        // Pictures begin with their bottom row.
        Canvas.Save();
        Canvas.Translate(area.X, area.Bottom);
        Canvas.Scale(1, -1);
        var paint = Filling(Color.White.WithAlpha(tint.A));
        using var filter = tint.WithAlpha(1) == Color.White
            ? null
            : SKColorFilter.CreateBlendMode(tint.WithAlpha(1).ToBytes(), SKBlendMode.Modulate);
        paint.ColorFilter = isGrey ? s_grey : filter;
        Canvas.DrawImage(image, sprite.Part.ToSkia(), new SKRect(0, 0, area.Width, area.Height), s_smooth, paint);
        paint.ColorFilter = null;
        Canvas.Restore();
    }

    /// <summary>One line, centred in height and made to fit the width of the area.</summary>
    public void Text(string text, TextStyle style, Rect area, Color color, TextAlign align = TextAlign.Left, float outline = 0,
        Color? outlineColor = null)
    {
        if (text.Length == 0) return;
        if (!_texts.TryGetValue((text, style, area.Width, PixelsPerUnit), out var block))
        {
            if (_texts.Count > MostTexts) _texts.Clear();
            block = TextLayout.Fit(text, style.ReadableAt(PixelsPerUnit), area.Width);
            _texts.Add((text, style, area.Width, PixelsPerUnit), block);
        }

        Text(block, area, align, color, outline, outlineColor ?? Palette.Outline);
    }

    internal void Text(TextBlock text, Rect area, TextAlign align, Color color, float outline = 0, Color outlineColor = default)
    {
        text.Paint(Canvas, _paint, area, align, color, outline, outlineColor);
    }

    /// <summary>From here to the end of the widget nothing is painted outside.</summary>
    public void Clip(Rect area, float corner)
    {
        if (corner <= 0)
        {
            Canvas.ClipRect(area.ToSkia(), antialias: true);
            return;
        }

        using var hole = new SKRoundRect(area.ToSkia(), corner);
        Canvas.ClipRoundRect(hole, antialias: true);
    }

    internal void BeginLayer(float alpha)
    {
        _layer.ColorF = new SKColorF(0, 0, 0, alpha);
        Canvas.SaveLayer(_layer);
    }

    private SKPaint Filling(Color color)
    {
        _paint.ColorF = color.ToSkia();
        _paint.Style = SKPaintStyle.Fill;
        return _paint;
    }

    private SKPaint Drawing(Color color, float width)
    {
        _paint.ColorF = color.ToSkia();
        _paint.Style = SKPaintStyle.Stroke;
        _paint.StrokeWidth = width;
        _paint.StrokeCap = SKStrokeCap.Round;
        _paint.StrokeJoin = SKStrokeJoin.Round;
        return _paint;
    }
}
