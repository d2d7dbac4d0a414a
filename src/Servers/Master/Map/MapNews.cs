namespace Quorrin.Servers.Master;

/// <summary>
/// What region servers still have to hear about the island. Everybody's changes are numbered for themselves, from the last number that was
/// told, so that one account's thousand changes stand beside another's single one instead of before it.
/// </summary>
internal sealed class MapNews(MasterServer server)
{
    // A region server asks up to twenty times a second and tells all its players.
    private const int MostTold = 5;

    private static readonly TimeSpan s_longestWait = TimeSpan.FromSeconds(1);

    // Everything that an account has on the island, taken away and built anew.
    private readonly TryLimit _changes = new(
        server, tries: 2 * server.Settings.MostObjects, TimeSpan.FromMinutes(1), "You build faster than others can follow.");

    private TaskCompletionSource _changed = NewSignal();
    private long? _lastTold;
    private DateTime _lastVisit;

    /// <summary>
    /// What was placed, changed or removed after a change that a region server knows, as soon as there is something, or nothing after a
    /// while. With -1 it only tells from where to ask on.
    /// </summary>
    public async Task<object> TellAsync(long known)
    {
        // Taken before the look, so that no change falls between the two.
        var change = _changed.Task;
        var portion = await server.Data.ChangeAsync(data => MapObjects.ChangesAfter(server, data, known));
        if (known < 0 || portion.mapObjects.Count > 0) return portion;

        await Task.WhenAny(change, Task.Delay(s_longestWait));
        return await server.Data.ChangeAsync(data => MapObjects.ChangesAfter(server, data, known));
    }

    /// <summary>The number of the account's next change. Says no when it has made too many in the last minute.</summary>
    public long Number(DatabaseConnection data, string account)
    {
        _changes.Count(account);

        // Whoever waits looks when this transaction is over.
        Interlocked.Exchange(ref _changed, NewSignal()).TrySetResult();
        return Math.Max(LastTold(data), data.Number("SELECT max(change) FROM map_objects WHERE account_id = ?1", account)) + 1;
    }

    /// <summary>Somebody has loaded what stands on the island.</summary>
    public void NoteVisit() => _lastVisit = server.Now;

    /// <summary>Whether nobody but its owner can know of this thing.</summary>
    public bool IsUnseen(DatabaseConnection data, MongoMapObject thing) =>
        thing.createdAt > _lastVisit && thing.updatedAt == thing.createdAt
        && data.Number("SELECT change FROM map_objects WHERE id = ?1", thing._id) > LastTold(data);

    /// <summary>
    /// The numbers after one that a region server knows, up to the returned one. A great many come in portions; what changes again
    /// meanwhile is told once.
    /// </summary>
    public long FindEndOfPortion(DatabaseConnection data, long known)
    {
        var end = data.Number("SELECT change FROM map_objects WHERE change > ?1 ORDER BY change LIMIT 1 OFFSET ?2", known, MostTold - 1);
        if (end == 0) end = data.Number("SELECT max(change) FROM map_objects");
        _lastTold = Math.Max(LastTold(data), end);
        return end;
    }

    /// <summary>Where a region server begins that has only just started.</summary>
    public long LastTold(DatabaseConnection data) => _lastTold ??= data.Number("SELECT max(change) FROM map_objects");

    private static TaskCompletionSource NewSignal() => new(TaskCreationOptions.RunContinuationsAsynchronously);
}
