/*
 * Measures, paints and answers for one row of a menu. Pointer clicks and key presses both end in
 * Click, which alone decides whether the row may act and then raises the signals. OnMeasure and
 * OnPaint share IconRoom and RightRoom, so the text gets the room that was measured for it.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A line of a menu: flat, tinted under the pointer, pressed as a whole.</summary>
public class MenuRow : Widget, IPointerListener
{
    public static float NormalHeight => App.IsMobile ? 64 : 54;

    private const float Inset = 16;
    private const float Gap = 14;

    private bool _isHovered;

    public Signal Clicked { get; } = new();

    public string Text { get; set => SetLayout(ref field, value); } = "";
    public Icon? Icon { get; set => SetLayout(ref field, value); }

    /// <summary>The name of the key that does the same; "" for none.</summary>
    public string KeyName { get; set => SetLayout(ref field, value); } = "";

    /// <summary>The one that holds now: on the tint, with a tick.</summary>
    public bool IsChosen { get; set => SetLayout(ref field, value); }

    public bool IsInteractable { get; set => SetLayout(ref field, value); } = true;

    public MenuRow() => IsTarget = true;

    public override bool CanFocus => IsInteractable;

    public void Click()
    {
        // Checked here and not in the callers, so a call from code is held back as well.
        if (!Enabled || !IsInteractable) return;

        // Listeners to clicks in general hear of it before the row's own handlers run.
        Button.AnyClicked.Raise();
        Clicked.Raise();
    }

    public bool Handles(PointerAct act) => act is PointerAct.Enter or PointerAct.Exit or PointerAct.Click or PointerAct.Down;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act is PointerAct.Enter or PointerAct.Exit)
        {
            _isHovered = happened.Act == PointerAct.Enter;
            Repaint();
        }

        if (happened.Act == PointerAct.Click && happened.Button == PointerButton.Left) Click();
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (!typed.IsPress) return false;

        // The press counts as used even when Click turns it down, so it goes no further.
        Click();
        return true;
    }

    protected override Vector2 OnMeasure(float room)
    {
        var text = TextLayout.Set(Text, Style.ReadableAt(PixelsPerUnit));
        // With an icon, a tick and no key name this is 32 + 42 + 38 = 112 plus the text.
        return new Vector2(MathF.Ceiling(Inset * 2 + IconRoom + text.Width + RightRoom), NormalHeight);
    }

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        // Focus lights the row only while the ring is to be shown; hovering or being chosen is
        // enough by itself. Hovering is noted on a disabled row too, but does not light it.
        var isLit = IsInteractable && (_isHovered || IsChosen || HasFocus && Focus.ShowsRing);
        if (isLit) painter.Fill(area, MathF.Min(16, Size.Y / 3), Accent.Tint);
        if (Icon != null) painter.Icon(Icon, area with { X = Inset, Width = 28 }, 28, IsInteractable ? Accent.Base : Palette.SlotInk);

        var ink = IsInteractable ? Palette.Ink : Palette.OffInk;
        painter.Text(Text, Style, area with { X = Inset + IconRoom, Width = Size.X - Inset * 2 - IconRoom - RightRoom }, ink);
        if (IsChosen) painter.Icon(Icons.Check, area with { X = Size.X - Inset - 24, Width = 24 }, 24, Accent.Base);
        if (KeyName.Length > 0) KeyCap.Paint(painter, KeyName, new Vector2(Size.X - Inset, area.Center.Y), Align.End, isOnGlass: false);
    }

    private static TextStyle Style => TextStyle.Body.WithWeight(Weight.SemiBold);

    private float IconRoom => Icon == null ? 0 : 28 + 14;
    /// <summary>
    /// A key name goes before the tick: with both, only the key's width is kept free.
    /// </summary>
    private float RightRoom => KeyName.Length > 0 ? KeyCap.WidthOf(KeyName, PixelsPerUnit) + Gap : IsChosen ? 24 + Gap : 0;
}
