using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;

namespace Corvane.Scene.Components;

/// <summary>At which moment of a frame a component looks after its state.</summary>
public enum NetworkSyncModeMethod : byte { None = 0, Frame = 1, PhysicsStep = 2, LateFrame = 3 }

/// <summary>
/// Something that one machine owns and the others follow: the owner tells how it stands, the others ask when they are new and believe
/// whoever told them last. On the object of a <see cref="NetworkAuthority"/>, that one says who owns it.
/// </summary>
public abstract class NetworkSync : NetworkComponent, INetworkAuthoritative
{
    // Many newcomers at once get one answer together.
    private const float AnswerSeconds = 0.05f;

    /// <summary>This machine owns it. Templates say false, or each copy of another player would begin as ours.</summary>
    public bool Authority;

    public byte SyncChannel;
    public NetworkSyncModeMethod SyncMethod = NetworkSyncModeMethod.Frame;

    /// <summary>How old in seconds things are when they are shown here. It hides that some take longer on their way.</summary>
    public float ReceiveDelay = 0.1f;

    /// <summary>On a server that knows the owner: whose states count and are relayed. Asked on threads of the network.</summary>
    public Func<Peer, bool>? IsTrusted;

    private readonly List<Peer> _askers = [];
    private volatile Peer? _authorityPeer;

    public bool IsAuthority => Authority;

    /// <summary>Whom we believe; null while nobody has told us anything, and for the owner.</summary>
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

        Note($"Authority {(authority ? "gained" : "lost")}.");
        Authority = authority;
        _authorityPeer = null;
        if (IsRegisteredOnNetwork) SyncOrRequest();
    }

    public override void OnNetworkRegister() => SyncOrRequest();

    public override void OnNetworkConnect(Peer peer)
    {
        if (!Authority && _authorityPeer == null && !NetworkManager.IsLocal(peer)) Ask(peer);
    }

    public override void OnNetworkDisconnect(Peer peer)
    {
        if (_authorityPeer != peer) return;

        _authorityPeer = null;
        if (!Authority) Ask([.. GetNetworkSendPeers()]);
    }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsLocal(peer) || !MaySay(peer, reader)) return;

        if (reader.Available == 0) Run(() => Answer(peer));
        else if (Authority) WarnOnce(peer, DescribeIgnoredUpdate(peer));
        else AcceptState(peer, reader, info);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !Authority && !NetworkManager.IsLocal(peer) && MaySay(origin, reader);

    /// <summary>At the chosen moment of every frame, for the owner and for those who follow.</summary>
    protected abstract void SyncUpdate();

    /// <summary>Tells everything, to one peer or with null to all.</summary>
    protected abstract void SendNetworkState(Peer? peer);

    /// <summary>The owner told something. Still on the thread that it came on.</summary>
    protected abstract void ReadNetworkState(Peer peer, Reader reader, MessageReceived info);

    /// <summary>The warning for a state that somebody sends to its owner.</summary>
    private protected virtual string DescribeIgnoredUpdate(Peer peer) => $"Recieved update from {peer.Remote}. Ignoring.";

    protected void Send(Corvane.Netcode.Transport.IMessage message, Peer? peer)
    {
        if (peer == null) SendNetworkMessage(message);
        else SendNetworkMessage(message, [peer]);
    }

    /// <summary>What it should keep the same is not there.</summary>
    protected void GiveUp(string why)
    {
        Warn(why);
        Enabled = false;
    }

    /// <summary>Seconds until what was sent at a time is as old as everything else that is shown.</summary>
    protected float SecondsUntilShown(HostTimestamp sent) => Math.Clamp(ReceiveDelay - (float)sent.Elapsed.Seconds, 0, ReceiveDelay);

    // Everybody may ask.
    private protected bool MaySay(Peer peer, Reader reader) => IsTrusted == null || reader.Available == 0 || IsTrusted(peer);

    private void AcceptState(Peer peer, Reader reader, MessageReceived info)
    {
        _authorityPeer = peer;
        ReadNetworkState(peer, reader, info);
    }

    private void SyncOrRequest()
    {
        if (Authority) SendNetworkState(null);
        else Ask([.. GetNetworkSendPeers()]);
    }

    private void Ask(params Peer[] peers) => SendNetworkMessage(new NetworkMessageRequest(SyncChannel), peers);

    private void Answer(Peer peer)
    {
        if (!Authority || _askers.Contains(peer)) return;

        _askers.Add(peer);
        if (_askers.Count == 1) Run(AnswerAll, AnswerSeconds);
    }

    private void AnswerAll()
    {
        foreach (var peer in _askers)
            if (Authority) SendNetworkState(peer);
        _askers.Clear();
    }
}
