using System.Collections.Concurrent;
using System.Numerics;

namespace Quorrin.Servers.Master;

/// <summary>Where region servers have last seen the players, and with that, where they can be by now.</summary>
internal sealed class Sightings(MasterServer server)
{
    private const float Reach = 8;   // metres, also for steps that are still on their way
    private const float FastestMetresPerSecond = 10;

    // Region servers tell twice a minute who is with them.
    private static readonly TimeSpan s_absence = TimeSpan.FromSeconds(90);

    private readonly ConcurrentDictionary<string, Sighting> _last = [];

    /// <summary>The player has entered a region. The place comes with the region server's next report.</summary>
    public void NoteArrival(string account)
    {
        if (FindPresent(account) == null) _last[account] = new(server.Uptime, null, default);
    }

    public void Note(PlayerPlaces places)
    {
        foreach (var account in _last.Keys)
            if (FindPresent(account) == null) _last.TryRemove(account, out _);
        foreach (var place in places.places)
            _last[place.accountId] = new(server.Uptime, new(place.x, place.y, place.z), server.Uptime);
    }

    /// <summary>
    /// Whether the player can stand there now. From then on that is where they are, so that nobody is in seven places at once.
    /// </summary>
    public bool TryFollow(string account, Vector3 place)
    {
        if (FindPresent(account) is not { } last) return false;

        var farthest = Reach + FastestMetresPerSecond * (float)(server.Uptime - last.PlaceTime).TotalSeconds;
        if (last.Place is { } known && Vector3.Distance(known, place) > farthest) return false;

        _last[account] = last with { Place = place, PlaceTime = server.Uptime };
        return true;
    }

    private Sighting? FindPresent(string account) =>
        _last.TryGetValue(account, out var last) && server.Uptime - last.SeenTime < s_absence ? last : null;

    /// <param name="SeenTime">When a region server last spoke of the player.</param>
    private readonly record struct Sighting(TimeSpan SeenTime, Vector3? Place, TimeSpan PlaceTime);
}
