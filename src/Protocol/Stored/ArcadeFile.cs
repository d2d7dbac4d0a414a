namespace KorvelEngine.Game;

/// <summary>content/arcade.json: what the master server draws from, and what the screens show.</summary>
public class ArcadeFile
{
    /// <summary>A newcomer has so many on each machine.</summary>
    public int first_turns;
    public MachineTable slot_machine = new(), wheel = new(), candy_machine = new(), egg_grab = new();

    /// <summary>Of the check-in, in points.</summary>
    public int daily_points, weekly_points, first_make_up_price, make_up_price_rise;
    public int diamond_hunt_points;
}

/// <summary>The price and the prizes of one machine.</summary>
public class MachineTable
{
    /// <summary>In points.</summary>
    public int turn_price;
    public List<MachinePrize> prizes = [];
}

/// <summary>What can come out of a machine, and how many tickets in the drum stand for it.</summary>
public class MachinePrize
{
    public const string Nothing = "nothing", Point = "point", Gold = "gold", Item = "item";

    public int tickets;
    public string type = Nothing;
    public int amount;

    /// <summary>What the machine shows for it. Without them the reels stop anywhere.</summary>
    public int[]? slots;

    /// <summary>A model or picture of the workshop. Without one the prize is not listed.</summary>
    public string picture = "";
}
