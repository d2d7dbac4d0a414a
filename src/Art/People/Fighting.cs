/*
 * Builds the clips of a fight from a few key poses at fixed seconds. Attack and Shoot begin and
 * end in a ready pose of their own, Damaged in Stand(), and these three go through Standing. Death
 * samples its keys through Clip.Through instead and ends lying down. The key at 0.70 s in Attack
 * and Shoot belongs to the "hit" mark, so neither may move without the other.
 */
using static Quorrin.Art.People.Moves;
using static Quorrin.Art.People.Puppet;

namespace Quorrin.Art.People;

/// <summary>Blows, shots, and what comes of them. The mark "hit" is at 0.7 s, when the game counts an attack.</summary>
internal static class Fighting
{
    public static IEnumerable<Clip> All() => [Attack(), Shoot(), Damaged(), Death()];

    /// <summary>
    /// Hips and spine share the twist, 0.35 and 0.65, and the head turns back by 0.85 of it, so the
    /// eyes stay nearly on the target: a twist of 42 leaves 6.3 degrees.
    /// </summary>
    private static Pose Turned(float bow, float twist, float drop = 0.015f) => new Pose(Body.Skeleton)
        .Move("Hips", 0, -drop, 0).Turn("Hips", 0, twist * 0.35f, 0).Spine(bow, twist * 0.65f).Head(-bow * 0.5f, -twist * 0.85f);

    /// <summary>A wide blow from over the right shoulder to the left knee: sword, axe or pickaxe.</summary>
    private static Clip Attack()
    {
        var ready = Turned(4, 8).Hold(1, new(0.215f, 0.620f, 0.150f), new(-0.1f, 0.75f, 0.65f), new(0, -0.65f, 0.75f))
            .Arm(-1, 22, -12, 0, 36);
        // Wound up: the body turns to the right and the hand is behind the shoulder, at z -0.060.
        var back = Turned(-8, 42, 0.025f)
            .Hold(1, new(0.290f, 0.815f, -0.060f), new(0.10f, 0.60f, -0.80f), new(0.2f, 0.8f, 0.6f), new(1, -0.2f, -0.4f))
            .Arm(-1, 44, 0, 0, 26);
        var blow = Turned(20, -18, 0.035f)
            .Hold(1, new(0.080f, 0.610f, 0.290f), new(-0.25f, 0.05f, 0.97f), new(-0.5f, -0.86f, 0), new(1, 0.1f, -0.2f))
            .Arm(-1, -26, -10, 0, 30);
        // The follow-through carries the hand across the middle to x -0.090, low on the left.
        var through = Turned(24, -40, 0.035f)
            .Hold(1, new(-0.090f, 0.470f, 0.235f), new(-0.80f, -0.40f, 0.44f), new(-0.4f, -0.6f, -0.7f), new(1, 0.1f, 0.2f))
            .Arm(-1, -36, -6, 0, 30);
        // The wind-up rests from 0.38 to 0.56 s, then the blow takes only 0.14 s, with "swing" on
        // its way.
        return Standing("attack", 1.1f, 0.03f, 0.14f,
            (0, ready), (0.38f, back), (0.56f, back), (0.70f, blow), (0.80f, through), (0.90f, through), (1.1f, ready)).Mark(0.62f, "swing")
            .Mark(0.7f, "hit");
    }

    /// <summary>Draws a bow that the left hand holds out, and lets go.</summary>
    private static Clip Shoot()
    {
        // Only the right wrist depends on drawn. Vector3.Lerp doesn't clamp, so 1.12 carries the
        // hand past the full draw, to z 0.039 instead of 0.060.
        Pose Aim(float drawn) => Turned(0, 52, 0.015f)
            .Hold(-1, new(-0.060f, 0.765f, 0.330f), new(0.12f, 1, 0), new(0, 0, 1), new(-0.6f, -0.8f, 0))
            .Wrist(1, Vector3.Lerp(new(-0.010f, 0.760f, 0.235f), new(0.150f, 0.770f, 0.060f), drawn), new(1, 0.15f, -0.6f));
        var low = Turned(4, 24).Hold(-1, new(-0.155f, 0.560f, 0.190f), new(0.25f, 0.9f, 0.35f), new(0, -0.35f, 0.9f)).Arm(1, 8, -26, 0, 20);
        // Fully drawn from 0.56 to 0.70 s; the jerk to 1.12 after "hit" is the hand springing back
        // from the string.
        return Standing("shoot", 1.1f, 0.03f, -0.12f,
            (0, low), (0.24f, Aim(0)), (0.56f, Aim(1)), (0.70f, Aim(1)), (0.76f, Aim(1.12f)), (0.90f, Aim(0.9f)), (1.1f, low))
            .Mark(0.24f, "draw").Mark(0.7f, "hit");
    }

    private static Clip Damaged()
    {
        // The hips go back and down while the spine bends forward, as if hit from the front.
        var struck = new Pose(Body.Skeleton).Move("Hips", 0, -0.030f, -0.045f).Spine(22, 10).Head(-16, -6, 10).Arm(1, 30, 4, 0, 50)
            .Arm(-1, 30, 4, 0, 50);
        return Standing("damaged", 0.5f, 0.02f, 0.06f, (0, Stand()), (0.10f, struck), (0.22f, struck), (0.5f, Stand())).Feel("Hurt");
    }

    /// <summary>Sways, sits down hard and falls on the back. The last pose stays.</summary>
    private static Clip Death()
    {
        var sway = new Pose(Body.Skeleton).Spine(-12, 8, 8).Head(-14, 0, 12).Arm(1, 20, 30, 0, 20).Arm(-1, -10, 10, 0, 30)
            .Hips(0, -0.03f, -0.03f, 0.02f);
        // The hips sink from 0.43 to 0.12. Their -18 degrees and the thighs' -72 make -90, so the
        // legs lie level in front.
        var seat = new Pose(Body.Skeleton).Move("Hips", 0, -0.31f, -0.10f).Turn("Hips", -18, 0, 0).Spine(4).Head(14).Arm(1, -30, -14, 0, 10)
            .Arm(-1, -30, -14, 0, 10)
            .Turn("UpperLeg.R", -72, 12, 0).Turn("UpperLeg.L", -72, -12, 0).Turn("LowerLeg.R", 4, 0, 0).Turn("LowerLeg.L", 8, 0, 0);
        // Move takes an offset, so the hips' height in Body.Skeleton, 0.43, is subtracted to lay
        // them at 0.135; change it along with the skeleton.
        var flat = new Pose(Body.Skeleton).Move("Hips", 0, 0.135f - 0.43f, -0.06f).Turn("Hips", -90, 0, 0).Spine(4).Head(10, 0, 8)
            .Arm(1, -4, 40, 0, 20).Arm(-1, -4, 34, 0, 24).Turn("UpperLeg.R", -2, 0, 10).Turn("UpperLeg.L", -6, 0, -10)
            .Turn("LowerLeg.L", 10, 0, 0);
        // A copy, because flat itself is still needed as the key before and after the bounce.
        var bounce = flat.Copy().Head(-4, 0, 8).Turn("UpperLeg.R", -14, 0, 10).Turn("UpperLeg.L", -18, 0, -10);
        var through = Clip.Through("death", 1.7f, false, (0, Stand()), (0.45f, sway), (0.85f, seat), (1.10f, flat), (1.25f, bounce),
            (1.45f, flat));
        return new Clip("death", 1.7f, through.PoseAt).Feel("Hurt").Mark(1.1f, "fall").OffFeet();
    }
}
