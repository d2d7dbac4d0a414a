using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>What people walk on where sand slopes into the sea. It rises to meet the lawn, so that there is no step.</summary>
internal sealed class BeachSlope(GroundMap map, Coast coast)
{
    // The points of the sand that one sees, so that nobody floats above it.
    private const int PointsInMetre = 2;

    // What is this near to the lawn belongs to its edge.
    private const float EdgeWidth = 0.05f;

    private readonly RegionOutline<int> _lawns = new(map, 0, static (cell, level) => cell.Reaches(level));

    /// <summary>Null for a chunk without beach.</summary>
    public CollisionMesh? Make(int firstRow, int firstColumn, int size)
    {
        var points = new List<Vector3>();
        var corners = new List<int>();
        var known = new Dictionary<(int, int), int>();
        for (var i = firstRow * PointsInMetre; i < (firstRow + size) * PointsInMetre; i++)
        {
            for (var j = firstColumn * PointsInMetre; j < (firstColumn + size) * PointsInMetre; j++)
            {
                if (!IsSand(i, j)) continue;

                var first = PointAt(i, j);
                var last = PointAt(i + 1, j + 1);
                corners.AddRange([first, PointAt(i, j + 1), last, first, last, PointAt(i + 1, j)]);
            }
        }
        return points.Count == 0 ? null : new([.. points], [.. corners]);

        int PointAt(int i, int j)
        {
            if (known.TryGetValue((i, j), out var index)) return index;

            var (x, z) = (i / (float)PointsInMetre, j / (float)PointsInMetre);
            points.Add(new(x, IsAtLawn(x, z) ? 0 : coast.GetSandHeight(x, z), z));
            return known[(i, j)] = points.Count - 1;
        }
    }

    /// <summary>Also where the soft line of the coast carries sand above the water of a cell, or a round corner bares some.</summary>
    private bool IsSand(int i, int j)
    {
        var (x, z) = ((i + 0.5f) / PointsInMetre, (j + 0.5f) / PointsInMetre);
        var cell = map.At(x, z);
        if (cell.IsBeach) return true;
        if (cell.IsWater) return cell.Height == 0 && IsAnyDry(x, z);
        return cell.Height == 0 && !IsAllLawn(x, z) && !coast.IsBesideStream(x, z);
    }

    private bool IsAllLawn(float x, float z)
    {
        const float almostHalf = 0.49f / PointsInMetre;
        return IsLawn(x - almostHalf, z - almostHalf) && IsLawn(x - almostHalf, z + almostHalf)
            && IsLawn(x + almostHalf, z - almostHalf) && IsLawn(x + almostHalf, z + almostHalf);
    }

    // It goes on until it is under water, so that nobody has to step out of that.
    private bool IsAnyDry(float x, float z)
    {
        const float half = 0.5f / PointsInMetre;
        return IsDry(x - half, z - half) || IsDry(x - half, z + half) || IsDry(x + half, z - half) || IsDry(x + half, z + half);
    }

    private bool IsDry(float x, float z) => coast.GetSandHeight(x, z) > Coast.SeaLevel;

    private bool IsAtLawn(float x, float z) => IsLawn(x - EdgeWidth, z - EdgeWidth) || IsLawn(x - EdgeWidth, z + EdgeWidth)
        || IsLawn(x + EdgeWidth, z - EdgeWidth) || IsLawn(x + EdgeWidth, z + EdgeWidth);

    private bool IsLawn(float x, float z)
    {
        var (row, column) = ((int)MathF.Floor(x), (int)MathF.Floor(z));
        return _lawns.FindLand(row, column, level: 0).Contains(x - row - 0.5f, z - column - 0.5f);
    }
}
