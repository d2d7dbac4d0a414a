using System.Numerics;

namespace Quorrin.Maths;

/// <summary>
/// Angles in degrees and their rotations. Space is left-handed with y up: yaw 90 turns forward to the right, pitch 90 turns it down.
/// Euler angles are applied z, then x, then y.
/// </summary>
public static class Angles
{
    public const float ToRadians = MathF.PI / 180f;
    public const float ToDegrees = 180f / MathF.PI;

    /// <summary>The rotation of Euler angles in degrees.</summary>
    public static Quaternion FromEuler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * ToRadians, degrees.X * ToRadians, degrees.Z * ToRadians);

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>Euler angles in [0, 360) that give the same rotation. Looking straight up or down keeps the whole turn in y.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        q = Quaternion.Normalize(q);
        var sinPitch = 2f * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            var turn = 2f * MathF.Atan2(q.Y, q.W) * ToDegrees;
            return new Vector3(sinPitch > 0 ? 90f : 270f, Wrap(turn), 0f);
        }

        return new Vector3(
            Wrap(MathF.Asin(sinPitch) * ToDegrees),
            Wrap(MathF.Atan2(2f * (q.X * q.Z + q.W * q.Y), 1f - 2f * (q.X * q.X + q.Y * q.Y)) * ToDegrees),
            Wrap(MathF.Atan2(2f * (q.X * q.Y + q.W * q.Z), 1f - 2f * (q.X * q.X + q.Z * q.Z)) * ToDegrees));
    }

    /// <summary>The same angle in [0, 360).</summary>
    public static float Wrap(float degrees)
    {
        degrees %= 360f;
        if (degrees < 0f) degrees += 360f;
        return degrees >= 360f ? 0f : degrees;
    }

    /// <summary>The shortest way from one angle to another, in (-180, 180].</summary>
    public static float Difference(float from, float to)
    {
        var turn = Wrap(to - from);
        return turn > 180f ? turn - 360f : turn;
    }

    /// <summary>
    /// The rotation that turns forward (z) to a direction with its top towards <paramref name="up"/>. A zero direction gives none.
    /// </summary>
    public static Quaternion Look(Vector3 direction, Vector3? up = null)
    {
        var forward = direction.Normalized();
        if (forward == Vector3.Zero) return Quaternion.Identity;

        var right = Vector3.Cross(up ?? Vector3.UnitY, forward).Normalized();
        if (right == Vector3.Zero) return FromTo(Vector3.UnitZ, forward);

        var top = Vector3.Cross(forward, right);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            top.X, top.Y, top.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1)));
    }

    /// <summary>The shortest rotation that turns one direction to another.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        from = from.Normalized();
        to = to.Normalized();
        var dot = Vector3.Dot(from, to);
        if (dot > 0.999999f) return Quaternion.Identity;
        if (dot < -0.999999f)
        {
            var side = Vector3.Cross(Vector3.UnitX, from).Normalized();
            if (side == Vector3.Zero) side = Vector3.Cross(Vector3.UnitY, from).Normalized();
            return Quaternion.CreateFromAxisAngle(side, MathF.PI);
        }

        var axis = Vector3.Cross(from, to);
        return Quaternion.Normalize(new Quaternion(axis, 1f + dot));
    }

    /// <summary>The angle between two directions in degrees; 0 when either is next to nothing.</summary>
    public static float Between(Vector3 a, Vector3 b)
    {
        var length = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return length < 1e-15f ? 0f : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / length, -1f, 1f)) * ToDegrees;
    }

    /// <summary>The angle between two rotations in degrees; rotations with a dot product above 0.999999 count as equal.</summary>
    public static float Between(Quaternion a, Quaternion b)
    {
        var dot = MathF.Min(MathF.Abs(Quaternion.Dot(a, b)), 1f);
        return dot > 0.999999f ? 0f : MathF.Acos(dot) * 2f * ToDegrees;
    }

    /// <summary>Turns towards a rotation by at most so many degrees, and reaches it exactly.</summary>
    public static Quaternion TurnToward(Quaternion from, Quaternion to, float maxDegrees)
    {
        var angle = Between(from, to);
        return angle <= maxDegrees ? to : Quaternion.Slerp(from, to, maxDegrees / angle);
    }
}
