using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>What people walk on where sand slopes into the sea. It rises to meet the lawn, so that there is no step.</summary>
internal static class BeachSlope
{
    /// <summary>Null for a chunk without beach.</summary>
    public static CollisionMesh? Make(GroundMap map, Coast coast, int firstRow, int firstColumn, int size)
    {
        var points = new List<Vector3>();
        var corners = new List<int>();
        for (var row = firstRow; row < firstRow + size; row++)
        {
            for (var column = firstColumn; column < firstColumn + size; column++)
            {
                if (!map[row, column].IsBeach) continue;

                var first = points.Count;
                points.AddRange([Corner(row - 1, column - 1), Corner(row - 1, column), Corner(row, column), Corner(row, column - 1)]);
                corners.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
            }
        }
        return points.Count == 0 ? null : new([.. points], [.. corners]);

        // That of a cell towards larger x and z.
        Vector3 Corner(int row, int column)
        {
            var (x, z) = (row + 0.5f, column + 0.5f);
            var touchesLawn = IsLawn(row, column) || IsLawn(row + 1, column) || IsLawn(row, column + 1) || IsLawn(row + 1, column + 1);
            return new(x, touchesLawn ? 0 : Coast.GetSandHeight(coast.GetInland(x, z)), z);
        }

        bool IsLawn(int row, int column) => map[row, column] is { Height: 0 } cell && cell.Reaches(0);
    }
}
