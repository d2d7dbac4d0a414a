using System.Numerics;

namespace Quorrin.Engine.Animation;

/// <summary>Where a bone is in its parent, how it is turned and how large it is.</summary>
public struct BonePose(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public Vector3 Position = position;
    public Quaternion Rotation = rotation;
    public Vector3 Scale = scale;

    public static BonePose Blend(in BonePose a, in BonePose b, float share) => new(
        Vector3.Lerp(a.Position, b.Position, share), Turn(a.Rotation, b.Rotation, share), Vector3.Lerp(a.Scale, b.Scale, share));

    /// <summary>
    /// The short way between two rotations. For the small steps of a clip it can't be told from an even turn and costs far less.
    /// </summary>
    public static Quaternion Turn(Quaternion a, Quaternion b, float share) => Quaternion.Lerp(a, b, share);
}
