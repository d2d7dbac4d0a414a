using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>One connection between a host here and a host elsewhere.</summary>
public class Peer : IDisposable
{
    internal Peer(Host host, IPEndPoint remote, PeerConfig? config, IPeerListener? listener)
    {
        Host = host;
        Remote = remote;
        Config = config ?? new PeerConfig();
        Listener = listener;
    }

    public Host Host { get; }
    public IPEndPoint Remote { get; }
    public PeerConfig Config { get; }
    public PeerStatistics Statistics { get; } = new();
    public IPeerListener? Listener { get; private set; }
    public bool Disposed => throw new NotImplementedException();
    public bool Connected => throw new NotImplementedException();
    public bool Connecting => throw new NotImplementedException();
    public ushort RTT => throw new NotImplementedException();
    public ushort DeltaLast => throw new NotImplementedException();
    public double DeltaAverage => throw new NotImplementedException();
    public IPeerListener? SetListener(IPeerListener? listener) => throw new NotImplementedException();
    public MessageSent Send(IMessage message, IMessageListener? listener = null) => throw new NotImplementedException();
    public void Disconnect(IWritable? message = null) => throw new NotImplementedException();
    public Task DisconnectAsync(IWritable? message = null) => throw new NotImplementedException();
    public void Dispose() => throw new NotImplementedException();
}
