namespace Quorrin.Servers.Master;

/// <summary>
/// Gives ground back to the island that an account has only painted. A patch of it stays as long as something of the account stands
/// anywhere on the patch.
/// </summary>
internal static class UnusedGround
{
    private static readonly TimeSpan s_kept = TimeSpan.FromDays(7);

    /// <summary>Now and then. Returns how many cells are free again.</summary>
    public static int Release(MasterServer server, DatabaseConnection data)
    {
        var built = MapObjects.ListBuiltCells(server, data);
        var owned = data.All(
            "SELECT account_id, map_row, map_column, idle_since FROM map_cells WHERE account_id IS NOT NULL",
            row => (Owner: row.GetString(0), Place: (row.GetInt32(1), row.GetInt32(2)),
                IdleSince: row.IsDBNull(3) ? (DateTime?)null : row.GetUtc(3)));

        var released = 0;
        foreach (var estate in owned.GroupBy(cell => cell.Owner))
        {
            var unused = estate.ToDictionary(cell => cell.Place, cell => cell.IdleSince);
            foreach (var place in built[estate.Key]) TakePatch(unused, place);
            foreach (var cell in estate)
            {
                var isIdle = unused.ContainsKey(cell.Place);
                if (isIdle && cell.IdleSince + s_kept < server.Now)
                {
                    MapCells.Restore(server.Island, data, cell.Place);
                    released++;
                }
                else if (isIdle != cell.IdleSince.HasValue)
                {
                    MapCells.NoteIdle(data, cell.Place, isIdle ? server.Now : null);
                }
            }
        }

        return released;
    }

    /// <summary>Removes a cell and all that hang together with it.</summary>
    private static void TakePatch(Dictionary<(int Row, int Column), DateTime?> cells, (int Row, int Column) start)
    {
        for (var open = new Stack<(int Row, int Column)>([start]); open.TryPop(out var at);)
        {
            if (!cells.Remove(at)) continue;

            open.Push((at.Row + 1, at.Column));
            open.Push((at.Row - 1, at.Column));
            open.Push((at.Row, at.Column + 1));
            open.Push((at.Row, at.Column - 1));
        }
    }
}
