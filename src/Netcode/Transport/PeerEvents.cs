using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>An <see cref="IPeerListener"/> for those who prefer events.</summary>
public class PeerEvents : IPeerListener
{
    public event Action<Peer>? OnConnect;
    public event Action<Peer, Reader, MessageReceived>? OnReceive;
    public event Action<Peer, ushort>? OnUpdateRTT;
    public event Action<Peer, Reader?, DisconnectReason, Exception?>? OnDisconnect;
    public event Action<Peer, Exception>? OnException;

    public virtual void OnPeerConnect(Peer peer) => OnConnect?.Invoke(peer);
    public virtual void OnPeerReceive(Peer peer, Reader reader, MessageReceived info) => OnReceive?.Invoke(peer, reader, info);
    public virtual void OnPeerUpdateRTT(Peer peer, ushort rtt) => OnUpdateRTT?.Invoke(peer, rtt);

    public virtual void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception) =>
        OnDisconnect?.Invoke(peer, reader, reason, exception);

    public virtual void OnPeerException(Peer peer, Exception exception) => OnException?.Invoke(peer, exception);
}
