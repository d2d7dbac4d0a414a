using System.Net;
using Corvane.Netcode.Util;

namespace Corvane.Netcode.Transport;

/// <summary>Somebody who wants to connect. It can be answered until the listener that got it returns.</summary>
public class ConnectionRequest : IDisposable
{
    internal ConnectionRequest(Host host, IPEndPoint remote, byte[] key, byte[] random)
    {
        Host = host;
        Remote = remote;
        Key = key;
        Random = random;
    }

    public Host Host { get; }
    public IPEndPoint Remote { get; }

    /// <summary>Their half of the key exchange; empty when they want no encryption.</summary>
    public byte[] Key { get; }

    /// <summary>What the host has to sign to prove itself; empty when they ask for no proof.</summary>
    public byte[] Random { get; }

    public bool Encrypted => Key.Length > 0;
    public bool Authenticate => Random.Length > 0;

    public bool Disposed { get; private set; }
    public bool Rejected { get; private set; }
    public bool Accepted { get; private set; }

    /// <summary>The connection, once accepted.</summary>
    public Peer? Peer { get; private set; }

    /// <summary>Whether both get the same answer.</summary>
    internal bool IsCopyOf(ConnectionRequest? other) =>
        other != null && Key.AsSpan().SequenceEqual(other.Key) && Random.AsSpan().SequenceEqual(other.Random);

    public void Dispose()
    {
        Disposed = true;
        GC.SuppressFinalize(this);
    }

    /// <summary>Asking again with the same arguments gives the same peer.</summary>
    public Peer Accept(PeerConfig? config = null, IPeerListener? listener = null)
    {
        if (Disposed) throw new InvalidOperationException($"Connection request from {Remote} is disposed");
        if (Rejected) throw new InvalidOperationException($"Connection request from {Remote} already rejected");

        if (Peer == null)
        {
            Peer = Host.Accept(this, config, listener);
            Accepted = true;
        }
        else if (listener != Peer.Listener || config != Peer.Config)
        {
            throw new InvalidOperationException($"Connection request from {Remote} already accepted");
        }

        return Peer;
    }

    /// <param name="message">Told to the other side.</param>
    public void Reject(IWritable? message = null)
    {
        if (Disposed) throw new InvalidOperationException($"Connection request from {Remote} is disposed");
        if (Accepted) throw new InvalidOperationException($"Connection request from {Remote} already accepted");
        if (Rejected) return;

        Host.Reject(this, message);
        Rejected = true;
    }
}
