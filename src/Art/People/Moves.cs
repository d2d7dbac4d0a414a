namespace Quorrin.Art.People;

/// <summary>Everything that people can do.</summary>
internal static class Moves
{
    public static Pose Stand() => new Pose(Body.Skeleton)
        .Turn("UpperArm.R", 0, 0, -33).Turn("UpperArm.L", 0, 0, 33)
        .Turn("LowerArm.R", -8, 0, -4).Turn("LowerArm.L", -8, 0, 4);

    public static IEnumerable<Clip> All() => [new Clip("stand", 1, _ => Stand())];
}
