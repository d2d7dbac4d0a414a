/*
 * Keeps one panel and the button it currently speaks for. Show and ShowBriefly both go through
 * Begin, which stores the texts and a span of time; nothing becomes visible until OnLateFrame
 * finds that span reached. From then on OnLateFrame places the panel anew on each frame, above the
 * button or beside its catalogue, until the time runs out, the button goes inactive or Hide is
 * called.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Editor.Menus;

/// <summary>The tooltip that all buttons of the editor share: the name of one of them, and a note on it.</summary>
public class TextBox : Script
{
    private const float RestSeconds = 0.25f, BriefSeconds = 1.2f, SecondsForLetter = 0.04f;
    private const float Gap = 14, Edge = 16, TailScale = 0.5f;

    private Row _panel = null!;
    private Label _name = null!, _note = null!;
    private Widget? _button;
    /// <summary>
    /// In unscaled seconds. An infinite _until marks a text held by the pointer, a finite one a
    /// brief text.
    /// </summary>
    private double _from, _until;
    private Widget? _catalogue;

    /// <summary>Empty while it is hidden.</summary>
    public string Text => _panel.Object.IsActive ? _name.Text : "";

    private bool IsPointedAt => _button != null && double.IsInfinity(_until);

    public static TextBox AddTo(Widget screen)
    {
        var box = screen.AddWidget<Widget>("Text box").Fill().Object.Add<TextBox>();
        box._panel = box.Get<Widget>()!.AddTooltip("", "").At(Spot.Center);
        box._panel.Pivot = new(0.5f, 0);
        // Relies on the tooltip having the name as its first label and the note as its second.
        box._name = box._panel.Object.GetAllBelow<Label>(inactiveToo: true)[0];
        box._note = box._panel.Object.GetAllBelow<Label>(inactiveToo: true)[1];
        box._panel.Object.SetActive(false);
        return box;
    }

    protected override void OnLateFrame()
    {
        // Forgetting the button ends the text for good, whereas an open window below only hides it
        // for as long as it is open.
        if (_button != null && (Time.UnscaledNow > _until || !_button.Object.IsActiveInHierarchy)) _button = null;

        var isShown = _button != null && Time.UnscaledNow >= _from && !Focus.IsInWindow;
        _panel.Object.SetActive(isShown);
        if (!isShown) return;

        if (_catalogue != null) StandBeside(_catalogue, _button!.ScreenArea.Center.Y);
        else StandAbove(_button!);
    }

    /// <summary>After a moment, and for as long as the pointer rests on the button.</summary>
    /// <param name="catalogue">The window that the button is in; the text stands beside it, where it covers no other button.</param>
    public void Show(Widget button, string name, string note, Widget? catalogue) =>
        Begin(button, name, note, catalogue, Time.UnscaledNow + RestSeconds, double.PositiveInfinity);

    /// <summary>For a button that has just been chosen, unless the pointer rests on one.</summary>
    public void ShowBriefly(Widget button, string name, string note, Widget? catalogue)
    {
        if (IsPointedAt) return;

        // A note of 30 letters stays for 1.2 + 30 * 0.04 = 2.4 seconds.
        var until = Time.UnscaledNow + BriefSeconds + note.Length * SecondsForLetter;
        Begin(button, name, note, catalogue, Time.UnscaledNow, until);
    }

    public void Hide(Widget button)
    {
        // When the pointer has already moved on to another button, a late call for the old one
        // must not close the new text.
        if (button == _button) _button = null;
    }

    private void Begin(Widget button, string name, string note, Widget? catalogue, double from, double until)
    {
        _button = button;
        _catalogue = catalogue;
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
        var edge = screen.ToLocalPoint(new(area.Center.X, area.Y + area.Height));
        var half = _panel.Measure(float.PositiveInfinity).X / 2;
        // How far the panel's middle may go from the screen's middle. At width 1920 and half 150
        // it is 960 - 150 - 16 = 794. The floor of 0 matters on narrow screens, as Math.Clamp
        // throws when its minimum exceeds its maximum.
        var reach = MathF.Max(0, screen.Size.X / 2 - half - Edge);
        var x = MathF.Round(Math.Clamp(edge.X, -reach, reach));
        // The tail makes up for what the clamp took away, so it still points at the button: with
        // edge.X 900 and x 794 it sits at 150 + 106 = 256 of the panel's 300.
        Place(new(0.5f, 0), new(x, edge.Y + Gap), new(Spot.Bottom, MathF.Round(half + edge.X - x), TailScale));
    }

    private void StandBeside(Widget catalogue, float pixelY)
    {
        var edge = Get<Widget>()!.ToLocalPoint(new(catalogue.ScreenArea.Right, pixelY));
        var half = _panel.Measure(float.PositiveInfinity).Y / 2;
        // The pivot is the middle of the left side, so the tail at half the height is level with
        // the button.
        Place(new(0, 0.5f), new(edge.X + Gap, edge.Y), new(Spot.Left, MathF.Round(half), TailScale));
    }

    private void Place(Vector2 pivot, Vector2 place, Tail tail)
    {
        _panel.Pivot = pivot;
        _panel.AnchoredPosition = Vector2.Round(place);
        if (_panel.Tail != tail) _panel.Tail = tail;
    }
}
