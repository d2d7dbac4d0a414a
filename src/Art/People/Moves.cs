namespace Quorrin.Art.People;

/// <summary>Everything that people can do, by name. Each group of movements has its own file.</summary>
internal static class Moves
{
    public static IEnumerable<Clip> All() =>
    [
        .. Idling.All(), .. Going.All(), .. Resting.All(), .. Working.All(), .. Fighting.All(), .. Emotes.All(), .. Posing.All(),
        .. BattleMoves.All(), .. Meeting.All(),
    ];

    /// <summary>Goes through key poses while both feet stay where they are, the right one so far in front of the left one.</summary>
    public static Clip Standing(string name, float seconds, float apart, float stride, params (float Second, Pose Pose)[] keys)
    {
        var through = Clip.Through(name, seconds, false, keys);
        return new Clip(name, seconds, second => through.PoseAt(second).Foot(1, apart, stride / 2).Foot(-1, apart, -stride / 2));
    }
}
