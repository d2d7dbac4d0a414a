/*
 * Draws white pictures of 160 pixels a side and registers them under names that begin with decal_.
 * Most shapes are SVG path strings, written by hand or put together by Disc and Around, which Add
 * fills and then pierces with a second path. The soft spray has no outline and is drawn straight
 * onto the canvas in pixels, not on the grid.
 */
using Quorrin.Art.Workshop;
using SkiaSharp;

namespace Quorrin.Art.Studio;

/// <summary>The brush shapes of the item maker. They are white, so that they take the colour of the brush.</summary>
public sealed class Decals : Family
{
    private const int Side = 160;

    // The paths are drawn on a grid of 100 x 100, y down.
    private const float Grid = 100;

    public Decals()
    {
        Add("dot", Disc(50, 50, 36));
        AddPicture("decal_spray", Side, Side, Spray);
        Add("star", "M50 10L61 37L90 39L68 58L75 87L50 71L25 87L32 58L10 39L39 37Z", rim: 8);
        Add("heart", "M50 88C24 70 8 54 8 34A22 22 0 0 1 50 25A22 22 0 0 1 92 34C92 54 76 70 50 88Z", rim: 4);
        // The discs run in the same direction, so under the winding rule their overlaps stay
        // filled.
        Add("flower", Disc(50, 52, 18) + Around(5, 27, (x, y) => Disc(x, y, 18)), hole: Disc(50, 52, 11));
        Add("leaf", "M14 86C6 40 36 12 88 12C88 64 60 94 14 86Z", hole: "M20 82L70 30L24 84Z", rim: 3);
        Add("paw", "M50 48C36 48 24 64 24 76C24 92 40 84 50 84S76 92 76 76C76 64 64 48 50 48Z"
            + Disc(15, 46, 10) + Disc(36, 24, 11) + Disc(64, 24, 11) + Disc(85, 46, 10));
        Add("smile", Disc(50, 50, 44), hole: Disc(35, 40, 6) + Disc(65, 40, 6) + "M26 58H74C70 84 30 84 26 58Z");
        Add("bolt", "M60 7L20 56H45L38 93L80 42H55Z", rim: 6);
        Add("moon", "M88 62A42 42 0 1 1 38 10A40 40 0 0 0 88 62Z", rim: 4);
        Add("cloud", "M28 76A19 19 0 0 1 25 38A25 25 0 0 1 72 36A20 20 0 0 1 74 76Z");
        Add("fish", "M6 50C22 22 54 22 72 44L92 28V72L72 56C54 78 22 78 6 50Z", hole: Disc(26, 46, 5), rim: 4);
        Add("ring", Disc(50, 50, 44), hole: Disc(50, 50, 28));
        Add("wave", "M6 40C20 20 34 20 50 40S80 60 94 40V60C80 80 66 80 50 60S20 40 6 60Z", rim: 4);
        Add("square", "M16 16H84V84H16Z", rim: 10);
    }

    private void Add(string name, string shape, string hole = "", float rim = 0) => AddPicture($"decal_{name}", Side, Side, canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White, StrokeWidth = rim, StrokeJoin = SKStrokeJoin.Round };
        using var outline = SKPath.ParseSvgPathData(shape);
        canvas.Scale(Side / Grid);
        // The stroke rounds the corners and widens the shape by half the rim on every side: the
        // square from 16 to 84 with rim 10 reaches from 11 to 89. Leave room for that within the
        // grid.
        paint.Style = rim > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        canvas.DrawPath(outline, paint);
        if (hole == "") return;

        using var inner = SKPath.ParseSvgPathData(hole);
        // Clear erases what was drawn, so the outline has to come first. The paint keeps its
        // stroke, so a hole grows too: the fish's eye of radius 5 becomes 7.
        paint.BlendMode = SKBlendMode.Clear;
        canvas.DrawPath(inner, paint);
    });

    /// <summary>Dense in the middle and fading towards the rim.</summary>
    private static void Spray(SKCanvas canvas)
    {
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Side * 0.09f);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(190), MaskFilter = blur };
        // From the circle's edge to the picture's border are 40 pixels, nearly three times the
        // blur's sigma of 14.4, so the border doesn't visibly cut the haze.
        canvas.DrawCircle(Side / 2f, Side / 2f, Side * 0.25f, paint);
    }

    /// <summary>
    /// Two half circles, because an SVG arc that ends where it starts draws nothing. The invariant
    /// format keeps decimal commas out of the path.
    /// </summary>
    private static string Disc(float x, float y, float radius) =>
        FormattableString.Invariant($"M{x - radius} {y}a{radius} {radius} 0 1 0 {2 * radius} 0a{radius} {radius} 0 1 0 {-2 * radius} 0Z");

    /// <summary>
    /// Starts at the top and goes clockwise, as y points down. The centre (50, 52) is fixed here
    /// and has to match the flower's middle disc.
    /// </summary>
    private static string Around(int count, float radius, Func<float, float, string> shape) => string.Concat(
        Enumerable.Range(0, count).Select(i => MathF.SinCos(i * MathF.Tau / count))
            .Select(at => shape(50 + at.Sin * radius, 52 - at.Cos * radius)));
}
