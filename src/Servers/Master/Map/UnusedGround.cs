namespace Quorrin.Servers.Master;

/// <summary>
/// Ends the ownership of ground that its account has not used for a week. It stays as it was painted until somebody changes it. A patch is
/// in use while something of the account stands anywhere on it, and each stroke or crafted thing on it starts the week anew.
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
            var idleSince = estate.ToDictionary(cell => cell.Place, cell => cell.IdleSince);
            var builtCells = built[estate.Key].ToHashSet();
            foreach (var patch in GroundPatch.Split(idleSince.Keys))
            {
                var isBuiltOn = patch.Exists(builtCells.Contains);
                if (!isBuiltOn && patch.Max(place => idleSince[place] ?? server.Now) + s_kept < server.Now)
                {
                    foreach (var place in patch) MapCells.EndOwnership(data, place);
                    released += patch.Count;
                    continue;
                }

                foreach (var place in patch)
                    if (isBuiltOn == idleSince[place].HasValue) MapCells.NoteIdle(data, place, isBuiltOn ? null : server.Now);
            }
        }

        return released;
    }
}
