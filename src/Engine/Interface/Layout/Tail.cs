using System.Numerics;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>The pointed end by which a bubble, menu or tooltip shows what it belongs to.</summary>
/// <param name="Side">Left, Right, Top or Bottom of the panel.</param>
/// <param name="At">How far along that side its middle lies, from the left or the top.</param>
/// <param name="Scale">Tooltips have half of one.</param>
public sealed record Tail(Spot Side, float At, float Scale = 1)
{
    private static readonly SKPath s_bubble = SKPath.ParseSvgPathData("M0 -1V0C10 2 14 10 17 17C20 10 24 2 34 0V-1Z");
    private static readonly SKPath s_pointer = SKPath.ParseSvgPathData("M23 0H22C18 10 8 14 1 17C8 20 18 24 22 34H23Z");

    /// <summary>How far it reaches.</summary>
    public const float Length = 22;

    internal void Paint(Painter painter, Vector2 size, Color color)
    {
        var canvas = painter.Canvas;
        canvas.Save();
        if (Side is Spot.Bottom or Spot.Top)
        {
            canvas.Translate(At - 17 * Scale, Side == Spot.Bottom ? size.Y : 0);
            canvas.Scale(Scale, Side == Spot.Top ? -Scale : Scale);
            painter.Fill(s_bubble, color);
        }
        else
        {
            canvas.Translate(Side == Spot.Left ? -22 * Scale : size.X + 22 * Scale, At - 17 * Scale);
            canvas.Scale(Side == Spot.Right ? -Scale : Scale, Scale);
            painter.Fill(s_pointer, color);
        }

        canvas.Restore();
    }
}
