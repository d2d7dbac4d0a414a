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
    public readonly SyncQuantity SyncRotation = new(SyncHeader.Rotation, SyncAxes.XYZ, sendThreshold: 0.03f, snap: 60f);
    public readonly SyncQuantity SyncPosition = new(SyncHeader.Position, SyncAxes.XYZ, sendThreshold: 0.002f, snap: 2f);
    public readonly SyncQuantity SyncScale = new(SyncHeader.Scale, SyncAxes.XYZ, sendThreshold: 0.001f, snap: 1f);

    /// <summary>This and the next for objects with a <see cref="Body"/>.</summary>
    public readonly SyncQuantity SyncVelocity = new(SyncHeader.Velocity, SyncAxes.XYZ, sendThreshold: 0.001f, snap: 1f);
    public readonly SyncQuantity SyncAngularVelocity = new(SyncHeader.AngularVelocity, SyncAxes.XYZ, sendThreshold: 0.01f, snap: 10f);

    /// <summary>This and the next two for widgets.</summary>
    public readonly SyncQuantity SyncRectAnchors = new(SyncHeader.RectAnchors, SyncAxes.All, sendThreshold: 0.001f, snap: 0.05f);
    public readonly SyncQuantity SyncRectSizeDelta = new(SyncHeader.RectSizeDelta, SyncAxes.XY, sendThreshold: 0.01f, snap: 0.25f);
    public readonly SyncQuantity SyncRectPivot = new(SyncHeader.RectPivot, SyncAxes.XY, sendThreshold: 0.001f, snap: 0.05f);

    /// <summary>Place and rotation count from the parent, not from the world.</summary>
    public bool SyncLocalTransform;

    /// <summary>Seconds of the past that are kept.</summary>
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
    private Body? _body;
    private Widget? _widget;
    private HostTimestamp _sent = HostTimestamp.MinValue;
    private HostTimestamp _lost = HostTimestamp.MinValue;

    public NetworkTransform() => _all =
        [SyncRotation, SyncPosition, SyncScale, SyncVelocity, SyncAngularVelocity, SyncRectAnchors, SyncRectSizeDelta, SyncRectPivot];

    protected override void OnCreate()
    {
        _body = Get<Body>();
        _widget = Get<Widget>();
        if (_body == null) SyncVelocity.Axes = SyncAngularVelocity.Axes = SyncAxes.None;
        if (_widget == null) SyncRectAnchors.Axes = SyncRectSizeDelta.Axes = SyncRectPivot.Axes = SyncAxes.None;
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

        _present ??= Measure(Host.Now);
        var seesItLate = peer != null && peer != AuthorityPeer;
        Show(Recall(seesItLate ? time - HostTimespan.FromSeconds(ReceiveDelay) : time), keep: 0);
    }

    public void OnNetworkRollbackEnd()
    {
        if (!MainThread.IsCurrent || _present is not { } present) return;

        _present = null;
        Show(present, keep: 0);
    }

    protected override void SyncUpdate()
    {
        var now = FrameClock.Now;
        if (!Authority) Follow(now);
        else if ((now - _sent).Seconds >= SendIntervalMin) Tell(now);
    }

    protected override void SendNetworkState(Peer? peer) => Send(Describe(Measure(FrameClock.Now)), peer);

    /// <summary>How many states have come from others.</summary>
    public int StatesHeard { get; private set; }

    protected override void ReadNetworkState(Peer peer, Reader reader, MessageReceived info)
    {
        if (!NetworkMessageState.TryRead(reader, _all, info.Timestamp, out var state)) return;

        StatesHeard++;
        _history.Add(state, HostTimespan.FromSeconds(ReceiveDuration));
        _delay.Note((float)info.Timestamp.Elapsed.Seconds);
    }

    private NetworkMessageState Describe(SyncState state) => new(_all, state, SyncChannel);

    private void Tell(HostTimestamp now)
    {
        var state = Measure(now);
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
        _history.Add(state, HostTimespan.FromSeconds(ReceiveDuration));
    }

    private void Follow(HostTimestamp now)
    {
        if (_history.IsEmpty) return;

        // What was ours until now slides from the present into the past in which the others are shown.
        var part = Math.Min(1f, (float)(now - _lost).Seconds / Math.Max(ReceiveAuthorityDelay, 0.001f));
        var state = Recall(now - HostTimespan.FromSeconds(_delay.Follow(ReceiveDelay) * part));
        if ((state.Header & SyncHeader.Position) != 0) Soften(ref state.Values[SyncPosition.Index], state.Time);
        if (Limit != null && (state.Header & SyncHeader.Position) != 0) HoldBack(ref state.Values[SyncPosition.Index], Limit, now);
        Show(state, keep: 1f - part);
        if (_isHeldBack && (now - _sent).Seconds >= SendIntervalMin) TellInOwnersPlace(now);
    }

    private void HoldBack(ref Vector4 place, SpeedLimit limit, HostTimestamp now)
    {
        var wanted = place.AsVector3();
        var allowed = limit.Step(SyncLocalTransform ? Transform.LocalPosition : Position, wanted, now);
        _isHeldBack = allowed != wanted;
        place = new(allowed, 0);
    }

    private void TellInOwnersPlace(HostTimestamp now)
    {
        var state = Measure(now);
        state.Header = SyncHeader.Rotation | SyncHeader.Position;
        _sent = now;
        SendNetworkMessage(Describe(state), [.. GetNetworkSendPeers().Where(peer => peer != AuthorityPeer)]);
    }

    private void Soften(ref Vector4 place, HostTimestamp time)
    {
        _history.TryRead(SyncPosition, _correction.LastTime, ReceiveSnapDuration, ReceiveExtrapolate, out var truth);
        place = _correction.Soften(place, time, truth, SyncPosition.Snap);
    }

    private SyncState Recall(HostTimestamp time)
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
