using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine.Animation;

/// <summary>Inverse kinematics for a leg or an arm: two bones and what hangs at their end.</summary>
public sealed class Limb(Transform upper, Transform lower, Transform end)
{
    private readonly float _upperLength = Vector3.Distance(upper.Position, lower.Position);
    private readonly float _lowerLength = Vector3.Distance(lower.Position, end.Position);

    public Transform End => end;
    public Vector3 Root => upper.Position;
    public float Length => _upperLength + _lowerLength;

    /// <summary>Brings the end to a point, as near as the limb is long, and keeps its rotation.</summary>
    /// <param name="goal">A place in the world.</param>
    /// <param name="bend">Where the joint points.</param>
    public void Reach(Vector3 goal, Vector3 bend)
    {
        var rotation = end.Rotation;
        var root = upper.Position;
        var way = goal - root;
        var along = way.Normalized();
        var distance = Math.Clamp(way.Length(), MathF.Abs(_upperLength - _lowerLength) + 0.001f, Length - 0.0005f);
        var aside = (bend - along * Vector3.Dot(bend, along)).Normalized();

        var cos = (_upperLength * _upperLength + distance * distance - _lowerLength * _lowerLength) / (2 * _upperLength * distance);
        var joint = root + (along * cos + aside * MathF.Sqrt(MathF.Max(0, 1 - cos * cos))) * _upperLength;
        Aim(upper, lower.Position, joint);
        Aim(lower, end.Position, root + along * distance);
        end.Rotation = rotation;
    }

    private static void Aim(Transform bone, Vector3 from, Vector3 to) =>
        bone.Rotation = Quaternion.Normalize(Angles.FromTo(from - bone.Position, to - bone.Position) * bone.Rotation);
}
