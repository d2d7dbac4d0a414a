using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Finds the ground and the houses under the pointer that are in the picture while their colliders sleep.</summary>
internal static class IslandSight
{
    private const float Reach = 200f;
    private const float Spacing = 0.5f;

    private static readonly List<Bounds> s_houses = [];

    /// <param name="seenUpTo">There is something awake at this distance.</param>
    public static bool TryFind(Ray ray, float seenUpTo, out Vector3 point)
    {
        point = default;
        if (!MakeGrid.current.IsAlive(out var grid) || !grid.IsBuilt) return false;

        FindSleepingHouses(grid);
        for (var distance = 0f; distance < MathF.Min(seenUpTo, Reach); distance += Spacing)
        {
            point = ray.At(distance);
            foreach (var house in s_houses)
                if (house.Contains(point)) return true;

            var cell = grid.GetCellAt(point);
            if (cell != null && !cell.Object.IsActiveInHierarchy && point.Y <= cell.SurfaceHeight) return true;
        }

        return false;
    }

    private static void FindSleepingHouses(MakeGrid grid)
    {
        s_houses.Clear();
        foreach (var placed in grid.Placed.Standing)
        {
            if (placed is not BuildingCollisionControl || placed.Object.IsActiveInHierarchy) continue;
            if (placed.look.Get<BoxCollider>().IsAlive(out var box)) s_houses.Add(box.Bounds);
        }
    }
}
