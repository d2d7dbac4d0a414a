/*
 * Keeps a list of texts and the index of the chosen one, and paints that text in a field or pill.
 * A click or key press calls Open, which builds a new popup with one row for each option. A
 * clicked row closes the popup and hands its index to Value, which raises Changed if the choice
 * differs. All writes to the index go through SetSilently, which keeps it inside the list.
 */
using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>One of several texts, chosen from a list that opens below it.</summary>
public class DropDown : Widget, IPointerListener
{
    private const float FieldHeight = 60;
    private const float RowHeight = 46;
    private const int MostRows = 6;
    private const float Inset = 20;

    private readonly List<string> _options = [];
    private Popup? _list;
    private int _value;

    /// <summary>By the player or by code, when the value differs.</summary>
    public Signal<int> Changed { get; } = new();

    /// <summary>The player has chosen what was chosen already.</summary>
    public Signal<int> Confirmed { get; } = new();

    public IReadOnlyList<string> Options => _options;

    public Icon? Icon { get; set => SetLayout(ref field, value); }

    /// <summary>A flat pill on the world instead of a field.</summary>
    public bool IsGlass { get; set => SetLayout(ref field, value); }

    public bool IsInteractable { get; set => SetLayout(ref field, value); } = true;

    /// <summary>The place of the chosen text among the options.</summary>
    public int Value
    {
        get => _value;
        set
        {
            // Compared after clamping: with three options and 2 chosen, setting 7 gives 2 again
            // and raises nothing.
            var before = _value;
            SetSilently(value);
            if (_value != before) Changed.Raise(_value);
        }
    }

    public DropDown() => IsTarget = true;

    public override bool CanFocus => IsInteractable;

    /// <summary>Changes the value without telling anybody.</summary>
    public void SetSilently(int value)
    {
        // The options must be there before the value, since an empty list turns any value into 0.
        // The inner Max keeps the upper limit from becoming -1, for which Math.Clamp would throw.
        _value = Math.Clamp(value, 0, Math.Max(0, _options.Count - 1));
        Rearrange();
    }

    public void AddOptions(IEnumerable<string> texts)
    {
        _options.AddRange(texts);
        Rearrange();
    }

    /// <summary>Another wording for one of the texts; the choice stays.</summary>
    public void SetOption(int index, string text)
    {
        _options[index] = text;
        Rearrange();
    }

    /// <summary>Other texts altogether, with the first one chosen; tells nobody.</summary>
    public DropDown WithOptions(params ReadOnlySpan<string> texts)
    {
        _options.Clear();
        _options.AddRange(texts);
        SetSilently(0);
        return this;
    }

    public void Open()
    {
        if (_options.Count == 0 || (_list != null && _list.IsOpen)) return;

        _list = Popup.Open(this, "Options");
        var menu = _list.AddMenu();
        menu.Padding = 8;
        var rows = menu.AddWidget<ScrollView>("Rows");
        // Three options give 138 and ten give 276, the height of six rows; the rest is reached by
        // scrolling. Place works out the same height again, so both must change together.
        rows.Height = Math.Min(MostRows, _options.Count) * RowHeight;
        rows.BarRoom = _options.Count > MostRows ? 16 : 0;
        for (var i = 0; i < _options.Count; i++) AddRow(rows.Content, i);
        Place(menu, _list);
        menu.LayOutNow();
        // Leaves three rows above the chosen one: value 7 gives 184, four rows down. Below 3 the
        // result is negative.
        rows.Offset = (_value - MostRows / 2) * RowHeight;
        // The index fits because AddRow adds one row per option, in order, and nothing else goes
        // into the content.
        if (Focus.ShowsRing) Focus.Set(rows.Content.Listed[_value]);
    }

    public bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Click;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Click && happened.Button == PointerButton.Left && IsInteractable) Open();
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (!typed.IsPress) return false;

        if (IsInteractable) Open();
        return true;
    }

    protected override Vector2 OnMeasure(float room)
    {
        var widest = 0f;
        // Measures all options and not just the chosen one, so the width stays the same when the
        // choice changes.
        foreach (var option in _options) widest = MathF.Max(widest, TextLayout.Set(option, Style.ReadableAt(PixelsPerUnit)).Width);
        widest = MathF.Ceiling(widest) + (Icon == null ? 0 : 38);
        // These sums belong to the margins in OnPaint: at this width the text gets 12 more than
        // the widest option in a field, and 6 more in a pill. An icon adds 38 in both places.
        return IsGlass ? new Vector2(widest + 68, 48) : new Vector2(widest + Inset * 2 + 40, FieldHeight);
    }

    protected override float Overhang => 8;

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Size.X, Size.Y);
        var isOpen = _list != null && _list.IsOpen;
        var corner = IsGlass ? Size.Y / 2 : 18;
        painter.Fill(area, corner, IsGlass ? Palette.Glass : IsInteractable ? Palette.Milk : Palette.Oat);
        if (!IsGlass) painter.Frame(area, corner, 2, isOpen ? Accent.Base : Palette.Rim);

        var ink = IsGlass ? Palette.OnGlass : Palette.Ink;
        var left = IsGlass ? 18f : Inset;
        if (Icon != null)
        {
            painter.Icon(Icon, area with { X = left, Width = 24 }, 24, ink);
            left += 38;
        }

        // Without options the index is 0 and this fails, so only the icon and the arrow are
        // painted.
        if (_value < _options.Count)
            painter.Text(_options[_value], Style, area with { X = left, Width = Size.X - left - (IsGlass ? 44 : 48) }, ink);
        painter.Icon(isOpen
            ? Icons.ChevronUp
            : Icons.ChevronDown, area with { X = Size.X - (IsGlass ? 41 : 46), Width = 24 }, IsGlass ? 20 : 24, ink);
        PaintFocus(painter, area, corner);
    }

    private TextStyle Style => IsGlass ? TextStyle.SmallStrong : TextStyle.Body;

    /// <summary>
    /// Needs the height of the rows to be set already, because it measures the menu. The corner is
    /// the lower left one of the field, in the popup's coordinates. The menu opens upwards when it
    /// would come closer than 8 to the popup's lower edge: with a popup 720 high, the corner at 600
    /// and a menu of 292, it would end at 900, so under a field of 60 it starts at 240 instead.
    /// </summary>
    private void Place(Column menu, Popup popup)
    {
        menu.Width = MathF.Max(Size.X, menu.Measure(float.PositiveInfinity).X);
        var height = Math.Min(MostRows, _options.Count) * RowHeight + menu.Padding.Height;
        var corner = popup.ToCornerPoint(new Vector2(ScreenArea.X, ScreenArea.Y));
        var opensUp = corner.Y + 8 + height > popup.Size.Y - 8;
        menu.At(corner.X, opensUp ? corner.Y - Size.Y - 8 - height : corner.Y + 8);
    }

    /// <summary>
    /// The index is a parameter so that each click handler keeps its own; the loop variable in Open
    /// would be shared by all of them.
    /// </summary>
    private void AddRow(Widget rows, int index)
    {
        var row = rows.AddWidget<MenuRow>();
        row.Text = _options[index];
        row.Height = RowHeight;
        row.IsChosen = index == _value;
        row.Clicked.Add(() =>
        {
            if (_list != null) _list.Close();
            // Must come before Value is set, or every click would count as a repeated choice. For
            // a repeated one the setter below finds no difference and raises no Changed.
            if (index == _value) Confirmed.Raise(index);
            Value = index;
        });
    }
}
