using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Corvane.Scene.Components;

/// <summary>
/// Synchronises position and rotation of an object. The others interpolate with a short delay, and extrapolate; the owner sends a state
/// only when their extrapolation would be wrong.
/// </summary>
public sealed partial class NetworkTransform : NetworkSync, INetworkRollbackable
{
    /// <summary>Synchronises the pose below the parent instead of that in the world.</summary>
    public bool SyncLocalTransform;

    /// <summary>Seconds of the past that are kept; 0 for as many as delay and extrapolation need.</summary>
    public float ReceiveDuration = 1.2f;

    /// <summary>Seconds for which a movement is extrapolated when no states arrive.</summary>
    public float ReceiveExtrapolate = 0.4f;

    /// <summary>Seconds in which an object that was ours is blended into the states of its new owner.</summary>
    public float ReceiveAuthorityDelay = 0.4f;

    /// <summary>States that are more seconds apart than this are not interpolated.</summary>
    public float ReceiveSnapDuration = 0.8f;

    /// <summary>Seconds between two states at least, and at most for each quantity.</summary>
    public float SendIntervalMin = 0.03f;
    public float SendIntervalMax = 0.3f;

    /// <summary>The owner sends nothing while the others extrapolate correctly; otherwise only while nothing moves.</summary>
    public bool SendThresholdExtrapolate = true;

    /// <summary>
    /// On a server: how fast the object may follow its owner. With a limit, the others get the server's state and never the owner's.
    /// </summary>
    public SpeedLimit? Limit;

    private readonly StateHistory _history = new();
    private readonly InterpolationDelay _delay = new();
    private readonly Correction _correction = new();
    private readonly SyncQuantity[] _all;
    private SyncQuantity[] _quantities = [];
    private SyncState? _beforeRollback;   // set during a rollback
    private readonly Func<Peer, bool> _isFollower;
    private HostTimestamp _lastSentAt = HostTimestamp.MinValue;
    private HostTimestamp _authorityLostAt = HostTimestamp.MinValue;

    public NetworkTransform()
    {
        _all = [_rotation, _position, _scale, _velocity, _angularVelocity, _rectAnchors, _rectSizeDelta, _rectPivot];
        _isFollower = peer => peer != AuthorityPeer;
    }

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
            _authorityLostAt = Host.Now;
            _history.Trim(timestamp);
        }

        base.OnNetworkAuthorityUpdate(authority, timestamp);
    }

    public override bool OnNetworkResend(Peer origin, Peer peer, Reader reader, MessageReceived info) =>
        Limit == null && base.OnNetworkResend(origin, peer, reader, info);

    public void OnNetworkRollbackBegin(HostTimestamp time, Peer? peer)
    {
        if (!MainThread.IsCurrent)
        {
            Warn("Asynchronous network rollback. Ignoring.");
            return;
        }

        _beforeRollback ??= GetLocalState(Host.Now);
        var seesItLate = peer != null && peer != AuthorityPeer;
        SetLocalState(FindReceiveState(seesItLate ? time - HostTimespan.FromSeconds(ReceiveDelay) : time), keep: 0);
    }

    public void OnNetworkRollbackEnd()
    {
        if (!MainThread.IsCurrent || _beforeRollback is not { } present) return;

        _beforeRollback = null;
        SetLocalState(present, keep: 0);
    }

    protected override void SyncUpdate()
    {
        var now = FrameClock.Now;
        if (Transform.Object == null) GiveUp("Transform removed.");
        else if (!Authority) SyncUpdateReceive(now);
        else if ((now - _lastSentAt).Seconds >= SendIntervalMin) SyncUpdateSend(now);
    }

    protected override void SendNetworkState(Peer? peer) => Send(Describe(GetLocalState(FrameClock.Now)), peer);

    /// <summary>How many states were sent or received so far.</summary>
    public int StateCount { get; private set; }

    protected override void ReadNetworkState(Peer peer, Reader reader, MessageReceived info)
    {
        if (!NetworkMessageState.TryRead(reader, _all, info.Timestamp, out var state)) return;

        StateCount++;
        if (_history.Add(state, History) is { Ticks: > 0 } late)
            WarnOnce(peer, $"Recieved outdated update from {peer.Remote} for {late.Seconds} seconds.");

        _delay.AddLatency((float)info.Timestamp.Elapsed.Seconds);
    }

    private HostTimespan History => HostTimespan.FromSeconds(ReceiveDuration > 0
        ? ReceiveDuration
        : ReceiveDelay + ReceiveExtrapolate + Math.Max(ReceiveDelay + ReceiveExtrapolate, ReceiveSnapDuration));

    private NetworkMessageState Describe(SyncState state) => new(_all, state, SyncChannel);

    private void SyncUpdateSend(HostTimestamp now)
    {
        var state = GetLocalState(now);
        if (!FindNews(ref state, now)) return;

        SendNetworkMessage(Describe(state));

        state.Header = SyncHeader.All;
        StateCount++;
        _history.Add(state, History);
    }

    /// <summary>Leaves in the header what has to be sent. False for nothing.</summary>
    private bool FindNews(ref SyncState state, HostTimestamp now)
    {
        state.Header = SyncHeader.None;
        foreach (var quantity in _quantities)
            if (quantity.MustSend(state.Values[quantity.Index], now, SendIntervalMax, SendThresholdExtrapolate))
                state.Header |= quantity.Bit;
        if (state.Header == SyncHeader.None) return false;

        _lastSentAt = now;
        foreach (var quantity in _quantities)
            if ((state.Header & quantity.Bit) != 0) quantity.SetLastSent(state.Values[quantity.Index], now);
        return true;
    }

    private void SyncUpdateReceive(HostTimestamp now)
    {
        if (_history.IsEmpty) return;

        // After the loss of authority the delay grows from 0 to its usual length, so that the object does not jump back.
        var part = Math.Min(1f, (float)(now - _authorityLostAt).Seconds / Math.Max(ReceiveAuthorityDelay, 0.001f));
        var state = FindReceiveState(now - HostTimespan.FromSeconds(_delay.Update(ReceiveDelay) * part));
        if ((state.Header & SyncHeader.Position) != 0) SmoothCorrection(ref state.Values[_position.Index], state.Time);
        if (Limit != null && (state.Header & SyncHeader.Position) != 0) ApplySpeedLimit(ref state.Values[_position.Index], Limit, now);
        SetLocalState(state, keep: 1f - part);
        if (Limit != null && (now - _lastSentAt).Seconds >= SendIntervalMin) SendInPlaceOfOwner(now);
    }

    private void ApplySpeedLimit(ref Vector4 place, SpeedLimit limit, HostTimestamp now)
    {
        var present = SyncLocalTransform ? Transform.LocalPosition : Transform.Position;
        place = new(limit.Step(present, place.AsVector3(), now), 0);
    }

    private void SendInPlaceOfOwner(HostTimestamp now)
    {
        var state = GetLocalState(now);
        if (FindNews(ref state, now)) SendNetworkMessage(Describe(state), _isFollower);
    }

    private void SmoothCorrection(ref Vector4 place, HostTimestamp time)
    {
        _history.TryRead(_position, _correction.LastTime, ReceiveSnapDuration, ReceiveExtrapolate, out var truth);
        place = _correction.Smooth(place, time, truth, _position.Snap);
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
