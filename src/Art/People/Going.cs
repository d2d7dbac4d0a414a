using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>Getting from here to there: on foot, in the air, through water, up a wall.</summary>
internal static class Going
{
    public static IEnumerable<Clip> All() => [.. Gaits().Select(gait => gait.ToClip()), Jump(), Fall(), Land(), Swim(), Float(), Climb()];

    private static IEnumerable<Gait> Gaits()
    {
        var walk = new Gait("walk", 1.1f, 0.48f);
        yield return walk;
        yield return walk with { Name = "walk_back", Way = 180, Speed = 0.9f, Seconds = 0.50f, Step = 0.23f, Lean = 1 };
        yield return walk with { Name = "walk_left", Way = -90, Speed = 0.9f, Step = 0.22f };
        yield return walk with { Name = "walk_right", Way = 90, Speed = 0.9f, Step = 0.22f };

        var run = new Gait("run", 4, 0.42f)
        {
            Step = 0.36f,
            Lift = 0.120f,
            Drop = 0.030f,
            Bounce = 0.022f,
            Lean = 13,
            ArmSwing = 52,
            ArmBend = 52,
        };
        yield return run;
        yield return run with { Name = "run_back", Way = 180, Speed = 3, Step = 0.28f, Lift = 0.080f, Lean = 5, ArmSwing = 34 };
        yield return run with { Name = "run_left", Way = -90, Step = 0.30f, Lift = 0.090f, Lean = 8, ArmSwing = 36 };
        yield return run with { Name = "run_right", Way = 90, Step = 0.30f, Lift = 0.090f, Lean = 8, ArmSwing = 36 };
    }

    /// <summary>The game lifts the body itself, from the first frame on: the legs stretch behind it, then they are drawn in.</summary>
    private static Clip Jump()
    {
        var push = new Pose(Body.Skeleton).Spine(-6).Head(-8).Arm(1, 60, 30, 0, 24).Arm(-1, 60, 30, 0, 24).Foot(1, 0, -0.02f, -0.015f, 38)
            .Foot(-1, 0, -0.02f, -0.015f, 38);
        var tuck = new Pose(Body.Skeleton).Spine(6).Head(0).Arm(1, 40, 44, 0, 30).Arm(-1, 40, 44, 0, 30).Foot(1, 0.01f, 0.06f, 0.085f, 14)
            .Foot(-1, 0.01f, -0.03f, 0.115f, 40);
        return Clip.Through("jump", 0.32f, false, (0, push), (0.08f, push), (0.32f, tuck)).OffFeet();
    }

    /// <summary>Begins when the feet touch the ground. The knees give way and push up again.</summary>
    private static Clip Land()
    {
        Pose Bent(float drop, float arms) =>
            new Pose(Body.Skeleton).Spine(drop * 260).Head(-drop * 160).Arm(1, -arms, -8, 0, 24).Arm(-1, -arms, -8, 0, 24)
                .Hips(0, -drop, -drop * 0.2f);
        return Clip.Through("land", 0.34f, false, (0, Bent(0.02f, -20)), (0.09f, Bent(0.075f, 24)), (0.34f, Stand())).Mark(0, "step");
    }

    /// <summary>In the air for longer than a jump: arms and legs look for a hold.</summary>
    private static Clip Fall() => new Clip("fall", 0.6f, second =>
    {
        var wave = Wave(second / 0.6f);
        return new Pose(Body.Skeleton).Spine(8).Head(8).Arm(1, 20, 62 + 12 * wave, 0, 22).Arm(-1, 20, 62 - 12 * wave, 0, 22)
            .Foot(1, 0.03f, 0.04f * wave, 0.05f, 20).Foot(-1, 0.03f, -0.04f * wave, 0.05f, 20);
    }).Loop().OffFeet();

