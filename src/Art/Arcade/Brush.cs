/*
 * Mixes colours, turns them into SkiaSharp paints and draws small shaded shapes with them. A hex
 * string goes through Of and often Toned into Flat, Pen, Run or Bulging, and the paint then goes
 * to a canvas extension such as Plate or Star. Star and Rays take their points from Polar and hand
 * them to Polygon. The typeface is shared state, loaded when Write first needs it.
 */
using SkiaSharp;

namespace Quorrin.Art.Arcade;

/// <summary>Paints flat shapes so that they look like lacquered toys, lit from the upper left.</summary>
internal static class Brush
{
    /// <summary>Of capsules and eggs, from the common to the rare one.</summary>
    public static readonly string[] Sweets = ["F0648C", "FFB92E", "4FB4EE", "62C47E", "9468EA"];

    /// <summary>Of the wheel, clockwise from the top.</summary>
    public static readonly string[] Segments = ["D0457F", "FFF2DC", "58B2EA", "FFCB4A", "7450C8", "FFF2DC", "6CC281", "FF9C4D"];

    /// <summary>
    /// The font must be embedded under exactly this name, as the lookup gives null otherwise.
    /// </summary>
    private static readonly Lazy<SKTypeface> s_bold =
        new(() => SKTypeface.FromStream(typeof(Brush).Assembly.GetManifestResourceStream("Inter-Bold.ttf")));

    public static SKColor Of(string hex) => SKColor.Parse(hex);

    /// <summary>Mixed with white, or below 0 with the violet of shadows.</summary>
    public static SKColor Toned(this SKColor color, float by)
    {
        var goal = by > 0 ? SKColors.White : new SKColor(40, 20, 70);
        // The size of the tone is the share of the goal and has to stay within 0 to 1 for the byte
        // to hold the result. With -0.4 a red of 200 moves towards 40 and becomes 136.
        byte Mix(byte from, byte to) => (byte)(from + (to - from) * MathF.Abs(by));
        return new SKColor(Mix(color.Red, goal.Red), Mix(color.Green, goal.Green), Mix(color.Blue, goal.Blue), color.Alpha);
    }

    public static SKPaint Flat(SKColor color) => new() { Color = color, IsAntialias = true };

    public static SKPaint Pen(SKColor color, float width) => new()
    {
        Color = color,
        IsAntialias = true,
        Style = SKPaintStyle.Stroke,
        StrokeWidth = width,
        StrokeCap = SKStrokeCap.Round,
        StrokeJoin = SKStrokeJoin.Round,
    };

    /// <summary>A run through colours from one point to another.</summary>
    public static SKPaint Run(float x1, float y1, float x2, float y2, params SKColor[] colors) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateLinearGradient(new(x1, y1), new(x2, y2), colors, SKShaderTileMode.Clamp),
    };

    /// <summary>The light on something round of this size.</summary>
    public static SKPaint Bulging(float x, float y, float radius, SKColor color) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(new(x - radius * 0.35f, y - radius * 0.4f), radius * 1.55f,
            [color.Toned(0.45f), color, color.Toned(-0.38f)], [0, 0.45f, 1], SKShaderTileMode.Clamp),
    };

    public static void Path(this SKCanvas canvas, string data, SKPaint paint) => canvas.DrawPath(SKPath.ParseSvgPathData(data), paint);

    /// <summary>A raised plate with a light edge above and a lip below.</summary>
    public static void Plate(this SKCanvas canvas, float x, float y, float width, float height, float corner, SKColor color)
    {
        // The lip is the same shape 8 units lower, so a plate takes up 8 more than its height. The
        // face starts 5 lower and is 5 shorter than the light layer, which leaves a bright rim
        // above while both end at the same bottom.
        canvas.DrawRoundRect(x, y + 8, width, height, corner, corner, Flat(color.Toned(-0.4f)));
        canvas.DrawRoundRect(x, y, width, height, corner, corner, Flat(color.Toned(0.4f)));
        canvas.DrawRoundRect(
            x, y + 5, width, height - 5, corner, corner, Run(x, y, x + width * 0.2f, y + height, color.Toned(0.12f), color.Toned(-0.06f)));
    }

    /// <summary>A dark opening.</summary>
    public static void Hole(this SKCanvas canvas, float x, float y, float width, float height, float corner) =>
        canvas.DrawRoundRect(x, y, width, height, corner, corner, Run(0, y, 0, y + height, Of("191333"), Of("3B3068")));

    public static void Ball(this SKCanvas canvas, float x, float y, float radius, SKColor color)
    {
        // The gradient's centre lies about 0.53 radii to the upper left of the middle, so the far
        // rim is 1.53 radii away and just within its reach of 1.55. The darkest tone thus falls on
        // the lower right.
        canvas.DrawCircle(x, y, radius, Bulging(x, y, radius, color));
        canvas.Shine(x, y, radius);
    }

    public static void Shine(this SKCanvas canvas, float x, float y, float radius)
    {
        // Turning about the ball's middle swings the oval from the top to the upper left; Save and
        // Restore keep the turn from later drawing.
        canvas.Save();
        canvas.RotateDegrees(-38, x, y);
        canvas.DrawOval(x, y - radius * 0.62f, radius * 0.27f, radius * 0.14f, Flat(SKColors.White.WithAlpha(190)));
        canvas.Restore();
    }

    public static void Shadow(this SKCanvas canvas, float x, float y, float halfWidth) =>
        canvas.DrawOval(x, y, halfWidth, halfWidth * 0.08f, Flat(Of("4A2F1A").WithAlpha(44)));

    /// <summary>Five points, each with a light and a dark flank.</summary>
    public static void Star(this SKCanvas canvas, float x, float y, float radius)
    {
        // Even corners lie on the full radius and odd ones on half of it. Corner 10 falls on
        // corner 0 again, at 360 degrees, which closes the last flank.
        SKPoint Corner(int i) => Polar(x, y, i % 2 == 0 ? radius : radius * 0.5f, i * 36);
        canvas.Polygon([.. Enumerable.Range(0, 10).Select(Corner)], Pen(Of("E09A1C"), radius * 0.14f));
        for (var i = 0; i < 10; i++)
            canvas.Polygon([new(x, y), Corner(i), Corner(i + 1)], Flat(Of(i % 2 == 0 ? "F6BC38" : "FFDE73")));
    }

    public static void Rays(this SKCanvas canvas, float x, float y, float radius, int count, SKPaint paint)
    {
        for (var i = 0; i < count; i++)
            canvas.Polygon([new(x, y), Polar(x, y, radius, i * 360f / count), Polar(x, y, radius, (i + 0.5f) * 360 / count)], paint);
    }

    public static void Write(this SKCanvas canvas, string text, float x, float baseline, float size, SKColor color)
    {
        using var font = new SKFont(s_bold.Value, size);
        canvas.DrawText(text, x, baseline, SKTextAlign.Left, font, Flat(color));
        if (size > 40) canvas.DrawText(text, x, baseline, SKTextAlign.Left, font, Pen(color, size * 0.045f));
    }

    /// <summary>Degrees count clockwise from the top.</summary>
    public static SKPoint Polar(float x, float y, float radius, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Angles.ToRadians);
        // Canvas y grows downwards, hence the minus: 0 degrees gives the point above the middle,
        // 90 the one to its right.
        return new SKPoint(x + sin * radius, y - cos * radius);
    }

    public static void Polygon(this SKCanvas canvas, SKPoint[] corners, SKPaint paint)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners, true);
        using var path = builder.Detach();
        canvas.DrawPath(path, paint);
    }
}
