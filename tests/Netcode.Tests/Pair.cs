using System.Diagnostics;
using System.Net;
using Corvane.Netcode.Transport;

namespace Quorrin.Netcode.Tests;

/// <summary>A server and a client on this machine.</summary>
internal sealed class Pair : IDisposable
{
    public readonly Listener AtServer = new();
    public readonly Listener AtClient = new();
    public readonly Host Server;
    public readonly Host Client;

    public Pair(Action<HostConfig>? configure = null)
    {
        Server = new Host(Config(configure), AtServer);
        Client = new Host(Config(configure), AtClient);
    }

    public IPEndPoint ServerAddress => new(IPAddress.Loopback, Server.BindAddress.Port);

    /// <summary>The client's end of the connection.</summary>
    public Peer Connect(PeerConfig? config = null, string? words = null)
    {
        var peer = Client.Connect(ServerAddress, config, AtClient, words == null ? null : new Words(words));
        Wait(() => peer.Connected && !AtServer.Connected.IsEmpty, "the connection");
        return peer;
    }

    /// <summary>The server's end.</summary>
    public Peer Other(Peer peer) => Server.FindPeer(new IPEndPoint(IPAddress.Loopback, peer.Host.BindAddress.Port))!;

    public void Dispose()
    {
        Client.Dispose();
        Server.Dispose();
    }

    public static void Wait(Func<bool> isDone, string what, double seconds = 15)
    {
        var clock = Stopwatch.StartNew();
        while (!isDone())
        {
            Assert.True(clock.Elapsed.TotalSeconds < seconds, $"Waited {seconds} s in vain for {what}");
            Thread.Sleep(2);
        }
    }

    private static HostConfig Config(Action<HostConfig>? configure)
    {
        var config = new HostConfig { BindAddress = IPAddress.Loopback };
        configure?.Invoke(config);
        return config;
    }
}
