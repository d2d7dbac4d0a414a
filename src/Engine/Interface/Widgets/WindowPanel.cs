using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A window of the game: a thick tile with a title, a badge in the accent, and small buttons at the right of the title.</summary>
public class WindowPanel : Column
{
    private const float TitleHeight = 92;

    private readonly List<Button> _tools = [];
    private Label? _title;

    public string Title
    {
        get => _title ? _title.Text : "";
        set
        {
            if (_title) _title.Text = value;
        }
    }

    /// <summary>The close button was pressed; whoever opened the window closes it.</summary>
    public Signal CloseWanted { get; } = new();

    public WindowPanel()
    {
        Look = Look.Window;
        Shade = Shade.Window;
        Corner = 32;
        Padding = new Sides(36, TitleHeight, 36, 32);
        IsTarget = true;
        TakesKeys = true;
    }

    /// <summary>A small button in the title row; later ones stand further left.</summary>
    public Button AddTool(Icon icon, Action? clicked = null)
    {
        var tool = this.AddButton("", clicked, icon: icon).Sized(Button.SmallHeight, Button.SmallHeight);
        tool.At(Spot.TopRight, 24 + _tools.Count * (Button.SmallHeight + 16), 22);
        _tools.Add(tool);
        return tool;
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (typed.Kind != TypedKind.Key || typed.Key is not (Key.Backspace or Key.Escape) || !CloseWanted.HasListeners) return false;

        CloseWanted.Raise();
        return true;
    }

    internal void Dress(string title, Icon? badge)
    {
        _title = this.AddLabel(title, TextStyle.Heading2).Named("Title").Tall(TitleHeight).At(badge == null ? 36 : 92, 0);
        if (badge != null) this.AddWidget<WindowBadge>("Badge").At(-20, -16).Icon = badge;
    }
}

/// <summary>The tilted sign at the corner of a window.</summary>
internal sealed class WindowBadge : Widget
{
    private const float Side = 92;

    public Icon? Icon { get; set; }

    protected override Vector2 OnMeasure(float room) => new(Side);
    protected override float Overhang => Shade.Card.Reach;

    protected override void OnPaint(Painter painter)
    {
        var area = new Rect(0, 0, Side, Side);
        painter.Canvas.RotateDegrees(-6, Side / 2, Side / 2);
        painter.Shadow(area, 30, Shade.Card);
        painter.Raised(area, 30, Look.Chosen(Accent), sunk: -1);
        if (Icon != null) painter.Icon(Icon, area, 50, Color.White);
    }
}
