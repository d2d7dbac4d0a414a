/*
 * Tracks, for each network identity, the local component and the peers that reported having it,
 * and tells the component when such a peer comes or goes. Local registrations and notices from
 * peers both end in Track and DropIfEmpty, which send a notice of their own when an identity first
 * appears or its last holder is gone. When a connection opens, each side lists its identities to
 * the other. One instance serves the whole run, under a fixed identity, so that the registrars of
 * different machines reach each other.
 */
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace Corvane.Scene.Components;

/// <summary>A networked component that is notified which peers have its counterparts. Called on the main thread.</summary>
public interface INetworkRegisterable
{
    /// <summary>That peer has a counterpart, or knows somebody who has.</summary>
    void OnNetworkRegister(Peer remote);

    /// <summary>
    /// That peer has dropped the identity: it has neither a component of its own nor a peer listed
    /// for it.
    /// </summary>
    void OnNetworkUnregister(Peer remote);
}

/// <summary>Keeps which peers have which <see cref="INetworkRegisterable"/>. Changes are relayed from peer to peer, once.</summary>
public sealed class NetworkRegistrar : NetworkComponent
{
    public static readonly NetworkIdentity DefaultNetworkID = NetworkIds.Registrar;

    public byte SyncChannel;

    private static NetworkRegistrar? s_instance;
    private readonly Dictionary<NetworkIdentity, Tracker> _trackers = [];

    static NetworkRegistrar() => Statics.OnReset(static () => s_instance = null);

    /// <summary>
    /// These numbers travel between machines, so all of them have to agree on them.
    /// </summary>
    private enum Header : byte { Register = 1, Unregister = 2, Connect = 3, Disconnect = 4 }

    /// <summary>The one for the whole run; made when there is none.</summary>
    public static NetworkRegistrar GetInstance()
    {
        if (s_instance == null) s_instance = Find.First<NetworkRegistrar>();
        if (s_instance != null) return s_instance;

        var made = new SceneObject(nameof(NetworkRegistrar)).Add<NetworkRegistrar>();
        s_instance = made;
        // Registered under the fixed identity rather than a generated one, since nothing else
        // tells other machines which object to address.
        NetworkManager.Register(made, DefaultNetworkID);
        return made;
    }

    protected override void OnCreate()
    {
        // A second instance removes itself and leaves the trackers of the first in use.
        if (s_instance != null && s_instance != this)
        {
            Destroy();
            return;
        }

        s_instance = this;
        Object.SetParent(null);
        Scenes.Keep(Object);
    }

    public override void OnNetworkConnect(Peer peer) => Run(() =>
    {
        // Asks the peer for its list, while the next line sends ours. Receiving Connect is
        // answered with List alone, so the two sides don't keep asking each other. Listing an
        // identity twice does no harm, because Add ignores known peers.
        SendNetworkMessage(new Notice(Header.Connect, null, SyncChannel), peer);
        List(peer);
    });

    public override void OnNetworkDisconnect(Peer peer) => Run(() =>
    {
        SendNetworkMessage(new Notice(Header.Disconnect, null, SyncChannel), peer);
        Forget(peer);
    });

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        var header = (Header)reader.ReadByte();
        // Connect and Disconnect carry no identity, so reading one for them would run past the
        // message.
        var id = header is Header.Register or Header.Unregister ? reader.ReadNetworkID() : default;
        switch (header)
        {
            case Header.Register: Run(() => Add(id, peer)); break;
            case Header.Unregister: Run(() => Remove(id, peer)); break;
            case Header.Connect: Run(() => List(peer)); break;
            case Header.Disconnect: Run(() => Forget(peer)); break;
            default: WarnOnce(peer, $"Received invalid header {(byte)header} from {peer.Remote}. Ignoring."); break;
        }
    }

    /// <summary>
    /// Notices are not passed on as they are. Track and DropIfEmpty send new ones when something
    /// changed here, so each peer speaks for itself.
    /// </summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) => false;

    public override void OnNetworkRegister(NetworkComponent component)
    {
        if (component is INetworkRegisterable own) Track(component.NetworkID, source: null).Component = own;
    }

    public override void OnNetworkUnregister(NetworkComponent component)
    {
        if (component is not INetworkRegisterable) return;

        // It has lost its identity by now.
        foreach (var (id, tracker) in _trackers)
        {
            // Compared by reference, as the key can no longer be taken from the component.
            if (!ReferenceEquals(tracker.Component, component)) continue;

            tracker.Component = null;
            DropIfEmpty(id, tracker, source: null);
        }
    }

    private void Add(NetworkIdentity id, Peer peer)
    {
        Info($"Component {id} registered on {peer.Remote}.");
        var tracker = Track(id, peer);
        // Add returns false for a peer already listed, so a repeated notice doesn't notify the
        // component again.
        if (tracker.Peers.Add(peer)) tracker.Component?.OnNetworkRegister(peer);
    }

    private void Remove(NetworkIdentity id, Peer peer)
    {
        if (!_trackers.TryGetValue(id, out var tracker)) return;

        Info($"Component {id} unregistered from {peer.Remote}.");
        // Remembered before the tracker may be dropped; a peer that was not listed causes no
        // notification.
        var wasThere = tracker.Peers.Remove(peer);
        DropIfEmpty(id, tracker, peer);
        if (wasThere) tracker.Component?.OnNetworkUnregister(peer);
    }

    private void List(Peer peer)
    {
        foreach (var id in _trackers.Keys) SendNetworkMessage(new Notice(Header.Register, id, SyncChannel), peer);
    }

    private void Forget(Peer peer)
    {
        // DropIfEmpty may remove the current entry. A Dictionary allows that during enumeration,
        // whereas adding one would throw.
        foreach (var (id, tracker) in _trackers)
            if (tracker.Peers.Remove(peer)) DropIfEmpty(id, tracker, source: null);
    }

    private Tracker Track(NetworkIdentity id, Peer? source)
    {
        // A known identity ends here without a notice. That stops a registration from circling:
        // from A over B and C back to A, it finds A's tracker and goes no further.
        if (_trackers.TryGetValue(id, out var known)) return known;

        SendNetworkMessage(new Notice(Header.Register, id, SyncChannel), peer => peer != source);
        return _trackers[id] = new();
    }

    private void DropIfEmpty(NetworkIdentity id, Tracker tracker, Peer? source)
    {
        // An identity stays while anyone holds it: if the local component goes but one peer is
        // still listed, the others hear nothing yet.
        if (tracker.Component != null || tracker.Peers.Count > 0) return;

        _trackers.Remove(id);
        SendNetworkMessage(new Notice(Header.Unregister, id, SyncChannel), peer => peer != source);
    }

    private sealed class Tracker
    {
        public INetworkRegisterable? Component { get; set; }
        public HashSet<Peer> Peers { get; } = [];
    }

    private sealed class Notice(Header header, NetworkIdentity? id, byte channel) : ComponentMessage
    {
        public override byte Channel => channel;

        public override void Write(Writer writer)
        {
            writer.Write((byte)header);
            if (id is { } about) writer.Write(about);
        }
    }
}
