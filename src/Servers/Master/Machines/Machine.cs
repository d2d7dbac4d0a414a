using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>One machine of the arcade: players buy turns with points, and the server draws what comes out.</summary>
internal sealed class Machine(string name, int turnPrice, params MachinePrize[] prizes)
{
    private const int MostTurnsAtOnce = 10_000;
    private const int Reels = 3;
    private const int Symbols = 5;

    private readonly int _tickets = prizes.Sum(prize => prize.Tickets);

    public string Name { get; } = name;

    /// <summary>The replies of the other machines have the same fields, or some of them.</summary>
    public ClientMinigameSlotMachineResponseUserData ShowTurns(Visit visit)
    {
        var turns = visit.Number("SELECT turns FROM machine_turns WHERE account_id = ?1 AND machine = ?2", Name);
        return new() { availablePlayTurnCount = (int)turns, wonPoint = WonPoints.BalanceOf(visit) };
    }

    public ClientResponseCreate BuyTurns(Visit visit, int turns)
    {
        if (turns < 1) throw new Refusal("Please buy at least one turn.");
        if (turns > MostTurnsAtOnce) throw new Refusal($"Please buy at most {MostTurnsAtOnce} turns at once.");

        WonPoints.Spend(visit, (long)turnPrice * turns);
        AddTurns(visit.Data, visit.AccountId, turns);
        return new() { createdCount = turns };
    }

    public void AddTurns(DatabaseConnection data, string account, int turns) => data.Run(
        """
        INSERT INTO machine_turns (account_id, machine, turns) VALUES (?1, ?2, ?3)
        ON CONFLICT DO UPDATE SET turns = turns + excluded.turns
        """, account, Name, turns);

    /// <summary>Uses a turn up, draws a prize and hands it over.</summary>
    public ClientMinigameSlotMachineResponsePrize Play(Visit visit)
    {
        if (visit.Run("UPDATE machine_turns SET turns = turns - 1 WHERE account_id = ?1 AND machine = ?2 AND turns > 0", Name) == 0)
            throw new Refusal("You have no turns left. Please buy some.");

        var prize = Draw();
        var definition = prize.Type == PrizeType.Item ? HandOverItem(visit) : null;
        if (prize.Type == PrizeType.Point) HandOverPoints(visit, prize.Amount);

        return new()
        {
            slotValues = prize.SlotValues ?? MixedReels(),
            prizeType = PrizeTypes.NameOf(prize.Type),
            prizeReferenceId = definition,
            amount = prize.Amount,
        };
    }

    private MachinePrize Draw()
    {
        var ticket = RandomNumberGenerator.GetInt32(_tickets);
        foreach (var prize in prizes)
        {
            ticket -= prize.Tickets;
            if (ticket < 0) return prize;
        }

        throw new InvalidOperationException($"The machine '{Name}' has drawn a ticket that it does not have.");
    }

    private static string HandOverItem(Visit visit)
    {
        var prizes = visit.Server.Rewards.MachinePrizes;
        var definition = prizes[RandomNumberGenerator.GetInt32(prizes.Count)];
        Inventory.GivePrize(visit, definition);
        return definition;
    }

    private static void HandOverPoints(Visit visit, int points)
    {
        WonPoints.Add(visit, points);
        visit.Run("UPDATE accounts SET machine_points = machine_points + ?2 WHERE id = ?1", points);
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

/// <summary>
/// What can come out of a machine, and how many tickets in the drum stand for it. Without slot values the reels stop anywhere.
/// </summary>
internal sealed record MachinePrize(int Tickets, PrizeType Type, int Amount, params int[]? SlotValues);

internal enum PrizeType
{
    Nothing,
    Point,
    Item,
}

internal static class PrizeTypes
{
    /// <summary>The word by which the game knows a prize.</summary>
    public static string NameOf(PrizeType type) => type switch
    {
        PrizeType.Point => "point",
        PrizeType.Item => "item",
        _ => "nothing",
    };
}
