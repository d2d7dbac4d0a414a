/*
 * Pairs the name that a machine's turns are stored under with a function that picks its table out
 * of an ArcadeFile, so a Machine keeps no prices or prizes of its own. Read loads the tables and
 * runs each through FindMistake with the slots and values that fit the machine, and refuses the
 * start if one fails.
 */
namespace Quorrin.Servers.Master;

/// <summary>The four machines, by the names under which turns are stored. Their prices and prizes are in arcade.json.</summary>
internal static class Machines
{
    /// <summary>
    /// The name is part of what finds a row in machine_turns: under another one, stored turns are
    /// no longer found and players begin with the first turns again.
    /// </summary>
    public static Machine SlotMachine { get; } = new("slot machine", arcade => arcade.slot_machine);
    public static Machine Wheel { get; } = new("wheel of fortune", arcade => arcade.wheel);
    public static Machine Candy { get; } = new("candy machine", arcade => arcade.candy_machine);
    public static Machine EggGrab { get; } = new("egg grab machine", arcade => arcade.egg_grab);

    public static ArcadeFile Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "arcade.json");
        var arcade = ContentFile.Read<ArcadeFile>(path) ?? throw new StartRefusedException($"There is no {path}.");
        // The chain stops at the first mistake, so only that one is reported.
        var mistake = FindMistake("slot_machine", arcade.slot_machine, slots: 3, values: 5)
            ?? FindMistake("wheel", arcade.wheel, slots: 1, values: 8)
            ?? FindMistake("candy_machine", arcade.candy_machine, slots: 1, values: 5)
            ?? FindMistake("egg_grab", arcade.egg_grab, slots: 1, values: 1);
        return mistake == null ? arcade : throw new StartRefusedException($"{path}: {mistake}");
    }

    public static void GiveFirstTurns(DatabaseConnection data, string account, ArcadeFile arcade)
    {
        foreach (var machine in new[] { SlotMachine, Wheel, Candy, EggGrab }) machine.AddTurns(data, account, arcade.first_turns);
    }

    private static string? FindMistake(string name, MachineTable table, int slots, int values)
    {
        if (table.turn_price < 1 || table.prizes.Count == 0) return $"'{name}' needs a turn_price above 0 and a prize";

        foreach (var prize in table.prizes)
        {
            if (prize.type is not (MachinePrize.Nothing or MachinePrize.Point or MachinePrize.Gold or MachinePrize.Item))
                return $"'{name}' has a prize of the unknown type '{prize.type}'";
            if (prize.tickets < 1 || prize.amount < 0) return $"each prize of '{name}' needs a ticket, and no amount below 0";

            // Slots may be missing only where a machine has several. With 3 slots and 5 values, 0,
            // 4, 4 fits and 0, 5, 1 does not.
            var fits = prize.slots == null ? slots > 1 : prize.slots.Length == slots && prize.slots.All(slot => slot >= 0 && slot < values);
            if (!fits) return $"each prize of '{name}' needs {slots} slots from 0 to {values - 1}";
        }

        return null;
    }
}
