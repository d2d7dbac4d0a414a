/*
 * Flips a boolean on a left click or a typed press and paints it as a sliding knob. Both inputs go
 * through Value, which ignores an equal value, else stores the new one and then raises Changed.
 * The boolean switches at once, while the glide trails behind it for painting alone.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A switch between on and off.</summary>
public class Toggle : Widget, IPointerListener
{
    private static readonly Vector2 s_size = new(68, 38);

    private readonly Glide _knob;
    private bool _value;

    /// <summary>By the player or by code, when the value differs.</summary>
    public Signal<bool> Changed { get; } = new();

    public bool Value
    {
        get => _value;
        set
        {
            if (_value == value) return;

            // Stored before the signal, so listeners read the new value, and one that sets the
            // same again ends at the check above.
            SetSilently(value);
            Changed.Raise(value);
        }
    }

    public bool IsInteractable { get; set => SetLayout(ref field, value); } = true;

    public Toggle()
    {
        IsTarget = true;
        _knob = new Glide(this);
    }

    public override bool CanFocus => IsInteractable;

    /// <summary>Changes the value without telling anybody.</summary>
    public void SetSilently(bool value)
    {
        _value = value;
        // Only what can be seen takes its time.
        _knob.GoTo(value ? 1 : 0, Seen.IsListed ? 0.12f : 0, Curve.Press);
    }

    public bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Click;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Click && happened.Button == PointerButton.Left && IsInteractable) Value = !Value;
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (!typed.IsPress) return false;

        // A press returns true even when this flips nothing.
        if (IsInteractable) Value = !Value;
        return true;
    }

    protected override Vector2 OnMeasure(float room) => s_size;
    protected override float Overhang => 9;

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        var color = IsInteractable ? Color.Lerp(Palette.SwitchOff, Accent.Base, _knob.Value) : Palette.Oat;
        painter.Sunken(area, area.Height / 2, color, 3);
        // At 68 by 38 the knob's centre runs from 19 (off) to 19 + 30 = 49 (on).
        var x = area.Height / 2 + _knob.Value * (area.Width - area.Height);
        // Goes first, so that the white disc covers all but a thin edge.
        painter.Disc(new Vector2(x, area.Center.Y + 1), 15, Palette.Ink.WithAlpha(0.25f));
        painter.Disc(new Vector2(x, area.Center.Y), 15, Color.White);
        PaintFocus(painter, area, area.Height / 2);
    }
}
