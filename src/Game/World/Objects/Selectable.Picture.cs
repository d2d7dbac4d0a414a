using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

// The pointer finds a thing where it is drawn, and by its colliders only when nothing shows it, like a door that is part of a house.
public partial class Selectable
{
    /// <summary>A click there means it, too: the stall of a keeper, the bed of a plant.</summary>
    public SceneObject? place;

    /// <summary>Between the legs of a horse or in the middle of some rings on the water, one means them all the same.</summary>
    public bool has_gaps;

    // Hats, and the rails to a fence that is built beside it, come later.
    private const float RoomToGrow = 0.5f;

    private static readonly List<Renderer> s_parts = [];

    // Half the height of all that may ever show it, and how far that reaches from there.
    private float _middle, _reach;
    private SceneObject? _measuredPlace;

    /// <summary>
    /// The sides of the largest part that is drawn of it now, since pebbles lie apart. What has a <see cref="place"/> is one with that, as
    /// a plant with its bed. Zero when nothing is drawn.
    /// </summary>
    internal Vector3 SeenSize
    {
        get
        {
            FindParts(hiddenToo: false);
            if (place != null) return TakeBounds() is { IsEmpty: false } seen ? seen.Size : Vector3.Zero;

            var largest = Vector3.Zero;
            foreach (var part in s_parts)
                if (part.Bounds.Size is var size && size.LengthSquared() > largest.LengthSquared()) largest = size;

            s_parts.Clear();
            return largest;
        }
    }

    internal bool HasPicture
    {
        get
        {
            if (_reach == 0 || !ReferenceEquals(place, _measuredPlace)) Measure();
            return _reach > 0;
        }
    }

    /// <summary>A quick look for those that a ray cannot meet.</summary>
    internal bool MayBeOn(Ray ray, float reach, float margin)
    {
        if (!HasPicture) return false;

        var way = Position + Vector3.UnitY * _middle - ray.Origin;
        var ahead = Vector3.Dot(way, ray.Direction);
        var room = _reach + margin;
        return ahead > -_reach && ahead < reach + _reach && way.LengthSquared() - ahead * ahead < room * room;
    }

    /// <summary>In metres from the start of a ray to what one sees of it; null when the ray passes that by more than a margin.</summary>
    internal float? FindDistance(Ray ray, float reach, float margin = 0)
    {
        FindParts(hiddenToo: false);
        var distance = s_parts.FindDistance(ray, reach, margin);
        s_parts.Clear();
        return distance;
    }

    private void Measure()
    {
        _measuredPlace = place;
        FindParts(hiddenToo: true);
        var seen = TakeBounds();
        if (seen.IsEmpty) return;

        _middle = seen.Center.Y - Position.Y;
        _reach = Vector3.Distance(seen.Center, Position + Vector3.UnitY * _middle) + seen.Extents.Length() + RoomToGrow;
    }

    private static Bounds TakeBounds()
    {
        var seen = Bounds.Empty;
        foreach (var part in s_parts) seen = seen.With(part.Bounds);
        s_parts.Clear();
        return seen;
    }

    private void FindParts(bool hiddenToo)
    {
        FindParts(Object, hiddenToo);
        if (place != null) FindParts(place, hiddenToo);
    }

    // What hangs on it and can be clicked by itself is another thing.
    private void FindParts(SceneObject at, bool hiddenToo)
    {
        foreach (var component in at.Components)
            if (component is Renderer part && (hiddenToo || part.IsDrawn)) s_parts.Add(part);

        for (var i = 0; i < at.ChildCount; i++)
        {
            var child = at.GetChild(i);
            if ((hiddenToo || child.IsActive) && child != outline && !child.Has<Selectable>()) FindParts(child, hiddenToo);
        }
    }
}
