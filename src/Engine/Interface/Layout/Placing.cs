using System.Numerics;

namespace Quorrin.Engine.Interface;

/// <summary>A place in the rectangle around a widget.</summary>
public enum Spot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

/// <summary>Places and sizes that follow a new widget in the line that makes it.</summary>
public static class Placing
{
    /// <summary>So far from the top left corner of what it lies in, to the right and down.</summary>
    public static T At<T>(this T widget, float x, float y) where T : Widget => widget.At(Spot.TopLeft, x, y);

    /// <summary>
    /// At a spot of what it lies in, and so far inwards from there. From the middle, lengths count to the right and down.
    /// </summary>
    public static T At<T>(this T widget, Spot spot, float x = 0, float y = 0) where T : Widget
    {
        var place = new Vector2((int)spot % 3 / 2f, 1 - (int)spot / 3 / 2f);
        widget.IsFree = true;
        widget.MinAnchor = place;
        widget.MaxAnchor = place;
        widget.Pivot = place;
        widget.AnchoredPosition = new Vector2(place.X == 1 ? -x : x, place.Y == 0 ? y : -y);
        return widget;
    }

    public static T Sized<T>(this T widget, float width, float height) where T : Widget
    {
        widget.Size = new Vector2(width, height);
        return widget;
    }

    public static T Wide<T>(this T widget, float width) where T : Widget
    {
        widget.Width = width;
        return widget;
    }

    public static T Tall<T>(this T widget, float height) where T : Widget
    {
        widget.Height = height;
        return widget;
    }

    /// <summary>Covers all of what it lies in, but for a margin.</summary>
    public static T Fill<T>(this T widget, Sides margin = default) where T : Widget
    {
        widget.IsFree = true;
        widget.MinAnchor = Vector2.Zero;
        widget.MaxAnchor = Vector2.One;
        widget.Pivot = new Vector2(0.5f);
        widget.LowerLeft = new Vector2(margin.Left, margin.Bottom);
        widget.UpperRight = new Vector2(-margin.Right, -margin.Top);
        return widget;
    }

    /// <summary>Takes a share of the room that its neighbours in a row or column leave.</summary>
    public static T Growing<T>(this T widget, float share = 1) where T : Widget
    {
        widget.Grow = share;
        return widget;
    }

    /// <summary>So far behind its neighbour in a row or column.</summary>
    public static T After<T>(this T widget, float space) where T : Widget
    {
        widget.SpaceBefore = space;
        return widget;
    }

    public static T Aligned<T>(this T widget, Align align) where T : Widget
    {
        widget.OwnAlign = align;
        return widget;
    }

    /// <summary>The name of its object, by which others find it.</summary>
    public static T Named<T>(this T widget, string name) where T : Widget
    {
        widget.Object.Name = name;
        return widget;
    }
}
