using System.Collections.Concurrent;

namespace Quorrin.Servers.Master;

/// <summary>
/// Tells who hosts the island that a player has asked the way there, or to a battle, and has not come: most likely a firewall or a router
/// is in between.
/// </summary>
internal sealed class Arrivals(MasterServer server)
{
    // Games give up sooner.
    private static readonly TimeSpan s_longestWay = TimeSpan.FromSeconds(20);

    private readonly ConcurrentDictionary<string, bool> _expected = [];

    // Whoever does not get through tries again and again.
    private readonly TryLimit _complaints = new(server, tries: 1, TimeSpan.FromMinutes(30));

    /// <summary>The player's game is about to connect to one of these.</summary>
    public void Expect(RequestContext context, IEnumerable<string> regions)
    {
        if (!server.Settings.IsHost || !_expected.TryAdd(context.AccountId, true)) return;

        _ = WatchAsync(context.AccountId, $"{NameOf(context)} has not reached the island at {string.Join(" or ", regions)}.");
    }

    /// <summary>A player's game has got no answer from a battle room. Only rooms that have reported themselves are named.</summary>
    public Done NoteMissedRoom(RequestContext context, ServerUpdateBattleRoyaleServer room)
    {
        var isRoom = context.Data.Number("SELECT EXISTS (SELECT 1 FROM room_servers WHERE ip = ?1 AND port = ?2)", room.ip, room.port) > 0;
        if (isRoom && server.Settings.IsHost)
            Complain($"{context.AccountId} room", $"{NameOf(context)} has not reached the battle room at {room.ip}:{room.port}.");
        return new();
    }

    /// <summary>A region server knows the player.</summary>
    public void Note(string account) => _expected.TryRemove(account, out _);

    private async Task WatchAsync(string account, string complaint)
    {
        await Task.Delay(s_longestWay);
        if (_expected.TryRemove(account, out _)) Complain(account, complaint);
    }

    private void Complain(string key, string complaint)
    {
        if (!_complaints.TryCount(key)) return;

        server.Settings.Console.WriteWarning($"{complaint} Is that UDP port open in the firewall, and does the router forward it?");
    }

    private static string? NameOf(RequestContext context) => context.Text("SELECT username FROM accounts WHERE id = ?1");
}
