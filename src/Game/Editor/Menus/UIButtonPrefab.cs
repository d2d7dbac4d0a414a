using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor.Menus;

/// <summary>The looks of a button in the editor's menus: a tile with an icon or a picture, and its name below.</summary>
public class UIButtonPrefab : Script
{
    public const float EntryWidth = 126, EntryHeight = 146;

    public Button button = null!;

    /// <summary>Only entries of a catalogue have one.</summary>
    public Image? iconImage;

    private Label _name = null!;
    private Panel? _ring;

    /// <param name="key">Its number key; 0 for none.</param>
    public static UIButtonPrefab AddTool(Widget parent, string name, Icon icon, int key)
    {
        var parts = Add(parent, name, cellWidth: 88, width: 80, height: 72);
        parts.button.Icon = icon;
        if (key > 0) parts.button.AddKeyCap($"{key}").At(Spot.TopRight, -8, -8);
        return parts;
    }

    public static UIButtonPrefab AddEntry(Widget parent, string name)
    {
        var parts = Add(parent, name, cellWidth: EntryWidth, width: EntryWidth - 8, height: 108);
        parts.iconImage = parts.button.AddWidget<Image>("Picture").Fill(12);
        parts._ring = parts.button.AddWidget<ChosenRing>("Ring").Fill();
        return parts;
    }

    public void Show(bool isChosen)
    {
        _name.Color = isChosen ? Accent.Build.Lip : Palette.SecondInk;
        if (_ring != null) _ring.Object.SetActive(isChosen);
        else button.Kind = isChosen ? ButtonKind.Chosen : ButtonKind.Quiet;
    }

    private static UIButtonPrefab Add(Widget parent, string name, float cellWidth, float width, float height)
    {
        var cell = parent.AddWidget<Widget>($"Cell {name}").Sized(cellWidth, height + 34);
        var parts = cell.Object.Add<UIButtonPrefab>();
        parts.button = cell.AddButton("").Sized(width, height).At(Spot.Top).Named($"button_{name}");
        parts.button.Corner = 22;
        parts._name = cell.AddLabel(Languages.Translate(name), TextStyle.Note).Wide(cellWidth + 12).At(Spot.Bottom, 0, 2);
        parts._name.TextAlign = TextAlign.Center;
        parts._name.MaxLines = 1;
        return parts;
    }

    private sealed class ChosenRing : Panel
    {
        protected override float Overhang => 12;

        protected override void OnPaint(Painter painter) => painter.Frame(new Rect(-3, -3, Size.X + 6, Size.Y + 11), 25, 4, Accent.Base);
    }
}
