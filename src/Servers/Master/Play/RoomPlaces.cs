namespace Quorrin.Servers.Master;

/// <summary>
/// In which battle room each account is, and who looks for one. An account has one place, and who waits comes before who has just played,
/// so that nobody can keep all rooms from the others.
/// </summary>
internal sealed class RoomPlaces(MasterServer server)
{
    // Room servers report twice a minute.
    private static readonly TimeSpan s_silence = TimeSpan.FromSeconds(90);

    // From one look at the list of rooms to the next, or into a room.
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(20);

    // How long it counts that somebody did not come to a room: longer than a few matches.
    private static readonly TimeSpan s_memory = TimeSpan.FromMinutes(30);

    // As many as a room has places.
    private const int MostAwaited = 20;

    // Once may be bad luck. Whoever is sent to rooms and never comes would else keep them from the others.
    private const int MostMissed = 2;

    // Whoever enters, starts a match and leaves again would close one room after the other.
    private readonly TryLimit _entries = new(server, tries: 12, TimeSpan.FromMinutes(5));
    private readonly Lock _lock = new();
    private readonly Dictionary<string, Place> _places = [];
    private readonly Dictionary<string, List<string>> _membersByRoom = [];
    private readonly Dictionary<string, Search> _searches = [];

    /// <summary>A player looks at the list of rooms. Who does so again, and was sent to none, waits.</summary>
    public void NoteSearch(string account, string sender)
    {
        lock (_lock)
        {
            var now = server.Uptime;
            Forget(now);

            var known = _searches.GetValueOrDefault(account);
            var missed = known.Room == null ? known.Missed : known.Missed + 1;

            // To look around during a match is no waiting.
            var isWaiting = known.EndTime > now && known.Room == null && missed < MostMissed && !_places.ContainsKey(account);
            _searches[account] = new(sender, isWaiting ? known.StartTime : now, now + s_patience, isWaiting, missed);
        }
    }

    /// <summary>The player who has just looked is on the way to this room.</summary>
    public void NoteSent(string account, string room)
    {
        lock (_lock)
            if (_searches.TryGetValue(account, out var search)) _searches[account] = search with { Room = room };
    }

    /// <summary>Who is on the way to a room.</summary>
    public List<string> FindExpected(string room)
    {
        lock (_lock)
        {
            return
            [
                .. FindSearches().Where(search => search.Value.Room == room && search.Value.Missed < MostMissed)
                    .Take(MostAwaited).Select(search => search.Key),
            ];
        }
    }

    /// <summary>Who waits for a room, the longest first. Several accounts of one sender wait one after the other.</summary>
    public List<string> FindAwaited()
    {
        lock (_lock)
        {
            return
            [
                .. FindSearches().Where(search => search.Value.IsWaiting).OrderBy(search => search.Value.StartTime)
                    .DistinctBy(search => search.Value.Sender).Take(MostAwaited).Select(search => search.Key),
            ];
        }
    }

    /// <summary>Takes a room's report, and returns those of its members who may not stay.</summary>
    public List<string> Note(string room, List<string> members)
    {
        lock (_lock)
        {
            var now = server.Uptime;
            Forget(now);
            foreach (var (account, place) in _places)
                if (place.Room == room && !members.Contains(account)) _places.Remove(account);

            var before = _membersByRoom.GetValueOrDefault(room, []);
            _membersByRoom[room] = members;
            return members.FindAll(account => !TryKeep(account, room, now, hasJustCome: !before.Contains(account)));
        }
    }

    private IEnumerable<KeyValuePair<string, Search>> FindSearches()
    {
        var now = server.Uptime;
        return _searches.Where(search => search.Value.EndTime > now);
    }

    private void Forget(TimeSpan now)
    {
        foreach (var (account, place) in _places)
            if (place.EndTime < now) _places.Remove(account);
        foreach (var (account, search) in _searches)
            if (search.EndTime + s_memory < now) _searches.Remove(account);
    }

    private bool TryKeep(string account, string room, TimeSpan now, bool hasJustCome)
    {
        var hasPlace = _places.TryGetValue(account, out var place);
        if (!hasPlace || place.Room != room)
        {
            // Who has looked for a room has left the one before, which does not notice it while it loads a match.
            var isSearching = _searches.TryGetValue(account, out var search) && search.EndTime > now;
            if (hasPlace && !(hasJustCome && isSearching)) return false;
            if (!_entries.TryCount(account)) return false;

            _searches.Remove(account);
        }

        _places[account] = new(room, now + s_silence);
        return true;
    }

    private readonly record struct Place(string Room, TimeSpan EndTime);

    /// <param name="Missed">To how many rooms the player was sent before and has not come.</param>
    /// <param name="Room">Where the player was sent; null before.</param>
    private readonly record struct Search(
        string Sender, TimeSpan StartTime, TimeSpan EndTime, bool IsWaiting, int Missed, string? Room = null);
}
