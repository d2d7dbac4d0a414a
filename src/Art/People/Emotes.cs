/*
 * Builds the short clips in which a figure shows a feeling, all of them rising out of Stand() and
 * sinking back into it. Some list key poses and hand them to Standing; others compute the pose
 * from the second, blend it with Stand(), and then set the feet. Torso gives the base pose, and
 * side 1 is the right, -1 the left. The name given to Feel has to be a key of Face.Moods, and the
 * times given to Mark have to follow the motion when it is retimed.
 */
using static Quorrin.Art.People.Moves;
using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>Feelings that players show each other. Each brings its own face.</summary>
internal static class Emotes
{
    public static IEnumerable<Clip> All() => [Angry(), Clap(), Cry(), Happy(), Sad(), Shocked(), Surprise(), Like(), Wave()];

    /// <summary>
    /// A positive drop lowers the hips and a negative one raises them: Happy passes 0.025 - 0.105 =
    /// -0.08 at the top of a hop, so the body rises by 0.08.
    /// </summary>
    private static Pose Torso(float bow, float drop = 0, float lean = 0) =>
        new Pose(Body.Skeleton).Move("Hips", 0, -drop, 0).Spine(bow, 0, lean);

    /// <summary>Fists down, and the right foot stamps twice.</summary>
    private static Clip Angry() => new Clip("angry", 2.2f, second =>
    {
        // The two stamps last from 0.28 to 0.62 s and from 0.98 to 1.32 s. They don't overlap, so
        // the sum stays within 0 and 1, and the "step" marks sit where each one ends.
        var stamp = Stamp(second, 0.5f) + Stamp(second, 1.2f);
        // Puppet must be named here, because this class has its own Wave, which hides the imported
        // one. The two factors fade the trembling in and out.
        var shake = Puppet.Wave(second / 2.2f, 14) * Vectors.SmoothStep(0, 0.3f, second) * Vectors.SmoothStep(2.2f, 1.9f, second);
        // The share of Stand(): 1 at the start, 0 from 0.25 to 1.95 s, and 1 again at the end.
        var calm = Vectors.SmoothStep(0.25f, 0, second) + Vectors.SmoothStep(1.95f, 2.2f, second);
        var angry = Torso(12, 0.02f, 3 * stamp).Head(6, 4 * shake, 0).Arm(1, 14, -14 + 2 * shake, 0, 40)
            .Arm(-1, 14, -14 - 2 * shake, 0, 40);
        // The feet are set after the blend, so calm doesn't weaken them; stamp is 0 at both ends
        // by itself.
        return Pose.Between(angry, Stand(), calm).Foot(1, 0.02f, 0.02f, 0.09f * stamp, -10 * stamp).Foot(-1, 0.02f, 0);
    }).Feel("Angry").Mark(0.62f, "step").Mark(1.32f, "step");

    /// <summary>Up slowly and down fast around a moment.</summary>
    private static float Stamp(float second, float at) =>
        Vectors.SmoothStep(at - 0.22f, at, second) * Vectors.SmoothStep(at + 0.12f, at + 0.02f, second);

    private static Clip Clap()
    {
        // Bounce also tips the head: 0 gives 4 * -0.5 = -2 degrees, 0.012 gives 4 * 0.22 = 0.88.
        Pose Hands(float apart, float bounce) => Torso(2, 0.01f - bounce).Head(-4, 0, 4 * (bounce * 60 - 0.5f))
            .Wrist(1, new(0.030f + apart, 0.700f, 0.235f), new(1, -0.8f, 0))
            .Wrist(-1, new(-0.030f - apart, 0.700f, 0.235f), new(-1, -0.8f, 0));
        var keys = new List<(float, Pose)> { (0, Stand()) };
        // Open and closed hands alternate in order of time: 0.28 and 0.39, 0.54 and 0.65, up to
        // 1.58 and 1.69, before the final Stand() at 2.1.
        for (var i = 0; i < 6; i++) keys.AddRange([(0.28f + i * 0.26f, Hands(0.075f, 0)), (0.39f + i * 0.26f, Hands(0, 0.012f))]);
        var clip = Standing("clap", 2.1f, 0.01f, 0, [.. keys, (2.1f, Stand())]).Feel("Happy");
        // Same times as the closed hands above; change both together or the sound leaves the
        // motion.
        for (var i = 0; i < 6; i++) clip.Mark(0.39f + i * 0.26f, "clap");
        return clip.WithBothHands();
    }

