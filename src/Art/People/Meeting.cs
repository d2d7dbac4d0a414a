/*
 * Builds clips for two people who each play one, facing each other. Most come as a pair, such as
 * gift_give and gift_take, whose key times and reach must agree; the others suit both sides alike.
 * Each method lists keys of time, share of the way and pose, and Stepping turns them into a clip:
 * it blends the poses, shifts the hips along the way and lets Step place the feet. Poses are
 * therefore written as if the person stayed at the starting point.
 */
using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>
/// What two people do together. They begin and end one metre apart, face to face, so they touch at z = 0.5. Heads are as large as arms
/// are long: each steps in, and mostly a little to the left.
/// </summary>
internal static class Meeting
{
    /// <summary>
    /// Decides how many steps a way is split into, rounded up: the high five covers about 0.46,
    /// which gives 2 steps of 0.23.
    /// </summary>
    private const float LongestStep = 0.24f;

    public static IEnumerable<Clip> All() =>
    [
        HighFive(), Hug(), Handshake("handshake_give", 0.3f), Handshake("handshake_take", 0.42f), ChestBump(), GiftGive(), GiftTake(),
        Console(), BeConsoled(), Push(), Pushed(),
    ];

    /// <summary>
    /// The head turns back by 0.6 of the twist, so the face stays nearer to the partner: a twist of
    /// 14 leaves 5.6. A negative drop raises the hips, which Step treats as a leap.
    /// </summary>
    private static Pose Torso(float bow, float twist = 0, float lean = 0, float drop = 0.015f) =>
        Stand().Move("Hips", 0, -drop, 0).Spine(bow, twist, lean).Head(0, -twist * 0.6f);

    /// <summary>Goes through poses while walking along a way. Each key tells the share of the way that is done by then.</summary>
    private static Clip Stepping(string name, float aside, float forward, params (float Second, float Share, Pose Pose)[] keys)
    {
        // The last key sets the length of the clip, so keys must be in order of time and there
        // must be at least one span. The way must not be zero, or there would be no steps to
        // divide it by.
        var seconds = keys[^1].Second;
        var through = Clip.Through(name, seconds, false, [.. keys.Select(key => (key.Second, key.Pose))]);
        var way = new Vector3(aside, 0, forward);
        var steps = MathF.Ceiling(way.Length() / LongestStep);
        return new Clip(name, seconds, second =>
        {
            // Time is capped at the last key so that a key is always found, and Max keeps a key
            // before it at second 0.
            var next = Math.Max(1, Array.FindIndex(keys, key => key.Second >= MathF.Min(second, seconds)));
            var share = Vectors.Lerp(
                keys[next - 1].Share, keys[next].Share, Vectors.SmoothStep(keys[next - 1].Second, keys[next].Second, second));
            var pose = through.PoseAt(second).Copy();
            // Carries the whole posed body along, hands included: the slap of the high five
            // reaches z = 0.115 and the way adds 0.35, so the wrist ends at 0.465, just short of
            // the meeting point. The feet are placed after this, since they must not ride along
            // with the hips.
            pose.Moves[Body.Skeleton["Hips"]] += way * share;
            return Step(Step(pose, 1, way / steps, share * steps), -1, way / steps, share * steps);
        });
    }

    /// <summary>
    /// The right foot goes in the first half of each step, and the left one follows. Feet leave the ground with the hips.
    /// </summary>
    private static Pose Step(Pose pose, int side, Vector3 step, float steps)
    {
        var whole = MathF.Floor(steps);
        // With 2 steps and a share of 0.375, 0.75 steps are done: the right foot has finished its
        // swing and the left is halfway, at its highest. When the share falls again the steps run
        // in reverse, left foot first.
        var swing = Math.Clamp((steps - whole) * 2 - (side > 0 ? 0 : 1), 0, 1);
        var at = step * (whole + swing);
        var leap = MathF.Max(0, pose.Moves[Body.Skeleton["Hips"]].Y);
        // Foot measures sideways as outwards, so X changes sign for the left foot. Hips raised by
        // 0.2, as in the chest bump, lift the feet by 0.24 and pitch them by 40.
        return pose.Foot(side, at.X * side + 0.01f, at.Z, 0.045f * MathF.Sin(swing * MathF.PI) + leap * 1.2f, leap * 200);
    }

