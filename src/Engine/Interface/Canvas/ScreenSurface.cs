using System.Numerics;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>
/// The picture of all canvases that cover the screen. It is kept from frame to frame, and only places where something has changed are
/// painted anew.
/// </summary>
internal static class ScreenSurface
{
    private static readonly Painter s_painter = new();
    private static readonly List<Widget> s_restless = Statics.DrawnList<Widget>(static widget => widget == null);
    private static SKSurface? s_surface;
    private static long s_repaintedIn;
    private static Vector2 s_size;

    static ScreenSurface() => Statics.OnReset(static () => s_surface = null);

    public static DirtyRegions DirtyRegions { get; } = new();

    /// <summary>For what changes in every frame and tells nobody.</summary>
    public static void RepaintNextFrame(Widget widget) => s_restless.Add(widget);

    public static void LayOut()
    {
        // Setting up a canvas may open another one.
        for (var i = 0; i < Canvas.All.Count; i++)
            if (Canvas.All[i].IsOnScreenSurface) Canvas.All[i].LayOut();
        ScreenLabels.Update(DirtyRegions);

        if (s_repaintedIn == Time.FrameCount) return;

        s_repaintedIn = Time.FrameCount;
        foreach (var widget in s_restless)
            if (widget != null) widget.Repaint();
        s_restless.Clear();
    }

    /// <summary>Whether a surface of the window's size shows something else than it should.</summary>
    public static bool IsStale(SKSurface surface) =>
        DirtyRegions.Damages.Length > 0 || !ReferenceEquals(surface, s_surface) || s_size != Window.Size;

    public static void Update(SKSurface surface)
    {
        LayOut();
        if (!ReferenceEquals(surface, s_surface) || s_size != Window.Size)
        {
            s_surface = surface;
            s_size = Window.Size;
            DirtyRegions.Clear();
            DirtyRegions.Damage(new Rect(0, 0, s_size.X, s_size.Y));
        }

        foreach (var damage in DirtyRegions.Damages) Repaint(surface.Canvas, damage);
        DirtyRegions.Clear();
    }

    /// <summary>Where anything is painted at all, in a few rectangles.</summary>
    public static void FindCovered(DirtyRegions covered)
    {
        covered.Clear();
        for (var i = 0; i < Canvas.All.Count; i++)
            if (Canvas.All[i].IsOnScreenSurface) Canvas.All[i].AddCovered(covered);
        ScreenLabels.AddCovered(covered);
    }

    private static void Repaint(SKCanvas surface, Rect damage)
    {
        surface.Save();
        surface.ClipRect(damage.ToSkia());
        surface.Clear();
        s_painter.Canvas = surface;
        for (var i = 0; i < Canvas.All.Count; i++)
        {
            if (!Canvas.All[i].IsOnScreenSurface) continue;

            s_painter.PixelsPerUnit = Canvas.All[i].Scale;
            Canvas.All[i].PaintTree(s_painter, damage);
        }

        s_painter.PixelsPerUnit = 1;
        ScreenLabels.Paint(s_painter);
        surface.Restore();
    }
}
