/*
 * Defines the clips for work, fishing, eating and drinking as timed key poses. Most methods build
 * a few poses, usually from Bowed or Angle, and pass them to Standing with their times in seconds;
 * Fish computes its pose from the time instead. Marks name the moments other code can react to, so
 * they must move along with the keys they belong to. Hands are placed by target points, and tools
 * also by directions.
 */
using static Quorrin.Art.People.Moves;
using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>What people do with their hands and their tools. The mark "hit" is when it takes effect.</summary>
internal static class Working
{
    /// <summary>
    /// The clip methods are private, so a new one reaches callers only when it is listed here. Each
    /// call builds them afresh.
    /// </summary>
    public static IEnumerable<Clip> All() => [Take(), Dig(), Water(), Hoe(), Cast(), Fish(), Pull(), Eat(), Drink(), Craft(), Build()];

    /// <summary>
    /// Hips take 30% of the bow and the spine 70%, while the head turns back by 45% so that the
    /// face stays up. A bow of 58 gives 17.4, 40.6 and -26.1 degrees. Twist is shared out the same
    /// way, with 60% taken back by the head.
    /// </summary>
    private static Pose Bowed(float bow, float drop, float back = 0, float twist = 0) => new Pose(Body.Skeleton)
        .Move("Hips", 0, -drop, -back).Turn("Hips", bow * 0.3f, twist * 0.3f, 0).Spine(bow * 0.7f, twist * 0.7f)
        .Head(-bow * 0.45f, -twist * 0.6f);

    /// <summary>Picks something up from the ground in front.</summary>
    private static Clip Take()
    {
        var down = Bowed(58, 0.115f, 0.06f, -10).Wrist(1, new(0.05f, 0.150f, 0.265f)).Arm(-1, 22, -20, 0, 24);
        var up = Bowed(4, 0.01f).Wrist(1, new(0.075f, 0.64f, 0.225f)).Arm(-1, 0, -30, 0, 14);
        // The low pose is held from 0.30 to 0.45, so the hand rests on the ground while "hit"
        // falls at 0.38.
        return Standing("take", 0.95f, 0.03f, 0.05f, (0, Stand()), (0.30f, down), (0.45f, down), (0.70f, up), (0.95f, Stand()))
            .Mark(0.38f, "hit");
    }

    /// <summary>Drives a shovel into the ground, lifts, and throws the earth aside.</summary>
    private static Clip Dig()
    {
        // The two directions given for the tool stand at right angles: here -0.76 * 0.62 + 0.62 *
        // 0.76 = 0. When one is changed, change the other with it.
        var ready = Bowed(12, 0.02f, 0, -8).HoldBoth(new(0.115f, 0.600f, 0.115f), new(-0.18f, -0.76f, 0.62f), new(0, 0.62f, 0.76f), 0.165f);
        var into = Bowed(38, 0.060f, 0.02f, -6)
            .HoldBoth(new(0.085f, 0.420f, 0.175f), new(-0.10f, -0.90f, 0.46f), new(0, 0.46f, 0.90f), 0.165f);
        var lift = Bowed(18, 0.035f, 0.03f, -4)
            .HoldBoth(new(0.105f, 0.505f, 0.130f), new(-0.20f, -0.18f, 0.96f), new(0, 0.97f, 0.20f), 0.165f);
        var toss = Bowed(8, 0.010f, 0, -34).HoldBoth(new(0.085f, 0.600f, 0.150f), new(-0.80f, 0.16f, 0.58f), new(-0.2f, 0.97f, 0), 0.165f);
        // Starts and ends in the ready pose, not in Stand, so digging again joins on without a
        // jump. The mark comes just after the blade arrives at 0.30.
        return Standing("dig", 1.4f, 0.03f, 0.12f,
            (0, ready), (0.30f, into), (0.45f, into), (0.75f, lift), (1.0f, toss), (1.12f, toss), (1.4f, ready)).Mark(0.32f, "hit");
    }

    /// <summary>Tips a watering can and lets the rain sway over the plants.</summary>
    private static Clip Water()
    {
        // Side runs from -1 to 1 and sways the hand 4 cm each way while the body twists 10 degrees
        // with it. Tip is the fall for each unit forward: 1.3 points the can about 52 degrees
        // down. The second direction uses the same tip, which keeps it square to the first.
        Pose Pour(float side, float tip) => Bowed(14, 0.015f, 0, side * 10)
            .Hold(1, new(0.085f + side * 0.04f, 0.690f, 0.215f), new(side * 0.15f, -tip, 1), new(0, -1, -tip), new(1, -0.2f, -0.2f))
            .Arm(-1, -8, -22, 0, 20);
        var carry = Bowed(2, 0.005f).Hold(1, new(0.150f, 0.560f, 0.130f), new(0.1f, 0.1f, 1), new(0, -1, 0.1f)).Arm(-1, 0, -30, 0, 12);
        // Both marks lie 0.05 after a key: "hit" once the can is first tipped, and "end" as it
        // starts back to the carrying pose.
        return Standing("water", 2.2f, 0.02f, 0.06f,
            (0, carry), (0.45f, Pour(0, 1.3f)), (0.85f, Pour(-1, 1.5f)), (1.30f, Pour(1, 1.5f)), (1.70f, Pour(0, 1.3f)), (2.2f, carry))
            .Mark(0.5f, "hit").Mark(1.75f, "end");
    }

