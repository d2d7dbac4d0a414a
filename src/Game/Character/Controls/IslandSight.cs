using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Finds the ground, the sea and the houses under the pointer that are in the picture while their colliders sleep.</summary>
internal static class IslandSight
{
    private const float Reach = 200f;
    private const float Spacing = 0.5f;

    private static readonly List<Bounds> s_houses = [];
    private static readonly List<Renderer> s_walls = [];

    /// <param name="seenUpTo">There is something awake at this distance.</param>
    public static bool TryFind(Ray ray, float seenUpTo, out Vector3 point)
    {
        point = default;
        if (!MakeGrid.current.IsAlive(out var grid) || !grid.IsBuilt) return false;

        FindSleepingHouses(grid, ray);
        for (var distance = 0f; distance < MathF.Min(seenUpTo, Reach); distance += Spacing)
        {
            point = ray.At(distance);
            foreach (var house in s_houses)
                if (house.Contains(point)) return true;

            if (point.Y <= FindSleepingGround(grid, point)) return true;
        }

        // Farther out there is only the sea.
        var toSea = (Coast.SeaLevel - ray.Origin.Y) / ray.Direction.Y;
        point = ray.At(toSea);
        return toSea > 0 && toSea < seenUpTo;
    }

    private static float FindSleepingGround(MakeGrid grid, Vector3 point)
    {
        var cell = grid.GetCellAt(point);
        if (cell == null) return Coast.SeaLevel;
        if (cell.Object.IsActiveInHierarchy) return float.NegativeInfinity;

        return cell.SurfaceHeight - grid.ground.GetDepthAt(point, floats: true);
    }

    private static void FindSleepingHouses(MakeGrid grid, Ray ray)
    {
        s_houses.Clear();
        foreach (var placed in grid.Placed.Standing)
        {
            if (placed is not BuildingCollisionControl || placed.Object.IsActiveInHierarchy) continue;
            if (!placed.look.Get<BoxCollider>().IsAlive(out var box) || !box.Bounds.IsHitBy(ray)) continue;

            // Beside a gable there is air in its box.
            placed.look.GetAllBelow(s_walls);
            if (s_walls.AreBetween(ray.Origin, ray.At(Reach))) s_houses.Add(box.Bounds);
            s_walls.Clear();
        }
    }
}
