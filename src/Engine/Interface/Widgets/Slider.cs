/*
 * Turns pointer places and arrow keys into a number between Min and Max, and paints that number as
 * a knob on a track. Both ways of input go through Value, which lets SetSilently round and clamp
 * and raises Changed only if something is different afterwards. Part is the way from Min to Max as
 * 0 to 1; painting turns it into a place, and OnPointer does the reverse.
 */
using System.Globalization;
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A knob on a track that sets a number.</summary>
public class Slider : Widget, IPointerListener
{
    private const float TrackHeight = 14;
    private const float KnobSize = 36;
    private const float NumberRoom = 62;
    private const float KeyStep = 0.05f;

    private float _value;

    /// <summary>By the player or by code, when the value differs.</summary>
    public Signal<float> Changed { get; } = new();

    public float Min { get; set => SetLayout(ref field, value); }
    public float Max { get; set => SetLayout(ref field, value); } = 1;

    /// <summary>Takes whole numbers only.</summary>
    public bool IsWhole { get; set; }

    /// <summary>What stands at the right; null shows the way from the minimum in hundredths, and "" nothing.</summary>
    public Func<float, string>? Format { get; set => SetLayout(ref field, value); }

    public bool IsInteractable { get; set => SetLayout(ref field, value); } = true;

    public float Value
    {
        get => _value;
        set
        {
            var before = _value;
            SetSilently(value);
            // Compared after rounding and clamping: writing 2 to a slider that stands at its Max
            // of 1 raises nothing.
            if (_value != before) Changed.Raise(_value);
        }
    }

    public Slider() => IsTarget = true;

    public override bool CanFocus => IsInteractable;

    /// <summary>Changes the value without telling anybody.</summary>
    public void SetSilently(float value)
    {
        // Math.Clamp throws if its upper bound is below the lower one, so a Max under Min counts
        // as Min.
        value = Math.Clamp(IsWhole ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
        if (_value == value) return;

        _value = value;
        Repaint();
    }

    public bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.DragBegin or PointerAct.Drag or PointerAct.DragEnd;

    public void OnPointer(PointerEvent happened)
    {
        if (!IsInteractable || happened.Button != PointerButton.Left || happened.Act == PointerAct.DragEnd) return;

        // The knob's centre travels from half a knob inside the left end to half a knob inside the
        // right. On a track of 338 that is 302 of way, so x = 169 gives (169 - 18) / 302 = 0.5.
        // The lower limit of 1 keeps a very narrow track from dividing by zero.
        var part = (ToCornerPoint(happened.Position).X - KnobSize / 2) / MathF.Max(1, TrackWidth - KnobSize);
        Value = Min + Math.Clamp(part, 0, 1) * (Max - Min);
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (typed.Kind != TypedKind.Key || typed.Key is not (Key.LeftArrow or Key.RightArrow)) return false;

        // Whole numbers need a step of at least 1. From 0 to 10 a twentieth is 0.5, and 4.5 would
        // round back to 4, so the key would do nothing.
        var step = MathF.Max((Max - Min) * KeyStep, IsWhole ? 1 : 0);
        Value += typed.Key == Key.LeftArrow ? -step : step;
        return true;
    }

    protected override Vector2 OnMeasure(float room) => new(MathF.Min(room, 400), KnobSize + 12);
    protected override float Overhang => 8;

    protected override void OnPaint(Painter painter)
    {
        var middle = Size.Y / 2;
        var track = new Rect(0, middle - TrackHeight / 2, TrackWidth, TrackHeight);
        painter.Sunken(track, TrackHeight / 2, Palette.Track, 3);
        // The reverse of the sum in OnPointer; change both together, or the knob won't stand under
        // the pointer.
        var knob = KnobSize / 2 + Part * (TrackWidth - KnobSize);
        painter.Fill(track with { Width = knob }, TrackHeight / 2, IsInteractable ? Accent.Base : Palette.SwitchOff);

        painter.Disc(new Vector2(knob, middle + 3), KnobSize / 2, Palette.DarkRim);
        painter.Disc(new Vector2(knob, middle - 1), KnobSize / 2, Palette.Milk);
        PaintFocus(painter, new Rect(knob - KnobSize / 2, middle - KnobSize / 2 - 1, KnobSize, KnobSize), KnobSize / 2);
        painter.Text(Caption, TextStyle.Label.WithWeight(Weight.Bold), new Rect(TrackWidth + 16, 0, NumberRoom - 16, Size.Y), Inks.First);
    }

    /// <summary>
    /// An empty range puts the knob at the left end instead of dividing by zero.
    /// </summary>
    private float Part => Max <= Min ? 0 : (_value - Min) / (Max - Min);
    /// <summary>
    /// Asks for Caption, and so runs Format, several times in each painting; Format should be quick
    /// and change nothing.
    /// </summary>
    private float TrackWidth => Size.X - (Caption.Length == 0 ? 0 : NumberRoom);
    private string Caption => Format != null ? Format(_value) : MathF.Round(Part * 100).ToString(CultureInfo.InvariantCulture);
}
