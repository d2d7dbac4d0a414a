using System.Diagnostics;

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

    /// <summary>Starts a room unless one is open or on its way. False when there will be none to wait for.</summary>
    public bool TryProvide()
    {
        lock (_lock)
        {
            if (_isClosedByPort.ContainsValue(false)) return true;
            if (!server.Settings.StartsRooms || _processes.Count == Most || ChildProcess.GameProgram is not { } game) return false;

            var usual = new Uri(server.Url).Port + PortsBehindMaster + _processes.Count;
            if ((LocalRegion.TryPort(Math.Min(usual, ushort.MaxValue)) ?? LocalRegion.TryPort(0)) is not { } port) return false;

            _isClosedByPort[port] = false;
            _processes.Add(new(Describe(game, port), server.Settings.Console, ended: () => Forget(port)));
            return true;
        }
    }

    public void NoteReport(int port, bool isClosed)
    {
        lock (_lock)
            if (_isClosedByPort.ContainsKey(port)) _isClosedByPort[port] = isClosed;
    }

    public void Dispose()
    {
        lock (_lock) _processes.ForEach(process => process.Dispose());
    }

    // Not among the arguments, where every user of the machine could read the token.
    private ProcessStartInfo Describe(string game, int port) =>
        new(game, ["--headless", "--scene", "Room Server", "--parent", $"{Environment.ProcessId}", .. server.Settings.RoomArguments])
        {
            Environment =
            {
                ["QUORRIN_ROOM_PORT"] = $"{port}",
                ["QUORRIN_ROOM_ADDRESS"] = $"{server.Settings.PublicAddress}",
                ["QUORRIN_MASTER"] = server.LocalUrl,
                ["QUORRIN_DEV_TOKEN"] = ServerToken.Read(server.Settings.Folder),
                ["QUORRIN_DATA"] = server.Settings.Folder.File($"room-{_processes.Count + 1}"),
            },
        };

    /// <summary>It is started again, and will report as an empty room.</summary>
    private void Forget(int port)
    {
        NoteReport(port, isClosed: false);
        _ = server.Data.ChangeAsync(data => RoomServers.ForgetLocal(server, data, port));
    }
}
