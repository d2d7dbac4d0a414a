/*
 * Paints the logo in layers on a square mark, with the rest of the word to its right. Sizes are
 * shares of Unit, so the whole scales with the height. OnPaint lays down an optional shadow, the
 * island, then ring and letters, and the boat last. PaintWord serves both the shadow and the word,
 * which keeps the two in the same shape.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The name of the game: an island in a letter, and the rest of the word.</summary>
public class Logo : Widget
{
    private static readonly Artwork s_island = new(100,
        "clip M17 48a31 31 0 1 0 62 0a31 31 0 1 0 -62 0Z",
        "#8FDDF2 M17 48a31 31 0 1 0 62 0a31 31 0 1 0 -62 0Z",
        "#FFC63D M53 34a9 9 0 1 0 18 0a9 9 0 1 0 -18 0Z",
        "#6CBF5A M10 62C24 44 40 40 52 50C62 44 74 50 90 64V90H10Z",
        "#2FB0C7 M10 68C22 62 30 72 42 67S62 62 72 68S86 66 90 68V90H10Z");

    private static readonly Artwork s_ring = new(100,
        "#FFFDF8/13 M12 48a36 36 0 1 0 72 0a36 36 0 1 0 -72 0Z",
        "#FFFDF8 M62 63C76 62 90 72 94 92C78 94 64 84 62 63Z",
        "#FFFDF8/5 M62 63C76 62 90 72 94 92C78 94 64 84 62 63Z");

    /// <summary>
    /// Has the same outline as the second path of s_ring. It must be painted after the ring to show
    /// there in its own colour.
    /// </summary>
    private static readonly Artwork s_boat = new(100, "#FFC63D M62 63C76 62 90 72 94 92C78 94 64 84 62 63Z");

    /// <summary>Of ring and letters.</summary>
    public Color Color { get; set; } = Palette.Milk;

    /// <summary>Stands out from the world by a shadow.</summary>
    public bool HasShadow { get; set; } = true;

    protected override Vector2 OnMeasure(float room) => new(Unit * 3.42f, Unit);
    protected override float Overhang => 8;

    protected override void OnPaint(Painter painter)
    {
        var mark = new Rect(0, 0, Unit, Unit);
        if (HasShadow) PaintWord(painter, mark with { Y = Unit * 0.045f }, Palette.Shadow.WithAlpha(0.3f));
        painter.Artwork(s_island, mark);
        PaintWord(painter, mark, Color);
        painter.Artwork(s_boat, mark);
    }

    /// <summary>
    /// Without a height it counts as 132, which measures 132 * 3.42 = 451.44 wide.
    /// </summary>
    private float Unit => HasHeight ? Size.Y : 132;

    private static void PaintWord(Painter painter, Rect mark, Color color)
    {
        var solid = color.WithAlpha(1);
        var saved = painter.Canvas.Save();
        // The shapes go solid into one layer that fades as a whole; faded one by one, they would
        // show through where they overlap.
        if (color.A < 1) painter.BeginLayer(color.A);
        painter.Artwork(s_ring, mark, solid);
        var style = new TextStyle(mark.Height * 0.8f, mark.Height, Weight.Bold, true);
        painter.Text(
            "uorrin", style, new Rect(mark.Right + mark.Width * 0.015f, mark.Y + mark.Height * 0.003f, mark.Width * 3, mark.Height), solid);
        painter.Canvas.RestoreToCount(saved);
    }
}
