namespace Quorrin.Art.People;

/// <summary>A way of going on two feet that do not slide: while a foot carries, it stays on its place on the ground.</summary>
internal sealed record Gait(string Name, float Speed, float Seconds)
{
    /// <summary>Metres that the ground passes below a carrying foot. Longer steps than the legs allow would slide.</summary>
    public float Step { get; init; } = 0.27f;

    /// <summary>Where to, in degrees: 0 forward, 90 to the right, 180 back.</summary>
    public float Way { get; init; }

    public float Lift { get; init; } = 0.055f;
    public float Drop { get; init; } = 0.014f;
    public float Bounce { get; init; } = 0.010f;
    public float Lean { get; init; } = 3;
    public float ArmSwing { get; init; } = 30;
    public float ArmBend { get; init; } = 14;

    private float Carrying => Step / (Speed * Seconds);

    // Sideways the hips turn towards the way and the chest looks back to the front.
    private float HipTurn => Way is > 45 and < 135 ? 55 : Way is < -45 and > -135 ? -55 : 0;

    private Vector3 Direction => Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(0, Way, 0));

    public Clip ToClip()
    {
        var clip = new Clip(Name, Seconds, second => PoseAt(second / Seconds)).Loop().Travel(Speed);
        // A foot comes down when its part of the round begins.
        return clip.Mark(0, "step").Mark(Seconds / 2, "step");
    }

    private Pose PoseAt(float share)
    {
        var swing = MathF.Cos(share * MathF.Tau);          // 1 when the right foot is in front
        var isRunning = Carrying < 0.5f;
        // Walking rises over the carrying leg, running sinks into it.
        var rise = MathF.Cos((share * 2 - Carrying) * MathF.Tau) * (isRunning ? -Bounce : Bounce);
        var back = MathF.Abs(Way) > 135 ? -1 : 1;

        var pose = new Pose(Body.Skeleton)
            .Move("Hips", 0.012f * MathF.Sin((share - Carrying / 2 + 0.25f) * MathF.Tau), rise - Drop, 0)
            .Turn("Hips", Lean * 0.3f * back, HipTurn - 7 * swing * back, 0)
            .Turn("Spine", Lean * 0.4f * back, -HipTurn * 0.5f + 6 * swing * back, 0)
            .Turn("Chest", Lean * 0.3f * back, -HipTurn * 0.5f + 7 * swing * back, 0)
            .Head(-Lean * back - 1.5f * MathF.Cos(share * 2 * MathF.Tau), -5 * swing * back, 2 * swing)
            .Arm(1, -ArmSwing * swing * back, -30, 0, ArmBend + ArmBend * 0.5f * MathF.Max(0, -swing))
            .Arm(-1, ArmSwing * swing * back, -30, 0, ArmBend + ArmBend * 0.5f * MathF.Max(0, swing));
        return Foot(Foot(pose, 1, share), -1, share + 0.5f);
    }

    private Pose Foot(Pose pose, int side, float share)
    {
        share -= MathF.Floor(share);
        var (along, height, roll) = share < Carrying ? Carry(share / Carrying) : Swing((share - Carrying) / (1 - Carrying));
        if (MathF.Abs(Way) > 135) roll *= -0.4f;

        var yaw = HipTurn * 1.1f;
        var home = Vector3.Transform(new Vector3(0.070f * side, 0, 0), Angles.FromEuler(0, yaw, 0));
        // The foot rolls over its ball, which lifts the ankle and takes it along.
        var ball = new Vector3(0, 0.020f, 0.070f);
        var ankle = ball + Vector3.Transform(new Vector3(0, Puppet.AnkleHeight, 0) - ball, Angles.FromEuler(roll, 0, 0));
        var place = home + Direction * along + new Vector3(0, height, 0) + Vector3.Transform(ankle, Angles.FromEuler(0, yaw, 0));
        return pose.Ankle(side, place, roll, yaw);
    }

    /// <summary>On the ground: the foot goes back as fast as the body goes forward, and the heel rises at the end.</summary>
    private (float Along, float Height, float Roll) Carry(float share) =>
        (Step * (0.5f - share), 0, 48 * Vectors.SmoothStep(0.55f, 1, share));

    private (float Along, float Height, float Roll) Swing(float share)
    {
        var along = Vectors.LerpUnclamped(-Step / 2, Step / 2, Vectors.SmoothStep(0, 1, share));
        var roll = share < 0.5f ? Vectors.Lerp(48, 20, share * 2) : Vectors.Lerp(20, 0, (share - 0.5f) * 2);
        return (along, Lift * MathF.Sin(MathF.PI * MathF.Min(1, share * 1.08f)), roll);
    }
}
