using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine.Editor.Menus;

/// <summary>The looks of a button in the editor's menus: a tile with an icon or a picture, and its name below.</summary>
public class UIButtonPrefab : Script
{
    public const float EntryWidth = 126, EntryHeight = 146;

    /// <summary>The tile.</summary>
    public Button bgImage = null!;

    /// <summary>Only entries of a catalogue have one.</summary>
    public Image? iconImage;

    /// <summary>The ring around the chosen entry. The entries of a catalogue share one.</summary>
    public SceneObject? hover;

    private Label _name = null!;
    private Color? _color;

    public bool IsSwapped => bgImage.Kind == ButtonKind.Chosen;

    /// <param name="key">Its number key; 0 for none.</param>
    public static UIButtonPrefab AddTool(Widget parent, string name, Icon icon, int key, Color? color = null)
    {
        var parts = Add(parent, name, color, cellWidth: 88, width: 80, height: 72);
        parts.bgImage.Icon = icon;
        if (key > 0) parts.bgImage.AddKeyCap($"{key}").At(Spot.TopRight, -8, -8).ForKeys();
        return parts;
    }

    public static UIButtonPrefab AddEntry(Widget parent, string name, Color? color)
    {
        var parts = Add(parent, name, color, cellWidth: EntryWidth, width: EntryWidth - 8, height: 108);
        parts.iconImage = parts.bgImage.AddWidget<Image>("Picture").Fill(12);
        return parts;
    }

    /// <summary>Switched off.</summary>
    public static SceneObject AddRing(Widget parent)
    {
        var ring = parent.AddWidget<ChosenRing>("Ring").Fill().Object;
        ring.SetActive(false);
        return ring;
    }

    public void HoverOn()
    {
        ShowName(isChosen: true);
        if (hover == null) return;

        hover.SetParent(bgImage.Object, keepWorldPose: false);
        hover.Get<Widget>()!.Fill();
        hover.SetActive(true);
    }

    public void HoverOff()
    {
        ShowName(isChosen: false);
        if (hover != null && hover.Parent == bgImage.Object) hover.SetActive(false);
    }

    /// <summary>A dark icon on a light tile becomes a light one on a dark tile, and back.</summary>
    public void SwapColor()
    {
        bgImage.Kind = IsSwapped ? ButtonKind.Quiet : ButtonKind.Chosen;
        bgImage.FaceColor = IsSwapped ? null : _color;
        ShowName(IsSwapped);
    }

    private void ShowName(bool isChosen) => _name.Color = isChosen ? Accent.Build.Lip : Palette.SecondInk;

    private static UIButtonPrefab Add(Widget parent, string name, Color? color, float cellWidth, float width, float height)
    {
        var cell = parent.AddWidget<Widget>($"Cell {name}").Sized(cellWidth, height + 34);
        var parts = cell.Object.Add<UIButtonPrefab>();
        parts.bgImage = cell.AddButton("").Sized(width, height).At(Spot.Top).Named($"button_{name}");
        parts.bgImage.Corner = 22;
        parts.bgImage.FaceColor = color;
        parts._color = color;

        // On the button, so that a click on the name chooses it too.
        parts._name = parts.bgImage.AddLabel("", TextStyle.Note).Wide(cellWidth + 12).At(Spot.Bottom, 0, -32);
        parts._name.Follow(name);
        parts._name.IsTarget = true;
        parts._name.TextAlign = TextAlign.Center;
        parts._name.MaxLines = 1;
        parts.ShowName(isChosen: false);
        return parts;
    }

    private sealed class ChosenRing : Panel
    {
        protected override float Overhang => 12;

        protected override void OnPaint(Painter painter) => painter.Frame(new Rect(-3, -3, Size.X + 6, Size.Y + 11), 25, 4, Accent.Base);
    }
}
