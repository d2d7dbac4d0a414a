using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// Questions about colliders. The answers see every object where scripts have put it in this frame, and every collider made in it. A mask
/// names the layers that count; a miss is false and an empty hit.
/// </summary>
public static class Physics
{
    private const string Querying = "query the physics";

    private static readonly List<ColliderShape> s_near = [];

    /// <summary>
    /// The first collider on a straight line. The direction may have any length; a zero one hits nothing. A collider that the line starts
    /// in is passed over.
    /// </summary>
    public static bool Ray(Vector3 origin, Vector3 direction, out Hit hit, float distance = float.PositiveInfinity,
        int mask = Layers.AllMask, bool triggersToo = false)
    {
        MainThread.Demand(Querying);
        var visitor = new NearestOnRay(origin, direction.Normalized(), distance, new Wanted(mask, triggersToo));
        return visitor.Find(out hit);
    }

    /// <inheritdoc cref="Ray(Vector3, Vector3, out Hit, float, int, bool)"/>
    public static bool Ray(Ray ray, out Hit hit, float distance = float.PositiveInfinity, int mask = Layers.AllMask,
        bool triggersToo = false) =>
        Ray(ray.Origin, ray.Direction, out hit, distance, mask, triggersToo);

    /// <summary>All colliders on a straight line, nearest first. The list is emptied before.</summary>
    public static bool RayAll(Vector3 origin, Vector3 direction, List<Hit> hits, float distance = float.PositiveInfinity,
        int mask = Layers.AllMask, bool triggersToo = false)
    {
        MainThread.Demand(Querying);
        hits.Clear();
        var visitor = new AllOnRay(origin, direction.Normalized(), distance, new Wanted(mask, triggersToo), hits);
        return visitor.Find();
    }

    /// <summary>The first collider that a box meets on its way; colliders that it overlaps from the start are passed over.</summary>
    public static bool SweepBox(Vector3 center, Vector3 halfSize, Quaternion rotation, Vector3 direction, out Hit hit,
        float distance = float.PositiveInfinity, int mask = Layers.AllMask)
    {
        MainThread.Demand(Querying);
        var visitor = new NearestOnWay(ConvexShape.Box(halfSize), center, rotation, direction.Normalized(), distance,
            new Wanted(mask, triggersToo: false));
        return visitor.Find(out hit);
    }

    /// <inheritdoc cref="SweepBox"/>
    public static bool SweepSphere(Vector3 center, float radius, Vector3 direction, out Hit hit, float distance = float.PositiveInfinity,
        int mask = Layers.AllMask)
    {
        MainThread.Demand(Querying);
        var visitor = new NearestOnWay(ConvexShape.Sphere(radius), center, Quaternion.Identity, direction.Normalized(), distance,
            new Wanted(mask, triggersToo: false));
        return visitor.Find(out hit);
    }

    /// <summary>All colliders in a turned box, triggers included; touching it is not enough. The list is emptied before.</summary>
    public static bool OverlapBox(Vector3 center, Vector3 halfSize, Quaternion rotation, List<Collider> found, int mask = Layers.AllMask) =>
        Overlap(new Probe(ConvexShape.Box(halfSize).Shrunk(), center, rotation), found, mask);

    /// <summary>Whether anything is in a turned box, triggers included.</summary>
    public static bool OverlapsBox(Vector3 center, Vector3 halfSize, Quaternion rotation, int mask = Layers.AllMask) =>
        Overlap(new Probe(ConvexShape.Box(halfSize).Shrunk(), center, rotation), null, mask);

    /// <summary>All colliders in a sphere, triggers included. The list is emptied before.</summary>
    public static bool OverlapSphere(Vector3 center, float radius, List<Collider> found, int mask = Layers.AllMask) =>
        Overlap(new Probe(ConvexShape.Sphere(radius).Shrunk(), center, Quaternion.Identity), found, mask);

    /// <summary>Whether anything is in a sphere, triggers included.</summary>
    public static bool OverlapsSphere(Vector3 center, float radius, int mask = Layers.AllMask) =>
        Overlap(new Probe(ConvexShape.Sphere(radius).Shrunk(), center, Quaternion.Identity), null, mask);

    /// <summary>Whether two layers bump into each other. All do, until a pair is switched off; a scene load switches it on again.</summary>
    public static bool DoLayersCollide(int a, int b) => PhysicsLayers.DoCollide(a, b);

    /// <inheritdoc cref="DoLayersCollide"/>
    public static void SetLayersCollide(int a, int b, bool collide) => PhysicsLayers.SetCollide(a, b, collide);

    // Without a list, the first one found is answer enough.
    private static bool Overlap(Probe probe, List<Collider>? found, int mask)
    {
        MainThread.Demand(Querying);
        if (found != null) found.Clear();
        var isHit = false;
        ShapeTree.Find(probe.Bounds, s_near);
        foreach (var shape in s_near)
        {
            if (!Layers.Contains(mask, shape.Layer) || !probe.Overlaps(shape)) continue;

            isHit = true;
            if (found == null) break;
            found.Add(shape.Collider);
        }

        // A shape that stayed here would keep its whole scene in memory.
        s_near.Clear();
        return isHit;
    }
}
