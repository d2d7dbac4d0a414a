using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The tooltip that all buttons of the editor share: the name of one of them, and a note on it.</summary>
public class TextBox : Script
{
    private const float RestSeconds = 0.25f, BriefSeconds = 1.2f, SecondsForLetter = 0.04f;
    private const float Gap = 14, Edge = 16;

    private Row _panel = null!;
    private Label _name = null!, _note = null!;
    private Widget? _button;
    private double _from, _until;
    private bool _isBelow;

    /// <summary>Empty while it is hidden.</summary>
    public string Text => _panel.Object.IsActive ? _name.Text : "";

    private bool IsPointedAt => _button != null && double.IsInfinity(_until);

    public static TextBox AddTo(Widget screen)
    {
        var box = screen.AddWidget<Widget>("Text box").Fill().Object.Add<TextBox>();
        box._panel = box.Get<Widget>()!.AddTooltip("", "").At(Spot.Center);
        box._panel.Pivot = new(0.5f, 0);
        box._name = box._panel.Object.GetAllBelow<Label>(inactiveToo: true)[0];
        box._note = box._panel.Object.GetAllBelow<Label>(inactiveToo: true)[1];
        box._panel.Object.SetActive(false);
        return box;
    }

    protected override void OnLateFrame()
    {
        if (_button != null && (Time.UnscaledNow > _until || !_button.Object.IsActiveInHierarchy)) _button = null;

        var isShown = _button != null && Time.UnscaledNow >= _from && !Focus.IsInWindow;
        _panel.Object.SetActive(isShown);
        if (isShown) StandBeside(_button!);
    }

    /// <summary>After a moment, and for as long as the pointer rests on the button.</summary>
    /// <param name="isBelow">It covers the button's own caption, and not what stands above the button.</param>
    public void Show(Widget button, string name, string note, bool isBelow) =>
        Begin(button, name, note, isBelow, Time.UnscaledNow + RestSeconds, double.PositiveInfinity);

    /// <summary>For a button that has just been chosen, unless the pointer rests on one.</summary>
    public void ShowBriefly(Widget button, string name, string note, bool isBelow)
    {
        if (IsPointedAt) return;

        var until = Time.UnscaledNow + BriefSeconds + note.Length * SecondsForLetter;
        Begin(button, name, note, isBelow, Time.UnscaledNow, until);
    }

    public void Hide(Widget button)
    {
        if (button == _button) _button = null;
    }

    private void Begin(Widget button, string name, string note, bool isBelow, double from, double until)
    {
        _button = button;
        _isBelow = isBelow;
        _from = from;
        _until = until;
        _name.Text = Languages.Translate(name);
        _note.Text = Languages.Translate(note);
        _note.Object.SetActive(note != "");
    }

    private void StandBeside(Widget button)
    {
        var screen = Get<Widget>()!;
        var area = button.ScreenArea;
        var edge = screen.ToLocalPoint(new(area.Center.X, _isBelow ? area.Y : area.Y + area.Height));
        var half = _panel.Measure(float.PositiveInfinity).X / 2;
        var reach = MathF.Max(0, screen.Size.X / 2 - half - Edge);
        var x = MathF.Round(Math.Clamp(edge.X, -reach, reach));
        _panel.Pivot = new(0.5f, _isBelow ? 1 : 0);
        _panel.AnchoredPosition = new Vector2(x, MathF.Round(edge.Y + (_isBelow ? -Gap : Gap)));

        var side = _isBelow ? Spot.Top : Spot.Bottom;
        var tip = MathF.Round(half + edge.X - x);
        if (_panel.Tail?.At != tip || _panel.Tail.Side != side) _panel.Tail = new(side, tip, 0.5f);
    }
}
