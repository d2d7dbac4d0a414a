using System.Runtime.CompilerServices;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace KorvelEngine.MatchmakingSystem;

/// <summary>
/// Protects a room server from connections that never join. The sender's address of a request may be forged, so components send to a peer
/// only after its first message. When too many peers have sent nothing, the oldest is disconnected. Messages beyond a peer's allowance are
/// dropped.
/// </summary>
public class RoomDoor : Script
{
    public int MaxSilent = 64;
    public float SilenceSeconds = 15;

    private readonly Lock _lock = new();
    private readonly ConditionalWeakTable<Peer, Allowance> _allowances = [];
    private readonly ReportedPeers _reported = new();

    // The oldest first.
    private readonly List<(Peer Peer, double Arrival)> _silent = [];

    protected override void OnCreate()
    {
        var host = Get<NetworkHost>()!;
        host.AutoRegister = false;
        host.AcceptsMessage = AcceptsMessage;
        host.MaxConnections = NetcodeRoom.MaxPlayers + 2 * MaxSilent;   // disconnected peers leave in the background
        host.PeerEvents.OnConnect += AddSilent;
        host.PeerEvents.OnReceive += HandleFirstMessage;
        host.PeerEvents.OnDisconnect += (peer, _, _, _) => RemoveSilent(peer);
        Repeat(1, 1, () => DropSilent(before: Time.UnscaledNow - SilenceSeconds));
    }

    private void AddSilent(Peer peer)
    {
        lock (_lock) _silent.Add((peer, Time.UnscaledNow));
        DropSilent(before: double.NegativeInfinity);
    }

    private bool AcceptsMessage(Peer peer, int bytes)
    {
        var isAdmitted = _allowances.GetOrCreateValue(peer).TryUse(bytes);
        if (!isAdmitted && _reported.IsFirst(peer)) Log.Warning($"{peer.Remote} says more than any game would. Part of it is dropped.");
        return isAdmitted;
    }

    // The components have missed this first message.
    private void HandleFirstMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsRegistered(peer)) return;

        RemoveSilent(peer);
        NetworkManager.Register(peer, send: true);
        NetworkManager.Receive(peer, reader, info);
    }

    private void RemoveSilent(Peer peer)
    {
        lock (_lock) _silent.RemoveAll(silent => silent.Peer == peer);
    }

    private void DropSilent(double before)
    {
        List<Peer> dropped = [];
        lock (_lock)
        {
            while (_silent.Count > MaxSilent || _silent is [var oldest, ..] && oldest.Arrival < before)
            {
                dropped.Add(_silent[0].Peer);
                _silent.RemoveAt(0);
            }
        }

        dropped.ForEach(peer => peer.Dispose());
    }

    // A player in a match sends a quarter of this. At its start each client requests the states of hundreds of objects.
    private sealed class Allowance
    {
        private readonly RateLimit _messages = new(perSecond: 400, mostSaved: 6000);
        private readonly RateLimit _bytes = new(perSecond: 32 * 1024, mostSaved: 512 * 1024);

        public bool TryUse(int bytes)
        {
            lock (_messages) return _messages.TryUse(1, Host.Now) && _bytes.TryUse(bytes, Host.Now);
        }
    }
}
