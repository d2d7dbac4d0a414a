/*
 * Splits cells into patches by flood fill: Split picks a remaining cell and Take removes all that
 * hang together with it, until none are left. The work is done on a copy, so the caller's cells
 * stay.
 */
namespace Quorrin.Servers.Master;

/// <summary>Cells that hang together, also over their corners: a path, a pond or a terrace.</summary>
internal static class GroundPatch
{
    public static IEnumerable<List<(int Row, int Column)>> Split(IEnumerable<(int Row, int Column)> cells)
    {
        var left = cells.ToHashSet();
        while (left.Count > 0) yield return Take(left, left.First());
    }

    private static List<(int Row, int Column)> Take(HashSet<(int Row, int Column)> left, (int Row, int Column) start)
    {
        left.Remove(start);
        List<(int Row, int Column)> patch = [start];
        // The patch is also the queue, so cells added below get their turn in this loop. Cells
        // (0,0), (1,1) and (3,3) make two patches.
        for (var next = 0; next < patch.Count; next++)
        {
            var (row, column) = patch[next];
            for (var i = row - 1; i <= row + 1; i++)
                for (var j = column - 1; j <= column + 1; j++)
                    if (left.Remove((i, j))) patch.Add((i, j));
        }
        return patch;
    }
}
