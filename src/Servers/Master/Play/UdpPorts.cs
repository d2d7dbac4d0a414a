using System.Net;
using System.Net.Sockets;

namespace Quorrin.Servers.Master;

/// <summary>Which UDP ports of this machine are free for the servers that a master server starts.</summary>
internal static class UdpPorts
{
    // The rooms of a server that was just ended save and say goodbye first.
    private static readonly TimeSpan s_longestWait = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(200);

    /// <summary>Where a server has to listen so that games reach it at that address.</summary>
    public static IPAddress ListenerFor(IPAddress address) => IPAddress.IsLoopback(address) ? IPAddress.Loopback : IPAddress.Any;

    /// <summary>The port, or with 0 any that is free. Null when somebody has it.</summary>
    public static int? TryFind(IPAddress listener, int port)
    {
        try
        {
            // Windows would share a port of one address with a program that listens on all.
            using var probe = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ExclusiveAddressUse = true };
            probe.Bind(new IPEndPoint(listener, port));
            return ((IPEndPoint)probe.LocalEndPoint!).Port;
        }
        catch (SocketException)
        {
            return null;
        }
    }

    /// <summary>
    /// Gives the servers of the last run, or of a game that was just closed, the time to end. They free the data folder too. Players look
    /// for the island at these ports alone, so there is none on others.
    /// </summary>
    public static async Task WaitForAsync(MasterSettings settings)
    {
        var listener = ListenerFor(settings.PublicAddress);
        var end = DateTime.UtcNow + s_longestWait;
        foreach (var port in settings.PublicPorts)
        {
            if (TryFind(listener, port) != null) continue;

            settings.Console.WriteLine($"Another program has UDP port {port}. Waiting for it to end ...");
            while (TryFind(listener, port) == null)
            {
                if (DateTime.UtcNow > end)
                {
                    throw new StartRefusedException(
                        $"UDP port {port} is taken, and players look for the island there. Close the game and other servers, or choose "
                        + "other ports with --port.");
                }

                await Task.Delay(s_pause);
            }
        }
    }
}