    /// <summary>Breast stroke. The water reaches 0.62 m above the root.</summary>
    private static Clip Swim() => new Clip("swim", 1.2f, second =>
    {
        var share = second / 1.2f;
        var reach = Vectors.SmoothStep(0, 0.35f, share) - Vectors.SmoothStep(0.45f, 0.85f, share);
        var sweep = Vectors.SmoothStep(0.40f, 0.65f, share) - Vectors.SmoothStep(0.75f, 1, share);
        var kick = Vectors.SmoothStep(0.55f, 0.80f, share) - Vectors.SmoothStep(0.85f, 1, share);
        var pose = new Pose(Body.Skeleton).Move("Hips", 0, 0.06f + 0.02f * sweep, -0.22f).Turn("Hips", 66 - 6 * sweep, 0, 0).Spine(-10)
            .Head(-52 - 4 * sweep);
        foreach (var side in new[] { 1, -1 })
        {
            pose.Wrist(side, new((0.08f + 0.22f * sweep) * side, 0.60f, 0.24f + 0.16f * reach + 0.04f * sweep), new(side, 0.1f, -0.2f));
            Frog(pose, side, kick);
        }

        return pose;
    }).Loop().Travel(1.5f).Mark(0.55f, "stroke").WithBothHands().OffFeet();

    /// <summary>A leg in the water: drawn up and out, then pushed back.</summary>
    private static void Frog(Pose pose, int side, float drawn)
    {
        var name = side > 0 ? "R" : "L";
        pose.Turn($"UpperLeg.{name}", -10 - 50 * drawn, 0, (6 + 26 * drawn) * side).Turn($"LowerLeg.{name}", 14 + 72 * drawn, 0, 0)
            .Turn($"Foot.{name}", 40 - 30 * drawn, 0, 0);
    }

    /// <summary>Treading water.</summary>
    private static Clip Float() => new Clip("swim_idle", 1.6f, second =>
    {
        var share = second / 1.6f;
        var pose = new Pose(Body.Skeleton).Move("Hips", 0, -0.02f + 0.015f * Wave(share, 1), 0).Turn("Hips", 12, 0, 0).Spine(2).Head(-12);
        foreach (var side in new[] { 1, -1 })
        {
            pose.Wrist(side,
                new((0.24f + 0.05f * Wave(share, 1, side * 0.25f)) * side, 0.63f, 0.16f + 0.05f * Wave(share, 1, side * 0.25f + 0.25f)),
                new(side, -0.5f, -0.3f));
            Frog(pose, side, 0.35f + 0.30f * Wave(share, 1, side * 0.25f));
        }

        return pose;
    }).Loop().WithBothHands().OffFeet();

    /// <summary>Hand over hand up a ladder, a rock or a vine 0.25 m in front of the root.</summary>
    private static Clip Climb() => new Clip("climb", 0.9f, second =>
    {
        const float Rise = 0.16f;   // of a hand or foot that lets go and grips again
        var share = second / 0.9f;
        var pose = new Pose(Body.Skeleton).Move("Hips", 0.012f * Wave(share), -0.01f, 0.035f).Spine(4, 0, 5 * Wave(share))
            .Head(-16, 0, -3 * Wave(share));
        foreach (var side in new[] { 1, -1 })
        {
            var up = Rung(share + (side > 0 ? 0 : 0.5f));
            pose.Wrist(side, new(0.165f * side, 0.80f + Rise * up, 0.235f), new(side, -0.9f, -0.2f));
            var foot = Rung(share + (side > 0 ? 0.5f : 0));
            pose.Foot(side, 0.035f, 0.09f, 0.06f + Rise * 0.75f * (foot + 0.5f), -8, 18 * side);
        }

        return pose;
    }).Loop().Travel(2 * 0.16f / 0.9f).WithBothHands().OffFeet();

    /// <summary>From -1/2 to 1/2: quickly up to the next rung, then evenly down as the body rises past it.</summary>
    private static float Rung(float share)
    {
        share -= MathF.Floor(share);
        return share < 0.35f ? Vectors.SmoothStep(0, 0.35f, share) - 0.5f : 0.5f - (share - 0.35f) / 0.65f;
    }
}
