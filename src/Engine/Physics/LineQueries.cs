/*
 * Answers ray and sweep queries with short-lived struct visitors. Each is built for one query; its
 * Find sends a line through ShapeTree, which calls back Visit with colliders, and Visit filters by
 * Wanted before the exact test. The nearest-hit visitors keep state between visits and never reset
 * it, so a second Find would start from the old hit and the shortened End.
 */
using System.Numerics;

namespace Quorrin.Engine;

/// <summary>Which colliders a query looks at.</summary>
internal readonly struct Wanted(int mask, bool triggersToo, Body? except = null, bool stillOnly = false)
{
    /// <summary>
    /// The null check on except matters: without it, a query that excepts nobody would drop each
    /// collider that has no body.
    /// </summary>
    public bool Includes(ColliderShape shape) =>
        Layers.Contains(mask, shape.Layer) && (triggersToo || !shape.IsTrigger) && (except == null || shape.Body != except)
        && (!stillOnly || shape.RigidBody == null);
}

/// <summary>Keeps the nearest collider that a ray hits.</summary>
internal struct NearestOnRay(Vector3 origin, Vector3 direction, float distance, Wanted wanted) : IShapeVisitor
{
    private ColliderShape? _best;
    private CastHit _castHit;

    public float End { get; private set; } = distance;

    public bool Find(out Hit hit)
    {
        // Passed by ref because this is a struct: what Visit stores in a copy would be lost here.
        ShapeTree.Visit(new Line(origin, direction, new Vector3(CastHit.Seam)), ref this);
        hit = _best == null ? default : _castHit.ToHit(_best);
        return _best != null;
    }

    public void Visit(ColliderShape shape)
    {
        if (wanted.Includes(shape) && CastHit.Find(shape, origin, direction, End, out var castHit))
        {
            _best = shape;
            _castHit = castHit;
            // Later candidates are tested only up to this hit. Visit compares no distances itself,
            // so it relies on that limit to keep a farther hit from replacing a nearer one.
            End = castHit.Distance;
        }
    }
}

/// <summary>Collects every collider that a ray hits.</summary>
internal struct AllOnRay(Vector3 origin, Vector3 direction, float distance, Wanted wanted, List<Hit> hits) : IShapeVisitor
{
    private static readonly Comparison<Hit> s_byDistance = static (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>
    /// Stays at the full distance, as hits behind the first count too.
    /// </summary>
    public readonly float End => distance;

    public bool Find()
    {
        ShapeTree.Visit(new Line(origin, direction, new Vector3(CastHit.Seam)), ref this);
        // The list must come in empty, or old hits are sorted in and make the result true. Equal
        // distances may end up in either order.
        hits.Sort(s_byDistance);
        return hits.Count > 0;
    }

    public readonly void Visit(ColliderShape shape)
    {
        if (wanted.Includes(shape) && CastHit.Find(shape, origin, direction, End, out var castHit)) hits.Add(castHit.ToHit(shape));
    }
}

/// <summary>Keeps the nearest collider that a shape hits on its way.</summary>
internal struct NearestOnWay(ConvexShape form, Vector3 center, Quaternion rotation, Vector3 way, float distance, Wanted wanted)
    : IShapeVisitor
{
    private readonly Probe _probe = new(form, center, rotation);
    private ColliderShape? _best;
    private CastHit _castHit;

    public float End { get; private set; } = distance;

    public bool Find(out Hit hit)
    {
        // Boxes grow by the extents, so a line from the center stands for the whole form: with
        // extents of 0.5, a box from x = 2 to 3 counts as 1.5 to 3.5.
        ShapeTree.Visit(new Line(center, way, _probe.Bounds.Extents), ref this);
        hit = _best == null ? default : _castHit.ToHit(_best);
        return _best != null;
    }

    public void Visit(ColliderShape shape)
    {
        if (wanted.Includes(shape) && _probe.Sweep(shape, way, End, out var castHit))
        {
            _best = shape;
            _castHit = castHit;
            End = castHit.Distance;
        }
    }
}
