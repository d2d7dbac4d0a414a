using System.Runtime.CompilerServices;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// Protects a room server from connections that never join. The sender's address of a request may be forged, so components send to a peer
/// only after its first message. Who is no member waits outside, whatever they send: of too many, the oldest is disconnected, first of the
/// address that has the most. Messages beyond a peer's allowance are dropped.
/// </summary>
public class RoomDoor : Script
{
    public int MaxWaiting = 64;
    public int MaxWaitingOfAddress = 16;

    /// <summary>Without a first message. The room closes the others itself, which takes a while when they do not answer.</summary>
    public float SilenceSeconds = 15;

    private readonly Lock _lock = new();
    private readonly ConditionalWeakTable<Peer, PlayerAllowance> _allowances = [];
    private readonly ReportedPeers _reported = new();

    // Everybody who is connected, the oldest first.
    private readonly List<(Peer Peer, double Arrival)> _connected = [];
    private NetcodeRoom _room = null!;

    protected override void OnCreate()
    {
        _room = GetBelow<NetcodeRoom>()!;
        _room.OnLeaveRoom.Add(this, LetWaitAgain);
        var host = Get<NetworkHost>()!;
        host.AutoRegister = false;
        host.AcceptsMessage = AcceptsMessage;
        host.MaxConnections = NetcodeRoom.MaxPlayers + 2 * MaxWaiting;   // disconnected peers leave in the background
        host.PeerEvents.OnConnect += Add;
        host.PeerEvents.OnReceive += HandleFirstMessage;
        host.PeerEvents.OnDisconnect += (peer, _, _, _) => Remove(peer);
        Repeat(1, 1, DropWaiting);
    }

    private void Add(Peer peer)
    {
        lock (_lock) _connected.Add((peer, Time.UnscaledNow));
        DropWaiting();
    }

    private void Remove(Peer peer)
    {
        lock (_lock) _connected.RemoveAll(connected => connected.Peer == peer);
    }

    private void LetWaitAgain(Peer peer)
    {
        lock (_lock)
            if (_connected.RemoveAll(connected => connected.Peer == peer) > 0) _connected.Add((peer, Time.UnscaledNow));
    }

    private bool AcceptsMessage(Peer peer, int bytes)
    {
        var allowance = _allowances.GetValue(peer, static _ => new PlayerAllowance(mostSavedBytes: 512 * 1024));
        bool isAdmitted;
        lock (allowance) isAdmitted = allowance.TryUse(bytes, Host.Now);
        if (!isAdmitted && _reported.IsFirst(peer)) Log.Warning($"{peer.Remote} says more than any game would. Part of it is dropped.");
        return isAdmitted;
    }

    // The components have missed this first message.
    private void HandleFirstMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsRegistered(peer)) return;

        NetworkManager.Register(peer, send: true);
        NetworkManager.Receive(peer, reader, info);
    }

    private void DropWaiting()
    {
        List<Peer> dropped = [];
        lock (_lock)
        {
            var waiting = _connected.Where(connected => _room.GetRoomPlayerByPeer(connected.Peer) == null).ToList();
            var silentSince = Time.UnscaledNow - SilenceSeconds;
            foreach (var (peer, arrival) in waiting)
                if (arrival < silentSince && !NetworkManager.IsRegistered(peer)) dropped.Add(peer);
            waiting.RemoveAll(one => dropped.Contains(one.Peer));
            while (FindOneTooMany(waiting) is { } peer)
            {
                dropped.Add(peer);
                waiting.RemoveAll(one => one.Peer == peer);
            }

            _connected.RemoveAll(connected => dropped.Contains(connected.Peer));
        }

        dropped.ForEach(peer => peer.Dispose());
    }

    private Peer? FindOneTooMany(List<(Peer Peer, double Arrival)> waiting)
    {
        var crowd = waiting.GroupBy(one => one.Peer.Remote.Address).MaxBy(group => group.Count());
        return crowd != null && (waiting.Count > MaxWaiting || crowd.Count() > MaxWaitingOfAddress) ? crowd.First().Peer : null;
    }
}
