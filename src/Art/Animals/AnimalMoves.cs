/*
 * Builds the clips of a four-legged animal from formulas instead of recorded keys. For calls one
 * method for each clip, and each gives Clip a function from the second to a Pose: it moves and
 * turns the trunk bones, then places the feet through AnimalRig.Step. Walk and Run share Trot, and
 * Trot, Gallop and Dig take the path of a foot from Foot. Lengths are multiples of the rig's own
 * measures, so the same formulas fit every size. A looping clip has to end in the pose it began
 * with, which is why its waves make whole turns.
 */
namespace Quorrin.Art.Animals;

/// <summary>How animals on four legs move; every size has its own pace.</summary>
internal static class AnimalMoves
{
    public static IEnumerable<Clip> For(AnimalRig rig) =>
        [Idle(rig), Walk(rig), Run(rig), Gallop(rig), Eat(rig), Sleep(rig), Attack(rig), Damaged(rig), Death(rig), Petted(rig), Dig(rig)];

    /// <summary>
    /// A sine counted in turns, not radians: share 0.25 gives 1, share 0.5 gives 0. times is the
    /// number of waves while share goes from 0 to 1, and shift moves the start by a part of a turn.
    /// </summary>
    private static float Wave(float share, float times = 1, float shift = 0) => MathF.Sin((share * times + shift) * MathF.Tau);

    /// <summary>
    /// Sets the four feet at their places at rest. The clips call it after moving the hips, so that
    /// the legs bend to the trunk's new height.
    /// </summary>
    private static Pose OnFeet(this Pose pose, AnimalRig rig)
    {
        foreach (var side in new[] { 1, -1 })
        {
            rig.Step(pose, true, side, 0, 0);
            rig.Step(pose, false, side, 0, 0);
        }

        return pose;
    }

    private static Clip Idle(AnimalRig rig) => new Clip("idle", 4, second =>
    {
        // Two breaths in 4 seconds; the slow looks of neck and head take one turn and the tail
        // four, so the loop closes.
        var breath = Wave(second / 2);
        // The hips stay 2 to 4 percent of a leg below rest. Neck and head pitch by opposite
        // amounts, which keeps the breath from rocking the gaze.
        return new Pose(rig.Skeleton).Move("Hips", 0, rig.LegLength * (0.010f * breath - 0.03f), 0).Turn("Chest", breath, 0, 0)
            .Turn("Neck", -2 * breath, 4 * Wave(second / 4), 0)
            .Turn("Head", 2 * breath, 14 * Wave(second / 4), 4 * Wave(second / 4, 1, 0.2f))
            .Turn("Tail", 4 * breath, 16 * Wave(second / 4, 4), 0).OnFeet(rig);
    }).Loop();

    /// <summary>
    /// Each foot is down for 56 percent of the time, so the two pairs overlap and some foot is
    /// always on the ground. With legs of 0.16 a cycle lasts 1 / 1.9 = 0.53 seconds, with 0.64
    /// twice that.
    /// </summary>
    private static Clip Walk(AnimalRig rig) => Trot(rig, "walk", step: 0.62f, duty: 0.56f, pace: 1.9f, lift: 0.20f, nod: 3);

    /// <summary>
    /// A duty below one half makes it a run: between the pairs all feet are in the air for 0.5 -
    /// 0.34 = 16 percent of the cycle, twice.
    /// </summary>
    private static Clip Run(AnimalRig rig) => Trot(rig, "run", step: 0.95f, duty: 0.34f, pace: 3.2f, lift: 0.36f, nod: 7);

