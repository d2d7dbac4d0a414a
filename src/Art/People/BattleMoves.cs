/*
 * Makes the clips for fighting from a few shared poses. Torso sets hips, spine and head, Stance
 * adds a guard with both hands, and each move changes or replaces these for its key moments.
 * Attack and Skill put such poses on a fixed timetable that starts and ends in the stance, so that
 * moves join up; moves with a rhythm of their own build their clip directly. Side 1 is the right
 * hand or foot and -1 the left.
 */
using static Quorrin.Art.People.Moves;

namespace Quorrin.Art.People;

/// <summary>
/// The moves of the arena: short, wide and readable from above. Attacks leave the hips alone, because they play over a run.
/// </summary>
internal static class BattleMoves
{
    private const float AttackSeconds = 0.45f;
    private const float SkillSeconds = 0.7f;

    private static readonly Vector3 s_up = Vector3.UnitY;
    private static readonly Vector3 s_ahead = Vector3.UnitZ;

    public static IEnumerable<Clip> All() =>
        [Ready(), Punch(), Slash(), Thrust(), Shoot(), Cast(), Dash(), Spin(), Slam(), Lunge(), Volley(), Summon(), Guard()];

    /// <summary>
    /// The head turns back by 70 percent of the bow and 80 percent of the twist, so the eyes stay
    /// near the target: a twist of -42 leaves the head only 8.4 degrees off. A negative drop raises
    /// the hips.
    /// </summary>
    private static Pose Torso(float bow, float twist, float drop = 0) =>
        new Pose(Body.Skeleton).Move("Hips", 0, -drop, 0).Spine(bow, twist).Head(-bow * 0.7f, -twist * 0.8f);

    /// <summary>
    /// Hand places don't follow the hips by themselves, so drop is taken off their heights too.
    /// </summary>
    private static Pose Stance(float drop = 0) => Torso(6, 8, drop)
        .Hold(1, new(0.235f, 0.62f - drop, 0.17f), new(0.15f, 0.8f, 0.6f), new(0, -0.6f, 0.8f))
        .Hold(-1, new(-0.215f, 0.63f - drop, 0.19f), new(-0.1f, 0.9f, 0.4f), new(0, -0.4f, 0.9f));

    /// <summary>
    /// Without a third pose the blow is held from 0.15 to 0.25 seconds, so that the hit can be seen
    /// before the arm returns.
    /// </summary>
    private static Clip Attack(string name, Pose windUp, Pose blow, Pose? through = null) => Clip.Through(name, AttackSeconds, false,
        (0, Stance()), (0.07f, windUp), (0.15f, blow), (0.25f, through ?? blow), (AttackSeconds, Stance()));

    /// <summary>
    /// Holds the release for a quarter of a second. It starts and ends at a drop of 0.03, the
    /// middle of the bobbing in Ready.
    /// </summary>
    private static Clip Skill(string name, float stride, Pose windUp, Pose release) => Standing(name, SkillSeconds, 0.05f, stride,
        (0, Stance(0.03f)), (0.14f, windUp), (0.25f, release), (0.5f, release), (SkillSeconds, Stance(0.03f)));

    /// <summary>Bobs in the knees with the guard up.</summary>
    private static Clip Ready() => new Clip("ready", 1, second =>
        Stance(0.03f + 0.012f * Puppet.Wave(second)).Foot(1, 0.04f, -0.05f).Foot(-1, 0.04f, 0.05f)).Loop();

    private static Clip Punch() => Attack("punch",
        Torso(2, 34).Wrist(1, new(0.22f, 0.70f, -0.04f)).Wrist(-1, new(-0.08f, 0.74f, 0.24f)),
        Torso(14, -42).Wrist(1, new(0.02f, 0.78f, 0.42f)).Wrist(-1, new(-0.20f, 0.66f, -0.04f)));

    /// <summary>
    /// The third pose carries the swing on to the other side: the hand goes from x = 0.30 over 0.10
    /// to -0.16 while the body twists from 50 to -52.
    /// </summary>
    private static Clip Slash() => Attack("slash",
        Torso(0, 50).Hold(1, new(0.30f, 0.76f, -0.10f), new(0.7f, 0.4f, -0.6f), new(0.6f, 0, 0.7f)).Arm(-1, 40, 0, 0, 30),
        Torso(12, -10).Hold(1, new(0.10f, 0.70f, 0.33f), new(0.1f, 0, 1), new(-1, 0, 0.1f)).Arm(-1, -16, -10, 0, 30),
        Torso(16, -52).Hold(1, new(-0.16f, 0.64f, 0.24f), new(-1, -0.1f, 0.1f), new(-0.1f, 0, -1)).Arm(-1, -36, -6, 0, 30));

    /// <summary>
    /// Shared with SpearOut by thrust and lunge. The spear points ahead in both poses, so between
    /// them it slides straight forward, with the hand going from z = -0.14 to 0.40.
    /// </summary>
    private static Pose SpearBack(float drop) =>
        Torso(-2, 44, drop).Hold(1, new(0.22f, 0.64f - drop, -0.14f), s_ahead, -s_up).Arm(-1, 50, -10, 0, 30);

    private static Pose SpearOut(float bow, float drop) =>
        Torso(bow, -36, drop).Hold(1, new(0.08f, 0.68f - drop, 0.40f), s_ahead, -s_up).Arm(-1, -40, -6, 0, 20);

    private static Clip Thrust() => Attack("thrust", SpearBack(0), SpearOut(14, 0));

