/*
 * Exchanges spawns, despawns and requests for copies with the spawners of other machines.
 * OnNetworkMessage reads a message and passes the work to Run, where HandleSpawn, HandleDespawn
 * and HandleRequest change _copies or answer. On an unlocked spawner each side speaks for the
 * copies it made, and a null Spawnee marks those; on a locked one the side with Authority decides,
 * and the others remember it in _authorityPeer. Where peers share a world, copies of a peer that
 * left are first marked and requested again, and removed if nobody confirms them in time.
 */
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Scene.Components;

// The messages between the spawners of different machines, and what happens to copies when the peer that made them disconnects.
public sealed partial class NetworkSpawner
{
    /// <summary>
    /// Has to be longer than ReplyInterval: a peer that has just replied holds back a repeated
    /// request for up to 1 second, which leaves about another second for the answer to travel.
    /// </summary>
    private const float ConfirmationSeconds = 2f;

    // A reply may be hundreds of messages, so a repeated request of the same peer waits for so many seconds.
    private const float ReplyInterval = 1f;

    // No message is resent for longer than this.
    private static readonly HostTimespan s_despawnMemory = HostTimespan.FromSeconds(60);

    /// <summary>
    /// A key means that the peer was answered within the last ReplyInterval; its value tells
    /// whether it has asked again since.
    /// </summary>
    private readonly Dictionary<Peer, bool> _hasRepeatedRequest = [];
    /// <summary>
    /// The latest despawn of each identity, with its sender and sequence number, for IsLate to
    /// compare spawns with.
    /// </summary>
    private readonly Dictionary<NetworkIdentity, (Peer Peer, ushort Number, HostTimestamp Time)> _despawned = [];

    public override void OnNetworkRegister() => SyncAll();

    public override void OnNetworkConnect(Peer peer) => Run(() => SyncNetworkState(peer, requestAuthority: true));

