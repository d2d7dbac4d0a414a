using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

public partial class Widget : ITransformListener
{
    private static readonly Vector2 s_middle = new(0.5f);

    private Vector2 _minAnchor = s_middle;
    private Vector2 _maxAnchor = s_middle;
    private Vector2 _pivot = s_middle;
    private Vector2 _anchoredPosition;
    private Vector2 _size;
    private Vector2 _extraSize;
    private Vector2 _placed;
    private bool _hasWidth, _hasHeight;

    /// <summary>
    /// The corner of its parent, as a fraction from the bottom left, that its own lower left corner keeps its distance to.
    /// </summary>
    public Vector2 MinAnchor { get => _minAnchor; set => Place(ref _minAnchor, value); }

    /// <summary>The same for its upper right corner. Anchors apart stretch it with its parent.</summary>
    public Vector2 MaxAnchor { get => _maxAnchor; set => Place(ref _maxAnchor, value); }

    /// <summary>The point of its own rectangle, as a fraction, that is its position and that it turns and grows around.</summary>
    public Vector2 Pivot { get => _pivot; set => Place(ref _pivot, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            FollowTransform();
            return _anchoredPosition;
        }
        set => Place(ref _anchoredPosition, value);
    }

    /// <summary>By how much it is larger than the rectangle between its anchors.</summary>
    public Vector2 ExtraSize
    {
        get => _extraSize;
        set
        {
            _hasWidth = true;
            _hasHeight = true;
            Place(ref _extraSize, value);
        }
    }

    /// <summary>From the minimum anchor to the lower left corner.</summary>
    public Vector2 LowerLeft
    {
        get => AnchoredPosition - _extraSize * _pivot;
        set => SetEdges(value, UpperRight);
    }

    /// <summary>From the maximum anchor to the upper right corner.</summary>
    public Vector2 UpperRight
    {
        get => AnchoredPosition + _extraSize * (Vector2.One - _pivot);
        set => SetEdges(LowerLeft, value);
    }

    /// <summary>Without a size of its own it is as large as its content, or as the layout around it makes it.</summary>
    public Vector2 Size
    {
        get => IsPlacedByParent ? _size : AnchoredSize;
        set
        {
            Width = value.X;
            Height = value.Y;
        }
    }

    public float Width
    {
        get => Size.X;
        set
        {
            _hasWidth = true;
            _size.X = value;
            Place(ref _extraSize, _extraSize with { X = value - BetweenAnchors.X });
        }
    }

    public float Height
    {
        get => Size.Y;
        set
        {
            _hasHeight = true;
            _size.Y = value;
            Place(ref _extraSize, _extraSize with { Y = value - BetweenAnchors.Y });
        }
    }

    /// <summary>Its rectangle around its own pivot, y up; corners are points for its transform.</summary>
    public Rect Area => new(-Size.X * _pivot.X, -Size.Y * _pivot.Y, Size.X, Size.Y);

    private protected bool HasHeight => _hasHeight;

    private Vector2 ParentSize => Parent.IsAlive(out var parent) ? parent.Size : Vector2.Zero;
    private Vector2 BetweenAnchors => IsPlacedByParent ? Vector2.Zero : ParentSize * (_maxAnchor - _minAnchor);
    private Vector2 AnchoredSize => ParentSize * (_maxAnchor - _minAnchor) + _extraSize;

    /// <summary>Where its pivot lies, from its parent's.</summary>
    private Vector2 AnchorPoint
    {
        get
        {
            var parentPivot = Parent.IsAlive(out var parent) ? parent._pivot : Vector2.Zero;
            return ParentSize * (_minAnchor + (_maxAnchor - _minAnchor) * _pivot - parentPivot);
        }
    }

    void ITransformListener.TransformChanged()
    {
        if (Seen.HasMoved(Transform) && Canvas.IsAlive(out var canvas)) canvas.IsListed = false;
    }

    /// <summary>The parent's layout says where it lies: the top left corner in the parent, y down.</summary>
    internal void PlaceBy(Widget parent, Rect area)
    {
        _size = area.Size;
        var pivot = new Vector2(area.X + area.Width * _pivot.X, parent.Size.Y - area.Y - area.Height * (1 - _pivot.Y));
        MoveTo(pivot - parent.Size * parent._pivot);
    }

    /// <summary>Anchors and offsets say where it lies.</summary>
    internal void PlaceByAnchors()
    {
        FollowTransform();
        _size = AnchoredSize;
        MoveTo(AnchorPoint + _anchoredPosition);
    }

    private protected virtual void MoveTo(Vector2 place)
    {
        _placed = place;
        var position = Transform.LocalPosition;
        if (position.X != place.X || position.Y != place.Y) Transform.LocalPosition = new Vector3(place, position.Z);
    }

    // Scripts may move the transform itself; the widget stays where they put it.
    private void FollowTransform()
    {
        var position = Transform.LocalPosition;
        var moved = new Vector2(position.X, position.Y) - _placed;
        if (moved == Vector2.Zero) return;

        _anchoredPosition += moved;
        _placed += moved;
    }

    private void Place(ref Vector2 field, Vector2 value)
    {
        FollowTransform();
        if (field == value) return;

        field = value;
        if (!IsPlacedByParent) PlaceByAnchors();
        Rearrange();
    }

    private void SetEdges(Vector2 lowerLeft, Vector2 upperRight)
    {
        FollowTransform();
        _hasWidth = true;
        _hasHeight = true;
        _extraSize = upperRight - lowerLeft;
        _anchoredPosition = lowerLeft + _extraSize * _pivot;
        if (!IsPlacedByParent) PlaceByAnchors();
        Rearrange();
    }
}
