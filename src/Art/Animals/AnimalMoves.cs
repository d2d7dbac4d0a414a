namespace Quorrin.Art.Animals;

/// <summary>How animals on four legs move; every size has its own pace.</summary>
internal static class AnimalMoves
{
    public static IEnumerable<Clip> For(AnimalRig rig) => [Idle(rig), Walk(rig), Run(rig), Eat(rig), Sleep(rig)];

    private static float Wave(float share, float times = 1, float shift = 0) => MathF.Sin((share * times + shift) * MathF.Tau);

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
        var breath = Wave(second / 2);
        return new Pose(rig.Skeleton).Move("Hips", 0, rig.LegLength * (0.010f * breath - 0.03f), 0).Turn("Chest", breath, 0, 0)
            .Turn("Neck", -2 * breath, 4 * Wave(second / 4), 0)
            .Turn("Head", 2 * breath, 14 * Wave(second / 4), 4 * Wave(second / 4, 1, 0.2f))
            .Turn("Tail", 4 * breath, 16 * Wave(second / 4, 4), 0).OnFeet(rig);
    }).Loop();

    private static Clip Walk(AnimalRig rig) => Trot(rig, "walk", step: 0.62f, duty: 0.56f, pace: 1.9f, lift: 0.20f, nod: 3);

    private static Clip Run(AnimalRig rig) => Trot(rig, "run", step: 0.95f, duty: 0.34f, pace: 3.2f, lift: 0.36f, nod: 7);

    /// <summary>Legs that face each other across the body go together. All lengths are in legs, so a small animal steps quickly.</summary>
    private static Clip Trot(AnimalRig rig, string name, float step, float duty, float pace, float lift, float nod)
    {
        var leg = rig.LegLength;
        // A pendulum's pace: legs four times as long swing half as fast.
        var seconds = 1 / (pace * MathF.Sqrt(0.16f / leg));
        return new Clip(name, seconds, second =>
        {
            var share = second / seconds;
            var bounce = MathF.Cos((share * 2 - duty) * MathF.Tau);
            var pose = new Pose(rig.Skeleton).Move("Hips", 0, leg * (-0.08f - nod * 0.008f * bounce), 0)
                .Turn("Hips", nod * 0.4f * Wave(share, 2), 0, 1.5f * Wave(share))
                .Turn("Neck", -nod * 0.5f * bounce, 0, 0).Turn("Head", nod * 0.6f * bounce, 0, 0).Turn("Tail", -10, 14 * Wave(share), 0);
            foreach (var isFront in new[] { true, false })
                foreach (var side in new[] { 1, -1 })
                {
                    var (forward, height) = Foot(share + (isFront == side > 0 ? 0 : 0.5f), duty);
                    rig.Step(pose, isFront, side, forward * step * leg, height * lift * leg);
                }

            return pose;
        }).Loop().Travel(step * leg / (duty * seconds)).Mark(0, "step").Mark(seconds / 2, "step");
    }

    /// <summary>Evenly back on the ground, then forward through the air.</summary>
    private static (float Forward, float Height) Foot(float share, float duty)
    {
        share -= MathF.Floor(share);
        if (share < duty) return (0.5f - share / duty, 0);

        var air = (share - duty) / (1 - duty);
        return (Vectors.SmoothStep(0, 1, air) - 0.5f, MathF.Sin(air * MathF.PI));
    }

    /// <summary>Head down to the grass, chewing.</summary>
    private static Clip Eat(AnimalRig rig) => new Clip("eat", 3, second =>
    {
        var down = Vectors.SmoothStep(0, 0.6f, second) * Vectors.SmoothStep(3, 2.4f, second);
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
        foreach (var side in new[] { 1, -1 })
        {
            rig.Step(pose, true, side, rig.LegLength * 0.62f, rig.LegLength * 0.08f);
            rig.Step(pose, false, side, rig.LegLength * 0.45f, rig.LegLength * 0.08f);
        }

        return pose;
    }).Loop();
}
