namespace Quorrin.Engine.Interface;

/// <summary>
/// A rectangle of the interface and what is painted in it. It stands on a scene object like any other component; the widgets of child
/// objects lie in it and on top of it. A plain one paints nothing and only holds others.
/// </summary>
/// <remarks>Lengths are canvas units: pixels of a screen of 1920 x 1080. Anchors, pivot and positions count from the bottom left.</remarks>
public partial class Widget : Component
{
    private static readonly List<Widget> s_none = [];

    private List<Widget> _children = s_none;
    private Widget? _parent;
    private float _alpha = 1f;

    /// <summary>The widget it lies in; null for a canvas and for what hangs on none.</summary>
    public Widget? Parent
    {
        get
        {
            if (_parent == null && !IsRoot && Object != null && Object.Parent != null)
                _parent = Object.Parent.GetAbove<Widget>(inactiveToo: true);
            return _parent;
        }
    }

    /// <summary>On the screen; a canvas in the world has no fixed number, and counts as one to one.</summary>
    private protected float PixelsPerUnit => Canvas.IsAlive(out var canvas) ? canvas.Scale : 1;

    /// <summary>The canvas it is painted on; null while it hangs on none.</summary>
    public Canvas? Canvas
    {
        get
        {
            var top = this;
            while (top.Parent.IsAlive(out var above)) top = above;
            return top as Canvas;
        }
    }

    /// <summary>
    /// How solid it is with all that lies in it, from 0 to 1. What cannot be seen can still be clicked until its object is switched off.
    /// </summary>
    public float Alpha
    {
        get => _alpha;
        set
        {
            value = Math.Clamp(value, 0f, 1f);
            if (_alpha == value) return;

            _alpha = value;
            RepaintAll();
        }
    }

    /// <summary>Hides what reaches beyond its rectangle. The corner rounds the hole that one looks through.</summary>
    public bool IsMask
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            Rearrange();
        }
    }

    public float MaskCorner { get; set; }

    /// <summary>The colour family of everything in it; without one it takes that of the widget it lies in.</summary>
    public Accent Accent
    {
        get
        {
            for (var at = this; at; at = at.Parent)
                if (at._accent != null) return at._accent;
            return Accent.Home;
        }
        set
        {
            _accent = value;
            RepaintAll();
        }
    }

    private Accent? _accent;

    /// <summary>The inks that can be read on what lies behind this widget's content.</summary>
    protected Inks Inks
    {
        get
        {
            for (var at = this; at; at = at.Parent)
                if (at.Surface is { } surface) return surface.Inks;
            return Look.Card.Inks;
        }
    }

    /// <summary>It lies in no other widget, wherever its object hangs.</summary>
    private protected virtual bool IsRoot => false;

    /// <summary>What its content lies on; null when one sees through it.</summary>
    private protected virtual Look? Surface => null;

    /// <summary>Paint it anew in this frame: its look has changed and its size has not.</summary>
    public void Repaint()
    {
        if (Seen.IsListed && Canvas.IsAlive(out var canvas)) canvas.DirtyRegions.Damage(Seen.Own);
    }

    /// <summary>Lay it out anew before this frame is drawn: its content, size or neighbours have changed.</summary>
    public void Rearrange()
    {
        var top = this;
        top.ForgetLayout();
        for (; top.Parent.IsAlive(out var above); top = above) above.ForgetLayout();
        if (top is Canvas canvas) canvas.IsListed = false;
        Repaint();
    }

    /// <summary>Paints what belongs to this widget alone. (0, 0) is its top left corner, y counts down.</summary>
    protected virtual void OnPaint(Painter painter) { }

    /// <summary>Whether there is anything to see of the widget itself, which a class has painted.</summary>
    private protected virtual bool PaintsAs(Type painter) => painter != typeof(Widget);

    /// <summary>Paints on top of what lies in it.</summary>
    private protected virtual void PaintOver(Painter painter) { }

    /// <summary>How far what lies in it is painted below its place, as on a pressed button.</summary>
    private protected virtual float ContentDrop => 0;

    /// <summary>How far the painting reaches beyond the rectangle: lips, shadows, rings.</summary>
    protected virtual float Overhang => 0f;

    /// <summary>Whether the component's own switch takes it from the picture. Buttons stay and only stop answering.</summary>
    protected virtual bool IsHiddenWhenOff => true;

    protected internal override void OnEnable()
    {
        Transform.Listen(this);
        Rearrange();
    }

    protected internal override void OnDisable()
    {
        Transform.StopListening(this);
        Erase();
        Rearrange();
    }

    internal override void OnParentChanged()
    {
        Erase();
        if (_parent) _parent.Rearrange();
        _parent = null;
        Rearrange();
    }

    internal override void OnChildrenChanged() => Rearrange();

    /// <summary>For properties that change how it looks, but not its size.</summary>
    private protected void SetLook<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        Repaint();
    }

    /// <summary>The same with all that lies in it.</summary>
    private protected void RepaintAll()
    {
        if (Seen.IsListed && Canvas.IsAlive(out var canvas)) canvas.DirtyRegions.Damage(Seen.All);
    }
}
