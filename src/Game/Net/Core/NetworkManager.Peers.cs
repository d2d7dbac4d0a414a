using Corvane.Netcode.Transport;

namespace Corvane.Scene.Core;

// The peers from which components receive, and those to which they send.
public static partial class NetworkManager
{
    private static readonly Lock s_peersLock = new();
    private static volatile Peer[] s_peers = [];
    private static volatile Peer[] s_sendPeers = [];

    /// <summary>
    /// All peers are servers of one world and send the same objects. Those of a lost server stay while another still has them, and nothing
    /// is relayed between servers.
    /// </summary>
    public static bool PeersShareWorld { get; set; }

    public static IReadOnlyList<Peer> GetPeers() => s_peers;

    /// <summary>The peers to which components send.</summary>
    public static IReadOnlyList<Peer> GetSendPeers() => s_sendPeers;

    public static bool IsRegistered(Peer peer) => Array.IndexOf(s_peers, peer) >= 0;

    /// <param name="send">Whether components send to it.</param>
    public static bool IsRegistered(Peer peer, out bool send)
    {
        lock (s_peersLock)
        {
            send = Array.IndexOf(s_sendPeers, peer) >= 0;
            return IsRegistered(peer);
        }
    }

    /// <summary>From now on components receive from this peer and, if wanted, send to it.</summary>
    public static void Register(Peer peer, bool send)
    {
        if (peer == null) throw new ArgumentNullException(nameof(peer), "No peer provided");

        bool isNew;
        lock (s_peersLock)
        {
            isNew = !IsRegistered(peer);
            if (isNew) s_peers = [.. s_peers, peer];
            s_sendPeers = [.. s_sendPeers.Where(known => known != peer), .. send ? (ReadOnlySpan<Peer>)[peer] : []];
        }

        if (!isNew) return;
        Info($"[Manager] Peer {peer.Remote} registered.");
        foreach (var component in GetComponents()) component.InvokeNetworkConnect(peer);
    }

    public static void Unregister(Peer peer)
    {
        if (peer == null) throw new ArgumentNullException(nameof(peer), "No peer provided");

        lock (s_peersLock)
        {
            if (!IsRegistered(peer)) return;
            s_peers = [.. s_peers.Where(known => known != peer)];
            s_sendPeers = [.. s_sendPeers.Where(known => known != peer)];
        }

        Info($"[Manager] Peer {peer.Remote} unregistered.");
        foreach (var component in GetComponents()) component.InvokeNetworkDisconnect(peer);
    }
}
