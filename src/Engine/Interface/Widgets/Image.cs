using System.Numerics;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;
using SkiaSharp;

namespace Quorrin.Engine.Interface;

public enum ImageFill
{
    /// <summary>All of it shows.</summary>
    Whole,
    FromLeft,

    /// <summary>Like a clock, from the top.</summary>
    Clockwise,
}

/// <summary>Shows a picture made of pixels: an item, a portrait, a photo.</summary>
public class Image : Widget
{
    private static readonly SKPaint s_lighter = new()
    {
        ColorFilter = SKColorFilter.CreateBlendMode(SKColors.White.WithAlpha(80), SKBlendMode.SrcATop),
    };

    public Sprite? Sprite { get; set => SetLook(ref field, value); }

    /// <summary>Each pixel is multiplied with it.</summary>
    public Color Tint { get; set => SetLook(ref field, value); } = Color.White;

    public ImageFill Fill { get; set => SetLook(ref field, value); }

    /// <summary>How much of it shows, from 0 to 1.</summary>
    public float FillAmount { get; set => SetLook(ref field, Math.Clamp(value, 0, 1)); } = 1;

    /// <summary>Keeps its shape and leaves room at two sides; off, it is stretched.</summary>
    public bool KeepsShape { get; set => SetLook(ref field, value); } = true;

    /// <summary>Rounds its corners.</summary>
    public float Corner { get; set => SetLook(ref field, value); }

    /// <summary>Moves the picture inside its rectangle, which hides what leaves it.</summary>
    public Vector2 Shift { get; set => SetLook(ref field, value); }

    /// <summary>A veil of light over the picture's own shape, as under the pointer.</summary>
    public bool IsHighlighted { get; set => SetLook(ref field, value); }

    protected override Vector2 OnMeasure(float room) => Sprite == null ? new Vector2(64) : Sprite.Part.Size;

    protected override void OnPaint(Painter painter)
    {
        if (Sprite == null || FillAmount <= 0) return;

        var area = new Rect(0, 0, Size.X, Size.Y);
        var saved = painter.Canvas.Save();
        if (Corner > 0 || Shift != Vector2.Zero) painter.Clip(area, Corner);
        if (Fill == ImageFill.FromLeft) painter.Clip(area with { Width = area.Width * FillAmount }, 0);
        if (Fill == ImageFill.Clockwise && FillAmount < 1) ClipSlice(painter.Canvas, area);
        if (IsHighlighted) painter.Canvas.SaveLayer(area.ToSkia(), s_lighter);
        painter.Sprite(Sprite, area with { X = Shift.X, Y = Shift.Y }, Tint, KeepsShape);
        painter.Canvas.RestoreToCount(saved);
        // A camera may draw another picture into it in every frame.
        if (Sprite.Texture.Picture == null) ScreenSurface.RepaintNextFrame(this);
    }

    private void ClipSlice(SKCanvas canvas, Rect area)
    {
        using var slice = new SKPathBuilder();
        var radius = area.Size.Length();
        slice.MoveTo(area.Center.X, area.Center.Y);
        slice.ArcTo(new Rect(area.Center.X, area.Center.Y, 0, 0).Grown(radius).ToSkia(), -90, FillAmount * 360, false);
        slice.Close();
        using var path = slice.Detach();
        canvas.ClipPath(path, antialias: true);
    }
}
