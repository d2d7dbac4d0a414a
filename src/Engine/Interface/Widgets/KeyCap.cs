using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>The picture of a key. With a gamepad it shows the gamepad's button, and on touch screens nothing.</summary>
public class KeyCap : Widget
{
    private const float CapHeight = 28;

    public string Text { get; set => SetLayout(ref field, value); } = "";

    /// <summary>Shown instead while the player uses a gamepad; null where it has no such button.</summary>
    public string? GamepadText { get; set => SetLayout(ref field, value); }

    public KeyCap()
    {
        Gamepad.UseChanged.Add(this, Refresh);
        Languages.Changed.Add(this, Refresh);
    }

    // A table of their own: what is printed on a key, like "Back", stays as it is, while "Right click" is translated.
    private string Shown => new TextKey("keys", Plain).Or(Plain);

    private string Plain => Gamepad.IsInUse ? GamepadText ?? Text : Text;

    protected override Vector2 OnMeasure(float room) => App.IsMobile ? Vector2.Zero : new Vector2(WidthOf(Shown, PixelsPerUnit), CapHeight);
    protected override float Overhang => 4;

    protected override void OnPaint(Painter painter)
    {
        if (!App.IsMobile) Paint(painter, Shown, new Vector2(0, Size.Y / 2), Align.Start, Inks.First == Palette.OnGlass);
    }

    internal static void Paint(Painter painter, string text, Vector2 at, Align align, bool isOnGlass)
    {
        var width = WidthOf(text, painter.PixelsPerUnit);
        var left = at.X - (align == Align.End ? width : align == Align.Center ? width / 2 : 0);
        var area = new Rect(left, at.Y - CapHeight / 2 - 1, width, CapHeight);
        if (isOnGlass) painter.Fill(area, 8, Color.White.WithAlpha(0.2f));
        else painter.Raised(area, 8, new Look(Palette.Milk, Color.White, 1, Palette.DarkRim, 3));
        painter.Text(text, TextStyle.StrongNote, area, isOnGlass ? Palette.OnGlass : Palette.Ink, TextAlign.Center);
    }

    private void Refresh()
    {
        Rearrange();
        Repaint();
    }

    internal static float WidthOf(string text, float pixelsPerUnit) =>
        MathF.Max(CapHeight, MathF.Ceiling(TextLayout.Set(text, TextStyle.StrongNote.ReadableAt(pixelsPerUnit)).Width) + 18);
}