    /// <summary>Rubs both eyes and sobs.</summary>
    private static Clip Cry()
    {
        // Both hands shift the same way, not mirrored, and the head tips along: 0.018 * 90 = 1.6
        // degrees.
        Pose Rub(float aside, float sob) => Torso(10 + sob, 0.012f).Head(20 + sob, 0, aside * 90)
            .ToHead(1, new(0.150f + aside, 1.020f, 0.330f)).ToHead(-1, new(-0.150f + aside, 1.020f, 0.330f));
        return Standing("cry", 2.9f, 0, 0,
            (0, Stand()), (0.35f, Rub(0, 0)), (0.65f, Rub(0.018f, 5)), (0.95f, Rub(-0.018f, 0)), (1.25f, Rub(0.018f, 5)),
            (1.55f, Rub(-0.018f, 0)),
            (1.85f, Rub(0.018f, 5)), (2.15f, Rub(-0.018f, 0)), (2.45f, Rub(0, 3)), (2.9f, Stand())).Feel("Cry");
    }

    /// <summary>Hops with both arms in the air, three times.</summary>
    private static Clip Happy() => new Clip("happy", 2.0f, second =>
    {
        // Runs from 0 to 3 between 0.2 and 1.8 s; the whole part counts the hops and the fraction
        // is the progress within one.
        var share = Math.Clamp((second - 0.2f) / 1.6f, 0, 1) * 3;
        // The shift by 0.9 keeps the feet down at the start and end of each hop. The sine is
        // positive only for fractions from about 0.14 to 0.64, with its top near 0.39.
        var hop = MathF.Max(0, MathF.Sin(share % 1 * MathF.Tau - 0.9f)) * (share is > 0 and < 3 ? 1 : 0);
        var still = Vectors.SmoothStep(0.22f, 0, second) + Vectors.SmoothStep(1.75f, 2, second);
        var arms = 70 + 14 * hop;
        var joy = Torso(-4, 0.025f - 0.105f * hop).Head(-8, 0, 5 * Puppet.Wave(share / 3, 1.5f)).Arm(1, 8, arms, 0, 16)
            .Arm(-1, 8, arms, 0, 16);
        return Pose.Between(joy, Stand(), still).Foot(1, 0.01f, 0, 0.085f * hop, 26 * hop).Foot(-1, 0.01f, 0, 0.085f * hop, 26 * hop);
    }).Feel("Happy").Mark(0.73f, "step").Mark(1.26f, "step").Mark(1.8f, "step");

    /// <summary>Shoulders and head sink, and one foot draws in the dust.</summary>
    private static Clip Sad() => new Clip("sad", 2.8f, second =>
    {
        var calm = Vectors.SmoothStep(0.5f, 0, second) + Vectors.SmoothStep(2.4f, 2.8f, second);
        // Fades with the pose, so the foot doesn't draw while the figure is still bending or
        // rising.
        var draw = Puppet.Wave(second / 2.8f, 2) * (1 - calm);
        var low = Torso(16, 0.015f).Head(24, 7 * draw, 5).Arm(1, 12, -36, 0, 4).Arm(-1, 12, -36, 0, 4);
        // Foot comes after the blend, so its offset and turns need their own factor 1 - calm to
        // return to rest.
        return Pose.Between(low, Stand(), calm).Foot(1, 0.01f + 0.025f * draw, 0.05f * (1 - calm), 0.004f, 12 * (1 - calm), 14 * draw)
            .Foot(-1, 0.01f, 0);
    }).Feel("Sad");

