using System.Numerics;
using Corvane.Netcode.Transport;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Corvane.Scene.Components;

// How a state is read from the object and written to it.
public sealed partial class NetworkTransform
{
    private SyncState Measure(HostTimestamp now)
    {
        var state = new SyncState { Time = now, Header = SyncHeader.All };
        state.Values[SyncRotation.Index] = (SyncLocalTransform ? Transform.LocalRotation : Rotation).AsVector4();
        state.Values[SyncPosition.Index] = new(SyncLocalTransform ? Transform.LocalPosition : Position, 0);
        state.Values[SyncScale.Index] = new(Transform.LocalScale, 0);
        if (_body != null)
        {
            state.Values[SyncVelocity.Index] = new(_body.Velocity, 0);
            state.Values[SyncAngularVelocity.Index] = new(_body.AngularVelocity, 0);
        }

        if (_widget != null)
        {
            state.Values[SyncRectAnchors.Index] = new(_widget.MinAnchor.X, _widget.MinAnchor.Y, _widget.MaxAnchor.X, _widget.MaxAnchor.Y);
            state.Values[SyncRectSizeDelta.Index] = new(_widget.ExtraSize, 0, 0);
            state.Values[SyncRectPivot.Index] = new(_widget.Pivot, 0, 0);
        }

        return state;
    }

    /// <param name="keep">How much of the present state stays: 0 takes the other one whole.</param>
    private void Show(SyncState state, float keep)
    {
        var present = Measure(state.Time);
        foreach (var quantity in _quantities)
        {
            ref var value = ref state.Values[quantity.Index];
            var own = present.Values[quantity.Index];
            value = (state.Header & quantity.Bit) == 0 ? own : quantity.Blend(quantity.Complete(value, own), own, keep);
        }

        if ((state.Header & (SyncHeader.Rotation | SyncHeader.Position)) != 0)
            Move(state.Values[SyncPosition.Index].AsVector3(), state.Values[SyncRotation.Index].AsQuaternion());
        if ((state.Header & SyncHeader.Scale) != 0 && state.Values[SyncScale.Index] != present.Values[SyncScale.Index])
            Transform.LocalScale = state.Values[SyncScale.Index].AsVector3();
        if (_body != null) Show(state, _body);
        if (_widget != null) Show(state, _widget);
    }

    private void Move(Vector3 place, Quaternion turn)
    {
        if (SyncMethod != NetworkSyncModeMethod.PhysicsStep || _body == null)
        {
            if (SyncLocalTransform) Transform.SetLocalPose(place, turn);
            else Transform.SetPose(place, turn);
            return;
        }

        // In physics steps a body goes there itself and pushes away what stands in its way.
        if (SyncLocalTransform && Transform.Parent is { } parent)
        {
            place = parent.ToWorldPoint(place);
            turn = parent.Rotation * turn;
        }
        _body.MoveTo(place);
        _body.TurnTo(turn);
    }

    private void Show(in SyncState state, Body body)
    {
        if ((state.Header & SyncHeader.Velocity) != 0) body.Velocity = state.Values[SyncVelocity.Index].AsVector3();
        if ((state.Header & SyncHeader.AngularVelocity) != 0) body.AngularVelocity = state.Values[SyncAngularVelocity.Index].AsVector3();
    }

    private void Show(in SyncState state, Widget widget)
    {
        var anchors = state.Values[SyncRectAnchors.Index];
        if ((state.Header & SyncHeader.RectAnchors) != 0)
        {
            widget.MinAnchor = new(anchors.X, anchors.Y);
            widget.MaxAnchor = new(anchors.Z, anchors.W);
        }
        if ((state.Header & SyncHeader.RectSizeDelta) != 0) widget.ExtraSize = state.Values[SyncRectSizeDelta.Index].AsVector2();
        if ((state.Header & SyncHeader.RectPivot) != 0) widget.Pivot = state.Values[SyncRectPivot.Index].AsVector2();
    }
}
