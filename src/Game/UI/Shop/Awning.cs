/*
 * Paints twenty strips in two alternating colours, each a rectangle that ends in a half round with
 * a shade below it.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>The striped cloth along the top of the shop's window.</summary>
public class Awning : Widget
{
    private const int Strips = 20;
    private const float Straight = 44;
    private const float ShadeDrop = 6;
    private const float Corner = 32;

    private static readonly (Color Cloth, Color Shade)[] s_colors = [(Color.Parse("#E0584A"), Color.Parse("#B33C30")),
        (Palette.Milk, Palette.Track)];

    protected override void OnPaint(Painter painter)
    {
        var width = Size.X / Strips;
        painter.Canvas.Save();
        // The clip is 64 taller than the cloth, so its lower round corners fall below the widget
        // and only the upper ones show.
        painter.Clip(new Rect(0, 0, Size.X, Size.Y + 2 * Corner), Corner);
        for (var strip = 0; strip < Strips; strip++)
        {
            var (cloth, shade) = s_colors[strip % 2];
            var middle = new Vector2((strip + 0.5f) * width, Straight);
            painter.Disc(middle + Vector2.UnitY * ShadeDrop, width / 2, shade);
            painter.Disc(middle, width / 2, cloth);
            // Half a unit too wide, so that no gap shows between neighbours.
            painter.Fill(new Rect(strip * width, 0, width + 0.5f, Straight), 0, cloth);
        }

        painter.Canvas.Restore();
    }
}
