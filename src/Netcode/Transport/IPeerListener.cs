using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Hears what happens on a connection. All calls come from threads of the transport, some at the same time.</summary>
public interface IPeerListener
{
    void OnPeerConnect(Peer peer);

    /// <summary>A message arrived. The reader is valid until this returns.</summary>
    void OnPeerReceive(Peer peer, Reader reader, MessageReceived info);

    /// <summary>The way there and back was measured anew, in milliseconds.</summary>
    void OnPeerUpdateRTT(Peer peer, ushort rtt);

    /// <summary>The connection ended or never came about.</summary>
    /// <param name="reader">What the other side said about it, valid until this returns; null when it said nothing.</param>
    void OnPeerDisconnect(Peer peer, Reader? reader, DisconnectReason reason, Exception? exception);

    /// <summary>Something went wrong that does not end the connection.</summary>
    void OnPeerException(Peer peer, Exception exception);
}
