using System.Diagnostics;
using System.Net;

namespace Quorrin.Servers.Master;

/// <summary>
/// The room servers that a master server starts on its own machine: the first when somebody looks for a match, another when all
/// are closed.
/// </summary>
internal sealed class LocalRooms(MasterServer server) : IDisposable
{
    private const int Most = 4;
    private const int PortsBehindMaster = 4;

    private readonly Lock _lock = new();
    private readonly List<ChildProcess> _processes = [];
    private readonly Dictionary<int, bool> _isClosedByPort = [];
    private int _missedPort;

    public static IEnumerable<int> PortsBeside(int masterPort) =>
        Enumerable.Range(masterPort + PortsBehindMaster, Most).Where(port => port <= IPEndPoint.MaxPort);

    /// <summary>Starts a room unless one is open or on its way. False when there will be none to wait for.</summary>
    public bool TryProvide()
    {
        lock (_lock)
        {
            if (_isClosedByPort.ContainsValue(false)) return true;
            if (!server.Settings.StartsRooms || _processes.Count == Most || ChildProcess.GameProgram is not { } game) return false;

            if (FindPort() is not { } port) return false;

            _isClosedByPort[port] = false;
            _processes.Add(new(Describe(game, port), server, ended: () => Forget(port)));
            return true;
        }
    }

    public void NoteReport(int port, bool isClosed)
    {
        lock (_lock)
            if (_isClosedByPort.ContainsKey(port)) _isClosedByPort[port] = isClosed;
    }

    /// <summary>Whether this server has started the room at that port.</summary>
    public bool Has(int port)
    {
        lock (_lock) return _isClosedByPort.ContainsKey(port);
    }

    public void Dispose()
    {
        lock (_lock) _processes.ForEach(process => process.Dispose());
    }

    /// <summary>Players of other machines come through a firewall, which only knows the usual ports.</summary>
    private int? FindPort()
    {
        var listener = UdpPorts.ListenerFor(server.Settings.PublicAddress);
        var usual = Math.Min(new Uri(server.Url).Port + PortsBehindMaster + _processes.Count, IPEndPoint.MaxPort);
        var port = UdpPorts.TryFind(listener, usual);
        if (port != null || !server.Settings.IsHost) return port ?? UdpPorts.TryFind(listener, 0);

        if (_missedPort != usual) server.Settings.Console.WriteLine($"There is no battle room: another program has UDP port {usual}.");
        _missedPort = usual;
        return null;
    }

    // Not among the arguments, where every user of the machine could read the token.
    private ProcessStartInfo Describe(string game, int port)
    {
        var start = ChildProcess.DescribeGame(game, ["--scene", "Room Server", .. server.Settings.RoomArguments]);
        start.Environment["QUORRIN_ROOM_PORT"] = $"{port}";
        start.Environment["QUORRIN_ROOM_ADDRESS"] = $"{server.Settings.PublicAddress}";
        start.Environment["QUORRIN_MASTER"] = server.LocalUrl;
        start.Environment["QUORRIN_DEV_TOKEN"] = ServerToken.Read(server.Settings.Folder);
        start.Environment["QUORRIN_DATA"] = server.Settings.Folder.File($"room-{_processes.Count + 1}");
        return start;
    }

    /// <summary>It is started again, and will report as an empty room.</summary>
    private void Forget(int port)
    {
        NoteReport(port, isClosed: false);
        _ = server.Data.ChangeAsync(data => RoomServers.ForgetLocal(server, data, port));
    }
}