    /// <summary>Legs that face each other across the body go together. All lengths are in legs, so a small animal steps quickly.</summary>
    private static Clip Trot(AnimalRig rig, string name, float step, float duty, float pace, float lift, float nod)
    {
        var leg = rig.LegLength;
        // A pendulum's pace: legs four times as long swing half as fast.
        var seconds = 1 / (pace * MathF.Sqrt(0.16f / leg));
        // Travel must match the feet or they slide: a foot on the ground goes back step * leg in
        // duty * seconds. Walking on legs of 0.16 that is 0.099 in 0.295 seconds, about 0.34 a
        // second. The marks fall where each pair lands.
        return new Clip(name, seconds, second =>
        {
            var share = second / seconds;
            // Peaks twice a cycle, first at share = duty / 2, when the standing feet pass below
            // the body. The hips are lowest then: 0.104 of a leg down in a walk, 0.056 at the
            // highest.
            var bounce = MathF.Cos((share * 2 - duty) * MathF.Tau);
            var pose = new Pose(rig.Skeleton).Move("Hips", 0, leg * (-0.08f - nod * 0.008f * bounce), 0)
                .Turn("Hips", nod * 0.4f * Wave(share, 2), 0, 1.5f * Wave(share))
                .Turn("Neck", -nod * 0.5f * bounce, 0, 0).Turn("Head", nod * 0.6f * bounce, 0, 0).Turn("Tail", -10, 14 * Wave(share), 0);
            foreach (var isFront in new[] { true, false })
                foreach (var side in new[] { 1, -1 })
                {
                    // '>' binds before '==', so front right and back left share phase 0, and front
                    // left and back right run half a cycle later.
                    var (forward, height) = Foot(share + (isFront == side > 0 ? 0 : 0.5f), duty);
                    rig.Step(pose, isFront, side, forward * step * leg, height * lift * leg);
                }

            return pose;
        }).Loop().Travel(step * leg / (duty * seconds)).Mark(0, "step").Mark(seconds / 2, "step");
    }

    /// <summary>Hind legs push, front legs catch, and in between it flies.</summary>
    private static Clip Gallop(AnimalRig rig)
    {
        const float Step = 1.1f, Duty = 0.2f;
        var leg = rig.LegLength;
        var seconds = 1 / (3.2f * MathF.Sqrt(0.16f / leg));
        return new Clip("gallop", seconds, second =>
        {
            var share = second / seconds;
            // Lowest at share 0.1, while the hind feet push, and highest at 0.6, while the front
            // feet carry, so the trunk tips from one end to the other.
            var rock = Wave(share, 1, -0.35f);
            var pose = new Pose(rig.Skeleton).Move("Hips", 0, leg * (-0.11f + 0.05f * Wave(share, 1, -0.5f)), 0)
                .Turn("Hips", 4 * rock, 0, 0)
                .Turn("Neck", 10 - 7 * rock, 0, 0).Turn("Head", -8 + 3 * rock, 0, 0).Turn("Tail", 28 + 12 * rock, 0, 0);
            foreach (var isFront in new[] { true, false })
                foreach (var side in new[] { 1, -1 })
                {
                    // The feet land at 0 (back left), 0.12 (back right), 0.42 (front left) and
                    // 0.54 (front right), and each stays for 0.2. Nothing touches the ground from
                    // 0.32 to 0.42 and from 0.74 to 1.
                    var (forward, height) = Foot(share - (isFront ? 0.42f : 0) - (side > 0 ? 0.12f : 0), Duty);
                    rig.Step(pose, isFront, side, forward * Step * leg, height * 0.34f * leg);
                }

            return pose;
        }).Loop().Travel(Step * leg / (Duty * seconds)).Mark(0, "step").Mark(seconds * 0.42f, "step");
    }

    /// <summary>Evenly back on the ground, then forward through the air.</summary>
    private static (float Forward, float Height) Foot(float share, float duty)
    {
        // Keeps the fraction only, also below zero: -0.12 becomes 0.88. Callers may therefore
        // shift a phase freely.
        share -= MathF.Floor(share);
        // On the ground the foot goes from 0.5 to -0.5 at an even speed, as the ground does under
        // a steady Travel.
        if (share < duty) return (0.5f - share / duty, 0);

        var air = (share - duty) / (1 - duty);
        return (Vectors.SmoothStep(0, 1, air) - 0.5f, MathF.Sin(air * MathF.PI));
    }

