using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>One machine of the arcade: players buy turns with points, and the server draws what comes out.</summary>
internal sealed class Machine(ArcadeMachine kind)
{
    public const int Reels = 3;
    public const int Symbols = 5;

    private const int MostTurnsAtOnce = 10_000;

    /// <summary>The replies of the other machines have the same fields, or some of them.</summary>
    public ClientMinigameSlotMachineResponseUserData ShowTurns(RequestContext context)
    {
        // Who has never touched the machine has no row yet.
        var turns = context.Number(
            "SELECT coalesce((SELECT turns FROM machine_turns WHERE account_id = ?1 AND machine = ?2), ?3)",
            kind.Name, FirstTurns(context));
        return new() { availablePlayTurnCount = (int)turns, wonPoint = WonPoints.BalanceOf(context) };
    }

    public ClientResponseCreate BuyTurns(RequestContext context, int turns)
    {
        var price = kind.TableIn(context.Server.Rewards.Arcade).turn_price;

        // The game's field holds no more turns than the player can pay, and that may be none.
        if (turns == 0 && WonPoints.BalanceOf(context) < price) throw WonPoints.TooFew(context, price);
        if (turns < 1) throw new Refusal("Please buy at least one turn.");
        if (turns > MostTurnsAtOnce) throw new Refusal($"Please buy at most {MostTurnsAtOnce} turns at once.");

        WonPoints.Spend(context, (long)price * turns);
        GiveFirstTurns(context);
        context.Run("UPDATE machine_turns SET turns = turns + ?3 WHERE account_id = ?1 AND machine = ?2", kind.Name, turns);
        return new() { createdCount = turns };
    }

    /// <summary>Uses a turn up, draws a prize and hands it over. Gold is in the saved game, so the game adds that itself.</summary>
    public ClientMinigameSlotMachineResponsePrize Play(RequestContext context)
    {
        GiveFirstTurns(context);
        if (context.Run("UPDATE machine_turns SET turns = turns - 1 WHERE account_id = ?1 AND machine = ?2 AND turns > 0", kind.Name) == 0)
            throw new Refusal("You have no turns left. Please buy some.");

        var prize = Define(Draw(kind.TableIn(context.Server.Rewards.Arcade).prizes), context.Server.Rewards);
        if (prize.prizeType == MachinePrize.Item) Inventory.GivePrize(context, prize.prizeReferenceId!);
        if (prize.prizeType == MachinePrize.Point) HandOverPoints(context, prize.amount);
        return new()
        {
            slotValues = prize.slotValues,
            prizeType = prize.prizeType,
            prizeReferenceId = prize.prizeReferenceId,
            amount = prize.amount,
        };
    }

    private static int FirstTurns(RequestContext context) => context.Server.Rewards.Arcade.first_turns;

    // Also to accounts that are older than the machine.
    private void GiveFirstTurns(RequestContext context) => context.Run(
        "INSERT OR IGNORE INTO machine_turns (account_id, machine, turns) VALUES (?1, ?2, ?3)", kind.Name, FirstTurns(context));

    private MachinePrize Draw(List<MachinePrize> prizes)
    {
        var ticket = RandomNumberGenerator.GetInt32(prizes.Sum(prize => prize.tickets));
        foreach (var prize in prizes)
        {
            ticket -= prize.tickets;
            if (ticket < 0) return prize;
        }

        throw new InvalidOperationException($"The machine '{kind.Name}' has drawn a ticket that it does not have.");
    }

    /// <summary>Settles what the table leaves to chance: which item it is, and where the reels of a blank stop.</summary>
    private static MongoMinigameSlotMachinePrizeDefinition Define(MachinePrize prize, Rewards rewards)
    {
        var items = rewards.MachinePrizes;
        return new()
        {
            slotValues = prize.slots ?? MixedReels(),
            prizeType = prize.type,
            prizeReferenceId = prize.type == MachinePrize.Item ? items[RandomNumberGenerator.GetInt32(items.Count)] : null,
            amount = prize.amount,
        };
    }

    private static void HandOverPoints(RequestContext context, int points)
    {
        WonPoints.Add(context, points);
        context.Run("UPDATE accounts SET machine_points = machine_points + ?2 WHERE id = ?1", points);
    }

    /// <summary>Reels that do not all show the same symbol, which would look like a prize.</summary>
    private static int[] MixedReels()
    {
        var reels = new int[Reels];
        do
        {
            for (var i = 0; i < Reels; i++) reels[i] = RandomNumberGenerator.GetInt32(Symbols);
        }
        while (reels.All(symbol => symbol == reels[0]));
        return reels;
    }
}
