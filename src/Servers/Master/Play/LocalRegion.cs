using System.Net;

namespace Quorrin.Servers.Master;

/// <summary>
/// The region server on the master server's own machine. Its port follows the master's, so that several pairs run side by side.
/// </summary>
internal static class LocalRegion
{
    private const int PortsBehindMaster = 2;

    public static int PortBeside(int masterPort) =>
        masterPort is > 0 and <= IPEndPoint.MaxPort - PortsBehindMaster ? masterPort + PortsBehindMaster : 0;

    /// <param name="host">Where games reach this machine.</param>
    /// <param name="masterPort">As the settings have it.</param>
    /// <param name="mayMove">The server is yet to start, and takes any port when somebody has the usual one.</param>
    public static string ChooseAddress(IPAddress host, int masterPort, bool mayMove)
    {
        var port = PortBeside(masterPort);
        var listener = UdpPorts.ListenerFor(host);
        return $"{host}:{(mayMove ? UdpPorts.TryFind(listener, port) ?? UdpPorts.TryFind(listener, 0) : port)}";
    }

    /// <summary>As a process of its own, which ends with this one.</summary>
    public static ChildProcess Start(MasterServer master) => new(new(ChildProcess.ServerProgram,
    [
        "region", "--port", $"{IPEndPoint.Parse(master.Settings.Regions[0]).Port}", "--master", master.LocalUrl,
        "--data", master.Settings.Folder.Path, "--parent", $"{Environment.ProcessId}", "--name", master.Settings.Regions[0],
        "--address", $"{UdpPorts.ListenerFor(master.Settings.PublicAddress)}",
    ]), master);
}
