namespace Quorrin.Art.People;

/// <summary>Everything that people can do, by name.</summary>
internal static class Moves
{
    public static IEnumerable<Clip> All() => [.. Gaits().Select(gait => gait.ToClip())];

    private static IEnumerable<Gait> Gaits()
    {
        var walk = new Gait("walk", 1.1f, 0.48f);
        yield return walk;
        yield return walk with { Name = "walk_back", Way = 180, Speed = 0.9f, Seconds = 0.50f, Step = 0.23f, Lean = 1 };
        yield return walk with { Name = "walk_left", Way = -90, Speed = 0.9f, Seconds = 0.48f, Step = 0.22f };
        yield return walk with { Name = "walk_right", Way = 90, Speed = 0.9f, Seconds = 0.48f, Step = 0.22f };

        var run = new Gait("run", 4, 0.42f) { Step = 0.36f, Lift = 0.120f, Drop = 0.030f, Bounce = 0.022f, Lean = 13, ArmSwing = 52, ArmBend = 52 };
        yield return run;
        yield return run with { Name = "run_back", Way = 180, Speed = 3, Step = 0.28f, Lift = 0.080f, Lean = 5, ArmSwing = 34 };
        yield return run with { Name = "run_left", Way = -90, Step = 0.30f, Lift = 0.090f, Lean = 8, ArmSwing = 36 };
        yield return run with { Name = "run_right", Way = 90, Step = 0.30f, Lift = 0.090f, Lean = 8, ArmSwing = 36 };
    }
}
