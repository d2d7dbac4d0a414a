/*
 * Counts frame time down and calls DoSync when the interval has run out. Incoming messages go
 * unread to the subscribers of the event, such as a bound SyncVarProperty. Authority is looked up
 * once in OnCreate, so an override that skips the base leaves IsAuthority true, and bound values
 * then take nothing from others.
 */
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Components;
using Corvane.Scene.Core;
using Quorrin.Engine;

namespace Corvane.Addon;

/// <summary>A networked component with a clock that calls <see cref="DoSync"/>.</summary>
public abstract class NetworkComponentPro : NetworkComponent, IMessageSource
{
    /// <summary>Seconds between two calls; below 0 there are none.</summary>
    public float syncInterval = 0.1f;

    private float _syncTimer;
    private NetworkAuthority? _authority;

    public event Action<Peer, Reader, MessageReceived>? OnNetworkMessageEvent;

    public static bool IsServer => NetworkHostHelper.IsServer;
    public static bool IsClient => !IsServer;
    public static bool IsOnline => NetworkHostHelper.IsOnline;

    /// <summary>True also for an object without a <see cref="NetworkAuthority"/>.</summary>
    public bool IsAuthority => _authority == null || _authority.Authority;

    protected override void OnCreate() => _authority = Get<NetworkAuthority>();

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        _syncTimer = syncInterval;
    }

    protected override void OnFrame()
    {
        if (syncInterval < 0) return;

        _syncTimer -= Time.Delta;
        if (_syncTimer > 0) return;

        DoSync();
        // The overshoot is dropped: with 0.1 and frames of 0.03 s the timer reaches -0.02 on the
        // fourth, so calls come every 0.12 s.
        _syncTimer = syncInterval;
    }

    protected virtual void DoSync() { }

    public override void OnNetworkMessage(Peer peer, Reader reader, MessageReceived info) =>
        OnNetworkMessageEvent?.Invoke(peer, reader, info);

    /// <summary>
    /// Without a NetworkAuthority this can be true although IsAuthority is true as well.
    /// </summary>
    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !NetworkManager.IsLocal(peer) && (_authority == null || !_authority.Authority);
}
