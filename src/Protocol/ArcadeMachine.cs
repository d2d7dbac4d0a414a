using static KorvelEngine.Game.ClientPaths;

namespace KorvelEngine.Game;

/// <summary>A machine of the arcade, as master server and game know it.</summary>
/// <param name="Name">Turns are stored under it, so it stays for good.</param>
/// <param name="TableIn">Its price and prizes.</param>
public sealed record ArcadeMachine(
    string Name, Func<ArcadeFile, MachineTable> TableIn, string UserDataPath, string PlayPath, string BuyTurnPath)
{
    public static readonly ArcadeMachine Slot = new(
        "slot machine", file => file.slot_machine, SlotMachineUserData, SlotMachinePlay, SlotMachineBuyTurn)
    {
        BuysByAddress = true,
    };

    public static readonly ArcadeMachine Wheel = new(
        "wheel of fortune", file => file.wheel, WheelOfFortuneUserData, WheelOfFortunePlay, WheelOfFortuneBuyTurn);

    public static readonly ArcadeMachine Candy = new(
        "candy machine", file => file.candy_machine, CandyMachineUserData, CandyMachinePlay, CandyMachineBuyTurn);

    public static readonly ArcadeMachine EggGrab = new(
        "egg grab machine", file => file.egg_grab, EggGrabMachineUserData, EggGrabMachinePlay, EggGrabMachineBuyTurn)
    {
        BuysByAddress = true,
    };

    public static readonly IReadOnlyList<ArcadeMachine> All = [Slot, Wheel, Candy, EggGrab];

    /// <summary>The number of turns to buy stands in the address, as requestTurnToBuy, and not in the body as buyTurn.</summary>
    public bool BuysByAddress { get; init; }
}
