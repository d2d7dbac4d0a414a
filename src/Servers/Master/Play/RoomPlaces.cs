namespace Quorrin.Servers.Master;

/// <summary>In which battle room each account is. It has one place, so that nobody can keep all rooms from the others.</summary>
internal sealed class RoomPlaces(MasterServer server)
{
    // Room servers report twice a minute.
    private static readonly TimeSpan s_silence = TimeSpan.FromSeconds(90);

    // Whoever enters, starts a match and leaves again would close one room after the other.
    private readonly TryLimit _entries = new(server, tries: 12, TimeSpan.FromMinutes(5));
    private readonly Lock _lock = new();
    private readonly Dictionary<string, Place> _places = [];

    /// <summary>Takes a room's report, and returns those of its members who may not stay.</summary>
    public List<string> Note(string room, List<string> members)
    {
        lock (_lock)
        {
            var now = server.Uptime;
            foreach (var (account, place) in _places)
                if (place.EndTime < now || (place.Room == room && !members.Contains(account))) _places.Remove(account);
            return members.FindAll(account => !TryKeep(account, room, now));
        }
    }

    private bool TryKeep(string account, string room, TimeSpan now)
    {
        if (!_places.TryGetValue(account, out var place))
        {
            if (!_entries.TryCount(account)) return false;
        }
        else if (place.Room != room) return false;

        _places[account] = new(room, now + s_silence);
        return true;
    }

    private readonly record struct Place(string Room, TimeSpan EndTime);
}
