using System.Numerics;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

/// <summary>
/// The picture of all canvases that cover the screen. It is kept from frame to frame, and only places where something has changed are painted anew.
/// </summary>
internal static class Sheet
{
    private static readonly Painter s_painter = new();
    private static SKSurface? s_surface;

    static Sheet() => Statics.OnReset(Reset);

    /// <summary>The window in pixels.</summary>
    public static Vector2 Size { get; private set; } = Canvas.ReferenceSize;

    public static Paper Paper { get; } = new();

    public static void Resize(Vector2 pixels)
    {
        if (Size == pixels || pixels.X < 1 || pixels.Y < 1) return;

        Size = pixels;
        Forget();
        foreach (var canvas in Canvas.All) canvas.FitScreen(pixels);
    }

    /// <summary>Puts the interface on top of what a surface shows already.</summary>
    public static void PaintOn(SKSurface target)
    {
        Update(target);
        target.Canvas.DrawSurface(s_surface!, 0, 0);
    }

    private static void Update(SKSurface target)
    {
        foreach (var canvas in Canvas.All) canvas.LayOut();
        if (s_surface == null)
        {
            s_surface = target.Context is { } chip
                ? SKSurface.Create(chip, false, Info())
                : SKSurface.Create(Info());
            Paper.Damage(new Rect(0, 0, Size.X, Size.Y));
        }

        foreach (var damage in Paper.Damages) Mend(damage);
        Paper.Clear();
    }

    private static void Mend(Rect damage)
    {
        var surface = s_surface!.Canvas;
        surface.Save();
        surface.ClipRect(damage.ToSkia());
        surface.Clear();
        s_painter.Canvas = surface;
        foreach (var canvas in Canvas.All) canvas.PaintTree(s_painter, damage);
        surface.Restore();
    }

    private static SKImageInfo Info() => new((int)Size.X, (int)Size.Y, SKColorType.Rgba8888, SKAlphaType.Premul);

    private static void Forget()
    {
        s_surface?.Dispose();
        s_surface = null;
        Paper.Clear();
    }

    private static void Reset()
    {
        Forget();
        Size = Canvas.ReferenceSize;
    }
}
