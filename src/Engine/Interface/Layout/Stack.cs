using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Interface;

/// <summary>Lays its children out one after the other.</summary>
public abstract class Stack : Panel
{
    /// <summary>Free room between neighbours.</summary>
    public float Gap { get; set => SetLayout(ref field, value); }

    /// <summary>Where the children lie when they do not fill the whole length.</summary>
    public Align Pack { get; set => SetLayout(ref field, value); }

    /// <summary>Where they lie across; each may have a will of its own.</summary>
    public Align Across { get; set => SetLayout(ref field, value); }

    private protected sealed override bool ArrangesChildren => true;

    private protected abstract bool IsRow { get; }

    protected override Vector2 OnMeasure(float room)
    {
        var inner = room - Padding.Width;
        var along = 0f;
        var across = 0f;
        var count = 0;
        foreach (var child in Children)
        {
            if (child.IsFree) continue;

            var wish = child.Measure(IsRow ? float.PositiveInfinity : inner);
            // In a narrow row those who take what is left may have to wrap.
            var left = inner - along - Gap * count - child.SpaceBefore;
            if (IsRow && child.Grow > 0 && wish.X > left) wish = child.Measure(MathF.Max(0, left));
            along += Length(wish) + child.SpaceBefore;
            across = MathF.Max(across, Breadth(wish));
            count++;
        }

        along += Gap * Math.Max(0, count - 1);
        return (IsRow ? new Vector2(along, across) : new Vector2(across, along)) + new Vector2(Padding.Width, Padding.Height);
    }

    protected override void OnArrange()
    {
        var inner = Size - new Vector2(Padding.Width, Padding.Height);
        var (left, shares) = MeasureRest(inner);
        var at = (IsRow ? Padding.Left : Padding.Top) + (shares > 0 ? 0 : Offset(Pack, left));
        foreach (var child in Children)
        {
            if (child.IsFree)
            {
                child.PlaceFreely();
                continue;
            }

            at += child.SpaceBefore;
            var length = LengthOf(child, inner, left, shares);
            var wish = child.Measure(IsRow ? length : inner.X);
            var align = child.OwnAlign ?? Across;
            var room = Breadth(inner);
            var breadth = align == Align.Stretch ? room : MathF.Min(Breadth(wish), room);
            var across = (IsRow ? Padding.Top : Padding.Left) + Offset(align, room - breadth);
            child.PlaceBy(this, IsRow ? new Rect(at, across, length, breadth) : new Rect(across, at, breadth, length));
            at += length + Gap;
        }
    }

    /// <summary>What is left when everybody has what it needs, and among how many shares.</summary>
    private (float Left, float Shares) MeasureRest(Vector2 inner)
    {
        var left = Length(inner);
        var shares = 0f;
        var count = 0;
        foreach (var child in Children)
        {
            if (child.IsFree) continue;

            count++;
            shares += child.Grow;
            left -= child.SpaceBefore;
            if (child.Grow == 0) left -= Length(child.Measure(IsRow ? float.PositiveInfinity : inner.X));
        }

        return (left - Gap * Math.Max(0, count - 1), shares);
    }

    private float LengthOf(Widget child, Vector2 inner, float left, float shares) =>
        child.Grow > 0 ? MathF.Max(0, left * child.Grow / shares) : Length(child.Measure(IsRow ? float.PositiveInfinity : inner.X));

    private static float Offset(Align align, float free) => align switch
    {
        Align.Center => free / 2,
        Align.End => free,
        _ => 0,
    };

    private float Length(Vector2 size) => IsRow ? size.X : size.Y;
    private float Breadth(Vector2 size) => IsRow ? size.Y : size.X;
}

/// <summary>Lays its children out from left to right, centred in height.</summary>
public class Row : Stack
{
    public Row() => Across = Align.Center;

    private protected sealed override bool IsRow => true;
}

/// <summary>Lays its children out from top to bottom, as wide as it is itself.</summary>
public class Column : Stack
{
    public Column() => Across = Align.Stretch;

    private protected sealed override bool IsRow => false;
}
