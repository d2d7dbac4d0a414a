/*
 * Makes a bound UDP socket from the settings of a host, and tells which address reaches everybody
 * through it. Open chooses the address family first, because the options, the group and the form
 * of the local address depend on it, and binds last. If a needed step fails, the socket is
 * disposed and the error goes to the caller. The two Try methods swallow socket errors, as a host
 * can work without what they set.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.Versioning;

namespace Corvane.Netcode.Transport;

/// <summary>Opens the UDP socket of a host as its settings say.</summary>
internal static class HostSocket
{
    // SIO_UDP_CONNRESET
    private const int ReportsLostDatagrams = unchecked((int)0x9800000C);

    private static readonly IPAddress s_allNodes = IPAddress.Parse("ff02::1");

    public static Socket Open(HostConfig config)
    {
        var isIPv6 = config.DualMode && Socket.OSSupportsIPv6;
        var socket = new Socket(isIPv6 ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            if (isIPv6) socket.DualMode = true;
            else socket.DontFragment = true;

            socket.EnableBroadcast = config.Broadcast;
            // IPv6 has no broadcast. Joining the group of all nodes on the link takes its place.
            if (isIPv6 && config.Broadcast)
                socket.SetSocketOption(SocketOptionLevel.IPv6, SocketOptionName.AddMembership, new IPv6MulticastOption(s_allNodes));

            // Exclusive use of an address can only be chosen before the socket is bound.
            TryOwnAddress(socket);
            if (OperatingSystem.IsWindows()) TryStopReports(socket);
            socket.MulticastLoopback = false;
            socket.Ttl = config.TTL;
            socket.SendBufferSize = config.SendBufferSize;
            socket.ReceiveBufferSize = config.ReceiveBufferSize;
            Bind(socket, config, isIPv6);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>
    /// IPv4 gets its broadcast address whatever the settings say. On IPv6 the answer follows
    /// EnableBroadcast as Open set it: the joined group, or the unspecified address, which is no
    /// group at all.
    /// </summary>
    public static IPAddress BroadcastAddress(Socket socket)
    {
        if (socket.AddressFamily == AddressFamily.InterNetwork) return IPAddress.Broadcast;
        return socket.EnableBroadcast ? s_allNodes : IPAddress.IPv6Any;
    }

    private static void TryOwnAddress(Socket socket)
    {
        try
        {
            socket.ExclusiveAddressUse = true;
            socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, false);
        }
        catch (SocketException)
        {
            // Not every system knows it; sharing the port is the worst that can happen.
        }
    }

    /// <summary>Else each datagram to a program that has gone is an error when the next one is received.</summary>
    [SupportedOSPlatform("windows")]
    private static void TryStopReports(Socket socket)
    {
        try
        {
            // The four zero bytes mean false and turn the reports off.
            socket.IOControl(ReportsLostDatagrams, BitConverter.GetBytes(0), null);
        }
        catch (SocketException)
        {
            // The receiving thread passes over such reports, too.
        }
    }

    private static void Bind(Socket socket, HostConfig config, bool isIPv6)
    {
        if (!isIPv6)
        {
            socket.Bind(new IPEndPoint(config.BindAddress?.MapToIPv4() ?? IPAddress.Any, config.Port));
            return;
        }

        var local = new IPEndPoint(config.BindAddress?.MapToIPv6() ?? IPAddress.IPv6Any, config.Port);
        try
        {
            socket.Bind(local);
        }
        catch (SocketException error) when (error.SocketErrorCode == SocketError.AddressAlreadyInUse)
        {
            // Somebody has the port on IPv4 alone.
            socket.SetSocketOption(SocketOptionLevel.IPv6, SocketOptionName.IPv6Only, true);
            // Same address and port, now without IPv4. A second failure leaves through Open, which
            // disposes the socket.
            socket.Bind(local);
        }
    }
}
