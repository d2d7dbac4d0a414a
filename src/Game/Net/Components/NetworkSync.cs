using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Scene.Components;

/// <summary>At which moment of a frame a component sends or applies its state.</summary>
public enum NetworkSyncModeMethod : byte { None = 0, Frame = 1, PhysicsStep = 2, LateFrame = 3 }

/// <summary>
/// A state that its owner sends and the others apply. Peers without a state request it, and treat the last sender as the owner. On the
/// object of a <see cref="NetworkAuthority"/>, that component decides who the owner is.
/// </summary>
public abstract class NetworkSync : NetworkComponent, INetworkAuthoritative
{
    // Requests that arrive within this time are answered together.
    private const float ReplyDelay = 0.05f;

    /// <summary>This machine owns it. Templates say false, or each copy of another player would begin as ours.</summary>
    public bool Authority;

    public byte SyncChannel;
    public NetworkSyncModeMethod SyncMethod = NetworkSyncModeMethod.Frame;

    /// <summary>Seconds from the sending of a state to its display. They hide differences in latency.</summary>
    public float ReceiveDelay = 0.1f;

    /// <summary>On a server that knows the owner: whose states are accepted and relayed. Called on network threads.</summary>
    public Func<Peer, bool>? IsTrusted;

    private readonly List<Peer> _requesters = [];
    private volatile Peer? _authorityPeer;

    public bool IsAuthority => Authority;

    /// <summary>The peer that last sent a state; null before the first one, and for the owner.</summary>
    protected Peer? AuthorityPeer => _authorityPeer;

    protected override void OnFrame()
    {
        if (SyncMethod == NetworkSyncModeMethod.Frame && IsRegisteredOnNetwork) SyncUpdate();
    }

    protected override void OnPhysicsStep()
    {
        if (SyncMethod == NetworkSyncModeMethod.PhysicsStep && IsRegisteredOnNetwork) SyncUpdate();
    }

    protected override void OnLateFrame()
    {
        if (SyncMethod == NetworkSyncModeMethod.LateFrame && IsRegisteredOnNetwork) SyncUpdate();
    }

    public void SetAuthority(bool authority) => OnNetworkAuthorityUpdate(authority, Host.Now);

    public virtual void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp)
    {
        if (authority == Authority) return;

        Info($"Authority {(authority ? "gained" : "lost")}.");
        Authority = authority;
        _authorityPeer = null;
        if (IsRegisteredOnNetwork) SyncOrRequest();
    }

    public override void OnNetworkRegister() => SyncOrRequest();

    public override void OnNetworkConnect(Peer peer)
    {
        if (!Authority && _authorityPeer == null && !NetworkManager.IsLocal(peer)) RequestState(peer);
    }

    public override void OnNetworkDisconnect(Peer peer)
    {
        if (_authorityPeer != peer) return;

        _authorityPeer = null;
        if (!Authority) RequestState([.. GetNetworkSendPeers()]);
    }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsLocal(peer) || !IsSenderAllowed(peer, reader)) return;

        if (reader.Available == 0) Run(() => QueueReply(peer));
        else if (Authority) WarnOnce(peer, DescribeIgnoredUpdate(peer));
        else AcceptState(peer, reader, info);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !Authority && !NetworkManager.IsLocal(peer) && IsSenderAllowed(origin, reader);

    /// <summary>At the chosen moment of every frame, for the owner and for those who follow.</summary>
    protected abstract void SyncUpdate();

    /// <summary>Sends the whole state, to one peer or with null to all.</summary>
    protected abstract void SendNetworkState(Peer? peer);

    /// <summary>Reads a state from the owner. Called on a network thread.</summary>
    protected abstract void ReadNetworkState(Peer peer, Reader reader, MessageReceived info);

    /// <summary>The warning for a state that somebody sends to its owner.</summary>
    private protected virtual string DescribeIgnoredUpdate(Peer peer) => $"Recieved update from {peer.Remote}. Ignoring.";

    protected void Send(Corvane.Netcode.Transport.IMessage message, Peer? peer)
    {
        if (peer == null) SendNetworkMessage(message);
        else SendNetworkMessage(message, [peer]);
    }

    /// <summary>For when the component that it synchronises is missing.</summary>
    protected void GiveUp(string why)
    {
        Warn(why);
        Enabled = false;
    }

    /// <summary>Seconds until what was sent at a time is <see cref="ReceiveDelay"/> old.</summary>
    protected float SecondsUntilShown(HostTimestamp sent) => Math.Clamp(ReceiveDelay - (float)sent.Elapsed.Seconds, 0, ReceiveDelay);

    // An empty message is a request for the state, which everybody may send.
    private protected bool IsSenderAllowed(Peer peer, Reader reader) => IsTrusted == null || reader.Available == 0 || IsTrusted(peer);

    private void AcceptState(Peer peer, Reader reader, MessageReceived info)
    {
        _authorityPeer = peer;
        ReadNetworkState(peer, reader, info);
    }

    private void SyncOrRequest()
    {
        if (Authority) SendNetworkState(null);
        else RequestState([.. GetNetworkSendPeers()]);
    }

    private void RequestState(params Peer[] peers) => SendNetworkMessage(new NetworkMessageRequest(SyncChannel), peers);

    private void QueueReply(Peer peer)
    {
        if (!Authority || _requesters.Contains(peer)) return;

        _requesters.Add(peer);
        if (_requesters.Count == 1) Run(SendReplies, ReplyDelay);
    }

    private void SendReplies()
    {
        foreach (var peer in _requesters)
            if (Authority) SendNetworkState(peer);
        _requesters.Clear();
    }
}
