namespace Quorrin.Art.People;

/// <summary>Poses for photos. Each is held, with a little breath in it.</summary>
internal static class Posing
{
    public static IEnumerable<Clip> All() => Poses().Select((pose, i) => Held($"pose_{i + 1:000}", pose.Mood, pose.Pose));

    private static Clip Held(string name, string mood, Pose pose)
    {
        var breathedIn = pose.Copy().TurnMore("Chest", -1.6f, 0, 0).TurnMore("Head", 1.2f, 0, 0);
        return new Clip(name, 3, second => Pose.Between(pose, breathedIn, (1 - MathF.Cos(second / 3 * MathF.Tau)) / 2)).Loop().Feel(mood);
    }

    private static Pose Free(float bow, float twist = 0, float lean = 0) => new Pose(Body.Skeleton).Spine(bow, twist, lean);

    private static IEnumerable<(string Mood, Pose Pose)> Poses()
    {
        // Hands on the hips.
        yield return ("Glad", Free(-3, 8, -3).Head(-3, -8, -6)
            .Wrist(1, new(0.190f, 0.545f, 0.050f), new(1, 0.1f, -0.5f)).Wrist(-1, new(-0.190f, 0.545f, 0.050f), new(-1, 0.1f, -0.5f))
            .Hips(0.012f, -0.006f, 0, 0.03f));

        // One arm up, like a star on a stage.
        yield return ("Happy", Free(-6, 0, 8).Head(-8, 10, 8).Arm(1, 10, 82, 0, 8).Arm(-1, -10, -4, -20, 80)
            .Move("Hips", 0.03f, -0.006f, 0).Foot(1, 0.02f, 0).Foot(-1, 0.07f, 0.02f, 0.012f, 14));

        // Both hands behind the back, bowed forward, curious.
        yield return ("Smile", Free(18).Head(-12, 0, 10).Arm(1, -36, -40, 0, 0).Arm(-1, -36, -40, 0, 0).Hips(0, -0.010f, -0.035f));

        // Hands at the cheeks.
        yield return ("Like", Free(2, 0, -5).Head(0, 0, -9).ToHead(1, new(0.215f, 0.915f, 0.215f)).ToHead(-1, new(-0.215f, 0.915f, 0.215f))
            .Hips(0, -0.01f, 0));

        // A long step, arms swinging.
        yield return ("Glad", Free(8, 12).Head(-6, -8).Arm(1, -46, -24, 0, 30).Arm(-1, 52, -20, 0, 40)
            .Move("Hips", 0, -0.045f, 0).Foot(1, 0, 0.150f, 0.008f, -10).Foot(-1, 0, -0.130f, 0.030f, 38));

        // Arms crossed, chin up.
        yield return ("Angry", Free(-5, -6).Head(-8, 12, 0)
            .Wrist(1, new(-0.045f, 0.690f, 0.165f), new(1, -0.4f, 0.1f)).Wrist(-1, new(0.045f, 0.655f, 0.185f), new(-1, -0.4f, 0.1f))
            .Hips(0, -0.006f, 0, 0.02f));

        // A leap with everything in the air.
        yield return ("Happy", Free(-10).Head(-10).Arm(1, 14, 78, 0, 12).Arm(-1, 14, 78, 0, 12)
            .Move("Hips", 0, 0.170f, 0).Foot(1, 0.08f, -0.02f, 0.230f, 44).Foot(-1, 0.08f, -0.02f, 0.230f, 44));

        // Sitting on the ground, leaning on both hands.
        yield return ("Smile", Free(8).Head(6, 0, 6).Arm(1, -40, -16, 0, 0).Arm(-1, -40, -16, 0, 0)
            .Move("Hips", 0, -0.305f, -0.08f).Turn("Hips", -18, 0, 0).Turn("UpperLeg.R", -74, 10, 0).Turn("UpperLeg.L", -96, -10, 0)
            .Turn("LowerLeg.L", 58, 0, 0));

        // A salute.
        yield return ("Smile", Free(-4).Head(-2).ToHead(1, new(0.255f, 1.060f, 0.235f)).Arm(-1, 0, -38, 0, 0).Hips(0, -0.003f, 0, -0.008f));

        // Thinking, one hand at the chin.
        yield return ("Surprise", Free(6, -6, -3).Head(4, 10, -10)
            .Wrist(1, new(0.070f, 0.835f, 0.215f), new(0.6f, -1, 0.2f)).Wrist(-1, new(0.060f, 0.640f, 0.175f), new(-1, -0.4f, 0))
            .Hips(-0.01f, -0.006f, 0));

        // Flying, arms out.
        yield return ("Happy", Free(26, 0, 0).Head(-26, 0, 8).Arm(1, -24, 44, 0, 4).Arm(-1, -24, 44, 0, 4)
            .Move("Hips", 0, -0.012f, 0).Foot(1, 0, 0).Foot(-1, 0.01f, -0.170f, 0.120f, 62));

        // Bowing to an audience.
        yield return ("Like", Free(38).Head(14).Wrist(1, new(-0.030f, 0.620f, 0.150f), new(1, -0.5f, 0.2f)).Arm(-1, -30, 10, 0, 20)
            .Hips(0, -0.012f, -0.05f));
    }
}
