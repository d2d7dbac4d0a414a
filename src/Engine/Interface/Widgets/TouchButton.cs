using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>A round button for a thumb. It tells when it goes down, in every frame in which it is held, and when it is let go.</summary>
public class TouchButton : Widget, IPointerListener
{
    private bool _isHeld;

    public Signal FirstPressed { get; } = new();
    public Signal Pressed { get; } = new();
    public Signal Released { get; } = new();

    public Icon? Icon { get; set => SetLook(ref field, value); }

    /// <summary>Seconds or a number instead of the icon.</summary>
    public string Text { get; set => SetLook(ref field, value); } = "";

    /// <summary>How far it is ready, from 0 to 1. Until then it is glass with a growing ring.</summary>
    public float Readiness { get; set => SetLook(ref field, Math.Clamp(value, 0, 1)); } = 1;

    public TouchButton() => IsTarget = true;

    public bool Handles(PointerAct act) => act is PointerAct.Down or PointerAct.Up;

    public void OnPointer(PointerEvent happened)
    {
        if (happened.Button != PointerButton.Left || _isHeld == (happened.Act == PointerAct.Down)) return;

        _isHeld = !_isHeld;
        (_isHeld ? FirstPressed : Released).Raise();
        Repaint();
    }

    protected internal override void OnFrame()
    {
        if (_isHeld) Pressed.Raise();
    }

    protected internal override void OnDisable()
    {
        if (_isHeld) Released.Raise();
        _isHeld = false;
        base.OnDisable();
    }

    protected override Vector2 OnMeasure(float room) => new(112);
    protected override float Overhang => 8;
    protected override bool Hits(Vector2 point) => Vector2.Distance(point, Size / 2) <= Size.X / 2;

    protected override void OnPaint(Painter painter)
    {
        var center = Size / 2;
        var radius = Size.X / 2;
        var isReady = Readiness >= 1;
        if (isReady) painter.Raised(new Rect(0, _isHeld ? 5 : 0, Size.X, Size.Y), radius, Look.Quiet with { Lip = _isHeld ? 1 : 6 });
        else painter.Disc(center, radius, Palette.Glass);

        if (_isHeld && isReady) center.Y += 5;
        painter.Arc(center, radius - 7, 7, 0, Readiness, Palette.Sun);
        var area = new Rect(center.X - radius, center.Y - radius, Size.X, Size.Y);
        var ink = isReady ? Palette.Ink : Palette.OnGlass;
        if (Text.Length > 0)
            painter.Text(Text, TextStyle.Label.WithSize(radius * 0.6f).WithWeight(Weight.Bold), area, ink, TextAlign.Center);
        else if (Icon != null) painter.Icon(Icon, area, radius * 0.9f, ink);
    }
}
