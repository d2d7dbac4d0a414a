using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>Where something is and how it is turned.</summary>
internal readonly record struct Pose(Vector3 Position, Quaternion Rotation)
{
    public static Pose Between(Pose a, Pose b, float part) =>
        new(Vector3.Lerp(a.Position, b.Position, part), Quaternion.Slerp(a.Rotation, b.Rotation, part));

    /// <summary>The angular velocity, in radians a second, that turns one rotation into another the short way.</summary>
    public static Vector3 TurnBetween(Quaternion from, Quaternion to, float seconds)
    {
        var turn = to * Quaternion.Inverse(from);
        if (turn.W < 0f) turn = -turn;
        var axis = new Vector3(turn.X, turn.Y, turn.Z);
        return axis.Normalized() * (2f * MathF.Atan2(axis.Length(), turn.W) / seconds);
    }
}