    public override void OnNetworkDisconnect(Peer peer) => Run(() => HandleDisconnect(peer));

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsLocal(peer)) return;

        var isTheirOwn = NetworkManager.IsDirect(reader);
        var header = reader.ReadByte();
        switch ((SpawnerHeader)header)
        {
            case SpawnerHeader.Request:
                Run(() => HandleRequest(peer));
                break;
            case SpawnerHeader.Spawn or SpawnerHeader.Prespawn:
                // The header byte was consumed above, but NetworkMessageSpawn.Read starts with it,
                // so the reader goes back by one.
                reader.Reset(reader.Position - 1);
                var spawn = NetworkMessageSpawn.Read(reader);
                var number = info.Sequence;
                if (spawn.IsValid) Run(() => HandleSpawn(peer, spawn, number));
                else
                    WarnOnce(
                        peer, $"Received spawn for invalid {(spawn.PrefabID.IsInvalid ? "ID" : "place")} from {peer.Remote}. Ignoring.");
                break;
            case SpawnerHeader.Despawn:
                var id = reader.ReadNetworkID();
                var despawnNumber = info.Sequence;
                Run(() => HandleDespawn(peer, id, isTheirOwn, despawnNumber));
                break;
            default:
                WarnOnce(peer, $"Received invalid header {header} from {peer.Remote}. Ignoring.");
                break;
        }
    }

    /// <summary>
    /// With a lock and authority here nothing is relayed, just as AcceptsFrom refuses spawns and
    /// despawns from others in that case. Available is checked first, so an empty message is not
    /// read.
    /// </summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !NetworkManager.IsLocal(peer) && (!Locked || !Authority) && reader.Available > 0
        && Enum.IsDefined((SpawnerHeader)reader.ReadByte());

    private void SyncAll()
    {
        foreach (var peer in GetNetworkPeers()) SyncNetworkState(peer);
    }

    private void SyncNetworkState(Peer peer, bool requestAuthority = false)
    {
        if (NetworkManager.IsLocal(peer)) return;

        SendCopies(peer);
        // Unlocked, any peer may have copies of its own, so each is asked. Locked, the side with
        // authority asks nobody, and the others ask while they know no authority or when the
        // caller insists.
        if (!Locked || !Authority && (requestAuthority || _authorityPeer == null)) RequestCopies(peer);
    }

    private void RequestCopies(Peer peer) => SendNetworkMessage(new NetworkMessageSpawnRequest(SyncChannel), peer);

    private void HandleRequest(Peer peer)
    {
        // Requests at 0, 0.2 and 0.5 seconds get one reply at once and one more at 1 second, which
        // covers both later ones and starts a new interval.
        if (_hasRepeatedRequest.ContainsKey(peer))
        {
            _hasRepeatedRequest[peer] = true;
            return;
        }

        SendCopies(peer);
        _hasRepeatedRequest[peer] = false;
        Run(() =>
        {
            if (_hasRepeatedRequest.Remove(peer, out var isWaiting) && isWaiting) HandleRequest(peer);
        }, ReplyInterval);
    }

    /// <summary>Each side sends the copies that it made; on a locked spawner the side with authority sends all.</summary>
    private void SendCopies(Peer peer)
    {
        if (!CanSpawn) return;

        foreach (var copy in _copies.Values)
            if (Locked || copy.Instance.Spawnee == null) SendNetworkMessage(copy.Describe(SyncChannel), peer);
    }

    private void NoteDespawn(Peer peer, NetworkIdentity id, ushort number)
    {
        // Old entries are cleared whenever a new despawn is noted, so no timer is needed. Removing
        // from a Dictionary while enumerating it is allowed.
        foreach (var (old, despawn) in _despawned)
            if (despawn.Time.Elapsed > s_despawnMemory) _despawned.Remove(old);
        _despawned[id] = (peer, number, Host.Now);
    }

    /// <summary>A spawn that was lost comes again, perhaps behind the despawn of the same copy.</summary>
    private bool IsLate(Peer peer, NetworkIdentity id, ushort? number) =>
        _despawned.TryGetValue(id, out var despawn) && despawn.Peer == peer && number is { } sent && (short)(sent - despawn.Number) < 0;

    private void HandleSpawn(Peer peer, NetworkMessageSpawn spawn, ushort? number)
    {
        // IsLate compares 16-bit numbers across their wraparound: after despawn 2, a spawn
        // numbered 65534 gives -4 and is dropped, while 5 gives 3 and passes. Numbers are compared
        // within one peer, and a spawn without a number is never late.
        if (!AcceptsFrom(peer, "spawn", spawn.PrefabID) || IsLate(peer, spawn.PrefabID, number)) return;
        // A spawn for a known copy makes no second instance; it counts as confirmation that the
        // copy still exists.
        if (_copies.TryGetValue(spawn.PrefabID, out var known))
        {
            Confirm(known, peer);
            return;
        }

        // A server's own spawns come by the hundred when a match begins.
        if (!Locked)
            Info(spawn.Index is { } index
                ? $"Received prespawn for ID {spawn.PrefabID} with index {index} from {peer.Remote}."
                : $"Received spawn for ID {spawn.PrefabID} from {peer.Remote}.");

        for (var i = 0; i < spawn.Components.Count; i++)
            if (spawn.Components[i].IsInvalid) WarnOnce(peer, $"Received spawn for invalid component {i} ID from {peer.Remote}. Ignoring.");

        var instance = TakePrespawned(spawn.Index);
        if (instance == null) instance = RequireNetworkPrefab(MakeAt(spawn.Position, spawn.Rotation));
        Attach(instance);
        // Sets the identities and Spawnee before Remember lists the copy, as Remember is given no
        // identity itself.
        instance.OnSpawnRemote(this, peer, spawn.PrefabID, spawn.Components);
        Remember(instance, spawn.Index);
    }

    private void HandleDespawn(Peer peer, NetworkIdentity id, bool isTheirOwn, ushort? number)
    {
        if (!AcceptsFrom(peer, "despawn", id)) return;
        // Noted even when the copy is unknown, because the despawn may have overtaken its spawn,
        // which IsLate then drops.
        if (number is { } sent) NoteDespawn(peer, id, sent);
        if (!_copies.TryGetValue(id, out var copy)) return;

        var maker = copy.Instance.Spawnee;
        // Without a lock, our own copies can't be despawned by others, and a peer's copy can be
        // despawned by that peer alone, unless the peers share a world.
        if (!Locked && (maker == null || maker != peer && !NetworkManager.PeersShareWorld))
        {
            WarnOnce(peer, $"Recieved despawn from {peer.Remote} but {(maker == null ? "we" : maker.Remote)} spawned it. Ignoring.");
            return;
        }

        Info($"Received despawn for ID {id} from {peer.Remote}.");
        // A server that has lost a player sends the despawn itself. The player may still be connected to another server.
        if (isTheirOwn && IsSharedWithOthers(peer)) RemoveUnlessConfirmed([copy]);
        else Remove(copy);
    }

    /// <summary>On a locked spawner only the side with authority spawns and despawns.</summary>
    private bool AcceptsFrom(Peer peer, string what, NetworkIdentity id)
    {
        if (!Locked) return true;
        // Without authority here, whoever sends a spawn or despawn on a locked spawner becomes the
        // known authority, even if the message turns out to be late or about an unknown copy.
        if (Authority) WarnOnce(peer, $"Recieved {what} from {peer.Remote} for ID {id} but we have authority. Ignoring.");
        else _authorityPeer = peer;
        return !Authority;
    }

    private void HandleDisconnect(Peer peer)
    {
        if (NetworkManager.IsLocal(peer)) return;

        if (_authorityPeer == peer)
        {
            _authorityPeer = null;
            // Another peer may decide now; the first spawn or despawn it sends makes it the new
            // _authorityPeer.
            foreach (var other in GetNetworkPeers()) RequestCopies(other);
        }

        // Copied to an array, since removing orphans changes _copies. If the peers share no world,
        // orphans stay here when the spawner is locked or this side lacks authority.
        var orphans = _copies.Values.Where(copy => copy.Instance.Spawnee == peer).ToArray();
        if (orphans.Length == 0) return;
        if (NetworkManager.PeersShareWorld) RemoveUnlessConfirmed(orphans);
        else if (!Locked && Authority) foreach (var orphan in orphans) DespawnOrphan(orphan);
    }

    /// <summary>Its owner has left for good, so the despawn has to be sent from here.</summary>
    private void DespawnOrphan(Copy orphan)
    {
        // Null marks the copy as our own from here on, so it has to be set before Despawn.
        orphan.Instance.Spawnee = null;
        Despawn(orphan.Instance);
    }

    private bool IsSharedWithOthers(Peer peer) => NetworkManager.PeersShareWorld && GetNetworkPeers().Any(other => other != peer);

    /// <summary>Removes copies after a moment, in which another server of the shared world can still confirm them.</summary>
    private void RemoveUnlessConfirmed(IReadOnlyList<Copy> copies)
    {
        // A new object for each call tells overlapping removals apart. If a copy is marked at 0
        // and again at 1.5 seconds, the first timer finds another mark at 2 seconds and leaves it,
        // and the second removes it at 3.5. The marks are set before the requests go out, so that
        // an answer can clear them.
        var removal = new object();
        foreach (var copy in copies) copy.PendingRemoval = removal;
        foreach (var peer in GetNetworkPeers()) RequestCopies(peer);
        Run(() =>
        {
            foreach (var copy in copies)
                if (copy.PendingRemoval == removal) Remove(copy);
        }, ConfirmationSeconds);
    }

    private static void Confirm(Copy copy, Peer peer)
    {
        // Our own copy stays ours. For others, the confirming peer takes over as Spawnee, so the
        // copy becomes an orphan when that peer leaves, not the earlier one.
        if (copy.Instance.Spawnee == null) return;

        copy.Instance.Spawnee = peer;
        copy.PendingRemoval = null;
    }

    private void Remove(Copy copy)
    {
        // Forgotten before it is destroyed, because OnDestroy of the prefab calls back into this
        // spawner. Nothing is announced, as the removal follows from another peer's despawn or
        // departure.
        Forget(copy.Instance, announce: false);
        copy.Instance.Object.Destroy();
    }
}
