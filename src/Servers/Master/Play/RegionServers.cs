using System.Collections.Concurrent;
using System.Net;

namespace Quorrin.Servers.Master;

/// <summary>The region servers of the shared world. Several of them divide the island into strips along x.</summary>
internal sealed class RegionServers(MasterServer server)
{
    private const float ReconnectDistance = 5;
    private const int MostConnections = 1000;
    private const int MostPeers = 4;

    // They report every two seconds.
    private static readonly TimeSpan s_silence = TimeSpan.FromSeconds(15);

    private readonly ConcurrentDictionary<string, RegionReport> _reports = [];
    private readonly DateTime _start = server.Now;

    // The server that this one starts has the same folder. A game may ask before it has reported.
    private readonly Lazy<string?> _ownKey = new(() =>
        server.Settings.StartsRegion ? Region.RegionKey.ReadPublic(server.Settings.Folder) : null);

    /// <summary>Players of this master server are in regions that report to it.</summary>
    public bool HaveReported => !_reports.IsEmpty;

    /// <summary>The strip of a server that has fallen silent goes to its neighbours.</summary>
    public ClientResponseServers Show(RequestContext context)
    {
        var isSameMachine = WebServer.IsSameMachine(context.Http);
        var all = server.Settings.Regions;
        var addresses = all.Where(IsAlive).ToList();
        if (addresses.Count == 0) addresses = [.. all];   // the games say that nobody answers
        server.Arrivals.Expect(context, addresses);
        var strips = all.Count > 1 ? all.Count : 0;
        return new()
        {
            servers = [.. addresses.Select(address => Describe(address, isSameMachine))],
            regions = [.. all.Take(strips).Select(address => (List<List<int>>)[[.. FindPlace(addresses, address)]])],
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

        _reports[report.address!] = new(report.connections, report.publicKey, server.Now);
        return new();
    }

    private static int[] FindPlace(List<string> addresses, string address) =>
        addresses.IndexOf(address) is >= 0 and var place ? [place] : [];

    private bool IsAlive(string address) => server.Now - (_reports.GetValueOrDefault(address)?.Time ?? _start) < s_silence;

    /// <param name="isSameMachine">
    /// The caller is beside the server that this one has started. Behind many routers a machine does not reach its own public address.
    /// </param>
    private ClientResponseServer Describe(string address, bool isSameMachine)
    {
        var isBeside = isSameMachine && server.Settings.StartsRegion;
        var report = _reports.GetValueOrDefault(address);
        return new()
        {
            id = Ids.Of(address),
            address = isBeside ? $"{IPAddress.Loopback}:{IPEndPoint.Parse(address).Port}" : address,
            connections = report?.Players ?? 0,
            publicKey = report?.PublicKey ?? _ownKey.Value,
        };
    }

    private sealed record RegionReport(int Players, string? PublicKey, DateTime Time);
}
