using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>
/// A joystick for a thumb. The widget is the area in which the thumb may land; the stick appears under it and follows when the thumb goes
/// further than it can lean.
/// </summary>
public class TouchStick : Widget, IPointerListener
{
    private const float BaseRadius = 110;
    private const float KnobRadius = 44;

    private Vector2 _center;

    /// <summary>Right and up are positive; its length is at most 1. Raised with every change.</summary>
    public Signal<Vector2> Changed { get; } = new();

    public Vector2 Value { get; private set; }

    /// <summary>Goes in the four directions of an arrow pad only.</summary>
    public bool IsArrowPad { get; set; }

    public TouchStick() => IsTarget = true;

    public bool Handles(PointerAct act) =>
        act is PointerAct.Down or PointerAct.Up or PointerAct.DragBegin or PointerAct.Drag or PointerAct.DragEnd;

    public void OnPointer(PointerEvent happened)
    {
        var thumb = ToCornerPoint(happened.Position);
        if (happened.Act == PointerAct.Down) _center = IsArrowPad ? RestPlace : thumb;
        if (happened.Act is PointerAct.Up or PointerAct.DragEnd) Release();
        else MoveThumb(thumb);
    }

    protected internal override void OnDisable()
    {
        Release();
        base.OnDisable();
    }

    protected override Vector2 OnMeasure(float room) => new(BaseRadius * 2);
    protected override float Overhang => BaseRadius;

    protected override void OnPaint(Painter painter)
    {
        var center = _center == Vector2.Zero ? RestPlace : _center;
        painter.Disc(center, BaseRadius, Palette.Glass.WithAlpha(0.4f));
        painter.Circle(center, BaseRadius - 3, 4, Color.White.WithAlpha(0.3f));
        if (IsArrowPad) PaintArrows(painter, center);

        var knob = center + new Vector2(Value.X, -Value.Y) * (BaseRadius - KnobRadius);
        if (!IsArrowPad) painter.Raised(new Rect(knob.X, knob.Y, 0, 0).Grown(KnobRadius), KnobRadius, Look.Card);
    }

    private Vector2 RestPlace => new(BaseRadius, Size.Y - BaseRadius);

    private void MoveThumb(Vector2 thumb)
    {
        var way = thumb - _center;
        var reach = BaseRadius - KnobRadius;
        if (way.Length() > reach)
        {
            if (!IsArrowPad) _center = thumb - way.Normalized() * reach;
            way = way.Normalized() * reach;
        }

        var value = new Vector2(way.X, -way.Y) / reach;
        if (IsArrowPad)
            value = MathF.Abs(value.X) > MathF.Abs(value.Y) ? new Vector2(MathF.Sign(value.X), 0) : new Vector2(0, MathF.Sign(value.Y));
        Set(value);
    }

    private void Release()
    {
        _center = default;
        Set(default);
    }

    private void Set(Vector2 value)
    {
        Repaint();
        if (Value == value) return;

        Value = value;
        Changed.Raise(value);
    }

    private void PaintArrows(Painter painter, Vector2 center)
    {
        foreach (var (icon, way) in ((Icon, Vector2)[])[(Icons.ChevronUp, new(0, 1)), (Icons.ChevronDown, new(0, -1)),
            (Icons.ChevronLeft, new(-1, 0)), (Icons.ChevronRight, new(1, 0))])
        {
            var at = center + new Vector2(way.X, -way.Y) * 68;
            painter.Icon(icon, new Rect(at.X, at.Y, 0, 0), 48, Value == way ? Palette.Sun : Palette.OnGlass);
        }
    }
}