    private static Clip HighFive()
    {
        var back = Torso(-4, 14, 6, 0.05f).Wrist(1, new(0.33f, 0.86f, -0.06f), new(1, -1, 0)).Head(-4, 22);
        var slap = Torso(0, -8, 8, -0.10f).Wrist(1, new(0.265f, 1.04f, 0.115f), new(1, -0.6f, -0.4f)).Head(-6, 26, 8)
            .Arm(-1, -20, -8, 0, 30);
        var landed = Torso(4, 0, 2, 0.04f).Arm(1, 20, 10, 0, 50).Head(0, 22);
        return Stepping("high_five", -0.3f, 0.35f,
                (0, 0, Stand()), (0.5f, 1, back), (0.68f, 1, slap), (0.78f, 1, slap), (0.98f, 1, landed), (1.5f, 0, Stand()))
            .Feel("Happy").Mark(0.68f, "clap").WithBothHands();
    }

    private static Clip Hug()
    {
        var open = Torso(-2, 0, 8).Arm(1, 36, 30, 0, 14).Arm(-1, 36, 30, 0, 14);
        Pose Holding(float rock) => Torso(0, rock, 20).Head(-4, 8, 16)
            .Wrist(1, new(0.24f, 0.70f, 0.26f), new(1, 0, -0.3f)).Wrist(-1, new(-0.04f, 0.62f, 0.27f), new(-1, -0.4f, 0));
        return Stepping("hug", -0.08f, 0.38f,
            (0, 0, Stand()), (0.35f, 0.3f, open), (0.85f, 1, Holding(0)), (1.3f, 1, Holding(7)), (1.8f, 1, Holding(-7)),
            (2.3f, 1, Holding(5)), (2.65f, 1, Holding(0)), (3.05f, 0.35f, open), (3.4f, 0, Stand())).Feel("Happy").WithBothHands();
    }

    /// <summary>
    /// Both sides share all keys but the moment the hand is offered. That moment has to lie between
    /// 0 and 0.58, when both hands are out and the shaking starts.
    /// </summary>
    private static Clip Handshake(string name, float offersAt)
    {
        Pose Hand(float height) => Torso(2, -26).Head(2, 24).Wrist(1, new(0.03f, 0.68f + height, 0.275f), new(1, -1, -0.3f));
        return Stepping(name, 0, 0.18f,
            (0, 0, Stand()), (offersAt, 1, Hand(0)), (0.58f, 1, Hand(0)), (0.74f, 1, Hand(0.05f)), (0.9f, 1, Hand(-0.04f)),
            (1.06f, 1, Hand(0.05f)), (1.22f, 1, Hand(-0.04f)), (1.45f, 1, Hand(0)), (2, 0, Stand())).Feel("Glad").WithBothHands();
    }

    private static Clip ChestBump()
    {
        var crouch = Torso(10, drop: 0.09f).Arm(1, 30, -16, 0, 70).Arm(-1, 30, -16, 0, 70);
        var bump = Torso(-26, drop: -0.2f).Head(-14).Arm(1, -44, 6, 0, 20).Arm(-1, -44, 6, 0, 20);
        var cheer = Torso(-4).Head(-8).Arm(1, 8, 72, 0, 20).Arm(-1, 8, 72, 0, 20);
        return Stepping("chest_bump", 0, 0.41f,
                (0, 0, Stand()), (0.55f, 0.2f, crouch), (0.85f, 1, bump), (1.2f, 0, crouch), (1.55f, 0, cheer), (1.9f, 0, cheer),
                (2.3f, 0, Stand()))
            .Feel("Happy").Mark(0.85f, "step").Mark(1.2f, "step").WithBothHands();
    }

    private static Pose Carrying(float forward, float height, float bow = 0) =>
        Torso(bow).Wrist(1, new(0.115f, height, forward)).Wrist(-1, new(-0.115f, height, forward));

    private static Clip GiftGive()
    {
        var fetching = Torso(6).Arm(1, -36, -38, 0, 0).Arm(-1, -36, -38, 0, 0);
        var offering = Carrying(0.25f, 0.67f).Head(-8);
        // The giver lets go at 1.55, the very moment the present appears with the taker in
        // GiftTake. Both then hold the same carrying pose after the same way, so these times and
        // positions must change together. Head changes a pose in place, hence the copies of
        // fetching.
        return Stepping("gift_give", 0, 0.2f,
                (0, 0, Stand()), (0.3f, 0, fetching), (0.7f, 0.5f, Carrying(0.16f, 0.62f)), (1.1f, 1, offering), (1.6f, 1, offering),
                (2.2f, 0, fetching.Copy().Head(4, 0, 10)), (3, 0, fetching.Copy().Head(4, 0, -8)), (3.4f, 0, Stand()))
            .Feel("Glad").Mark(0.55f, "present").Mark(1.55f, "let go").WithBothHands();
    }

