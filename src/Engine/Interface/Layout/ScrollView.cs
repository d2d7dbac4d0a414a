using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>Shows a part of something higher, or wider, than itself. Wheel, drag and bar move it.</summary>
public class ScrollView : Widget, IPointerListener
{
    private const float BarWidth = 10;
    private const float SmallestThumb = 48;
    private const float LagSeconds = 0.12f;

    // Around a widget that is scrolled into view.
    private const float RingRoom = 12;

    private Widget? _content;
    private readonly Glide _lag;
    private float _offset;
    private bool _dragsBar;

    /// <summary>What it shows; it may be exchanged at any time.</summary>
    public Widget Content
    {
        get
        {
            if (_content == null) _content = Attach(MakeContent());
            return _content;
        }
        set
        {
            if (ReferenceEquals(_content, value)) return;

            _content = Attach(value);
            Offset = 0;
        }
    }

    /// <summary>Scrolls a row from left to right, with the bar below it. Set it before the content is first asked for.</summary>
    public bool IsSideways { get; set => SetLayout(ref field, value); }

    /// <summary>How far one notch of the wheel goes, however fast the wheel turns.</summary>
    public float Step { get; set; } = 96;

    /// <summary>Free room at the right, or below, for the bar.</summary>
    public float BarRoom { get; set => SetLayout(ref field, value); } = 26;

    /// <summary>1 at the top, 0 at the bottom; sideways 0 at the left, 1 at the right.</summary>
    public float ScrollPosition
    {
        get => FromStart(Hidden <= 0 ? 0 : _offset / Hidden);
        set => Offset = FromStart(Math.Clamp(value, 0, 1)) * Hidden;
    }

    /// <summary>Canvas units that are scrolled away at the top, or at the left.</summary>
    public float Offset
    {
        get => _offset;
        set
        {
            value = Math.Clamp(value, 0, MathF.Max(0, Hidden));
            if (_offset == value) return;

            _offset = value;
            Rearrange();
            Scrolled.Raise(ScrollPosition);
        }
    }

    /// <summary>With the new position, after every move.</summary>
    public Signal<float> Scrolled { get; } = new();

    public ScrollView()
    {
        IsTarget = true;
        IsMask = true;
        _lag = new Glide(this, _ => Rearrange());
    }

    /// <summary>Moves so far that a widget in it can be seen.</summary>
    public void Show(Widget inside)
    {
        LayOutNow();
        var area = inside.ScreenArea;
        var scale = Canvas.IsAlive(out var canvas) ? canvas.Scale : 1;
        var view = ScreenArea;
        if (IsSideways)
        {
            if (area.X < view.X) Offset -= (view.X - area.X) / scale + RingRoom;
            else if (area.Right > view.Right) Offset += (area.Right - view.Right) / scale + RingRoom;
        }
        else if (area.Bottom > view.Bottom) Offset -= (area.Bottom - view.Bottom) / scale + RingRoom;
        else if (area.Y < view.Y) Offset += (view.Y - area.Y) / scale + RingRoom;
    }

    public virtual bool Handles(PointerAct act) =>
        act is PointerAct.Wheel || (Hidden > 0 && act is PointerAct.Drag or PointerAct.DragBegin or PointerAct.DragEnd);

    public virtual void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Wheel) ScrollBy(-MathF.Sign(happened.Wheel) * Step);
        if (happened.Act == PointerAct.DragBegin) _dragsBar = Hidden > 0 && Across(Size - ToCornerPoint(happened.Position)) < BarWidth * 2;
        if (happened.Act != PointerAct.Drag || !Canvas.IsAlive(out var canvas)) return;

        var moved = (IsSideways ? -happened.Moved.X : happened.Moved.Y) / canvas.Scale;
        if (_dragsBar) Offset -= moved * Hidden / MathF.Max(1, Along(Size) - ThumbLength);
        else Offset += moved;
    }

    private protected override bool ArrangesChildren => true;

    // The new position counts at once; the eye gets a moment to follow.
    private void ScrollBy(float way)
    {
        var before = ShownOffset;
        Offset += way;
        _lag.Set(before - _offset);
        _lag.GoTo(0, LagSeconds, Curve.Press);
    }

    protected override Vector2 OnMeasure(float room) =>
        IsSideways
            ? new Vector2(room, Content.Measure(float.PositiveInfinity).Y + BarRoom)
            : Content.Measure(room - BarRoom) + new Vector2(BarRoom, 0);

    protected override void OnArrange()
    {
        _offset = Math.Clamp(_offset, 0, MathF.Max(0, Hidden));
        Content.PlaceBy(this, Strip(-ShownOffset, MathF.Max(Along(Size), ContentLength), 0, Across(Size) - BarRoom));
    }

    private protected float ShownOffset => _offset + _lag.Value;
    private protected float Hidden => ContentLength - Along(Size);
    private protected virtual float ContentLength => Along(Content.Measure(IsSideways ? float.PositiveInfinity : Size.X - BarRoom));
    private float ThumbLength => MathF.Max(SmallestThumb, Along(Size) * Along(Size) / MathF.Max(1, ContentLength));

    private float Along(Vector2 size) => IsSideways ? size.X : size.Y;
    private float Across(Vector2 size) => IsSideways ? size.Y : size.X;
    private float FromStart(float part) => IsSideways ? part : 1 - part;

    private Rect Strip(float start, float length, float side, float breadth) =>
        IsSideways ? new Rect(start, side, length, breadth) : new Rect(side, start, breadth, length);

    private protected override void PaintOver(Painter painter)
    {
        if (Hidden <= 0.5f) return;

        var side = Across(Size) - BarWidth;
        var isOnGlass = Inks == Look.Glass.Inks;
        painter.Fill(Strip(0, Along(Size), side, BarWidth), BarWidth / 2, isOnGlass ? Palette.OnGlass.WithAlpha(0.2f) : Palette.Oat);
        var start = (Along(Size) - ThumbLength) * Math.Clamp(ShownOffset / Hidden, 0, 1);
        painter.Fill(Strip(start, ThumbLength, side, BarWidth), BarWidth / 2, isOnGlass ? Palette.SecondOnGlass : Palette.DarkRim);
    }

    private protected virtual Widget MakeContent() => IsSideways ? this.AddWidget<Row>("Content") : this.AddWidget<Column>("Content");

    private Widget Attach(Widget content)
    {
        if (content.Parent != this) content.Object.SetParent(Object, keepWorldPose: false);
        return content;
    }
}
