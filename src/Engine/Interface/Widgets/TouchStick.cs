using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>
/// A joystick for a thumb. The widget is the area in which the thumb may land; the stick comes to it, and follows when the thumb goes
/// further than it can lean. An arrow pad stays where it is.
/// </summary>
public class TouchStick : Widget, IPointerListener
{
    public const float Radius = 110;

    private const float KnobRadius = 44;

    private Face _face = null!;

    /// <summary>Right and up are positive; its length is at most 1. Raised with every change.</summary>
    public Signal<Vector2> Changed { get; } = new();

    public Vector2 Value { get; private set; }

    /// <summary>Goes in the four directions of an arrow pad only.</summary>
    public bool IsArrowPad { get; set; }

    /// <summary>Where the middle of the stick rests, from the lower left corner.</summary>
    public Vector2 RestPlace
    {
        get;
        set
        {
            field = value;
            if (_face) Release();
        }
    } = new(Radius);

    public TouchStick() => IsTarget = true;

    public bool Handles(PointerAct act) =>
        act is PointerAct.Down or PointerAct.Up or PointerAct.DragBegin or PointerAct.Drag or PointerAct.DragEnd;

    public void OnPointer(PointerEvent happened)
    {
        var corner = ToCornerPoint(happened.Position);
        var thumb = new Vector2(corner.X, Size.Y - corner.Y);
        if (happened.Act == PointerAct.Down && !IsArrowPad) _face.AnchoredPosition = thumb;
        if (happened.Act is PointerAct.Up or PointerAct.DragEnd) Release();
        else MoveThumb(thumb);
    }

    protected internal override void OnCreate()
    {
        _face = this.AddWidget<Face>("Stick").Sized(2 * Radius, 2 * Radius);
        _face.MinAnchor = Vector2.Zero;
        _face.MaxAnchor = Vector2.Zero;
        _face.AnchoredPosition = RestPlace;
    }

    protected internal override void OnDisable()
    {
        Release();
        base.OnDisable();
    }

    protected override Vector2 OnMeasure(float room) => new(Radius * 2);

    private void MoveThumb(Vector2 thumb)
    {
        var way = thumb - _face.AnchoredPosition;
        var reach = Radius - KnobRadius;
        if (way.Length() > reach)
        {
            if (!IsArrowPad) _face.AnchoredPosition = thumb - way.Normalized() * reach;
            way = way.Normalized() * reach;
        }

        var value = way / reach;
        if (IsArrowPad)
            value = MathF.Abs(value.X) > MathF.Abs(value.Y) ? new Vector2(MathF.Sign(value.X), 0) : new Vector2(0, MathF.Sign(value.Y));
        Set(value);
    }

    private void Release()
    {
        _face.AnchoredPosition = RestPlace;
        Set(default);
    }

    private void Set(Vector2 value)
    {
        _face.Repaint();
        if (Value == value) return;

        Value = value;
        Changed.Raise(value);
    }

    /// <summary>Small beside the area, so that little is painted anew while it moves.</summary>
    private sealed class Face : Widget
    {
        protected override void OnPaint(Painter painter)
        {
            var stick = (TouchStick)Parent!;
            var center = Size / 2;
            painter.Disc(center, Radius, Palette.Glass.WithAlpha(0.4f));
            painter.Circle(center, Radius - 3, 4, Color.White.WithAlpha(0.3f));
            if (stick.IsArrowPad)
            {
                PaintArrows(painter, center, stick.Value);
                return;
            }

            var knob = center + new Vector2(stick.Value.X, -stick.Value.Y) * (Radius - KnobRadius);
            painter.Raised(new Rect(knob.X, knob.Y, 0, 0).Grown(KnobRadius), KnobRadius, Look.Card);
        }

        // The knob's lip and shadow.
        protected override float Overhang => 12;

        private static void PaintArrows(Painter painter, Vector2 center, Vector2 value)
        {
            foreach (var (icon, way) in ((Icon, Vector2)[])[(Icons.ChevronUp, new(0, 1)), (Icons.ChevronDown, new(0, -1)),
                (Icons.ChevronLeft, new(-1, 0)), (Icons.ChevronRight, new(1, 0))])
            {
                var at = center + new Vector2(way.X, -way.Y) * 68;
                painter.Icon(icon, new Rect(at.X, at.Y, 0, 0), 48, value == way ? Palette.Sun : Palette.OnGlass);
            }
        }
    }
}
