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
        if (isShown) StandAbove(_button!);
    }

    /// <summary>After a moment, and for as long as the pointer rests on the button.</summary>
    public void Show(Widget button, string name, string note) =>
        Begin(button, name, note, Time.UnscaledNow + RestSeconds, double.PositiveInfinity);

    /// <summary>For a button that has just been chosen, unless the pointer rests on one.</summary>
    public void ShowBriefly(Widget button, string name, string note)
    {
        if (!IsPointedAt) Begin(button, name, note, Time.UnscaledNow, Time.UnscaledNow + BriefSeconds + note.Length * SecondsForLetter);
    }

    public void Hide(Widget button)
    {
        if (button == _button) _button = null;
    }

    private void Begin(Widget button, string name, string note, double from, double until)
    {
        _button = button;
        _from = from;
        _until = until;
        _name.Text = Languages.Translate(name);
        _note.Text = Languages.Translate(note);
        _note.Object.SetActive(note != "");
    }

    private void StandAbove(Widget button)
    {
        var screen = Get<Widget>()!;
        var area = button.ScreenArea;
        var top = screen.ToLocalPoint(new(area.Center.X, area.Y + area.Height));
        var half = _panel.Measure(float.PositiveInfinity).X / 2;
        var reach = MathF.Max(0, screen.Size.X / 2 - half - Edge);
        var x = MathF.Round(Math.Clamp(top.X, -reach, reach));
        _panel.AnchoredPosition = new Vector2(x, MathF.Round(top.Y + Gap));

        var tip = MathF.Round(half + top.X - x);
        if (_panel.Tail?.At != tip) _panel.Tail = new(Spot.Bottom, tip, 0.5f);
    }
}
