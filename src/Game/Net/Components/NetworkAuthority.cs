using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace Corvane.Scene.Components;

/// <summary>
/// Decides which machine owns an object, and notifies the object's components. Whoever wants it may claim it; when it is locked, the side
/// with <see cref="Authority"/> decides.
/// </summary>
public sealed class NetworkAuthority : NetworkComponent, INetworkAuthoritative
{
    public byte SyncChannel;

    /// <summary>This side decides about a locked object, and owns the object from its first frame when nobody else does.</summary>
    public bool Authority = true;

    public bool Locked;

    private INetworkAuthoritative[] _components = [];
    private Peer? _authorityPeer;
    private uint _priority;

    public bool IsAuthority => Authority;

    /// <summary>This machine owns the object.</summary>
    public bool IsOwner { get; private set; }

    /// <summary>Who owns it, as far as we gave it away or lost it to them.</summary>
    public Peer? Owner { get; private set; }

    /// <summary>Since when the object has its owner.</summary>
    public HostTimestamp Timestamp { get; private set; } = Host.Now;

    /// <summary>The components that are notified of the owner.</summary>
    public IReadOnlyList<INetworkAuthoritative> GetAuthoritativeComponents() => _components;

    private float Age => IsOwner ? (float)(Host.Now - Timestamp).Seconds : 0;

    protected override void OnFirstFrame()
    {
        if (Authority && !IsOwner && Owner == null)
        {
            Change(true, null, Host.Now);
            if (IsRegisteredOnNetwork) SyncAll();
        }

        base.OnFirstFrame();
        Rebind();
    }

    /// <summary>Takes the object. Of two claims the higher wins; among those of 0 the older, else the newer.</summary>
    public void Claim(uint priority)
    {
        if (Locked && IsOwner) return;
        if (Locked && !Authority)
        {
            Warn("Attempted to claim ownership on a locked authority.");
            return;
        }

        if (Locked) RevokeFromOwner();
        else AnnounceClaim(priority);
        Change(true, null, Host.Now, priority);
    }

    /// <summary>Gives the object to somebody. A peer of this process means this machine.</summary>
    public void Grant(Peer peer)
    {
        if (peer == null) throw new ArgumentNullException(nameof(peer), "Peer is null");
        if (peer == Owner) return;
        if (Locked && !Authority)
        {
            Warn($"Attempted to grant ownership to {peer.Remote} without authority.");
            return;
        }

        if (Locked) RevokeFromOwner();
        var isOurs = NetworkManager.IsLocal(peer);
        Info($"Ownership granted {(isOurs ? "locally " : "")}to {peer.Remote}.");
        if (!isOurs) Send(AuthorityHeader.Grant, peer);
        Change(isOurs, isOurs ? null : peer, Host.Now);
    }

    /// <summary>Sets whether this side decides about the object. The owner stays the same.</summary>
    public void SetAuthority(bool authority)
    {
        if (authority == Authority) return;

        Info($"Authority {(authority ? "gained" : "lost")}.");
        Authority = authority;
        if (authority) _authorityPeer = null;
        if (IsRegisteredOnNetwork) SyncAll();
    }

