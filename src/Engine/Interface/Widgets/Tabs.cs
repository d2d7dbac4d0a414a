/*
 * Keeps the number of the open page and a row of tabs that shows it. A tab knows nothing of its
 * number: AddTab gives it an action that writes the number to Value, which marks the tabs anew and
 * then raises Changed. Numbers follow the order of adding, from 0, and the pages themselves are
 * left to whoever listens to Changed.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A few pages of which one is open.</summary>
public class Tabs : Row
{
    private int _value;
    private int _count;

    /// <summary>By the player or by code, when the value differs.</summary>
    public Signal<int> Changed { get; } = new();

    /// <summary>The open one.</summary>
    public int Value
    {
        get => _value;
        set
        {
            if (_value == value) return;

            _value = value;
            // Before the signal, so that handlers find the tabs already marked.
            ShowOpen();
            Changed.Raise(value);
        }
    }

    public Tabs()
    {
        Look = new Look(Palette.Oat, Color.Lerp(Palette.Oat, Palette.DarkRim, 0.4f), 3);
        Corner = 20;
        Padding = 6;
        Gap = 4;
    }

    public Tab AddTab(string text, Icon? icon = null)
    {
        var tab = this.AddWidget<Tab>(text);
        tab.Text = text;
        tab.Icon = icon;
        // Each action holds its own copy of the number, so later tabs don't alter it.
        var index = _count++;
        // Value may be set before the tabs are there; the one that fits is marked as it is added.
        tab.IsOpen = index == _value;
        tab.Clicked = () => Value = index;
        return tab;
    }

    private void ShowOpen()
    {
        var index = 0;
        // Counts along in the order the tabs are found, which has to be the order of adding.
        // Inactive ones are counted too, or hiding one would shift the numbers of those after it.
        foreach (var tab in Object.GetAllBelow<Tab>(inactiveToo: true)) tab.IsOpen = index++ == _value;
    }
}

/// <summary>One page's name in a bar of tabs.</summary>
public class Tab : Widget, IPointerListener
{
    private const float Inset = 22;
    private const float IconRoom = 34;
    private const float CountSize = 26;

    public string Text { get; set => SetLayout(ref field, value); } = "";
    public Icon? Icon { get; set => SetLayout(ref field, value); }

    /// <summary>New things on the page; 0 shows nothing.</summary>
    public int Count { get; set => SetLayout(ref field, value); }

    public bool IsOpen { get; internal set => SetLayout(ref field, value); }

    internal Action? Clicked { get; set; }

    public Tab() => IsTarget = true;

    public override bool CanFocus => true;

    public bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Click;

    public void OnPointer(PointerEvent happened)
    {
        // A click on the open tab comes here as well, but Value drops it as no change.
        if (happened.Act == PointerAct.Click && happened.Button == PointerButton.Left) Clicked?.Invoke();
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (!typed.IsPress) return false;

        Clicked?.Invoke();
        return true;
    }

    protected override Vector2 OnMeasure(float room)
    {
        var text = MathF.Ceiling(TextLayout.Set(Text, Style).Width);
        // With an icon, a count and a text 80 wide this is 44 + 80 + 34 + 34 = 192.
        return new Vector2(Inset * 2 + text + (Icon == null ? 0 : IconRoom) + (Count > 0 ? CountSize + 8 : 0), 48);
    }

    protected override float Overhang => 9;

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        if (IsOpen) painter.Raised(area with { Height = Size.Y }, 15, Look.Card);
        var left = Inset;
        if (Icon != null)
        {
            painter.Icon(Icon, area with { X = left, Width = 24 }, 24, IsOpen ? Accent.Base : Palette.SecondInk);
            // Moves the text past the icon by the same room that OnMeasure added for it.
            left += IconRoom;
        }

        painter.Text(Text, Style, area with { X = left }, IsOpen ? Palette.Ink : Palette.SecondInk);
        // The centre of the count lies 22 + 13 - 6 = 29 from the right edge.
        if (Count > 0) Badge.Paint(painter, Count, new Vector2(Size.X - Inset - CountSize / 2 + 6, area.Center.Y));
        PaintFocus(painter, area, 15);
    }

    private static TextStyle Style => TextStyle.Body.WithWeight(Weight.SemiBold);
}
