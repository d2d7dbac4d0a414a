/*
 * Loads arcade.json and refuses the start at the first mistake, so that Machine can draw from the
 * tables without checking them again. Each table goes through Check, which applies the rules
 * common to all machines and then the one passed in for that machine. The wheel is checked once
 * more as a whole, because its slots must also be complete.
 */
namespace Quorrin.Servers.Master;

/// <summary>Reads and checks arcade.json: the price and the prizes of each machine.</summary>
internal static class ArcadeTables
{
    private const int WheelSegments = 8;
    private const int CapsuleLooks = 5;
    private const int MostListed = 8;
    /// <summary>
    /// Machine.Draw sums the tickets into an int, and with this cap a table would need 2,148 prizes
    /// to overflow it.
    /// </summary>
    private const int MostTickets = 1_000_000;

    public static ArcadeFile Read(string contentFolder)
    {
        var path = Path.Combine(contentFolder, "arcade.json");
        var arcade = ContentFile.Read<ArcadeFile>(path, isComplete: true) ?? throw new StartRefusedException($"There is no {path}.");
        Check(path, "slot_machine", arcade.slot_machine, FindMistakeOnReels);
        Check(path, "wheel", arcade.wheel, prize => FindMistakeInSlot(prize, WheelSegments));
        Check(path, "candy_machine", arcade.candy_machine, prize =>
            prize.type == MachinePrize.Nothing ? "every capsule wins, so there is no 'nothing'" : FindMistakeInSlot(prize, CapsuleLooks));
        Check(path, "egg_grab", arcade.egg_grab, prize =>
            prize.type is MachinePrize.Gold or MachinePrize.Item ? "an egg holds only points or nothing" : FindMistakeInSlot(prize, 1));

        // The index is valid because the wheel's own check has already demanded exactly one slot
        // from 0 to 7. Eight prizes with slots 0 to 6 and a second 6 give only seven segments and
        // are refused.
        var segments = arcade.wheel.prizes.Select(prize => prize.slots![0]).Distinct().Count();
        if (segments == WheelSegments && arcade.wheel.prizes.Count == WheelSegments) return arcade;

        var line = ContentFile.LineOf(path, 0, "wheel", "prizes");
        throw new StartRefusedException($"{path}:{line}: the wheel needs {WheelSegments} prizes, one for each slot from 0 on");
    }

    /// <summary>Refuses a table that the machine can't show or the server can't draw from.</summary>
    private static void Check(string path, string name, MachineTable table, Func<MachinePrize, string?> findMistake)
    {
        // Machine.Draw needs a positive ticket total, so there must be a prize here and a ticket
        // on each one below.
        if (table.turn_price < 1 || table.prizes.Count == 0)
            throw new StartRefusedException($"{path}: '{name}' needs a turn_price above 0 and a prize");

        for (var i = 0; i < table.prizes.Count; i++)
        {
            var mistake = FindMistake(table.prizes[i]) ?? findMistake(table.prizes[i]);
            // Counting up to and including this prize puts the blame, and the line number, on the
            // ninth one with a picture.
            if (mistake == null && table.prizes.Take(i + 1).Count(prize => prize.picture != "") > MostListed)
                mistake = $"only {MostListed} prizes with a picture fit on the screen";
            if (mistake != null)
                throw new StartRefusedException($"{path}:{ContentFile.LineOf(path, i, name, "prizes")}: prize of '{name}': {mistake}");
        }
    }

    private static string? FindMistake(MachinePrize prize) => prize switch
    {
        { type: not (MachinePrize.Nothing or MachinePrize.Point or MachinePrize.Gold or MachinePrize.Item) } =>
            $"there is no type '{prize.type}'",
        { tickets: < 1 or > MostTickets } => $"it needs 1 to {MostTickets} tickets",
        { type: MachinePrize.Point or MachinePrize.Gold, amount: < 1 } => "it needs an amount above 0",
        { type: MachinePrize.Item, amount: not 1 } => "an item comes alone, so its amount is 1",
        _ => null,
    };

    private static string? FindMistakeInSlot(MachinePrize prize, int values) =>
        prize.slots is not [var slot] || slot < 0 || slot >= values ? $"it needs one slot from 0 to {values - 1}"
        : prize.picture == "" ? "it needs a picture"
        : null;

    // Three alike are what wins, on the screen as in the table.
    private static string? FindMistakeOnReels(MachinePrize prize)
    {
        // Slots may be left out, and Machine.Define then mixes the reels; the test below allows
        // that only for a blank.
        if (prize.slots != null && (prize.slots.Length != Machine.Reels || prize.slots.Any(slot => slot is < 0 or >= Machine.Symbols)))
            return $"it needs {Machine.Reels} slots from 0 to {Machine.Symbols - 1}";

        var wins = prize.type != MachinePrize.Nothing;
        var isAlike = prize.slots?.Distinct().Count() == 1;
        // Slots 2, 2, 2 pass for points and 2, 2, 3 for a blank; missing slots count as not alike.
        return wins == isAlike ? null : wins ? "it needs three slots alike" : "three slots alike would look like a prize";
    }
}