    /// <summary>Swings a hoe from above the shoulder into the soil and pulls it back.</summary>
    private static Clip Hoe()
    {
        var ready = Bowed(8, 0.010f, 0, -6).HoldBoth(new(0.115f, 0.560f, 0.120f), new(-0.20f, 0.30f, 0.93f), new(0, -0.95f, 0.31f), 0.150f);
        var high = Bowed(-10, 0.000f, 0.01f, -14)
            .HoldBoth(new(0.175f, 0.800f, 0.185f), new(-0.05f, 0.92f, -0.16f), new(0, 0.2f, 1), 0.120f);
        var down = Bowed(34, 0.050f, 0.02f, -4)
            .HoldBoth(new(0.085f, 0.440f, 0.190f), new(-0.10f, -0.62f, 0.78f), new(0, -0.78f, -0.62f), 0.150f);
        // The hands come 8 cm nearer, from z = 0.190 to 0.110, at almost the same height and
        // angle, which drags the blade through the soil.
        var pull = Bowed(28, 0.045f, 0.05f, -8)
            .HoldBoth(new(0.105f, 0.430f, 0.110f), new(-0.12f, -0.60f, 0.78f), new(0, -0.78f, -0.60f), 0.150f);
        // The fall from 0.48 to 0.64 is the quickest stretch, and "hit" lies exactly on its end.
        return Standing("hoe", 1.25f, 0.03f, 0.12f,
            (0, ready), (0.38f, high), (0.48f, high), (0.64f, down), (0.74f, down), (1.0f, pull), (1.25f, ready)).Mark(0.64f, "hit");
    }

    /// <summary>Both hands on the rod, which points so far up and ahead.</summary>
    private static Pose Angle(float bow, float height, float ahead, float up, float front) =>
        new Pose(Body.Skeleton).Move("Hips", 0, -0.012f, -0.01f).Spine(bow).Head(8 - bow)
            .HoldBoth(new(0.055f, height, ahead), new(-0.08f, up, front), new(0, -front, up), -0.085f);

    /// <summary>Takes the rod back over the shoulder and whips it forward. The line flies at the mark.</summary>
    private static Clip Cast() => Standing("cast_line", 0.75f, 0.02f, 0.08f,
        (0, Angle(4, 0.590f, 0.185f, 0.62f, 0.78f)), (0.18f, Angle(-8, 0.740f, 0.170f, 0.95f, -0.45f)),
        (0.32f, Angle(14, 0.620f, 0.215f, 0.25f, 0.97f)), (0.45f, Angle(12, 0.610f, 0.215f, 0.30f, 0.95f)),
        (0.75f, Angle(5, 0.590f, 0.185f, 0.62f, 0.78f))).Mark(0.3f, "swing");

    /// <summary>Leans back and heaves the rod up.</summary>
    private static Clip Pull() => Standing("pull_line", 0.8f, 0.02f, 0.08f,
        (0, Angle(5, 0.590f, 0.185f, 0.62f, 0.78f)), (0.12f, Angle(14, 0.560f, 0.195f, 0.40f, 0.92f)),
        (0.34f, Angle(-14, 0.720f, 0.165f, 0.98f, 0.05f)), (0.50f, Angle(-10, 0.710f, 0.165f, 0.98f, 0.10f)), (0.8f, Stand()));

    /// <summary>Two bites, and then it is chewed.</summary>
    private static Clip Eat()
    {
        // Near runs from 0, hand before the face, to 1, where it is 3 cm higher and 3.5 cm further
        // along z, measured for the head.
        Pose Bite(float nod, float near) => Bowed(2, 0.004f).Head(nod).Arm(-1, 0, -30, 0, 14)
            .ToHead(1, new(0.105f, 0.900f + 0.03f * near, 0.215f + 0.035f * near));
        // "eat" comes just ahead of the first bite at 0.34. "let go" falls between the last bite
        // pose and the first chewing nod, while the hand is on its way down.
        return Standing("eat", 1.5f, 0.01f, 0,
            (0, Stand()), (0.22f, Bite(2, 0)), (0.34f, Bite(10, 1)), (0.48f, Bite(-2, 0)), (0.62f, Bite(10, 1)), (0.78f, Bite(-2, 0)),
            (0.92f, Stand().Head(5)), (1.04f, Stand().Head(-1)), (1.16f, Stand().Head(5)), (1.28f, Stand().Head(-1)), (1.5f, Stand()))
            .Feel("Glad").Mark(0.32f, "eat").Mark(0.84f, "let go").WithBothHands();
    }

