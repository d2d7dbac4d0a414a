/*
 * Paints a veil on either side of the photo's area and four marks just inside its corners, all
 * worked out from Size at each paint.
 */
using System.Numerics;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>Dims what lies beside a photo that is as high as the window, and marks its corners.</summary>
public class PhotoFrame : Widget
{
    private const float Inset = 14;
    private const float MarkLength = 64;

    /// <summary>Width by height.</summary>
    public float Aspect { get; set; } = 1;

    protected override void OnPaint(Painter painter)
    {
        // In a window of 1920 by 1080 a square leaves (1920 - 1080) / 2 = 420 on each side. A
        // window too narrow for the photo gives 0, not a negative width.
        var side = MathF.Max(0, (Size.X - Size.Y * Aspect) / 2);
        painter.Fill(new Rect(0, 0, side, Size.Y), 0, Palette.Veil);
        painter.Fill(new Rect(Size.X - side, 0, side, Size.Y), 0, Palette.Veil);

        var reach = Size / 2 - new Vector2(side + Inset, Inset);
        foreach (var way in (ReadOnlySpan<Vector2>)[new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)])
        {
            var corner = Size / 2 + way * reach;
            painter.Line(corner, corner - new Vector2(way.X * MarkLength, 0), 6, Color.White);
            painter.Line(corner, corner - new Vector2(0, way.Y * MarkLength), 6, Color.White);
        }
    }
}
