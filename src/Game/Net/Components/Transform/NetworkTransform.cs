using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Corvane.Scene.Components;

/// <summary>
/// Shows an object everywhere where its owner has it, a moment late and gliding.
/// The owner only speaks up when the others would guess wrong.
/// </summary>
public sealed partial class NetworkTransform : NetworkSync, INetworkRollbackable
{
    /// <summary>Place and rotation count from the parent, not from the world.</summary>
    public bool SyncLocalTransform;

    /// <summary>Seconds of the past that are kept; 0 for as many as delay and extrapolation need.</summary>
    public float ReceiveDuration = 1.2f;

    /// <summary>So many seconds a movement goes on without news.</summary>
    public float ReceiveExtrapolate = 0.4f;

    /// <summary>Seconds in which an object that was ours glides into what its new owner tells.</summary>
    public float ReceiveAuthorityDelay = 0.4f;

    /// <summary>A silence of more seconds than this is not filled with a movement.</summary>
    public float ReceiveSnapDuration = 0.8f;

    /// <summary>Seconds between two states at least, and at most for each quantity.</summary>
    public float SendIntervalMin = 0.03f;
    public float SendIntervalMax = 0.3f;

    /// <summary>The owner keeps quiet while a movement goes on as the others guess; else only while nothing moves.</summary>
    public bool SendThresholdExtrapolate = true;

    /// <summary>
    /// On a server: how fast the object may follow its owner. While that holds it back, the others are told where the server has it.
    /// </summary>
    public SpeedLimit? Limit;

    private readonly StateHistory _history = new();
    private readonly InterpolationDelay _delay = new();
    private readonly Correction _correction = new();
    private readonly SyncQuantity[] _all;
    private SyncQuantity[] _quantities = [];
    private SyncState? _present;   // while it stands in the past
    private volatile bool _isHeldBack;
    private HostTimestamp _sent = HostTimestamp.MinValue;
    private HostTimestamp _lost = HostTimestamp.MinValue;

    public NetworkTransform() => _all =
        [_rotation, _position, _scale, _velocity, _angularVelocity, _rectAnchors, _rectSizeDelta, _rectPivot];

    protected override void OnCreate()
    {
        if (Rigidbody2D == null) Rigidbody2D = Get<Body2D>();
        if (Rigidbody == null && Rigidbody2D == null) Rigidbody = Get<Body>();
        if (RectTransform == null) RectTransform = Get<Widget>();
        if (!HasRigidbody)
        {
            _velocity.Axes = SyncAxes.None;
            _angularVelocity.Axes = SyncAxes.None;
        }

        if (!HasRectTransform)
        {
            _rectAnchors.Axes = SyncAxes.None;
            _rectSizeDelta.Axes = SyncAxes.None;
            _rectPivot.Axes = SyncAxes.None;
        }

        _quantities = [.. _all.Where(quantity => quantity.Axes != SyncAxes.None)];
    }

