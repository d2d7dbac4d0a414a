using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>Shows a part of something higher than itself. Wheel, drag and bar move it.</summary>
public class ScrollView : Widget, IPointerListener
{
    private const float BarWidth = 10;
    private const float SmallestThumb = 48;
    private const float LagSeconds = 0.12f;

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

    /// <summary>How far one notch of the wheel goes, however fast the wheel turns.</summary>
    public float Step { get; set; } = 96;

    /// <summary>Free room at the right for the bar.</summary>
    public float BarRoom { get; set => SetLayout(ref field, value); } = 26;

    /// <summary>1 at the top, 0 at the bottom.</summary>
    public float ScrollPosition
    {
        get => Hidden <= 0 ? 1 : 1 - _offset / Hidden;
        set => Offset = (1 - Math.Clamp(value, 0, 1)) * Hidden;
    }

    /// <summary>Canvas units that are scrolled away at the top.</summary>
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
        if (area.Bottom > view.Bottom) Offset -= (area.Bottom - view.Bottom) / scale + 8;
        else if (area.Y < view.Y) Offset += (view.Y - area.Y) / scale + 8;
    }

    public virtual bool Handles(PointerAct act) =>
        act is PointerAct.Wheel || (Hidden > 0 && act is PointerAct.Drag or PointerAct.DragBegin or PointerAct.DragEnd);

    public virtual void OnPointer(PointerEvent happened)
    {
        if (happened.Act == PointerAct.Wheel) ScrollBy(-MathF.Sign(happened.Wheel) * Step);
        if (happened.Act == PointerAct.DragBegin) _dragsBar = Hidden > 0 && ToCornerPoint(happened.Position).X > Size.X - BarWidth * 2;
        if (happened.Act != PointerAct.Drag || !Canvas.IsAlive(out var canvas)) return;

        var moved = happened.Moved.Y / canvas.Scale;
        if (_dragsBar) Offset -= moved * Hidden / MathF.Max(1, Size.Y - ThumbHeight);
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

    protected override Vector2 OnMeasure(float room) => Content.Measure(room - BarRoom) + new Vector2(BarRoom, 0);

    protected override void OnArrange()
    {
        _offset = Math.Clamp(_offset, 0, MathF.Max(0, Hidden));
        Content.PlaceBy(this, new Rect(0, -ShownOffset, ContentWidth, MathF.Max(Size.Y, ContentHeight)));
    }

    private protected float ShownOffset => _offset + _lag.Value;
    private protected float Hidden => ContentHeight - Size.Y;
    private protected virtual float ContentHeight => Content.Measure(ContentWidth).Y;
    private float ContentWidth => Size.X - BarRoom;
    private float ThumbHeight => MathF.Max(SmallestThumb, Size.Y * Size.Y / MathF.Max(1, ContentHeight));

    private protected override void PaintOver(Painter painter)
    {
        if (Hidden <= 0.5f) return;

        var track = new Rect(Size.X - BarWidth, 0, BarWidth, Size.Y);
        var isOnGlass = Inks == Look.Glass.Inks;
        painter.Fill(track, BarWidth / 2, isOnGlass ? Palette.OnGlass.WithAlpha(0.2f) : Palette.Oat);
        var top = (Size.Y - ThumbHeight) * Math.Clamp(ShownOffset / Hidden, 0, 1);
        painter.Fill(track with { Y = top, Height = ThumbHeight }, BarWidth / 2, isOnGlass ? Palette.SecondOnGlass : Palette.DarkRim);
    }

    private protected virtual Widget MakeContent() => this.AddWidget<Column>("Content");

    private Widget Attach(Widget content)
    {
        if (content.Parent != this) content.Object.SetParent(Object, keepWorldPose: false);
        return content;
    }
}
