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

    /// <param name="distance">There is something awake, and then what was found before it.</param>
    public static bool TryFind(Ray ray, ref float distance)
    {
        if (!MakeGrid.current.IsAlive(out var grid) || !grid.IsBuilt) return false;

        FindSleepingHouses(grid);
        for (var tried = 0f; tried < MathF.Min(distance, Reach); tried += Spacing)
        {
            var point = ray.At(tried);
            var cell = grid.GetCellAt(point);
            var isGround = cell != null && !cell.Object.IsActiveInHierarchy && point.Y <= cell.SurfaceHeight;
            if (!isGround && !s_houses.Exists(house => house.Contains(point))) continue;

            distance = tried;
            return true;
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
