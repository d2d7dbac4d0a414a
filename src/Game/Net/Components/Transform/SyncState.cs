using System.Numerics;
using System.Runtime.CompilerServices;
using Corvane.Netcode.Transport;

namespace Corvane.Scene.Components;

/// <summary>First byte of a state: what follows, in this order.</summary>
[Flags]
public enum SyncHeader : byte
{
    None = 0,
    Rotation = 1,
    Position = 2,
    Scale = 4,
    Velocity = 8,
    AngularVelocity = 0x10,
    RectAnchors = 0x20,
    RectSizeDelta = 0x40,
    RectPivot = 0x80,
    All = 0xFF,
}

/// <summary>The state of an object at one time. The header tells which values are set.</summary>
public struct SyncState
{
    public HostTimestamp Time;
    public SyncHeader Header;
    public QuantityValues Values;
}

/// <summary>One value for each bit of the header; a rotation is a quaternion here.</summary>
[InlineArray(8)]
public struct QuantityValues
{
    private Vector4 _first;
}
