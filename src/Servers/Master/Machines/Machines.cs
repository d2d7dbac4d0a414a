namespace Quorrin.Servers.Master;

/// <summary>
/// The four machines and their prizes. Each gives back about nine tenths of what a turn costs; the items come on top.
/// The game's screens know the same prices.
/// </summary>
internal static class Machines
{
    private const int FirstTurns = 3;

    /// <summary>Three reels of five symbols; three alike win.</summary>
    public static Machine SlotMachine { get; } = new("slot machine", turnPrice: 150,
        new(600, PrizeType.Nothing, 0, null),
        new(200, PrizeType.Point, 150, 0, 0, 0),
        new(120, PrizeType.Point, 300, 1, 1, 1),
        new(60, PrizeType.Point, 600, 2, 2, 2),
        new(15, PrizeType.Point, 2000, 3, 3, 3),
        new(5, PrizeType.Item, 1, 4, 4, 4));

    /// <summary>Eight segments of the same size.</summary>
    public static Machine Wheel { get; } = new("wheel of fortune", turnPrice: 1000,
        new(1, PrizeType.Point, 500, 0),
        new(1, PrizeType.Item, 1, 1),
        new(1, PrizeType.Point, 1000, 2),
        new(1, PrizeType.Nothing, 0, 3),
        new(1, PrizeType.Point, 750, 4),
        new(1, PrizeType.Point, 4000, 5),
        new(1, PrizeType.Point, 500, 6),
        new(1, PrizeType.Item, 1, 7));

    /// <summary>Five looks of capsules, from the common to the rare one.</summary>
    public static Machine Candy { get; } = new("candy machine", turnPrice: 20,
        new(40, PrizeType.Point, 5, 0),
        new(30, PrizeType.Point, 15, 1),
        new(20, PrizeType.Point, 25, 2),
        new(8, PrizeType.Point, 50, 3),
        new(2, PrizeType.Point, 100, 4));

    public static Machine EggGrab { get; } = new("egg grab machine", turnPrice: 50,
        new(30, PrizeType.Nothing, 0, 0),
        new(40, PrizeType.Point, 40, 0),
        new(20, PrizeType.Point, 75, 0),
        new(10, PrizeType.Point, 150, 0));

    public static void GiveFirstTurns(DatabaseConnection data, string account)
    {
        foreach (var machine in new[] { SlotMachine, Wheel, Candy, EggGrab }) machine.AddTurns(data, account, FirstTurns);
    }
}
