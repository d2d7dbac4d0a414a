using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Finds the placed object under the pointer by what is seen of it. What a roof or a hill hides is out of reach.</summary>
internal static class PointedThing
{
    private const int Mask = 1 << Layers.Structure | 1 << Layers.Wall;

    // Patches lie on the ground, and on beaches things stand a little below their cells.
    private const float GroundSlack = 0.3f;

    private static readonly List<Hit> s_hits = Statics.SceneList<Hit>();
    private static readonly List<MeshRenderer> s_renderers = Statics.SceneList<MeshRenderer>();

    /// <param name="groundDistance">Nothing farther away is seen.</param>
    public static MapObjectControl? Find(Ray ray, State wanted, float groundDistance)
    {
        var end = groundDistance + GroundSlack;
        Physics.RayAll(ray.Origin, ray.Direction, s_hits, end, Mask, triggersToo: true);

        MapObjectControl? seen = null;
        foreach (var hit in s_hits)
        {
            if (!hit.Object.GetAbove<MapObjectControl>().IsAlive(out var thing)) continue;
            if (FindDistance(thing, ray, end) is not { } distance) continue;

            seen = thing;
            end = distance;
        }
        if (seen != null && seen.State == wanted) return seen;

        // Fences are thin and flowers small, so their boxes count, too. A treetop's box is mostly air: it hides nothing. Nor does a roof's.
        MapObjectControl? near = null;
        foreach (var hit in s_hits)
        {
            if (hit.Distance > end || !hit.Object.GetAbove<MapObjectControl>().IsAlive(out var thing)) continue;
            if (hit.Object.Tag == MapObjectControl.CrownTag && (seen != null || thing.State == State.Building)) continue;
            if (seen != null && thing.State != wanted) continue;
            if (thing.State == wanted) return thing;
            if (near == null) near = thing;
        }
        return seen != null ? seen : near;
    }

    private static float? FindDistance(MapObjectControl thing, Ray ray, float reach)
    {
        float? nearest = null;
        thing.look.GetAllBelow(s_renderers);
        foreach (var renderer in s_renderers)
        {
            if (!renderer.Enabled || renderer.FindDistance(ray, nearest ?? reach) is not { } distance) continue;
            nearest = distance;
        }
        s_renderers.Clear();
        return nearest;
    }
}
