using System.Net;
using System.Net.Sockets;
using Corvane.Netcode.Crypto;
using Corvane.Netcode.Transport;

namespace Quorrin.Bench;

/// <summary>Asks a server to connect, without end and from one port, at up to 20,000 requests a second.</summary>
internal static class RequestFlood
{
    private const int RequestsBetweenPauses = 20;

    /// <param name="changesKey">Each request is another one; else the server gets the same again and again.</param>
    /// <param name="hasChallenge">The server has to sign its answers.</param>
    public static void Run(IPEndPoint server, int count, bool changesKey, bool hasChallenge)
    {
        using var socket = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var key = new byte[Curve25519.KeySize];
        var challenge = hasChallenge ? new byte[256] : [];
        for (var i = 1; i <= count; i++)
        {
            BitConverter.TryWriteBytes(key, changesKey ? i : 1);
            socket.Send(new HandshakePacket(key, challenge, []).ToDatagram(PacketType.Request, hasChecksum: true), server);
            if (i % RequestsBetweenPauses == 0) Thread.Sleep(1);
        }
    }
}