    /// <summary>
    /// Drawn moves the right hand from the string at rest, at 0, to the full draw at 1. Lerp
    /// doesn't stop there: 1.25 takes the hand to z = -0.0075, which gives the jerk after the shot.
    /// Rise lifts the bow hand and leans the body back.
    /// </summary>
    private static Pose Aim(float drawn, float rise = 0, float drop = 0) => Torso(-rise * 70, 46, drop)
        .Hold(-1, new(-0.05f, 0.77f + rise - drop, 0.33f), new(0.55f, 1, -rise * 3), new(0, rise * 3, 1), new(-0.6f, -0.8f, 0))
        .Wrist(1, Vector3.Lerp(new(0, 0.76f - drop, 0.23f), new(0.16f, 0.77f - drop, 0.04f), drawn), new(1, 0.15f, -0.6f));

    private static Clip Shoot() =>
        Clip.Through("quick_shot", AttackSeconds, false, (0, Aim(0)), (0.12f, Aim(1)), (0.18f, Aim(1.25f)), (AttackSeconds, Aim(0.5f)));

    private static Clip Cast() => Attack("cast",
        Torso(-8, 26).Hold(1, new(0.33f, 0.82f, 0.02f), new(0.3f, 1, -0.4f), new(0, 0.4f, 1)).Arm(-1, 50, 0, 0, 20),
        Torso(14, -24).Hold(1, new(0.14f, 0.72f, 0.33f), new(-0.1f, 0.45f, 1), new(0, -1, 0.45f)).Arm(-1, -30, 0, 0, 20));

    private static Clip Dash()
    {
        // The flying pose is the first key, without a wind-up, so that the dash shows at once.
        var flying = Torso(34, 0, 0.07f).Arm(1, -62, -10, 0, 10).Arm(-1, -62, -10, 0, 10)
            .Foot(1, 0, 0.13f, 0.06f, -10).Foot(-1, 0, -0.22f, 0.13f, 60);
        return Clip.Through("dash", 0.35f, false, (0, flying), (0.22f, flying), (0.35f, Stance(0.04f).Hips(0, -0.04f, 0, 0.04f)));
    }

    /// <summary>Two full turns with the weapon held out.</summary>
    private static Clip Spin() => new Clip("spin", 0.8f, second =>
    {
        var share = second / 0.8f;
        var wide = Torso(6, 0, 0.03f).Hold(1, new(0.37f, 0.70f, 0.08f), Vector3.UnitX, s_ahead).Arm(-1, 0, 36, 0, 10);
        // Blends in over the first sixth and out over the last. In between the factor is capped at
        // 1, so the weapon stays fully out from about 0.13 to 0.67 seconds.
        var pose = Pose.Between(Stance(0.03f), wide, MathF.Min(1, 6 * MathF.Min(share, 1 - share)));
        // Two whole turns end in the direction they began, so the next clip joins without a jump.
        // The root turns, and the whole body with it.
        return pose.Foot(1, 0.04f, 0).Foot(-1, 0.04f, 0).Turn("Root", 0, -720 * Vectors.SmoothStep(0, 1, share), 0);
    }).Feel("Angry");

    /// <summary>Leaps and brings the weapon down on the ground.</summary>
    private static Clip Slam()
    {
        var crouch = Stance(0.09f).Hips(0, -0.09f, 0, 0.04f);
        // The drop of -0.45 lifts only the hips. Hand and feet have their heights written out, so
        // a higher leap needs all of them changed.
        var high = Torso(-14, 20, -0.45f).Hold(1, new(0.33f, 1.36f, -0.04f), new(0.2f, 0.7f, -0.7f), new(0, 0.7f, 0.7f))
            .Arm(-1, 20, 50, 0, 20).Foot(1, 0.03f, -0.06f, 0.56f, 40).Foot(-1, 0.03f, 0.04f, 0.58f, 20);
        var down = Torso(38, -14, 0.13f).Hold(1, new(0.08f, 0.36f, 0.34f), new(0, -0.3f, 1), new(0, -1, -0.3f))
            .Arm(-1, -44, 10, 0, 20).Foot(1, 0.07f, 0.08f).Foot(-1, 0.07f, -0.10f);
        return Clip.Through("slam", 0.8f, false, (0, crouch), (0.24f, high), (0.4f, down), (0.58f, down), (0.8f, crouch)).Feel("Angry");
    }

    /// <summary>
    /// The poses of the thrust with lower hips, a deeper bow and a long stride, for which a skill
    /// has time.
    /// </summary>
    private static Clip Lunge() => Skill("lunge", 0.30f, SpearBack(0.07f), SpearOut(30, 0.10f)).Feel("Angry");

    /// <summary>
    /// A high shot with a step back: rise goes from 0.08 to 0.11 while the draw goes past its full
    /// length.
    /// </summary>
    private static Clip Volley() => Skill("volley", -0.16f, Aim(1, 0.08f, 0.05f), Aim(1.3f, 0.11f, 0.03f));

    private static Clip Summon() => Skill("summon", 0.04f, Stance(0.09f),
        Torso(-12, 0).Hold(1, new(0.36f, 0.93f, 0.10f), new(0.25f, 1, 0.1f), s_ahead).Arm(-1, 14, 60, 0, 14)).Feel("Glad");

    /// <summary>
    /// The weapon lies across the body and the left hand comes up on its other side, so that both
    /// hands brace it.
    /// </summary>
    private static Clip Guard() => Skill("guard", 0.14f, Stance(0.05f), Torso(16, 0, 0.08f)
        .Hold(1, new(0.10f, 0.64f, 0.29f), new(-1, 0.35f, 0), s_ahead).Wrist(-1, new(-0.10f, 0.66f, 0.27f))).Feel("Angry");
}
