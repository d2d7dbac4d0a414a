using System.Numerics;

namespace Quorrin.Engine.Interface;

public partial class Widget
{
    private static readonly List<Widget> s_found = Statics.SceneList<Widget>();

    private Vector2 _arrangedSize;
    private Vector2 _measured;
    private float _measuredRoom = float.NaN;
    private bool _isArranged;
    private int _order;

    /// <summary>Its share of the room that is left over in a row or column. 0 takes only what it needs.</summary>
    public float Grow { get; set => SetLayout(ref field, value); }

    /// <summary>Free room before it in a row or column, besides the gap that all have.</summary>
    public float SpaceBefore { get; set => SetLayout(ref field, value); }

    /// <summary>Where it lies across the row or column it stands in; null leaves that to the row or column.</summary>
    public Align? OwnAlign { get; set => SetLayout(ref field, value); }

    /// <summary>Keeps to its anchors in a parent that lays out its children.</summary>
    public bool IsFree { get; set => SetLayout(ref field, value); }

    /// <summary>Active child widgets, the topmost last, as they were laid out last.</summary>
    protected IReadOnlyList<Widget> Children => _children;

    internal List<Widget> Listed => _children;

    private protected bool IsArranged => _isArranged && _arrangedSize == Size;

    private protected virtual bool ArrangesChildren => false;

    private bool IsPlacedByParent => !IsFree && Parent != null && Parent.ArrangesChildren;

    /// <summary>
    /// Lays out everything that has changed on this canvas now, for those who can't wait for the end of the frame to read a size.
    /// </summary>
    public void LayOutNow()
    {
        if (Canvas.IsAlive(out var canvas)) canvas.LayOut();
        else LayOutTree();
    }

    /// <summary>How large it wants to be when so much width is free; infinite for as much as it likes.</summary>
    public Vector2 Measure(float room)
    {
        if (_hasWidth && _hasHeight) return _extraSize;

        var natural = MeasureContent(_hasWidth ? _extraSize.X : room);
        return new Vector2(_hasWidth ? _extraSize.X : natural.X, _hasHeight ? _extraSize.Y : natural.Y);
    }

    /// <summary>The size of the content when so much width is free.</summary>
    protected virtual Vector2 OnMeasure(float room) => Vector2.Zero;

    /// <summary>Gives every child its place; the own size is settled. Plain widgets leave it to their children's anchors.</summary>
    protected virtual void OnArrange()
    {
        foreach (var child in _children) child.PlaceFreely();
    }

    internal void LayOutTree()
    {
        if (IsArranged) return;

        _isArranged = true;
        _arrangedSize = Size;
        CollectChildren();
        OnArrange();
        foreach (var child in _children) child.LayOutTree();
    }

    /// <summary>By its anchors, as large as its content where neither they nor anybody else gives it a size.</summary>
    internal void PlaceFreely()
    {
        if (!_hasWidth || !_hasHeight)
        {
            var wish = Measure(_minAnchor.X != _maxAnchor.X ? AnchoredSize.X : ParentSize.X);
            if (!_hasWidth && _minAnchor.X == _maxAnchor.X) _extraSize.X = wish.X;
            if (!_hasHeight && _minAnchor.Y == _maxAnchor.Y) _extraSize.Y = wish.Y;
        }

        PlaceByAnchors();
    }

    private protected void CollectChildren()
    {
        s_found.Clear();
        Collect(Object, s_found);
        if (IsSame(_children, s_found)) return;

        foreach (var old in _children)
            if (old.IsPendingDestroy) old.Erase();
        for (var i = 1; i < s_found.Count; i++)
        {
            // Somebody has moved in front of a neighbour.
            if (s_found[i]._order >= s_found[i - 1]._order) continue;
            RepaintAll();
            break;
        }

        for (var i = 0; i < s_found.Count; i++) s_found[i]._order = i;
        _children = [.. s_found];
    }

    private static bool IsSame(List<Widget> a, List<Widget> b)
    {
        if (a.Count != b.Count) return false;
        for (var i = 0; i < a.Count; i++)
            if (!ReferenceEquals(a[i], b[i])) return false;
        return true;
    }

    private static void Collect(SceneObject parent, List<Widget> into)
    {
        foreach (var child in parent.AllChildren)
        {
            if (child.IsPendingDestroy || !child.IsActive) continue;
            if (!child.Get<Widget>().IsAlive(out var widget)) Collect(child, into);
            else if (!widget.IsRoot) into.Add(widget);
        }
    }

    internal void ForgetLayout()
    {
        _isArranged = false;
        _measuredRoom = float.NaN;
    }

    private Vector2 MeasureContent(float room)
    {
        if (_measuredRoom == room) return _measured;

        if (!_isArranged) CollectChildren();
        _measured = OnMeasure(room);
        _measuredRoom = room;
        return _measured;
    }

    private protected void SetLayout<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        Rearrange();
    }
}
