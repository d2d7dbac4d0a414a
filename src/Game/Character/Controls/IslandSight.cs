using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Finds the ground, houses and trees under the pointer that are in the picture while their colliders sleep.</summary>
internal static class IslandSight
{
    private const float Reach = 200f;
    private const float Spacing = 0.5f;

    private static readonly List<Bounds> s_things = [];
    private static readonly List<Renderer> s_looks = [];

    /// <param name="distance">There is something awake, and then what was found before it.</param>
    public static bool TryFind(Ray ray, ref float distance)
    {
        if (!MakeGrid.current.IsAlive(out var grid) || !grid.IsBuilt) return false;

        FindSleepingThings(grid, ray);
        for (var tried = 0f; tried < MathF.Min(distance, Reach); tried += Spacing)
        {
            var point = ray.At(tried);
            var cell = grid.GetCellAt(point);
            var isGround = cell != null && !cell.Object.IsActiveInHierarchy && point.Y <= cell.SurfaceHeight;
            if (!isGround && !s_things.Exists(thing => thing.Contains(point))) continue;

            distance = tried;
            return true;
        }

        return false;
    }

    private static void FindSleepingThings(MakeGrid grid, Ray ray)
    {
        s_things.Clear();
        foreach (var placed in grid.Placed.Standing)
        {
            if (placed.Object.IsActiveInHierarchy) continue;

            placed.look.GetAllBelow(s_looks, inactiveToo: true);
            foreach (var look in s_looks)
                if (look.Bounds.IsHitBy(ray)) s_things.Add(look.Bounds);
            s_looks.Clear();
        }
    }
}
