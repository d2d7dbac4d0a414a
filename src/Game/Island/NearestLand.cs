using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Finds firm ground for somebody who has ended up in the water or inside a hill.</summary>
public static class NearestLand
{
    private const int FarthestCells = 30;

    /// <summary>False where the place is fine, and in scenes without an island.</summary>
    public static bool TryRescue(Vector3 place, bool swims, out Vector3 land)
    {
        land = place;
        var grid = MakeGrid.current;
        if (grid == null || !grid.GetCellAt(place).IsAlive(out var cell)) return false;
        if (cell.IsOpenWater && !swims) return TryFindLand(grid, cell, ref land);

        land.Y = cell.SurfaceHeight;
        return place.Y < land.Y - CubeInfoHolder.LevelHeight / 2;
    }

    // In growing squares around the cell.
    private static bool TryFindLand(MakeGrid grid, CubeInfoHolder from, ref Vector3 land)
    {
        for (var ring = 1; ring <= FarthestCells; ring++)
            for (var x = -ring; x <= ring; x++)
                for (var z = -ring; z <= ring; z += Math.Abs(x) == ring ? 1 : 2 * ring)
                {
                    if (!grid.GetCell(from.Row + x, from.Column + z).IsAlive(out var cell) || cell.state == State.Water) continue;

                    land = new Vector3(cell.Row, cell.SurfaceHeight, cell.Column);
                    return true;
                }

        return false;
    }
}