    void INetworkAuthoritative.OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp) => SetAuthority(authority);

    /// <summary>Searches for the components to notify again, after some were added.</summary>
    public void Rebind()
    {
        // Components below another authority belong to that one.
        var found = Object.GetAllBelow<INetworkAuthoritative>(inactiveToo: true)
            .FindAll(component => component is NetworkComponent own and not NetworkAuthority
                && own.GetAbove<NetworkAuthority>(inactiveToo: true) == this);
        if (found.SequenceEqual(_components)) return;

        if (_components.Length > 0) Info("Components changed.");
        _components = [.. found];
        NotifyComponents();
    }

    public override void OnNetworkRegister() => SyncAll();

    public override void OnNetworkConnect(Peer peer) => Run(() => SyncNetworkState(peer, requestAuthority: true));

    public override void OnNetworkDisconnect(Peer peer) => Run(() => HandleDisconnect(peer));

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info)
    {
        if (NetworkManager.IsLocal(peer)) return;

        var header = (AuthorityHeader)reader.ReadByte();

        // These two are accepted only from a direct peer, not when they were relayed.
        if (header is AuthorityHeader.Grant or AuthorityHeader.Revoke && (reader.Available > 0 || !NetworkManager.IsDirect(reader)))
            return;

        var (priority, seconds) = header == AuthorityHeader.Claim ? (reader.ReadUInt32(), reader.ReadSingle()) : (0, 0);
        if (seconds is not (>= 0 and < 1e6f)) return;

        Run(() => Receive(peer, header, info.Timestamp, priority, HostTimespan.FromSeconds(seconds)));
    }

    /// <summary>Grants and revokes are not relayed.</summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !NetworkManager.IsLocal(peer) && (AuthorityHeader)reader.ReadByte() switch
        {
            AuthorityHeader.Claim => !Locked,
            AuthorityHeader.Request => !Locked || !Authority,
            _ => false,
        };

    private void Receive(Peer peer, AuthorityHeader header, HostTimestamp time, uint priority, HostTimespan age)
    {
        switch (header)
        {
            case AuthorityHeader.Request when Locked ? Authority : IsOwner: SyncNetworkState(peer); break;
            case AuthorityHeader.Request: break;
            case AuthorityHeader.Claim: ReceiveClaim(peer, priority, time - age, time); break;
            case AuthorityHeader.Grant or AuthorityHeader.Revoke: ReceiveGrantOrRevoke(peer, header == AuthorityHeader.Grant, time); break;
            default: WarnOnce(peer, $"Received invalid header {(byte)header} from {peer.Remote}. Ignoring."); break;
        }
    }

    private void ReceiveClaim(Peer peer, uint priority, HostTimestamp claimed, HostTimestamp time)
    {
        if (Locked) WarnOnce(peer, $"Ownership claimed by {peer.Remote} but authority is locked. Ignoring.");
        if (Locked || !IsOwner) return;

        var isOurs = priority != _priority ? _priority > priority : priority == 0 ? Timestamp < claimed : Timestamp > claimed;
        if (isOurs)
        {
            if (priority != _priority)
                Info($"Ownership claimed by {peer.Remote} with priority {priority} but we have priority {_priority}. Reclaiming back.");
            else
                WarnOnce(peer, $"Ownership claimed by {peer.Remote}, but we claimed {HostTimespan.Abs(claimed - Timestamp).Seconds} "
                    + $"seconds {(priority == 0 ? "earlier" : "after")}. Reclaiming back.");

            SyncNetworkState(peer);
            return;
        }

        Info($"Ownership claimed by {peer.Remote} with priority {priority}.");
        Change(false, peer, time);
    }

    /// <summary>The object was granted to us, or taken away.</summary>
    private void ReceiveGrantOrRevoke(Peer peer, bool isOurs, HostTimestamp time)
    {
        if (Locked && Authority)
        {
            WarnOnce(peer, $"{(isOurs ? "Granted" : "Revoked")} ownership by {peer.Remote} but we have authority. Ignoring.");
            return;
        }

        if (Locked) FollowAuthority(peer);
        if (isOurs == IsOwner) return;

        Info($"{(isOurs ? "Granted" : "Revoked")} ownership by {peer.Remote}.");
        if (isOurs && !Locked) SendNetworkMessage(new NetworkMessageClaim(0, 0, SyncChannel));
        Change(isOurs, isOurs ? null : peer, time);
    }

    /// <summary>When another peer decided until now, it is asked whether it still does.</summary>
    private void FollowAuthority(Peer peer)
    {
        var former = _authorityPeer;
        _authorityPeer = peer;
        if (former is { Connected: true } && former != peer) Send(AuthorityHeader.Request, former);
    }

    private void HandleDisconnect(Peer peer)
    {
        if (NetworkManager.IsLocal(peer)) return;

        if (_authorityPeer == peer)
        {
            _authorityPeer = null;
            if (Locked && !Authority) SyncAll();
        }

        if (Owner != peer) return;
        Owner = null;
        if (Locked && !Authority) return;

        Info($"Owner {peer.Remote} disconnected. {(Locked ? "Ownership revoked" : "Reclaiming ownership")}.");
        Change(true, null, Host.Now);
        SyncAll();
    }

    private void SyncAll()
    {
        foreach (var peer in GetNetworkPeers()) SyncNetworkState(peer);
    }

    /// <summary>Sends a peer the owner of the object, or requests it when it is not known here.</summary>
    /// <param name="requestAuthority">Also sends the request when another peer is already the authority.</param>
    private void SyncNetworkState(Peer peer, bool requestAuthority = false)
    {
        if (NetworkManager.IsLocal(peer)) return;

        if (Locked && Authority) Send(peer == Owner ? AuthorityHeader.Grant : AuthorityHeader.Revoke, peer);
        else if (!Locked && IsOwner) SendNetworkMessage(new NetworkMessageClaim(_priority, Age, SyncChannel), peer);
        else if (!Locked || requestAuthority || _authorityPeer == null) Send(AuthorityHeader.Request, peer);
    }

    private void Send(AuthorityHeader header, Peer peer) => SendNetworkMessage(new NetworkMessageAuthority(header, SyncChannel), peer);

    private void AnnounceClaim(uint priority)
    {
        Info("Claiming ownership.");
        SendNetworkMessage(new NetworkMessageClaim(priority, 0, SyncChannel));
    }

    private void RevokeFromOwner()
    {
        if (Owner is not { Connected: true } owner) return;

        Info($"Ownership revoked from {owner.Remote}.");
        Send(AuthorityHeader.Revoke, owner);
    }

    private void Change(bool isOurs, Peer? owner, HostTimestamp time, uint priority = 0)
    {
        IsOwner = isOurs;
        Owner = owner;
        Timestamp = time;
        _priority = priority;
        NotifyComponents();
    }

    private void NotifyComponents()
    {
        foreach (var component in _components)
        {
            try
            {
                component.OnNetworkAuthorityUpdate(IsOwner, Timestamp);
            }
            catch (Exception error)
            {
                NetworkManager.Report(error, component as SceneThing);
            }
        }
    }
}
