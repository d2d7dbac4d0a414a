using System.Net;
using System.Net.Sockets;

namespace Quorrin.Netcode.Tests;

/// <summary>Stands between a client and a server and does to their datagrams what he is told.</summary>
internal sealed class Postman : IDisposable
{
    private readonly UdpClient _toClient = new(new IPEndPoint(IPAddress.Loopback, 0));
    private readonly UdpClient _toServer = new(new IPEndPoint(IPAddress.Loopback, 0));
    private readonly IPEndPoint _server;
    private IPEndPoint? _client;

    /// <param name="treat">What arrives of a datagram: nothing, itself, copies, something else.</param>
    /// <param name="treatAnswers">The same for the server's datagrams, when they fare otherwise.</param>
    public Postman(IPEndPoint server, Func<byte[], IEnumerable<byte[]>> treat, Func<byte[], IEnumerable<byte[]>>? treatAnswers = null)
    {
        _server = server;
        _ = CarryAsync(_toClient, _toServer, from => { _client = from; return _server; }, treat);
        _ = CarryAsync(_toServer, _toClient, _ => _client!, treatAnswers ?? treat);
    }

    public IPEndPoint Address => (IPEndPoint)_toClient.Client.LocalEndPoint!;

    public void Dispose()
    {
        _toClient.Dispose();
        _toServer.Dispose();
    }

    private static async Task CarryAsync(
        UdpClient from, UdpClient through, Func<IPEndPoint, IPEndPoint> to, Func<byte[], IEnumerable<byte[]>> treat)
    {
        try
        {
            while (true)
            {
                var letter = await from.ReceiveAsync();
                var target = to(letter.RemoteEndPoint);
                foreach (var datagram in treat(letter.Buffer)) await through.SendAsync(datagram, target);
            }
        }
        catch (Exception error) when (error is ObjectDisposedException or SocketException)
        {
            // He is done for today.
        }
    }
}
