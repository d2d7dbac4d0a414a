namespace Quorrin.Art.People;

/// <summary>Strings to pull: puts feet on the ground and hands around things. Sides are 1 for right and -1 for left.</summary>
internal static class Puppet
{
    public const float AnkleHeight = 0.085f;
    private const float AnkleX = 0.084f;

    /// <summary>Standing at ease, arms down.</summary>
    public static Pose Stand() => new Pose(Body.Skeleton)
        .Arm(1, 0, -33, 0, bend: 8).Arm(-1, 0, -33, 0, bend: 8);

    private static char Letter(int side) => side > 0 ? 'R' : 'L';

    /// <summary>
    /// Sets an arm by degrees: forward swings it to the front, in brings it to the body (-33 hangs down, 45 is level to the
    /// side), round turns it about the upright, bend closes the elbow to the front.
    /// </summary>
    public static Pose Arm(this Pose pose, int side, float forward, float up, float round, float bend = 8) => pose
        .Turn($"UpperArm.{Letter(side)}", -forward, round * side, up * side)
        .Turn($"LowerArm.{Letter(side)}", -bend, 0, -4 * side);

    public static Pose Spine(this Pose pose, float bow, float twist = 0, float lean = 0) => pose
        .Turn("Spine", bow * 0.5f, twist * 0.5f, lean * 0.5f)
        .Turn("Chest", bow * 0.5f, twist * 0.5f, lean * 0.5f);

    public static Pose Head(this Pose pose, float nod, float turn = 0, float tilt = 0) => pose.Turn("Head", nod, turn, tilt);

    /// <summary>Moves the hips and keeps the feet where they are.</summary>
    public static Pose Hips(this Pose pose, float x, float y, float z, float apart = 0) =>
        pose.Move("Hips", x, y, z).Foot(1, apart, 0).Foot(-1, apart, 0);

    /// <summary>Raises the hips further.</summary>
    public static Pose Lift(this Pose pose, float by)
    {
        pose.Moves[Body.Skeleton["Hips"]].Y += by;
        return pose;
    }

    /// <summary>Puts a foot flat on the ground, so far outwards and forwards from where it stands at rest.</summary>
    public static Pose Foot(this Pose pose, int side, float apart, float forward, float height = 0, float pitch = 0, float yaw = 0) =>
        pose.Ankle(side, new((AnkleX + apart) * side, AnkleHeight + height, forward - 0.005f), pitch, yaw);

    public static Pose Ankle(this Pose pose, int side, Vector3 at, float pitch, float yaw)
    {
        var knee = Vector3.Transform(new Vector3(0.12f * side, 0.15f, 1), Angles.FromEuler(0, yaw, 0));
        return pose.Reach($"UpperLeg.{Letter(side)}", $"LowerLeg.{Letter(side)}", $"Foot.{Letter(side)}", at, knee)
            .Face($"Foot.{Letter(side)}", Angles.FromEuler(pitch, yaw, 0));
    }

    /// <summary>
    /// Closes a hand around something at a point. The top of what is held comes out beside the thumb and points up; its
    /// working side looks to the front.
    /// </summary>
    public static Pose Hold(this Pose pose, int side, Vector3 at, Vector3 top, Vector3 front, Vector3? elbow = null)
    {
        var spot = side > 0 ? Spots.RightHand : Spots.LeftHand;
        var hand = Angles.Look(front, top) * Quaternion.Conjugate(Angles.FromEuler(spot.Turn));
        var wristToGrip = spot.Position - Body.Skeleton.Bones[Body.Skeleton[$"Hand.{Letter(side)}"]].Position;
        return pose.Wrist(side, at - Vector3.Transform(wristToGrip, hand), elbow).Face($"Hand.{Letter(side)}", hand);
    }

    /// <summary>Brings a wrist to a point and lets the hand follow the forearm.</summary>
    public static Pose Wrist(this Pose pose, int side, Vector3 at, Vector3? elbow = null) => pose
        .Reach($"UpperArm.{Letter(side)}", $"LowerArm.{Letter(side)}", $"Hand.{Letter(side)}", at,
        elbow ?? new Vector3(0.7f * side, -0.6f, -0.5f))
        .Turn($"Hand.{Letter(side)}", 0, 0, 0);

    /// <summary>
    /// Brings a wrist towards a point beside the head, wherever the head has turned. Arms are short: eyes are out of reach.
    /// </summary>
    public static Pose ToHead(this Pose pose, int side, Vector3 besideHead) =>
        pose.Wrist(side, Vector3.Transform(besideHead, pose.Matrices()[Body.Skeleton["Head"]]), new Vector3(side, -0.6f, 0));

    /// <summary>Both hands on one handle: the right one at a point, the left one so far up or down the handle.</summary>
    public static Pose HoldBoth(this Pose pose, Vector3 at, Vector3 top, Vector3 front, float leftAt) => pose
        .Hold(1, at, top, front)
        .Hold(-1, at + Vector3.Normalize(top) * leftAt, top, front);

    /// <summary>A wave that runs from -1 to 1 and back, so many times in a clip.</summary>
    public static float Wave(float share, float times = 1, float shift = 0) => MathF.Sin((share * times + shift) * MathF.Tau);
}
