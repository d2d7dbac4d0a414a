/*
 * Runs an A* search over the spots of one grid, then keeps only those spots of the way where a
 * straight line would leave the walkable ground. AddCorners calls Search, walks the links that
 * Reach left in _cameFrom back from the goal, and tests straightness along the result. The arrays
 * and lists are reused by each call, so two calls must not overlap.
 */
using System.Numerics;

namespace Quorrin.Engine;

/// <summary>Finds the shortest way over a walkable grid and pulls it tight.</summary>
internal sealed class PathFinder(WalkableGrid grid)
{
    private readonly float[] _lengths = new float[grid.SpotCount];
    private readonly int[] _cameFrom = new int[grid.SpotCount];
    /// <summary>
    /// The number of the search that last wrote a spot's length and origin; older entries count as
    /// unreached, so nothing needs clearing between searches.
    /// </summary>
    private readonly int[] _searches = new int[grid.SpotCount];
    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<int> _spots = [];
    private int _search;

    /// <summary>Adds the corners between two connected spots, without the first and the last spot.</summary>
    public void AddCorners(int start, int goal, List<Vector3> corners)
    {
        Search(start, goal);
        _spots.Clear();
        // Ends only because the goal was reached; for unconnected spots it would follow links of
        // older searches.
        for (var spot = goal; spot != start; spot = _cameFrom[spot]) _spots.Add(spot);
        _spots.Reverse();

        var anchor = start;
        for (var i = 1; i < _spots.Count; i++)
        {
            if (IsStraight(anchor, _spots[i])) continue;
            // The spot before is the last one seen straight from the anchor, and a neighbour of
            // this one, so no second test is needed.
            anchor = _spots[i - 1];
            corners.Add(grid.GetPosition(anchor));
        }
    }

    private void Search(int start, int goal)
    {
        _search++;
        _open.Clear();
        Reach(start, start, 0f, goal);
        while (_open.TryDequeue(out var spot, out var expected) && spot != goal)
        {
            // It was reached on a shorter way since.
            if (expected > _lengths[spot] + GetShortestWay(spot, goal) + 0.001f) continue;

            for (var way = 0; way < WalkableGrid.Ways; way++)
            {
                var next = grid.Step(spot, way);
                if (next >= 0) Reach(next, spot, _lengths[spot] + (way < 4 ? 1f : 1.41421356f), goal);
            }
        }
    }

    private void Reach(int spot, int from, float length, int goal)
    {
        if (_searches[spot] == _search && _lengths[spot] <= length) return;

        _searches[spot] = _search;
        _lengths[spot] = length;
        _cameFrom[spot] = from;
        _open.Enqueue(spot, length + GetShortestWay(spot, goal));
    }

    // In cells, straight and across, as if nothing stood in the way.
    private float GetShortestWay(int a, int b)
    {
        var (ax, az) = grid.GetCell(a);
        var (bx, bz) = grid.GetCell(b);
        var (x, z) = (Math.Abs(ax - bx), Math.Abs(az - bz));
        // For 3 by 1 cells: 3 + 0.414, two straight steps and one across. It never exceeds the
        // real way, so the first time the goal is dequeued its way is shortest.
        return Math.Max(x, z) + 0.41421356f * Math.Min(x, z);
    }

    // Walks through every cell that the line touches.
    private bool IsStraight(int start, int goal)
    {
        var (startX, startZ) = grid.GetCell(start);
        var (goalX, goalZ) = grid.GetCell(goal);
        var width = Math.Abs(goalX - startX);
        var depth = Math.Abs(goalZ - startZ);
        var stepX = Math.Sign(goalX - startX);
        var stepZ = Math.Sign(goalZ - startZ);
        var spot = start;
        for (int x = 0, z = 0; (x < width || z < depth) && spot >= 0;)
        {
            // Tells which cell border the line crosses first; zero is a corner, crossed
            // diagonally. With width 2 and depth 1 it gives -1, 1, -3: x, z, x.
            var side = (1 + 2 * x) * depth - (1 + 2 * z) * width;
            spot = grid.Step(spot, side <= 0 ? stepX : 0, side >= 0 ? stepZ : 0);
            if (side <= 0) x++;
            if (side >= 0) z++;
        }

        // Fails too when the steps end on another storey of the goal's column.
        return spot == goal;
    }
}
