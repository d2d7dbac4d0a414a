using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

public partial class Widget
{
    private const float FingerWidth = 64;
    private const float MostMargin = 12;

    /// <summary>
    /// Stops the pointer: nothing behind it is hit. Buttons and fields are targets, panels and texts are not, else the world could never be
    /// clicked.
    /// </summary>
    public bool IsTarget { get; set; }

    /// <summary>
    /// It is there to be read. A held button passes over it as over the world, but who clicks it does not mean the ground behind. Things
    /// behind it can be clicked, unless it is a target as well.
    /// </summary>
    public bool IsSign { get; set; }

    /// <summary>
    /// While it is the topmost of its kind, arrow keys, Tab and the gamepad move the ring among what lies in it.
    /// For windows, dialogs and menus.
    /// </summary>
    public bool TakesKeys { get; set; }

    /// <summary>It takes the keys, but covers nothing: where it ends, they lead on to the buttons around it.</summary>
    public bool LetsKeysOut { get; set; }

    /// <summary>
    /// Neither pointer nor keys reach it or anything in it. For what fades away: until it is gone, it still keeps the pointer from what
    /// lies below.
    /// </summary>
    public bool IsInert
    {
        get;
        set
        {
            field = value;
            if (value && Contains(Focus.Current)) Focus.Follow();
        }
    }

    /// <summary>Whether keys and gamepad can reach it.</summary>
    public virtual bool CanFocus => false;

    public bool HasFocus => ReferenceEquals(Focus.Current, this);

    /// <summary>The cursor over it.</summary>
    protected internal virtual CursorShape Cursor => CursorShape.Arrow;

    /// <summary>A key or a text while it has the focus. False lets a key move the focus on.</summary>
    protected internal virtual bool OnTyped(in Typed typed) => false;

    protected internal virtual void OnFocusGained() { }

    protected internal virtual void OnFocusLost() { }

    /// <summary>Its rectangle on the screen in pixels, y from the bottom; on a turned one the box around it.</summary>
    public Rect ScreenArea
    {
        get
        {
            if (!Canvas.IsAlive(out var canvas)) return default;

            canvas.LayOut();
            return canvas.ToScreen(Bounds(new Rect(0, 0, Size.X, Size.Y), Seen.OnSurface));
        }
    }

    /// <summary>Whether the other is this one or lies somewhere in it.</summary>
    public bool Contains(Widget? inner)
    {
        for (var at = inner; at; at = at.Parent)
            if (ReferenceEquals(at, this)) return true;
        return false;
    }

    /// <summary>A screen pixel, counted from the bottom left, as a point of this rectangle: from its pivot, y up.</summary>
    public Vector2 ToLocalPoint(Vector2 pixel)
    {
        var corner = ToCornerPoint(pixel);
        return new Vector2(corner.X - Size.X * _pivot.X, Size.Y * (1 - _pivot.Y) - corner.Y);
    }

    /// <summary>A screen pixel from this widget's top left corner, y down, as painting counts.</summary>
    protected internal Vector2 ToCornerPoint(Vector2 pixel)
    {
        if (!Canvas.IsAlive(out var canvas)) return Vector2.Zero;

        canvas.LayOut();
        return Matrix3x2.Invert(Seen.OnSurface, out var toWidget) ? Vector2.Transform(canvas.ToSurface(pixel), toWidget) : Vector2.Zero;
    }

    /// <summary>Whether a sign in it, or itself as one, shows at a screen pixel.</summary>
    internal bool HasSignAt(Vector2 pixel)
    {
        if (!Seen.IsListed || Alpha <= 0) return false;

        return (IsSign && ScreenArea.Contains(pixel)) || _children.Exists(child => child.HasSignAt(pixel));
    }

    /// <summary>The topmost target at a pixel of the surface, or null.</summary>
    internal Widget? FindTarget(Vector2 onSurface)
    {
        if (IsInert) return Alpha > 0 && FindTargetInside(onSurface) != null ? Parent : null;

        return FindTargetInside(onSurface);
    }

    private Widget? FindTargetInside(Vector2 onSurface)
    {
        if (!Seen.IsListed || !Matrix3x2.Invert(Seen.OnSurface, out var toWidget)) return null;

        var point = Vector2.Transform(onSurface, toWidget);
        var isInside = point.X >= 0 && point.Y >= 0 && point.X < Size.X && point.Y < Size.Y;
        if (IsMask && !isInside) return null;

        for (var i = _children.Count - 1; i >= 0; i--)
            if (_children[i].FindTarget(onSurface).IsAlive(out var found)) return found;
        return isInside && IsTarget && Enabled && Hits(point) ? this : null;
    }

    /// <summary>
    /// The same for a finger, which is wide: a button smaller than 64 can also be hit up to 12 beside it, where no other one is.
    /// </summary>
    internal Widget? FindTargetOfFinger(Vector2 onSurface)
    {
        var hit = FindTarget(onSurface);
        if (hit != null && hit.CanFocus) return hit;

        var beside = (hit == null ? this : hit).FindBeside(onSurface);
        return beside == null ? hit : beside;
    }

    private Widget? FindBeside(Vector2 onSurface)
    {
        if (!Seen.IsListed || IsInert || !Matrix3x2.Invert(Seen.OnSurface, out var toWidget)) return null;

        var point = Vector2.Transform(onSurface, toWidget);
        var distance = Vector2.Max(-point, point - Size);
        if (IsMask && MathF.Max(distance.X, distance.Y) >= 0) return null;

        for (var i = _children.Count - 1; i >= 0; i--)
            if (_children[i].FindBeside(onSurface).IsAlive(out var found)) return found;

        var margin = Vector2.Clamp((new Vector2(FingerWidth) - Size) / 2, Vector2.Zero, new Vector2(MostMargin));
        return IsTarget && Enabled && CanFocus && distance.X < margin.X && distance.Y < margin.Y ? this : null;
    }

    /// <summary>Whether a point of its rectangle belongs to it; round things answer for themselves.</summary>
    protected virtual bool Hits(Vector2 point) => true;

    private protected void PaintFocus(Painter painter, Rect face, float corner)
    {
        if (!HasFocus || !Focus.ShowsRing) return;

        painter.Frame(face.Grown(3), corner + 3, 3, Color.White);
        painter.Frame(face.Grown(7), corner + 7, 4, Palette.Focus);
    }
}
