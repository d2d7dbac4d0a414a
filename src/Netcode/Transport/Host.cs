using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>One UDP port and all connections that use it.</summary>
public class Host : IDisposable
{
    public Host(HostConfig? config = null, IHostListener? listener = null)
    {
        Config = config ?? new HostConfig();
        Listener = listener;
        Allocator = new Allocator(Config);
    }

    public static long Ticks => Now.GetTicks(1000);
    public static HostTimestamp Now => HostTimestamp.Now;
    public static bool SupportsIPv6 => System.Net.Sockets.Socket.OSSupportsIPv6;

    public HostConfig Config { get; }
    public HostStatistics Statistics { get; } = new();
    public Allocator Allocator { get; }
    public IHostListener? Listener { get; private set; }
    public bool Disposed => throw new NotImplementedException();
    public IPEndPoint? BindAddress => throw new NotImplementedException();

    public Peer Connect(IPEndPoint remote, PeerConfig? config = null, IPeerListener? listener = null, IWritable? message = null) => throw new NotImplementedException();
    public void SendAll(IMessage message, params ReadOnlySpan<Peer> exclude) => throw new NotImplementedException();
    public Peer? FindPeer(IPEndPoint? remote) => throw new NotImplementedException();
    public void SendUnconnected(IPEndPoint remote, IWritable? message = null) => throw new NotImplementedException();
    public void SendBroadcast(int port, IWritable? message = null) => throw new NotImplementedException();
    public Task<int> SendUnconnectedAsync(IPEndPoint remote, IWritable? message = null) => throw new NotImplementedException();
    public Task<int> SendBroadcastAsync(int port, IWritable? message = null) => throw new NotImplementedException();
    public IHostListener? SetListener(IHostListener? listener) => throw new NotImplementedException();
    public void Shutdown() => throw new NotImplementedException();
    public Task ShutdownAsync() => throw new NotImplementedException();
    public void Dispose() => throw new NotImplementedException();

    /// <summary>Whether another host of this process is at that address.</summary>
    public static bool IsLocal(IPEndPoint? remote) => throw new NotImplementedException();
    public static bool IsPortUsed(int port) => throw new NotImplementedException();

    internal Peer Accept(ConnectionRequest request, PeerConfig? config, IPeerListener? listener) => throw new NotImplementedException();
    internal void Reject(ConnectionRequest request, IWritable? message) => throw new NotImplementedException();
}
