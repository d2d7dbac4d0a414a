using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Corvane.Scene.Components;

/// <summary>Which axes of a vector are synchronised.</summary>
[Flags]
public enum NetworkSyncModeVector3 : byte { None = 0, X = 1, Y = 2, Z = 4, XY = 3, XZ = 5, YZ = 6, XYZ = 7 }

/// <inheritdoc cref="NetworkSyncModeVector3"/>
[Flags]
public enum NetworkSyncModeVector2 : byte { None = 0, X = 1, Y = 2, XY = 3 }

// What is synchronised, and how exactly. The axes are set before the creation hook, alike on all machines.
public sealed partial class NetworkTransform
{
    /// <summary>Null takes that of this object, if it has one. Without a body no velocity is sent.</summary>
    public Body? Rigidbody;

    /// <summary>The same for an object that moves in a plane; ignored beside a <see cref="Rigidbody"/>.</summary>
    public Body2D? Rigidbody2D;

    /// <summary>Null takes that of this object, if it has one. Without it no anchor, size or pivot is sent.</summary>
    public Widget? RectTransform;

    private readonly SyncQuantity _rotation = new(SyncHeader.Rotation, SyncAxes.XYZ, sendThreshold: 0.03f, snap: 60f);
    private readonly SyncQuantity _position = new(SyncHeader.Position, SyncAxes.XYZ, sendThreshold: 0.002f, snap: 2f);
    private readonly SyncQuantity _scale = new(SyncHeader.Scale, SyncAxes.XYZ, sendThreshold: 0.001f, snap: 1f);
    private readonly SyncQuantity _velocity = new(SyncHeader.Velocity, SyncAxes.XYZ, sendThreshold: 0.001f, snap: 1f);
    private readonly SyncQuantity _angularVelocity = new(SyncHeader.AngularVelocity, SyncAxes.XYZ, sendThreshold: 0.01f, snap: 10f);
    private readonly SyncQuantity _rectAnchors = new(SyncHeader.RectAnchors, SyncAxes.All, sendThreshold: 0.001f, snap: 0.05f);
    private readonly SyncQuantity _rectSizeDelta = new(SyncHeader.RectSizeDelta, SyncAxes.XY, sendThreshold: 0.01f, snap: 0.25f);
    private readonly SyncQuantity _rectPivot = new(SyncHeader.RectPivot, SyncAxes.XY, sendThreshold: 0.001f, snap: 0.05f);

    /// <summary>What is moved; that of this object unless another is set.</summary>
    public new Transform Transform { get => field ?? base.Transform; set; }

    public bool HasRigidbody => Rigidbody != null || Rigidbody2D != null;
    public bool HasRectTransform => RectTransform != null;

    public NetworkSyncModeVector3 SyncRotation { get => (NetworkSyncModeVector3)_rotation.Axes; set => _rotation.Axes = (SyncAxes)value; }

    public NetworkSyncModeVector3 SyncPosition { get => (NetworkSyncModeVector3)_position.Axes; set => _position.Axes = (SyncAxes)value; }

    public NetworkSyncModeVector3 SyncScale { get => (NetworkSyncModeVector3)_scale.Axes; set => _scale.Axes = (SyncAxes)value; }

    public NetworkSyncModeVector3 SyncVelocity { get => (NetworkSyncModeVector3)_velocity.Axes; set => _velocity.Axes = (SyncAxes)value; }

    public NetworkSyncModeVector3 SyncAngularVelocity
    {
        get => (NetworkSyncModeVector3)_angularVelocity.Axes;
        set => _angularVelocity.Axes = (SyncAxes)value;
    }

    public NetworkSyncModeVector2 SyncRectAnchorMin
    {
        get => (NetworkSyncModeVector2)(_rectAnchors.Axes & SyncAxes.XY);
        set => _rectAnchors.Axes = _rectAnchors.Axes & ~SyncAxes.XY | (SyncAxes)value;
    }

    public NetworkSyncModeVector2 SyncRectAnchorMax
    {
        get => (NetworkSyncModeVector2)((int)_rectAnchors.Axes >> 2);
        set => _rectAnchors.Axes = _rectAnchors.Axes & SyncAxes.XY | (SyncAxes)((int)value << 2);
    }

    public NetworkSyncModeVector2 SyncRectSizeDelta
    {
        get => (NetworkSyncModeVector2)_rectSizeDelta.Axes;
        set => _rectSizeDelta.Axes = (SyncAxes)value;
    }

    public NetworkSyncModeVector2 SyncRectPivot
    {
        get => (NetworkSyncModeVector2)_rectPivot.Axes;
        set => _rectPivot.Axes = (SyncAxes)value;
    }

    // A larger step between two states is a jump and not a movement; 0 for never. Degrees for the rotation.
    public float ReceiveSnapRotation { get => _rotation.Snap; set => _rotation.Snap = value; }
    public float ReceiveSnapPosition { get => _position.Snap; set => _position.Snap = value; }
    public float ReceiveSnapScale { get => _scale.Snap; set => _scale.Snap = value; }
    public float ReceiveSnapVelocity { get => _velocity.Snap; set => _velocity.Snap = value; }
    public float ReceiveSnapAngularVelocity { get => _angularVelocity.Snap; set => _angularVelocity.Snap = value; }
    public float ReceiveSnapRectAnchors { get => _rectAnchors.Snap; set => _rectAnchors.Snap = value; }
    public float ReceiveSnapRectSizeDelta { get => _rectSizeDelta.Snap; set => _rectSizeDelta.Snap = value; }
    public float ReceiveSnapRectPivot { get => _rectPivot.Snap; set => _rectPivot.Snap = value; }

    // The error of the others from which on a new value is sent.
    public float SendThresholdRotation { get => _rotation.SendThreshold; set => _rotation.SendThreshold = value; }
    public float SendThresholdPosition { get => _position.SendThreshold; set => _position.SendThreshold = value; }
    public float SendThresholdScale { get => _scale.SendThreshold; set => _scale.SendThreshold = value; }
    public float SendThresholdVelocity { get => _velocity.SendThreshold; set => _velocity.SendThreshold = value; }
    public float SendThresholdAngularVelocity { get => _angularVelocity.SendThreshold; set => _angularVelocity.SendThreshold = value; }
    public float SendThresholdRectAnchors { get => _rectAnchors.SendThreshold; set => _rectAnchors.SendThreshold = value; }
    public float SendThresholdRectSizeDelta { get => _rectSizeDelta.SendThreshold; set => _rectSizeDelta.SendThreshold = value; }
    public float SendThresholdRectPivot { get => _rectPivot.SendThreshold; set => _rectPivot.SendThreshold = value; }
}
