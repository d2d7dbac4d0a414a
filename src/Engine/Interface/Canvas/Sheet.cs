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
    private static Vector2 s_size;

    static Sheet() => Statics.OnReset(Forget);

    public static Paper Paper { get; } = new();

    /// <summary>Puts the interface on top of what a surface of the window's size shows already.</summary>
    public static void PaintOn(SKSurface target)
    {
        Update(target);
        target.Canvas.DrawSurface(s_surface!, 0, 0);
    }

    private static void Update(SKSurface target)
    {
        foreach (var canvas in Canvas.All) canvas.LayOut();
        if (s_surface == null || s_size != Window.Size) Begin(target);
        foreach (var damage in Paper.Damages) Mend(damage);
        Paper.Clear();
    }

    private static void Begin(SKSurface target)
    {
        Forget();
        s_size = Window.Size;
        var info = new SKImageInfo(Window.Width, Window.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        s_surface = target.Context is { } chip ? SKSurface.Create(chip, false, info) : SKSurface.Create(info);
        Paper.Damage(new Rect(0, 0, s_size.X, s_size.Y));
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

    private static void Forget()
    {
        s_surface?.Dispose();
        s_surface = null;
        Paper.Clear();
    }
}
