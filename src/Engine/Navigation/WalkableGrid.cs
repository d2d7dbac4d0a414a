using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// The spots that one can stand on, in columns half a metre apart; a column has one spot for each storey. Neighbouring spots are linked
/// when the step between them is low enough.
/// </summary>
internal sealed class WalkableGrid
{
    public const float CellSize = 0.5f;
    public const float HighestStep = 0.5f;
    public const int Ways = 8;

    private static readonly (int X, int Z)[] s_ways = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (1, -1), (-1, 1), (-1, -1)];

    private readonly Vector3 _corner;
    private readonly int _depth;
    private readonly int[] _firstSpots;   // of each column, and one more for the end
    private readonly float[] _heights;
    private readonly int[] _columns;
    private readonly int[] _links;     // eight for each spot
    private readonly int[] _regions;

    /// <param name="corner">The smallest x and z of the area.</param>
    /// <param name="columnHeights">The heights of the spots in each column, low ones first; the columns of one x follow each other.</param>
    public WalkableGrid(Vector3 corner, int depth, List<float>[] columnHeights)
    {
        _corner = corner;
        _depth = depth;
        _firstSpots = new int[columnHeights.Length + 1];
        for (var i = 0; i < columnHeights.Length; i++) _firstSpots[i + 1] = _firstSpots[i] + columnHeights[i].Count;

        _heights = [.. columnHeights.SelectMany(static heights => heights)];
        _columns = new int[_heights.Length];
        for (var column = 0; column < columnHeights.Length; column++)
            for (var spot = _firstSpots[column]; spot < _firstSpots[column + 1]; spot++) _columns[spot] = column;

        _links = new int[SpotCount * Ways];
        for (var spot = 0; spot < SpotCount; spot++)
            for (var way = 0; way < 4; way++) _links[spot * Ways + way] = FindStep(spot, s_ways[way].X, s_ways[way].Z);
        for (var spot = 0; spot < SpotCount; spot++)
            for (var way = 4; way < Ways; way++) _links[spot * Ways + way] = FindStepAcross(spot, s_ways[way].X, s_ways[way].Z);

        _regions = FindRegions();
    }

    public int SpotCount => _heights.Length;

    public Vector3 GetPosition(int spot)
    {
        var (x, z) = GetCell(spot);
        return new Vector3(_corner.X + (x + 0.5f) * CellSize, _heights[spot], _corner.Z + (z + 0.5f) * CellSize);
    }

    public (int X, int Z) GetCell(int spot) => (_columns[spot] / _depth, _columns[spot] % _depth);

    /// <summary>Spots of one region can be reached from each other.</summary>
    public bool AreConnected(int a, int b) => _regions[a] == _regions[b];

    /// <summary>The spot that one step leads to, or -1. Across a corner, both ways around it must be free.</summary>
    public int Step(int spot, int x, int z) => _links[spot * Ways + IndexOf(x, z)];

    /// <summary>The same for the eight ways in turn; the last four lead across a corner.</summary>
    public int Step(int spot, int way) => _links[spot * Ways + way];

    /// <summary>The spot nearest to a point and not farther than a distance, or -1.</summary>
    public int FindNearest(Vector3 point, float distance)
    {
        var reach = (int)MathF.Ceiling(distance / CellSize);
        var center = ToCell(point);
        var best = -1;
        var bestSquare = distance * distance;
        for (var x = center.X - reach; x <= center.X + reach; x++)
        {
            for (var z = center.Z - reach; z <= center.Z + reach; z++)
            {
                var spot = FindSpot(x, z, point.Y, distance);
                if (spot < 0) continue;

                var square = Vector3.DistanceSquared(ClosestPoint(spot, point), point);
                if (square <= bestSquare)
                {
                    best = spot;
                    bestSquare = square;
                }
            }
        }

        return best;
    }

    /// <summary>Of all spots that can be reached from one, the nearest to a point.</summary>
    public int FindNearestReachable(int from, Vector3 point)
    {
        var best = from;
        var bestSquare = float.PositiveInfinity;
        for (var spot = 0; spot < SpotCount; spot++)
        {
            if (_regions[spot] != _regions[from]) continue;
            var square = Vector3.DistanceSquared(GetPosition(spot), point);
            if (square < bestSquare)
            {
                best = spot;
                bestSquare = square;
            }
        }

        return best;
    }

    /// <summary>The point of a spot's square that is nearest to another one.</summary>
    public Vector3 ClosestPoint(int spot, Vector3 point)
    {
        var center = GetPosition(spot);
        var half = new Vector3(CellSize / 2f, 0f, CellSize / 2f);
        return Vector3.Clamp(point, center - half, center + half);
    }

    /// <summary>The height of the ground below a walker, even on slopes.</summary>
    public float GetHeight(Vector3 point)
    {
        var (x, z) = ((point.X - _corner.X) / CellSize - 0.5f, (point.Z - _corner.Z) / CellSize - 0.5f);
        var left = (int)MathF.Floor(x);
        var near = (int)MathF.Floor(z);
        return Vectors.Lerp(
            Vectors.Lerp(HeightNear(left, near, point.Y), HeightNear(left, near + 1, point.Y), z - near),
            Vectors.Lerp(HeightNear(left + 1, near, point.Y), HeightNear(left + 1, near + 1, point.Y), z - near), x - left);
    }

    private float HeightNear(int x, int z, float height)
    {
        var spot = FindSpot(x, z, height, 2f * HighestStep);
        return spot < 0 ? height : _heights[spot];
    }

    private (int X, int Z) ToCell(Vector3 point) =>
        ((int)MathF.Floor((point.X - _corner.X) / CellSize), (int)MathF.Floor((point.Z - _corner.Z) / CellSize));

    private int FindSpot(int x, int z, float height, float margin)
    {
        var column = x * _depth + z;
        if (x < 0 || z < 0 || z >= _depth || column >= _firstSpots.Length - 1) return -1;

        var best = -1;
        for (var spot = _firstSpots[column]; spot < _firstSpots[column + 1]; spot++)
        {
            var distance = MathF.Abs(_heights[spot] - height);
            if (distance <= margin)
            {
                best = spot;
                margin = distance;
            }
        }

        return best;
    }

    private int FindStep(int spot, int x, int z)
    {
        var (atX, atZ) = GetCell(spot);
        return FindSpot(atX + x, atZ + z, _heights[spot], HighestStep);
    }

    private int FindStepAcross(int spot, int x, int z)
    {
        var first = Step(spot, x, 0);
        var second = Step(spot, 0, z);
        if (first < 0 || second < 0) return -1;

        var goal = Step(first, 0, z);
        return goal == Step(second, x, 0) ? goal : -1;
    }

    private static int IndexOf(int x, int z) => z == 0 ? (1 - x) / 2 : x == 0 ? 2 + (1 - z) / 2 : 4 + (1 - x) + (1 - z) / 2;

    private int[] FindRegions()
    {
        var regions = new int[SpotCount];
        var waiting = new Stack<int>();
        for (int start = 0, region = 0; start < SpotCount; start++)
        {
            if (regions[start] != 0) continue;

            regions[start] = ++region;
            waiting.Push(start);
            while (waiting.TryPop(out var spot))
            {
                for (var way = 0; way < Ways; way++)
                {
                    var next = Step(spot, way);
                    if (next < 0 || regions[next] != 0) continue;
                    regions[next] = region;
                    waiting.Push(next);
                }
            }
        }

        return regions;
    }
}
