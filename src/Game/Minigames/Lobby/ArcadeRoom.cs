/*
 * Paints the whole backdrop anew in OnPaint, from back to front: wall, stripes, skirting, floor,
 * boards, a pool of light and the garland. After the plain wall the origin moves to the middle of
 * the width and the top of the stage, and the fixed shapes and numbers below are measured from
 * there.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Maths;
using SkiaSharp;

namespace KorvelEngine;

/// <summary>
/// The hall behind the carousel: a striped wall with a garland, and a wooden floor. It runs on to the sides of any screen.
/// </summary>
public class ArcadeRoom : Widget
{
    /// <summary>
    /// Stripes, skirting and floor go this far to each side of the middle, so they cover a width of
    /// 4800.
    /// </summary>
    private const float Reach = 2400;
    /// <summary>
    /// The upper edge of the floor. The path of the boards repeats this number as 764, so the two
    /// have to change together.
    /// </summary>
    private const float FloorY = 764;

    private static readonly Color s_wall = Color.Parse("#46347C");
    private static readonly Color s_stripe = Color.Parse("#4E3B88");
    private static readonly Color s_skirting = Color.Parse("#2B2052");
    private static readonly Color s_floor = Color.Parse("#7B5A49");
    private static readonly Color s_board = Color.Parse("#876550");
    private static readonly Color[] s_lamps = [.. ((string[])["#FFC63D", "#FF92B2", "#7FD0F5", "#9BE08A"]).Select(Color.Parse)];

    /// <summary>
    /// Each board is four times as wide and as far from the middle at y 1400 as at 764, which makes
    /// the floor seem to come nearer. For i = 1 it runs from 190 to 285 above and from 760 to 1140
    /// below.
    /// </summary>
    private static readonly SKPath s_boards = SKPath.ParseSvgPathData(string.Concat(
        Enumerable.Range(-14, 28).Select(i => $"M{i * 190} 764h95L{i * 760 + 380} 1400h-380Z")));

    /// <summary>
    /// An ellipse around (0, 930), 900 to each side and 116 up and down, drawn as two half arcs.
    /// </summary>
    private static readonly SKPath s_light = SKPath.ParseSvgPathData("M-900 930a900 116 0 1 0 1800 0a900 116 0 1 0 -1800 0Z");

    protected override void OnPaint(Painter painter)
    {
        painter.Fill(new Rect(0, 0, Size.X, Size.Y), 0, s_wall);

        // From here on x counts from the middle, and y from the top of the stage.
        var margin = (Size.Y - Canvas.ReferenceSize.Y) / 2;
        painter.Canvas.Save();
        // If the widget is 200 taller than the reference size, the margin is 100 and the stage
        // starts 100 down. The stripes therefore begin at -margin to reach the top edge.
        painter.Canvas.Translate(Size.X / 2, margin);
        for (var x = -Reach; x < Reach; x += 160)
            painter.Fill(new Rect(x, -margin, 80, FloorY + margin), 0, s_stripe);

        painter.Fill(new Rect(-Reach, FloorY - 30, 2 * Reach, 30), 0, s_skirting);
        painter.Fill(new Rect(-Reach, FloorY - 30, 2 * Reach, 6), 0, Accent.Play.Base);
        painter.Fill(new Rect(-Reach, FloorY, 2 * Reach, Size.Y), 0, s_floor);
        painter.Fill(s_boards, s_board);
        painter.Fill(s_light, Palette.SunEdge.WithAlpha(0.1f));
        PaintGarland(painter);
        painter.Canvas.Restore();
    }

    private void PaintGarland(Painter painter)
    {
        // The hooks are this far apart and rise and fall in a wave between y 150 and 176.
        const float gap = 74;
        static Vector2 Hook(int i) => new(i * gap, 163 - 13 * MathF.Cos(i * gap / 76.4f));

        // The 2 makes up for rounding down and carries the cord past the edge. A width of 1920
        // gives 12 + 2 = 14, and 14 hooks reach 1036, beyond the 960 needed.
        var count = (int)(Size.X / 2 / gap) + 2;
        for (var i = -count; i < count; i++)
        {
            // The mask stays within 0 to 3 for hooks left of the middle too: -1 gives 3, where a
            // remainder would give -1.
            var color = s_lamps[i & 3];
            var lamp = Hook(i) + Vector2.UnitY * 13;
            painter.Line(Hook(i), Hook(i + 1), 4, s_skirting);
            painter.Disc(lamp, 25, color.WithAlpha(0.18f));
            painter.Disc(lamp, 11, color);
        }
    }
}
