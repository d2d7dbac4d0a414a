/*
 * Paints one picture of an island in flat colours, where later shapes hide earlier ones. Water
 * covers the whole canvas, rounded blocks of land go over it, smaller water blocks cut a bay and a
 * pond into them, and the strokes for path and stream come last.
 */
using Quorrin.Art.Workshop;
using SkiaSharp;

namespace Quorrin.Art.Ground;

/// <summary>A map that the editor can import, to start from and to show how one is drawn.</summary>
public sealed class Maps : Family
{
    // The colours that the import knows.
    private const string Water = "43BFC4", Lawn = "6CA85A", Terrace = "8ABF63", Hilltop = "BBD884", Path = "CDA873", Sand = "FFEFC8";

    public Maps() => AddPicture("sample_island", 1280, 720, Paint);

    private static void Paint(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse(Water));

        // From here on in cells, with z upwards.
        canvas.Translate(283, 657);
        // One cell is 6 pixels: the cell corner (5, 3) lands on x = 283 + 30 = 313 and y = 657 -
        // 18 = 639.
        canvas.Scale(6, -6);
        using var paint = new SKPaint { StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };

        Fill(Sand, 5, 3, 115, 92, 30);
        Fill(Lawn, 11, 9, 109, 93, 26);
        Fill(Water, 40, 78, 66, 110, 13);
        Fill(Terrace, 68, 44, 104, 84, 14);
        Fill(Hilltop, 80, 58, 98, 78, 8);
        Fill(Terrace, 17, 54, 37, 78, 9);
        Fill(Water, 44, 42, 62, 56, 7);
        Draw(Path, 2, "M20 24.5H100M90.5 24.5V40M28.5 24.5V50M80.5 24.5V14");
        Draw(Water, 3, "M53 80V55M56 44Q64 34 72 32T72 18V0");

        void Fill(string color, float left, float back, float right, float front, float corner)
        {
            paint.Color = SKColor.Parse(color);
            canvas.DrawRoundRect(new SKRect(left, back, right, front), corner, corner, paint);
        }

        void Draw(string color, float width, string line)
        {
            using var path = SKPath.ParseSvgPathData(line);
            paint.Color = SKColor.Parse(color);
            // Nothing sets this back and Fill shares the paint, so the calls of Fill have to come
            // before the first Draw.
            paint.IsStroke = true;
            paint.StrokeWidth = width;
            canvas.DrawPath(path, paint);
        }
    }
}
