using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Corvane.Netcode.Transport;

/// <summary>
/// The connections of a host by the address of the other side. The keys are as the socket gives them, so a look-up makes no garbage.
/// </summary>
internal sealed class PeerTable(AddressFamily family)
{
    private readonly ConcurrentDictionary<SocketAddress, Peer> _peers = new();
    private readonly object _lock = new();

    public IEnumerable<Peer> All => _peers.Select(entry => entry.Value);

    public Peer? Find(SocketAddress address) => _peers.GetValueOrDefault(address);

    /// <summary>The peer at the address, or a new one when there is none or it is about to leave.</summary>
    public Peer FindOrAdd(IPEndPoint remote, Func<IPEndPoint, Peer> make)
    {
        var address = remote.Serialize();
        Peer? old;
        Peer peer;
        lock (_lock)
        {
            old = Find(address);
            if (old is { IsLeaving: false }) return old;
            peer = make(remote);
            _peers[address] = peer;
        }

        old?.CloseForSuccessor();
        return peer;
    }

    /// <summary>Leaves another peer at the same address alone.</summary>
    public void Remove(Peer peer) => _peers.TryRemove(new KeyValuePair<SocketAddress, Peer>(peer.Address, peer));

    /// <summary>The endpoint as this host's socket writes it; null when the socket cannot reach it.</summary>
    public IPEndPoint? Fit(IPEndPoint remote)
    {
        if (remote.AddressFamily == family) return remote;
        if (family == AddressFamily.InterNetworkV6) return new IPEndPoint(remote.Address.MapToIPv6(), remote.Port);
        return remote.Address.IsIPv4MappedToIPv6 ? new IPEndPoint(remote.Address.MapToIPv4(), remote.Port) : null;
    }
}