    /// <summary>Head down to the grass, chewing.</summary>
    private static Clip Eat(AnimalRig rig) => new Clip("eat", 3, second =>
    {
        // The second factor has its edges the other way round, so it falls from 1 at 2.4 seconds
        // to 0 at 3 and the loop closes.
        var down = Vectors.SmoothStep(0, 0.6f, second) * Vectors.SmoothStep(3, 2.4f, second);
        // The head makes up for how far the neck bends: with a Bow of 50 it turns by 41 - 35 = 6
        // degrees, and the chewing adds 5 either way.
        return new Pose(rig.Skeleton).Move("Hips", 0, -rig.LegLength * 0.03f, 0).Turn("Chest", rig.Bow * 0.26f * down, 0, 0)
            .Turn("Neck", rig.Bow * down, 0, 0).Turn("Head", (41 - rig.Bow * 0.7f + 5 * Wave(second, 3)) * down, 0, 0)
            .Turn("Tail", 0, 12 * Wave(second / 3, 3), 0).OnFeet(rig);
    }).Loop();

    /// <summary>Lies on its belly with the legs tucked in and the head on the ground.</summary>
    private static Clip Sleep(AnimalRig rig) => new Clip("sleep", 3.6f, second =>
    {
        var breath = Wave(second / 3.6f);
        var pose = new Pose(rig.Skeleton).Move("Hips", 0, -rig.LegLength * (0.70f - 0.01f * breath), 0).Turn("Chest", 3 + breath, 0, 0)
            .Turn("Neck", 16 - breath, 8, 0).Turn("Head", 6, 8, 8).Turn("Tail", -20, 46, 0);
        // The trunk lies 0.7 of a leg lower, so the feet come forward and slightly up to fold the
        // legs.
        foreach (var side in new[] { 1, -1 })
        {
            rig.Step(pose, true, side, rig.LegLength * 0.62f, rig.LegLength * 0.08f);
            rig.Step(pose, false, side, rig.LegLength * 0.45f, rig.LegLength * 0.08f);
        }

        return pose;
    }).Loop();

    /// <summary>From 0 up to 1 and down again.</summary>
    private static float Swell(float second, float begins, float peaks, float ends) =>
        Vectors.SmoothStep(begins, peaks, second) * Vectors.SmoothStep(ends, peaks, second);

    /// <summary>Draws back, leaps at its foe and shakes its head.</summary>
    private static Clip Attack(AnimalRig rig) => new Clip("attack", 0.8f, second =>
    {
        var leg = rig.LegLength;
        // Drawing back fades out by 0.36 while the leap rises from 0.22 to its peak at 0.40. The
        // "hit" mark sits on that peak, so the two times have to change together.
        var back = Swell(second, 0, 0.22f, 0.36f);
        var leap = Swell(second, 0.22f, 0.40f, 0.8f);
        var pose = new Pose(rig.Skeleton).Move("Root", 0, leg * 0.5f * Swell(second, 0.22f, 0.34f, 0.5f), leg * 1.3f * leap)
            .Move("Hips", 0, -leg * (0.03f + 0.25f * back), -leg * 0.3f * back).Turn("Hips", 8 * back - 12 * leap, 0, 0)
            .Turn("Neck", 14 * back + 30 * leap, 0, 0)
            .Turn("Head", -18 * back - 12 * leap, 22 * Wave(second, 7) * Swell(second, 0.38f, 0.5f, 0.75f), 0)
            .Turn("Tail", 35 * (back + leap), 0, 0).OnFeet(rig);
        // Places the front feet again, now stretched out with the leap; the hind feet keep the
        // place that OnFeet gave them.
        foreach (var side in new[] { 1, -1 }) rig.Step(pose, true, side, leg * 0.6f * leap, leg * 0.55f * leap);
        return pose;
    }).Mark(0.4f, "hit");

