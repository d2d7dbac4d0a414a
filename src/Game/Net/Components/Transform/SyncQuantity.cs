using System.Numerics;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Quorrin.Maths;

namespace Corvane.Scene.Components;

/// <summary>Which numbers of a quantity are sent. Anchors have four: the smaller x and y, then the larger ones.</summary>
[Flags]
public enum SyncAxes : byte { None = 0, X = 1, Y = 2, Z = 4, W = 8, XY = 3, XZ = 5, YZ = 6, XYZ = 7, All = 15 }

/// <summary>
/// One synchronised property of an object. Receivers extrapolate from the last two values; the owner does the same, and sends a new value
/// when the error gets too large.
/// </summary>
public sealed class SyncQuantity
{
    /// <summary>Must be the same on all machines.</summary>
    public SyncAxes Axes;

    /// <summary>The extrapolation error from which on a value is sent; degrees for a rotation.</summary>
    public float SendThreshold;

    /// <summary>A larger step between two values is a jump and not a movement; 0 for never.</summary>
    public float Snap;

    // As a share of Snap: a steady walk is sent often enough not to look like a jump, even when three messages in a row are lost.
    private const float LongestStride = 0.22f;

    private readonly SyncHeader _bit;
    private Sent _last = new(default, HostTimestamp.MinValue), _previous;
    private int _repeats;

    public SyncQuantity(SyncHeader bit, SyncAxes axes, float sendThreshold, float snap)
    {
        _bit = bit;
        Axes = axes;
        SendThreshold = sendThreshold;
        Snap = snap;
    }

    public SyncHeader Bit => _bit;

    /// <summary>Its place in <see cref="QuantityValues"/>.</summary>
    internal int Index => BitOperations.TrailingZeroCount((byte)_bit);

    private bool IsRotation => _bit == SyncHeader.Rotation;

    /// <summary>Whether a value has to be sent, because the others extrapolate another one or the last was sent long ago.</summary>
    internal bool MustSend(Vector4 value, HostTimestamp now, float longestSilence, bool othersGuess)
    {
        // Sent three times: after a lost message the others would walk on where we stopped.
        if (Distance(value, othersGuess ? Extrapolate(now) : _last.Value) > SendThreshold) _repeats = 3;
        if (_repeats == 0)
            return (now - _last.Time).Seconds > longestSilence || Snap > 0 && Distance(value, _last.Value) > Snap * LongestStride;

        _repeats--;
        return true;
    }

    internal void SetLastSent(Vector4 value, HostTimestamp now)
    {
        _previous = _last;
        _last = new Sent(value, now);
    }

    internal float Distance(Vector4 a, Vector4 b)
    {
        if (_bit == SyncHeader.RectAnchors) return Math.Max(float.Hypot(a.X - b.X, a.Y - b.Y), float.Hypot(a.Z - b.Z, a.W - b.W));
        if (!IsRotation) return Vector4.Distance(a, b);

        var turn = Quaternion.Conjugate(a.AsQuaternion()) * b.AsQuaternion();
        return 2f * MathF.Atan2(new Vector3(turn.X, turn.Y, turn.Z).Length(), MathF.Abs(turn.W)) * Angles.ToDegrees;
    }

    /// <summary>Between two values, and beyond them when the part is above 1.</summary>
    internal Vector4 Blend(Vector4 from, Vector4 to, float part) => IsRotation
        ? Quaternion.Normalize(Quaternion.Slerp(from.AsQuaternion(), to.AsQuaternion(), part)).AsVector4()
        : from + (to - from) * part;

    /// <summary>Takes the axes that are not sent from the object's own state.</summary>
    internal Vector4 Complete(Vector4 told, Vector4 own)
    {
        if (!IsRotation) return Choose(told, own);
        if (Axes == SyncAxes.XYZ) return told;

        var angles = Choose(new(Angles.ToEuler(told.AsQuaternion()), 0), new(Angles.ToEuler(own.AsQuaternion()), 0));
        return Angles.FromEuler(angles.AsVector3()).AsVector4();
    }

    /// <summary>A rotation is sent as angles in degrees.</summary>
    internal void Write(Writer writer, Vector4 value)
    {
        if (IsRotation) value = new(Angles.ToEuler(value.AsQuaternion()), 0);
        for (var axis = 0; axis < 4; axis++)
            if (Has(axis)) writer.Write(value[axis]);
    }

    /// <summary>False for NaN or infinity.</summary>
    internal bool TryRead(Reader reader, out Vector4 value)
    {
        value = default;
        for (var axis = 0; axis < 4; axis++)
            if (Has(axis)) value[axis] = reader.ReadSingle();

        var isValid = float.IsFinite(value.LengthSquared());
        if (IsRotation) value = Angles.FromEuler(value.AsVector3()).AsVector4();
        return isValid;
    }

    private bool Has(int axis) => ((int)Axes >> axis & 1) != 0;

    private Vector4 Choose(Vector4 told, Vector4 own)
    {
        for (var axis = 0; axis < 4; axis++)
            if (!Has(axis)) told[axis] = own[axis];
        return told;
    }

    private Vector4 Extrapolate(HostTimestamp now)
    {
        var gap = _last.Time - _previous.Time;
        return gap.Ticks <= 0 || _previous.Time == HostTimestamp.MinValue
            ? _last.Value
            : Blend(_previous.Value, _last.Value, (float)((now - _previous.Time) / gap));
    }

    private readonly record struct Sent(Vector4 Value, HostTimestamp Time);
}
