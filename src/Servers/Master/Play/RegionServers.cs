using System.Collections.Concurrent;

namespace Quorrin.Servers.Master;

/// <summary>The region servers of the shared world. Several of them divide the island into strips along x.</summary>
internal sealed class RegionServers(MasterServer server)
{
    private const float ReconnectDistance = 5;
    private const int MostConnections = 1000;
    private const int MostPeers = 4;

    private readonly ConcurrentDictionary<string, int> _players = [];

    /// <summary>Players of this master server are in regions that report to it.</summary>
    public bool HaveReported => !_players.IsEmpty;

    public ClientResponseServers Show()
    {
        var addresses = server.Settings.Regions;
        var strips = addresses.Count > 1 ? addresses.Count : 0;
        return new()
        {
            servers = [.. addresses.Select(Describe)],
            regions = [.. Enumerable.Range(0, strips).Select(strip => (List<List<int>>)[[strip]])],
            size_x = strips,
            size_z = Math.Min(strips, 1),
            max_x = server.Island.Rows.Cells,
            max_z = server.Island.Columns.Cells,
            recalculate_distance = ReconnectDistance,

            // Games measure the way to a strip's nearest corner, which can be half the island away from somebody who stands right beside
            // it.
            view_distance = server.Island.Rows.Cells + server.Island.Columns.Cells,
            view_max_connections = MostConnections,
            view_max_peers = MostPeers,
        };
    }

    /// <summary>Keeps how many players a region server has, so that games can choose.</summary>
    public Done Report(ClientResponseServer report)
    {
        if (!server.Settings.Regions.Contains(report.address))
            throw new Refusal($"No region server is at '{report.address}'. Name it with --region.");

        _players[report.address!] = report.connections;
        return new();
    }

    private ClientResponseServer Describe(string address) =>
        new() { id = Ids.Of(address), address = address, connections = _players.GetValueOrDefault(address) };
}
