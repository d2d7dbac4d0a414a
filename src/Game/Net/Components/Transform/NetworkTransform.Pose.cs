/*
 * Converts between the live object and a SyncState, in which each quantity has a slot at its Index
 * and a bit in the header. GetLocalState samples the transform, the body and the widget into such
 * a state. SetLocalState goes the other way: it samples the present state, merges it with the
 * given one, then hands the result to Move for the pose and to the Show overloads for body and
 * widget. Reading and writing must pack each slot alike and prefer the 3D body to the 2D one.
 */
using System.Numerics;
using Corvane.Netcode.Transport;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace Corvane.Scene.Components;

// How a state is read from the object and written to it.
public sealed partial class NetworkTransform
{
    /// <summary>
    /// The header claims all quantities, even when there is no body or widget to fill their slots.
    /// Scale is read as local whatever SyncLocalTransform says.
    /// </summary>
    private SyncState GetLocalState(HostTimestamp now)
    {
        var state = new SyncState { Time = now, Header = SyncHeader.All };
        state.Values[_rotation.Index] = (SyncLocalTransform ? Transform.LocalRotation : Transform.Rotation).AsVector4();
        state.Values[_position.Index] = new(SyncLocalTransform ? Transform.LocalPosition : Transform.Position, 0);
        state.Values[_scale.Index] = new(Transform.LocalScale, 0);
        if (Rigidbody != null)
        {
            state.Values[_velocity.Index] = new(Rigidbody.Velocity, 0);
            state.Values[_angularVelocity.Index] = new(Rigidbody.AngularVelocity, 0);
        }
        else if (Rigidbody2D != null)
        {
            state.Values[_velocity.Index] = new(Rigidbody2D.Velocity, 0, 0);
            // A turn in the plane is one number, kept in X; Show for a Body2D reads it back from
            // there.
            state.Values[_angularVelocity.Index] = new(Rigidbody2D.AngularVelocity, 0, 0, 0);
        }

        if (RectTransform != null)
        {
            // Minimum in X and Y, maximum in Z and W, the same order as the axis bits behind
            // SyncRectAnchorMin and SyncRectAnchorMax.
            state.Values[_rectAnchors.Index] =
                new(RectTransform.MinAnchor.X, RectTransform.MinAnchor.Y, RectTransform.MaxAnchor.X, RectTransform.MaxAnchor.Y);
            state.Values[_rectSizeDelta.Index] = new(RectTransform.ExtraSize, 0, 0);
            state.Values[_rectPivot.Index] = new(RectTransform.Pivot, 0, 0);
        }

        return state;
    }

    /// <param name="keep">How much of the present state stays: 0 takes the other one whole.</param>
    private void SetLocalState(SyncState state, float keep)
    {
        var present = GetLocalState(state.Time);
        foreach (var quantity in _quantities)
        {
            ref var value = ref state.Values[quantity.Index];
            var own = present.Values[quantity.Index];
            // A quantity without its bit takes the present value, so the code below can read every
            // slot.
            value = (state.Header & quantity.Bit) == 0 ? own : quantity.Blend(quantity.Complete(value, own), own, keep);
        }

        // One bit is enough: if only the position came, the rotation slot holds the present
        // rotation, and Move gets a full pose.
        if ((state.Header & (SyncHeader.Rotation | SyncHeader.Position)) != 0)
            Move(state.Values[_position.Index].AsVector3(), state.Values[_rotation.Index].AsQuaternion());
        if ((state.Header & SyncHeader.Scale) != 0 && state.Values[_scale.Index] != present.Values[_scale.Index])
            Transform.LocalScale = state.Values[_scale.Index].AsVector3();
        if (Rigidbody != null) Show(state, Rigidbody);
        else if (Rigidbody2D != null) Show(state, Rigidbody2D);
        if (RectTransform != null) Show(state, RectTransform);
    }

    private void Move(Vector3 place, Quaternion turn)
    {
        if (SyncMethod != NetworkSyncModeMethod.PhysicsStep || !HasRigidbody)
        {
            if (SyncLocalTransform) Transform.SetLocalPose(place, turn);
            else Transform.SetPose(place, turn);
            return;
        }

        // In physics steps a body goes there itself and pushes away what stands in its way.
        if (SyncLocalTransform && Transform.Parent is { } parent)
        {
            // The body is given a world pose. Under an unturned, unscaled parent at (10, 0, 0),
            // local (1, 0, 0) becomes (11, 0, 0). Without a parent, local and world are the same.
            place = parent.ToWorldPoint(place);
            turn = parent.Rotation * turn;
        }

        if (Rigidbody != null)
        {
            Rigidbody.MoveTo(place);
            Rigidbody.TurnTo(turn);
        }
        else
        {
            // Not null here, since HasRigidbody held above and there is no 3D body.
            Rigidbody2D!.MoveTo(place.AsVector2());
            Rigidbody2D.TurnTo(Angles.ToEuler(turn).Z);
        }
    }

    private void Show(in SyncState state, Body body)
    {
        if ((state.Header & SyncHeader.Velocity) != 0) body.Velocity = state.Values[_velocity.Index].AsVector3();
        if ((state.Header & SyncHeader.AngularVelocity) != 0) body.AngularVelocity = state.Values[_angularVelocity.Index].AsVector3();
    }

    private void Show(in SyncState state, Body2D body)
    {
        if ((state.Header & SyncHeader.Velocity) != 0) body.Velocity = state.Values[_velocity.Index].AsVector2();
        if ((state.Header & SyncHeader.AngularVelocity) != 0) body.AngularVelocity = state.Values[_angularVelocity.Index].X;
    }

    private void Show(in SyncState state, Widget widget)
    {
        var anchors = state.Values[_rectAnchors.Index];
        if ((state.Header & SyncHeader.RectAnchors) != 0)
        {
            widget.MinAnchor = new(anchors.X, anchors.Y);
            widget.MaxAnchor = new(anchors.Z, anchors.W);
        }
        if ((state.Header & SyncHeader.RectSizeDelta) != 0) widget.ExtraSize = state.Values[_rectSizeDelta.Index].AsVector2();
        if ((state.Header & SyncHeader.RectPivot) != 0) widget.Pivot = state.Values[_rectPivot.Index].AsVector2();
    }
}