    private static Clip Damaged(AnimalRig rig) => new Clip("damaged", 0.4f, second =>
    {
        // Quick to 1 in 0.08 seconds, slow back to 0 at the end, so the clip leaves the animal
        // standing as it began.
        var flinch = Swell(second, 0, 0.08f, 0.4f);
        return new Pose(rig.Skeleton).Move("Hips", 0, -rig.LegLength * (0.03f + 0.2f * flinch), -rig.LegLength * 0.25f * flinch)
            .Turn("Hips", 0, 0, 9 * flinch).Turn("Neck", -20 * flinch, 14 * flinch, 0).Turn("Head", -8 * flinch, 10 * flinch, 12 * flinch)
            .Turn("Tail", -45 * flinch, 0, 0).OnFeet(rig);
    });

    /// <summary>Sways, tips onto its side and lies still.</summary>
    private static Clip Death(AnimalRig rig) => new("death", 1, second =>
    {
        // Squared, so that the fall starts slowly and speeds up until it lands at 0.6 seconds.
        var fall = MathF.Pow(Vectors.InverseLerp(0.15f, 0.6f, second), 2);
        // First leans up to 10 degrees the other way, then rolls to 86, and after landing springs
        // back to 77 at 0.7 seconds before it settles.
        var roll = 86 * fall - 10 * Swell(second, 0, 0.12f, 0.3f) - 9 * Swell(second, 0.6f, 0.7f, 0.85f);
        // Root rises by half the trunk's width, so the animal rests on its flank and does not sink
        // into the ground. No foot is placed here: the legs go over with the body.
        var pose = new Pose(rig.Skeleton).Move("Root", rig.LegLength * fall, rig.HalfWidth * fall, 0).Turn("Root", 0, 0, roll)
            .Turn("Neck", 18 * fall, 0, 0).Turn("Head", 10 * fall, 0, 0).Turn("Tail", -30 * fall, 0, 0);
        return pose.Turn("FrontLeg.R", -28 * fall, 0, 0).Turn("FrontFoot.R", 40 * fall, 0, 0).Turn("BackLeg.R", 24 * fall, 0, 0);
    });

    /// <summary>Sits up, leans into the hand and wags.</summary>
    private static Clip Petted(AnimalRig rig) => new("petted", 2, second =>
    {
        // Scales the head's and the tail's swings too, so they fade to nothing at both ends and
        // need no whole number of waves.
        var sits = Vectors.SmoothStep(0, 0.3f, second) * Vectors.SmoothStep(2, 1.7f, second);
        return new Pose(rig.Skeleton).Move("Hips", 0, -rig.LegLength * (0.03f + 0.55f * sits), 0).Turn("Hips", -24 * sits, 0, 0)
            .Turn("Neck", 8 * sits, 0, 0).Turn("Head", -4 * sits, 0, 18 * Wave(second, 1.2f) * sits)
            .Turn("Tail", 30 * sits, 38 * Wave(second, 5) * sits, 0).OnFeet(rig);
    });

    /// <summary>Nose down, tail up, and the front paws scrape in turn.</summary>
    private static Clip Dig(AnimalRig rig) => new("dig", 1.2f, second =>
    {
        var leg = rig.LegLength;
        var down = Vectors.SmoothStep(0, 0.15f, second) * Vectors.SmoothStep(1.2f, 1, second);
        var pose = new Pose(rig.Skeleton).Move("Hips", 0, -leg * 0.03f, 0).Turn("Hips", 16 * down, 0, 3 * Wave(second, 5) * down)
            .Turn("Neck", 20 * down, 0, 0).Turn("Tail", 30 * down, 25 * Wave(second, 5) * down, 0).OnFeet(rig);
        foreach (var side in new[] { 1, -1 })
        {
            // Five scrapes a second with the paws half a cycle apart. A paw reaches from 0.65 of a
            // leg in front to 0.25 behind, and down brings it back to rest at the end.
            var (forward, height) = Foot(second * 5 + (side > 0 ? 0 : 0.5f), 0.55f);
            rig.Step(pose, true, side, leg * (0.2f + 0.9f * forward) * down, leg * 0.35f * height * down);
        }

        return pose;
    });
}
