using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Scene.Components;

// What spawners of different machines tell each other, and what becomes of copies whose maker has left.
public sealed partial class NetworkSpawner
{
    private const float DoubtSeconds = 2f;

    // An answer may be hundreds of messages. Whoever asks again meanwhile gets the next one then.
    private const float AnswerPause = 1f;

    private readonly Dictionary<Peer, bool> _hasAskedAgain = [];

    public override void OnNetworkRegister() => TellAll();

    public override void OnNetworkConnect(Peer peer) => Run(() => SyncNetworkState(peer, requestAuthority: true));

    public override void OnNetworkDisconnect(Peer peer) => Run(() => Lose(peer));

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsLocal(peer)) return;

        var isTheirOwn = NetworkManager.IsFirstHand(reader);
        var header = reader.ReadByte();
        switch ((SpawnerHeader)header)
        {
            case SpawnerHeader.Request:
                Run(() => Answer(peer));
                break;
            case SpawnerHeader.Spawn or SpawnerHeader.Prespawn:
                reader.Reset(reader.Position - 1);
                var spawn = NetworkMessageSpawn.Read(reader);
                if (spawn.IsValid) Run(() => Hear(peer, spawn));
                else
                    WarnOnce(
                        peer, $"Received spawn for invalid {(spawn.PrefabID.IsInvalid ? "ID" : "place")} from {peer.Remote}. Ignoring.");
                break;
            case SpawnerHeader.Despawn:
                var id = reader.ReadNetworkID();
                Run(() => HearDespawn(peer, id, isTheirOwn));
                break;
            default:
                WarnOnce(peer, $"Received invalid header {header} from {peer.Remote}. Ignoring.");
                break;
        }
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !NetworkManager.IsLocal(peer) && (!Locked || !Authority) && reader.Available > 0
        && Enum.IsDefined((SpawnerHeader)reader.ReadByte());

    private void TellAll()
    {
        foreach (var peer in GetNetworkPeers()) SyncNetworkState(peer);
    }

    private void SyncNetworkState(Peer peer, bool requestAuthority = false)
    {
        if (NetworkManager.IsLocal(peer)) return;

        TellCopies(peer);
        if (!Locked || !Authority && (requestAuthority || _authorityPeer == null)) Ask(peer);
    }

    private void Ask(Peer peer) => SendNetworkMessage(new NetworkMessageSpawnRequest(SyncChannel), peer);

    private void Answer(Peer peer)
    {
        if (_hasAskedAgain.ContainsKey(peer))
        {
            _hasAskedAgain[peer] = true;
            return;
        }

        TellCopies(peer);
        _hasAskedAgain[peer] = false;
        Run(() =>
        {
            if (_hasAskedAgain.Remove(peer, out var isWaiting) && isWaiting) Answer(peer);
        }, AnswerPause);
    }

    /// <summary>Everybody speaks for the copies that they made; on a locked spawner the side that decides speaks for all.</summary>
    private void TellCopies(Peer peer)
    {
        if (!Decides) return;

        foreach (var copy in _copies.Values)
            if (Locked || copy.Instance.Spawnee == null) SendNetworkMessage(copy.Describe(SyncChannel), peer);
    }

    private void Hear(Peer peer, NetworkMessageSpawn spawn)
    {
        if (!MayDecide(peer, "spawn", spawn.PrefabID)) return;
        if (_copies.TryGetValue(spawn.PrefabID, out var known))
        {
            Confirm(known, peer);
            return;
        }

        // A server's own spawns come by the hundred when a match begins.
        if (!Locked)
            Note(spawn.Index is { } index
                ? $"Received prespawn for ID {spawn.PrefabID} with index {index} from {peer.Remote}."
                : $"Received spawn for ID {spawn.PrefabID} from {peer.Remote}.");

        for (var i = 0; i < spawn.Components.Count; i++)
            if (spawn.Components[i].IsInvalid) WarnOnce(peer, $"Received spawn for invalid component {i} ID from {peer.Remote}. Ignoring.");

        var instance = TakePrespawned(spawn.Index);
        if (instance == null) instance = Demand(MakeAt(spawn.Position, spawn.Rotation));
        Keep(instance);
        instance.OnSpawnRemote(this, peer, spawn.PrefabID, spawn.Components);
        Remember(instance, spawn.Index);
    }

    private void HearDespawn(Peer peer, NetworkIdentity id, bool isTheirOwn)
    {
        if (!MayDecide(peer, "despawn", id) || !_copies.TryGetValue(id, out var copy)) return;

        var maker = copy.Instance.Spawnee;
        if (!Locked && (maker == null || maker != peer && !NetworkManager.PeersShareWorld))
        {
            WarnOnce(peer, $"Recieved despawn from {peer.Remote} but {(maker == null ? "we" : maker.Remote)} spawned it. Ignoring.");
            return;
        }

        Note($"Received despawn for ID {id} from {peer.Remote}.");
        // A server that lost somebody says so in its own name. They may still be with its neighbour.
        if (isTheirOwn && IsSharedBeside(peer)) Doubt([copy]);
        else Remove(copy);
    }

    /// <summary>On a locked spawner one side decides, and the others follow whoever does.</summary>
    private bool MayDecide(Peer peer, string what, NetworkIdentity id)
    {
        if (!Locked) return true;
        if (Authority) WarnOnce(peer, $"Recieved {what} from {peer.Remote} for ID {id} but we have authority. Ignoring.");
        else _authorityPeer = peer;
        return !Authority;
    }

    private void Lose(Peer peer)
    {
        if (NetworkManager.IsLocal(peer)) return;

        if (_authorityPeer == peer)
        {
            _authorityPeer = null;
            foreach (var other in GetNetworkPeers()) Ask(other);
        }

        var orphans = _copies.Values.Where(copy => copy.Instance.Spawnee == peer).ToArray();
        if (orphans.Length == 0) return;
        if (NetworkManager.PeersShareWorld) Doubt(orphans);
        else if (!Locked && Authority) foreach (var orphan in orphans) Adopt(orphan);
    }

    /// <summary>Whoever made it is gone for good, and we are the one to tell the others.</summary>
    private void Adopt(Copy orphan)
    {
        orphan.Instance.Spawnee = null;
        Despawn(orphan.Instance);
    }

    private bool IsSharedBeside(Peer peer) => NetworkManager.PeersShareWorld && GetNetworkPeers().Any(other => other != peer);

    /// <summary>Keeps copies until another server of the world has had time to speak for them.</summary>
    private void Doubt(IReadOnlyList<Copy> copies)
    {
        var doubt = new object();
        foreach (var copy in copies) copy.Doubt = doubt;
        foreach (var peer in GetNetworkPeers()) Ask(peer);
        Run(() =>
        {
            foreach (var copy in copies)
                if (copy.Doubt == doubt) Remove(copy);
        }, DoubtSeconds);
    }

    private static void Confirm(Copy copy, Peer peer)
    {
        if (copy.Instance.Spawnee == null) return;

        copy.Instance.Spawnee = peer;
        copy.Doubt = null;
    }

    private void Remove(Copy copy)
    {
        Forget(copy.Instance, announce: false);
        copy.Instance.Object.Destroy();
    }
}
