/*
 * Serves leaderboards from the running totals in the accounts table. Each static instance ties one
 * column to two factories that build the response types for its list, so ShowTop and ShowOwn share
 * their queries between all rankings. Nothing is cached: both read the column anew at each call.
 */
namespace Quorrin.Servers.Master;

/// <summary>Who has won most. Winnings count as they were won; spending them costs no place.</summary>
internal sealed class Rankings
{
    private const int LongestList = 100;

    /// <summary>
    /// Becomes part of the SQL text, since a column name cannot be bound as a parameter. It must
    /// only come from the literals below, never from a request.
    /// </summary>
    private readonly string _column;
    private readonly Func<string, int, object> _makeRow;
    private readonly Func<int, int, object> _makeOwn;

    private Rankings(string column, Func<string, int, object> makeRow, Func<int, int, object> makeOwn)
    {
        _column = column;
        _makeRow = makeRow;
        _makeOwn = makeOwn;
    }

    public static Rankings Machines { get; } = new("machine_points",
        (name, points) => new ClientMinigameSlotMachineResponseLeaderboard { playerName = name, wonPoint = points },
        (rank, points) => new ClientSlotMachineResponseUserRanking { rank = rank, wonPoint = points });

    public static Rankings BattlePoints { get; } = new("battle_points",
        (name, points) => new ClientBattleRoyaleResponseLeaderboardWonPoints { playerName = name, wonPoint = points },
        (rank, points) => new ClientBattleRoyaleResponseUserRankingWonPoints { rank = rank, wonPoint = points });

    public static Rankings Victories { get; } = new("victories",
        (name, count) => new ClientBattleRoyaleResponseLeaderboardVictories { playerName = name, numberOfVictories = count },
        (rank, count) => new ClientBattleRoyaleResponseUserRankingVictories { rank = rank, numberOfVictories = count });

    /// <summary>Islanders who fill the lists until players overtake them. They cannot sign in.</summary>
    public static void Seed(MasterServer server, DatabaseConnection data)
    {
        (string Name, int Machines, int Battles, int Victories)[] islanders =
        [
            ("Old Barnaby", 5200, 900, 9),
            ("Tilda", 3100, 1400, 14),
            ("Captain Fenn", 1800, 2100, 21),
            ("Juniper", 900, 450, 4),
            ("Moss", 350, 120, 1),
        ];

        foreach (var (name, machines, battles, victories) in islanders)
        {
            // Creates the account first, because the totals are set by its id.
            var id = Accounts.Create(server, data, new(name, Password: null, Email: null, Sender: ""));
            data.Run(
                "UPDATE accounts SET machine_points = ?2, battle_points = ?3, victories = ?4 WHERE id = ?1",
                id, machines, battles, victories);
        }
    }

    public List<object> ShowTop(RequestContext context)
    {
        // 500 becomes 100, and -3 becomes 0, which gives an empty list. Unclamped, a negative
        // LIMIT would mean no limit in SQLite.
        var count = Math.Clamp(context.QueryNumber("topPlayerCount"), 0, LongestList);
        return context.Data.All(
            $"SELECT username, {_column} FROM accounts WHERE {_column} > 0 ORDER BY {_column} DESC LIMIT ?1",
            row => _makeRow(row.GetString(0), row.GetInt32(1)), count);
    }

    /// <summary>Players with the same winnings share a place.</summary>
    public object ShowOwn(RequestContext context)
    {
        // A player with 0 still gets a rank here, though ShowTop leaves such players out.
        var own = (int)context.Number($"SELECT {_column} FROM accounts WHERE id = ?1");
        // Counts strictly higher totals only. With 1800, 1400, 1400 and 900, both players at 1400
        // are second and the one at 900 is fourth.
        var better = (int)context.Data.Number($"SELECT count(*) FROM accounts WHERE {_column} > ?1", own);
        return _makeOwn(better + 1, own);
    }
}