    public override void OnNetworkAuthorityUpdate(bool authority, HostTimestamp timestamp)
    {
        if (Authority && !authority)
        {
            _lost = Host.Now;
            _history.Trim(timestamp);
        }

        base.OnNetworkAuthorityUpdate(authority, timestamp);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        !_isHeldBack && base.OnNetworkResend(origin, peer, reader, info);

    public void OnNetworkRollbackBegin(HostTimestamp time, Peer? peer)
    {
        if (!MainThread.IsCurrent)
        {
            Warn("Asynchronous network rollback. Ignoring.");
            return;
        }

        _present ??= GetLocalState(Host.Now);
        var seesItLate = peer != null && peer != AuthorityPeer;
        SetLocalState(FindReceiveState(seesItLate ? time - HostTimespan.FromSeconds(ReceiveDelay) : time), keep: 0);
    }

    public void OnNetworkRollbackEnd()
    {
        if (!MainThread.IsCurrent || _present is not { } present) return;

        _present = null;
        SetLocalState(present, keep: 0);
    }

    protected override void SyncUpdate()
    {
        var now = FrameClock.Now;
        if (Transform.Object == null) GiveUp("Transform removed.");
        else if (!Authority) SyncUpdateReceive(now);
        else if ((now - _sent).Seconds >= SendIntervalMin) SyncUpdateSend(now);
    }

    protected override void SendNetworkState(Peer? peer) => Send(Describe(GetLocalState(FrameClock.Now)), peer);

    /// <summary>How many states have come from others.</summary>
    public int StatesHeard { get; private set; }

    protected override void ReadNetworkState(Peer peer, Reader reader, MessageReceived info)
    {
        if (!NetworkMessageState.TryRead(reader, _all, info.Timestamp, out var state)) return;

        StatesHeard++;
        if (_history.Add(state, History) is { Ticks: > 0 } late)
            WarnOnce(peer, $"Recieved outdated update from {peer.Remote} for {late.Seconds} seconds.");

        _delay.Note((float)info.Timestamp.Elapsed.Seconds);
    }

    private HostTimespan History => HostTimespan.FromSeconds(ReceiveDuration > 0
        ? ReceiveDuration
        : ReceiveDelay + ReceiveExtrapolate + Math.Max(ReceiveDelay + ReceiveExtrapolate, ReceiveSnapDuration));

    private NetworkMessageState Describe(SyncState state) => new(_all, state, SyncChannel);

    private void SyncUpdateSend(HostTimestamp now)
    {
        var state = GetLocalState(now);
        state.Header = SyncHeader.None;
        foreach (var quantity in _quantities)
            if (quantity.IsNews(state.Values[quantity.Index], now, SendIntervalMax, SendThresholdExtrapolate))
                state.Header |= quantity.Bit;
        if (state.Header == SyncHeader.None) return;

        _sent = now;
        foreach (var quantity in _quantities)
            if ((state.Header & quantity.Bit) != 0) quantity.NoteSent(state.Values[quantity.Index], now);
        SendNetworkMessage(Describe(state));

        state.Header = SyncHeader.All;
        StatesHeard++;
        _history.Add(state, History);
    }

    private void SyncUpdateReceive(HostTimestamp now)
    {
        if (_history.IsEmpty) return;

        // What was ours until now slides from the present into the past in which the others are shown.
        var part = Math.Min(1f, (float)(now - _lost).Seconds / Math.Max(ReceiveAuthorityDelay, 0.001f));
        var state = FindReceiveState(now - HostTimespan.FromSeconds(_delay.Follow(ReceiveDelay) * part));
        if ((state.Header & SyncHeader.Position) != 0) Soften(ref state.Values[_position.Index], state.Time);
        if (Limit != null && (state.Header & SyncHeader.Position) != 0) HoldBack(ref state.Values[_position.Index], Limit, now);
        SetLocalState(state, keep: 1f - part);
        if (_isHeldBack && (now - _sent).Seconds >= SendIntervalMin) TellInOwnersPlace(now);
    }

    private void HoldBack(ref Vector4 place, SpeedLimit limit, HostTimestamp now)
    {
        var wanted = place.AsVector3();
        var allowed = limit.Step(SyncLocalTransform ? Transform.LocalPosition : Transform.Position, wanted, now);
        _isHeldBack = allowed != wanted;
        place = new(allowed, 0);
    }

    private void TellInOwnersPlace(HostTimestamp now)
    {
        var state = GetLocalState(now);
        state.Header = SyncHeader.Rotation | SyncHeader.Position;
        _sent = now;
        SendNetworkMessage(Describe(state), [.. GetNetworkSendPeers().Where(peer => peer != AuthorityPeer)]);
    }

    private void Soften(ref Vector4 place, HostTimestamp time)
    {
        _history.TryRead(_position, _correction.LastTime, ReceiveSnapDuration, ReceiveExtrapolate, out var truth);
        place = _correction.Soften(place, time, truth, _position.Snap);
    }

    private SyncState FindReceiveState(HostTimestamp time)
    {
        var state = new SyncState { Time = time };
        foreach (var quantity in _quantities)
        {
            if (!_history.TryRead(quantity, time, ReceiveSnapDuration, ReceiveExtrapolate, out var value)) continue;

            state.Header |= quantity.Bit;
            state.Values[quantity.Index] = value;
        }

        return state;
    }
}
