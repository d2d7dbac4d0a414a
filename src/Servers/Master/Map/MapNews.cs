namespace Quorrin.Servers.Master;

/// <summary>
/// What region servers still have to hear about the island. Everybody's changes are numbered for themselves, from the last number that was
/// told, so that one account's thousand changes stand beside another's single one instead of before it.
/// </summary>
internal sealed class MapNews(MasterServer server)
{
    // A region server asks four times a second and tells all its players.
    private const int MostTold = 25;

    // Everything that an account has on the island, taken away and built anew.
    private readonly TryLimit _changes = new(
        server, tries: 2 * server.Settings.MostObjects, TimeSpan.FromMinutes(1), "You build faster than others can follow.");

    private long? _lastTold;
    private DateTime _lastLook;

    /// <summary>The number of the account's next change. Says no when it has made too many in the last minute.</summary>
    public long Number(DatabaseConnection data, string account)
    {
        _changes.Count(account);
        return Math.Max(LastTold(data), data.Number("SELECT max(change) FROM map_objects WHERE account_id = ?1", account)) + 1;
    }

    /// <summary>Somebody has loaded what stands on the island.</summary>
    public void NoteLook() => _lastLook = server.Now;

    /// <summary>Whether nobody but its owner can know of something that was placed then.</summary>
    public bool IsUnseen(DateTime placed) => placed > _lastLook;

    /// <summary>
    /// The numbers after one that a region server knows, up to the returned one. A great many come in portions; what changes again
    /// meanwhile is told once.
    /// </summary>
    public long FindEndOfPortion(DatabaseConnection data, long known)
    {
        var end = data.Number("SELECT change FROM map_objects WHERE change > ?1 ORDER BY change LIMIT 1 OFFSET ?2", known, MostTold - 1);
        if (end == 0) end = data.Number("SELECT max(change) FROM map_objects");
        _lastTold = Math.Max(LastTold(data), end);
        NoteLook();
        return end;
    }

    /// <summary>Where a region server begins that has only just started.</summary>
    public long LastTold(DatabaseConnection data) => _lastTold ??= data.Number("SELECT max(change) FROM map_objects");
}
