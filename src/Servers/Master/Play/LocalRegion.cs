using System.Net;
using System.Net.Sockets;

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
    /// <param name="mustBeFree">The server is yet to start, and takes any port when somebody has the usual one.</param>
    public static string ChooseAddress(IPAddress host, int masterPort, bool mustBeFree)
    {
        var port = PortBeside(masterPort);
        return $"{host}:{(mustBeFree ? TryPort(port) ?? TryPort(0) : port)}";
    }

    /// <summary>As a process of its own, which ends with this one.</summary>
    public static ChildProcess Start(MasterServer master) => new(new(ChildProcess.ServerProgram,
    [
        "region", "--port", $"{IPEndPoint.Parse(master.Settings.Regions[0]).Port}", "--master", master.LocalUrl,
        "--data", master.Settings.Folder.Path, "--parent", $"{Environment.ProcessId}", "--name", master.Settings.Regions[0],
        "--address", $"{(IPAddress.IsLoopback(master.Settings.PublicAddress) ? IPAddress.Loopback : IPAddress.Any)}",
    ]), master.Settings.Console);

    /// <summary>The UDP port, or with 0 any that is free. Null when somebody has it.</summary>
    public static int? TryPort(int port)
    {
        try
        {
            using var probe = new UdpClient(new IPEndPoint(IPAddress.Loopback, port));
            return ((IPEndPoint)probe.Client.LocalEndPoint!).Port;
        }
        catch (SocketException)
        {
            return null;
        }
    }
}