    /// <summary>Lifts a bottle to the mouth and leans back until it is empty.</summary>
    private static Clip Drink()
    {
        // A negative bow leans the trunk back by a fifth of the head's angle: 22 for the head
        // gives 4.4 for the trunk.
        Pose Sip(float back, float near) => Bowed(-back * 0.2f, 0.004f).Head(-back).Arm(-1, 0, -30, 0, 14)
            .ToHead(1, new(0.105f, 0.880f + 0.03f * near, 0.235f + 0.025f * near));
        // Near stays 1 from 0.38 to 0.85 while the lean grows from 14 to 22, so the bottle stays
        // at the mouth as the head tips.
        return Standing("drink", 1.5f, 0.01f, 0,
            (0, Stand()), (0.24f, Sip(2, 0)), (0.38f, Sip(14, 1)), (0.60f, Sip(19, 1)), (0.85f, Sip(22, 1)), (1.02f, Sip(2, 0)),
            (1.5f, Stand()))
            .Feel("Glad").Mark(0.38f, "drink").WithBothHands();
    }

    /// <summary>Holds the rod over the water and waits.</summary>
    private static Clip Fish() => new Clip("fish", 3.2f, second =>
    {
        var breath = Wave(second / 3.2f);
        // Nibbles show only late in the clip: the first step fades them in from 2.2 to 2.5, and
        // the second, with its limits reversed, fades them out from 2.9 to 3.1. The rod is calm
        // again before the loop starts over at 3.2. Negative halves of the wave are cut, so the
        // tip only jerks upwards.
        var twitch = MathF.Max(0, Wave(second / 3.2f, 4)) * Vectors.SmoothStep(2.2f, 2.5f, second) * Vectors.SmoothStep(3.1f, 2.9f, second);
        // Hand position and rod direction at rest are those at the end of Cast and the start of
        // Pull, so the rod doesn't jump between these clips; change them together. Without
        // Standing, the feet are placed here.
        return new Pose(Body.Skeleton).Move("Hips", 0, -0.012f + 0.002f * breath, -0.01f).Spine(5 + breath).Head(8 - breath, 0, 3 * breath)
            .HoldBoth(new(0.055f, 0.590f, 0.185f + 0.002f * breath), new(-0.08f, 0.62f + 0.10f * twitch, 0.78f), new(0, -0.78f, 0.62f),
            -0.085f)
            .Foot(1, 0.02f, 0.04f).Foot(-1, 0.02f, -0.04f);
    }).Loop().Mark(0.9f, "blink");

    /// <summary>Works on something at the height of a table.</summary>
    private static Clip Craft()
    {
        // High lifts the right hand above the work, and tilt moves its direction from forward to
        // upward. The left hand keeps its place throughout.
        Pose At(float high, float tilt) =>
            Bowed(14, 0.01f)
            .Hold(1, new(0.080f, 0.610f + high, 0.215f), new(-0.25f, 0.35f + tilt, 0.8f - tilt), new(0, -0.8f, 0.5f), new(1, -0.4f, -0.3f))
            .Wrist(-1, new(-0.085f, 0.585f, 0.215f));
        // Each blow lands on a low key with a mark and rebounds 2 cm. The first and last poses are
        // equal, as the loop needs. Blows come 0.52 apart within a round and 0.58 across the seam.
        return Standing("craft", 1.1f, 0.01f, 0, (0, At(0.125f, 0.5f)), (0.16f, At(0, 0)), (0.24f, At(0.02f, 0.1f)),
            (0.52f, At(0.125f, 0.5f)), (0.68f, At(0, 0)), (0.76f, At(0.02f, 0.1f)), (1.1f, At(0.125f, 0.5f)))
            .Loop().Mark(0.16f, "hit").Mark(0.68f, "hit");
    }

    /// <summary>Lifts something with both hands, sets it down and pats it firm.</summary>
    private static Clip Build()
    {
        // The hands mirror each other across x = 0, and the hips go back by half of what they
        // drop.
        Pose Both(float bow, float drop, float y, float z, float x = 0.125f) =>
            Bowed(bow, drop, drop * 0.5f).Wrist(1, new(x, y, z), new(1, -0.2f, -0.3f)).Wrist(-1, new(-x, y, z), new(-1, -0.2f, -0.3f));
        // The load is set down at 0.270; the hands then rise 8 cm and come back to 0.275 for the
        // pat, just above where they let it down.
        return Standing("build", 1.3f, 0.03f, 0,
            (0, Stand()), (0.28f, Both(-4, 0, 0.83f, 0.215f)), (0.62f, Both(46, 0.085f, 0.270f, 0.270f)),
            (0.80f, Both(38, 0.070f, 0.350f, 0.265f)),
            (0.92f, Both(46, 0.085f, 0.275f, 0.270f)), (1.3f, Stand())).Mark(0.62f, "hit").Mark(0.92f, "pat");
    }
}