    /// <summary>Jerks back, hands on the cheeks, and freezes.</summary>
    private static Clip Shocked()
    {
        Pose Cheeks(float tremble) => Torso(-10, 0.012f).Head(-8, tremble, 0)
            .ToHead(1, new(0.235f, 0.925f, 0.200f)).ToHead(-1, new(-0.235f, 0.925f, 0.200f));
        return Standing("shocked", 1.9f, 0.015f, -0.04f,
            (0, Stand()), (0.16f, Cheeks(0)), (0.60f, Cheeks(3)), (0.80f, Cheeks(-3)), (1.0f, Cheeks(3)), (1.4f, Cheeks(0)),
            (1.9f, Stand())).Feel("Shocked");
    }

    /// <summary>A small hop, arms out.</summary>
    private static Clip Surprise() => new Clip("surprise", 1.6f, second =>
    {
        // Half a sine between 0.08 and 0.36 s, highest at 0.22. The clamp keeps it at 0 before and
        // after, and the "step" mark is the landing.
        var hop = MathF.Sin(MathF.PI * Math.Clamp((second - 0.08f) / 0.28f, 0, 1));
        var open = Vectors.SmoothStep(0.05f, 0.2f, second) * Vectors.SmoothStep(1.55f, 1.1f, second);
        var wide = Torso(-6, 0.010f).Head(-6, 0, 0).Arm(1, 24, 20, 0, 44).Arm(-1, 24, 20, 0, 44);
        // Here Stand() comes first, so open is the share of the wide pose. Body and feet rise by
        // the same 0.07.
        return Pose.Between(Stand(), wide, open).Lift(0.07f * hop).Foot(1, 0.02f * open, 0, 0.07f * hop, 16 * hop)
            .Foot(-1, 0.02f * open, 0, 0.07f * hop, 16 * hop);
    }).Feel("Surprise").Mark(0.36f, "step");

    /// <summary>Thumb up, with a wink.</summary>
    private static Clip Like()
    {
        Pose Thumb(float forward) => Torso(2, 0.008f, -3).Head(-4, -6, -7).Arm(-1, 0, -28, 0, 16)
            .Hold(1, new(0.130f, 0.740f, 0.225f + forward), new(-0.05f, 1, -0.1f), new(-0.25f, 0.1f, 1), new(1, -0.8f, -0.2f));
        // The hand draws back to z 0.165, shoots out to 0.295, and settles at 0.275, where it
        // stays until 1.5 s.
        return Standing("like", 2.0f, 0.015f, 0.04f,
            (0, Stand()), (0.25f, Thumb(-0.06f)), (0.42f, Thumb(0.07f)), (0.56f, Thumb(0.05f)), (1.5f, Thumb(0.05f)), (2.0f, Stand()))
            .Feel("Like").WithBothHands();
    }

    /// <summary>A hand beside the head; straight up it would hide behind it.</summary>
    private static Clip Wave()
    {
        // The left hand waves; aside is subtracted from a negative x, so a positive value moves it
        // outwards.
        Pose Hand(float aside) =>
            Torso(0, 0.006f, 4).Head(-3, 0, -6).Arm(1, 0, -31, 0, 10).Wrist(-1, new(-0.330f - aside, 0.985f, 0.100f), new(-1, -1, -0.1f));
        return Standing("wave", 2.0f, 0.01f, 0,
            (0, Stand()), (0.28f, Hand(0)), (0.48f, Hand(0.06f)), (0.68f, Hand(-0.03f)), (0.88f, Hand(0.06f)), (1.08f, Hand(-0.03f)),
            (1.28f, Hand(0.06f)), (1.5f, Hand(0)), (2.0f, Stand())).Feel("Glad");
    }
}
