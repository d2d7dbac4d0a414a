using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>
/// Lies over everything else on its canvas and keeps the pointer and the keys to itself until it is closed.
/// </summary>
public class Popup : Panel, IPointerListener
{
    private const float OpenSeconds = 0.25f;

    private readonly Glide _opening;
    private Vector2 _origin;
    private bool _isClosing;

    public Signal Closed { get; } = new();

    /// <summary>A press beside its content closes it, as menus do.</summary>
    public bool ClosesOutside { get; set; } = true;

    public bool IsOpen => !_isClosing && !IsPendingDestroy;

    public Popup()
    {
        IsTarget = true;
        TakesKeys = true;
        _opening = new Glide(this, Show);
    }

    /// <summary>Makes an empty one on the canvas of a widget. What is put into it grows out of that widget.</summary>
    public static Popup Open(Widget from, string name = "Popup")
    {
        if (!from.Canvas.IsAlive(out var canvas))
            throw new InvalidOperationException($"{from} stands on no canvas, so nothing can open over it.");

        var popup = canvas.AddWidget<Popup>(name).Fill();
        popup.Accent = from.Accent;
        popup._origin = from.ScreenArea.Center;
        popup._opening.GoTo(1, OpenSeconds, Curve.Even);
        return popup;
    }

    public void Close()
    {
        if (_isClosing) return;

        _isClosing = true;
        IsInert = true;
        _opening.Arrived = Object.Destroy;
        _opening.GoTo(0, OpenSeconds, Curve.Even);
        Closed.Raise();
    }

    public bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Wheel or PointerAct.Drag or PointerAct.DragBegin;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Down && ClosesOutside && ReferenceEquals(happened.Target, this)) Close();
    }

    protected internal override bool OnTyped(in Typed typed)
    {
        if (typed.Kind != TypedKind.Key || typed.Key is not (Key.Escape or Key.Backspace)) return false;

        Close();
        return true;
    }

    private void Show(float time)
    {
        Alpha = time;
        if (Listed.Count == 0 || !Canvas.IsAlive(out var canvas)) return;

        var scale = _isClosing ? 0.98f + 0.02f * (1 - Curve.Leave.At(1 - time)) : 0.94f + 0.06f * Curve.Pop.At(time);
        foreach (var content in Listed) content.Sway = (scale, content.ToCornerPoint(_origin), default);
    }
}
