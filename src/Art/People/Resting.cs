using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>Sitting, riding and lying down.</summary>
internal static class Resting
{
    public static IEnumerable<Clip> All() => [Sit(), Ride(), RideScooter(), PushScooter(), RideAnimal(), Sleep()];

    /// <summary>On something 0.34 m high, with legs that dangle a little.</summary>
    private static Clip Sit() => new Clip("sit", 3.2f, second =>
    {
        var breath = Wave(second / 3.2f);
        return new Pose(Body.Skeleton).Turn("Hips", -5, 0, 0).Spine(6 + breath).Head(-2 - breath, 0, 2 * breath)
            .Turn("UpperLeg.R", -80, 4, 0).Turn("UpperLeg.L", -80, -4, 0)
            .Turn("LowerLeg.R", 74 + 5 * breath, 0, 0).Turn("LowerLeg.L", 74 - 5 * breath, 0, 0)
            .Wrist(1, new(0.105f, 0.50f, 0.155f)).Wrist(-1, new(-0.105f, 0.50f, 0.155f));
    }).Loop().Mark(1.1f, "blink").Mark(2.6f, "blink");

    /// <summary>On a moped: on the seat, hands on the bar, feet on the board.</summary>
    private static Clip Ride() => new Clip("ride", 1.2f, second =>
    {
        var shake = Wave(second / 1.2f, 3);
        var pose = new Pose(Body.Skeleton).Move("Hips", 0, Spots.SeatHeight - 0.34f + 0.003f * shake, -0.02f).Turn("Hips", 4, 0, 0)
            .Spine(4 + 0.5f * shake).Head(-6);
        foreach (var side in new[] { 1, -1 })
        {
            pose.Ankle(side, new(0.085f * side, 0.205f, 0.190f), 0, 4 * side);
            pose.Hold(side, Bars.Moped with { X = Bars.Moped.X * side }, new(-side, 0, 0), new(0, -0.25f, 1), new(side, -0.4f, -0.2f));
        }

        return pose;
    }).Loop().WithBothHands().OffFeet();

    /// <summary>Standing on the board of a scooter, one foot behind the other.</summary>
    private static Clip RideScooter() => new Clip("ride_scooter", 1.2f, second =>
        OnScooter(Wave(second / 1.2f, 3), 0).Ankle(-1, new(-0.030f, AnkleHeight + Bars.Board, -0.115f), 0, -24))
            .Loop().WithBothHands().OffFeet();

    /// <summary>The foot behind comes off the board, pushes the ground back, and rests again until the next push.</summary>
    private static Clip PushScooter() => new Clip("push_scooter", 1.5f, second =>
    {
        var off = Vectors.SmoothStep(0, 0.15f, second) - Vectors.SmoothStep(0.42f, 0.62f, second);
        var forward = Vectors.SmoothStep(0, 0.16f, second) * 0.235f - Vectors.SmoothStep(0.16f, 0.40f, second) * 0.34f
            + Vectors.SmoothStep(0.42f, 0.64f, second) * 0.105f;
        var heel = Vectors.SmoothStep(0.24f, 0.40f, second) - Vectors.SmoothStep(0.44f, 0.60f, second);
        return OnScooter(Wave(second / 1.5f, 4), off)
            .Ankle(-1, new(-0.030f - 0.085f * off, AnkleHeight + Bars.Board * (1 - off) + 0.03f * heel, -0.115f + forward), 40 * heel,
                -24 * (1 - off));
    }).Loop().WithBothHands().OffFeet();

    /// <param name="shake">From -1 to 1.</param>
    /// <param name="push">How far the left leg reaches down to the ground.</param>
    private static Pose OnScooter(float shake, float push)
    {
        var pose = new Pose(Body.Skeleton).Move("Hips", 0.02f * push, Bars.Board - 0.030f - 0.075f * push + 0.003f * shake, -0.03f)
            .Turn("Hips", 0, 12, 0).Spine(7 + 9 * push, -12).Head(-7 - 6 * push)
            .Ankle(1, new(0.026f, AnkleHeight + Bars.Board, 0.075f), 0, 8);
        foreach (var side in new[] { 1, -1 })
            pose.Hold(side, Bars.Scooter with { X = Bars.Scooter.X * side }, new(-side, 0, 0), new(0, -0.25f, 1), new(side, -0.4f, -0.2f));
        return pose;
    }

    /// <summary>Astride a saddle, with the knees out and both hands on the reins.</summary>
    private static Clip RideAnimal() => new Clip("ride_animal", 2.4f, second =>
    {
        var breath = Wave(second / 2.4f);
        var pose = new Pose(Body.Skeleton).Move("Hips", 0, Spots.SeatHeight - 0.35f, 0).Spine(6 + breath).Head(-4 - breath);
        foreach (var (side, name) in new[] { (1, "R"), (-1, "L") })
        {
            pose.Turn($"UpperLeg.{name}", -28, 0, 58 * side).Turn($"LowerLeg.{name}", 30, 0, -34 * side).Turn($"Foot.{name}", -8, 0, 0);
            pose.Wrist(side, new(0.085f * side, 0.66f + 0.005f * breath, 0.21f), new(side, -0.6f, -0.3f));
        }

        return pose;
    }).Loop().Mark(1.5f, "blink").WithBothHands().OffFeet();

    /// <summary>On the back, head towards -z, the middle of the body over the root.</summary>
    private static Clip Sleep() => new Clip("sleep", 3.6f, second =>
    {
        var breath = Wave(second / 3.6f);
        return new Pose(Body.Skeleton).Move("Hips", 0, 0.135f - 0.43f, 0.26f).Turn("Hips", -90, 0, 0).Spine(5 + 1.2f * breath)
            .Head(13 - breath, 0, 5)
            .Turn("UpperLeg.R", -4, 0, 4).Turn("UpperLeg.L", -10, 0, -4).Turn("LowerLeg.L", 16, 0, 0)
            .Arm(1, 30, -30, 0, 58).Arm(-1, 4, -26, 0, 12);
    }).Loop().Feel("Asleep").WithBothHands().OffFeet();
}