    private static Clip GiftTake()
    {
        var amazed = Torso(-6).Head(-4).Arm(1, 24, 20, 0, 44).Arm(-1, 24, 20, 0, 44);
        var taking = Carrying(0.25f, 0.67f).Head(-8);
        return Stepping("gift_take", 0, 0.2f,
                (0, 0, Stand()), (0.55f, 0, Stand()), (0.85f, 0, amazed), (1.35f, 1, taking), (1.6f, 1, taking),
                (2.1f, 0, Carrying(0.17f, 0.64f).Head(12, 0, 10)), (2.45f, 0, Carrying(0.17f, 0.66f).Head(6, 0, -10)),
                (2.9f, 0, Carrying(0.17f, 0.64f).Head(6, 0, 8)), (3.4f, 0, Stand()))
            .Feel("Happy").Mark(1.55f, "present").Mark(3.05f, "let go").WithBothHands();
    }

    private static Clip Console()
    {
        Pose Patting(float lift) => Torso(2, 26, 8).Head(8, 26, 6).Wrist(1, new(0.29f, 0.77f + lift, 0.15f), new(1, -0.8f, -0.4f));
        var keys = new List<(float, float, Pose)> { (0, 0, Stand()), (1.2f, 1, Torso(2, 16)) };
        // Four pats, 0.6 seconds apart, each raised and then lowered 0.3 later. The last ends at
        // 3.65; a fifth would run past the closing key at 4.1.
        for (var pat = 0; pat < 4; pat++) keys.AddRange([(1.55f + pat * 0.6f, 1, Patting(0.05f)), (1.85f + pat * 0.6f, 1, Patting(0))]);
        return Stepping("console", -0.46f, 0.52f, [.. keys, (4.1f, 1, Torso(2, 16)), (5.2f, 0, Stand())]).Feel("Smile").WithBothHands();
    }

    private static Clip BeConsoled()
    {
        // ToHead works from where the head is now, so the hands must follow the bow of the spine
        // and head.
        Pose Sobbing(float sob) => Torso(8 + sob, 0, 6).Head(18 + sob, 0, 8)
            .ToHead(1, new(0.15f, 1.02f, 0.33f)).ToHead(-1, new(-0.15f, 1.02f, 0.33f));
        var keys = new List<(float, float, Pose)> { (0, 0, Stand()) };
        // Even keys are still and odd ones bow by 5.4, 4.2, 3.0 and 1.8, so the sobs die down.
        for (var sob = 0; sob < 8; sob++) keys.Add((0.7f + sob * 0.4f, 1, Sobbing(sob % 2 * (6 - sob * 0.6f))));
        return Stepping("be_consoled", 0, 0.22f, [.. keys, (4.2f, 1, Torso(0).Head(-2, 24)), (5.2f, 0, Stand())])
            .Feel("Sad").WithBothHands();
    }

    private static Clip Push()
    {
        var ready = Carrying(0.10f, 0.70f, -6);
        var shove = Carrying(0.30f, 0.73f, 6).Head(-22);
        return Stepping("push", 0, 0.46f, (0, 0, Stand()), (0.35f, 0.6f, ready), (0.55f, 1, shove), (0.8f, 1, shove), (1.5f, 0, Stand()))
            .Feel("Glad");
    }

    private static Clip Pushed()
    {
        Pose Flailing(float bow, float arms) => Torso(bow, drop: 0.04f).Head(-10).Arm(1, 40, arms, 0, 20).Arm(-1, 40, 60 - arms, 0, 20);
        // The way leads backwards, so the share of -0.25 first brings the body 0.085 towards the
        // partner. The blow lands while Push holds its shove, from 0.55 to 0.8.
        return Stepping("pushed", 0, -0.34f,
                (0, 0, Stand()), (0.48f, -0.25f, Torso(-4)), (0.72f, 0.9f, Flailing(-26, 60)), (0.95f, 1, Flailing(-8, 0)),
                (1.5f, 0, Stand()))
            .Feel("Surprise").Mark(0.72f, "step");
    }
}
