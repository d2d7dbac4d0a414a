namespace Quorrin.Servers.Master;

/// <summary>
/// Battles against the computer. The game reports them and how long they took without their pauses; the server's own clock sets the limit.
/// </summary>
internal static class Battles
{
    private const double ShortestMinutes = 0.5;   // what ends sooner earns nothing
    private const double LongestMinutes = 30;
    private const int PointsForMinute = 5;
    private const int PointsForVictory = 50;

    // Five hours of nothing but victories. Only a script that reports them without playing gets further.
    private const int MostVictoriesInADay = 60;

    public static Done Start(RequestContext context)
    {
        context.Run("UPDATE accounts SET battle_since = ?2 WHERE id = ?1", context.Now);
        return new();
    }

    /// <summary>There is one end for each start.</summary>
    public static Done End(RequestContext context, ClientBattleRoyaleRequestEndGame request)
    {
        var since = context.First(
            "SELECT battle_since FROM accounts WHERE id = ?1 AND battle_since IS NOT NULL", row => (DateTime?)row.GetUtc(0))
            ?? throw new Refusal("No battle has begun.");

        context.Run("UPDATE accounts SET battle_since = NULL WHERE id = ?1");

        var minutes = Math.Min(request.timePlayed, Math.Min((context.Now - since).TotalMinutes, LongestMinutes));
        if (!(minutes >= ShortestMinutes)) return new();

        var isVictory = request.isWinner && TryCountVictory(context);
        var points = (int)(minutes * PointsForMinute) + (isVictory ? PointsForVictory : 0);
        WonPoints.Add(context, points);
        context.Run(
            "UPDATE accounts SET battle_points = battle_points + ?2, victories = victories + ?3 WHERE id = ?1", points, isVictory);
        return new();
    }

    private static bool TryCountVictory(RequestContext context) => context.Run(
        """
        UPDATE accounts
        SET victories_that_day = iif(victory_day IS ?2, victories_that_day + 1, 1), victory_day = ?2
        WHERE id = ?1 AND (victory_day IS NOT ?2 OR victories_that_day < ?3)
        """,
        $"{context.Now:yyyy-MM-dd}", MostVictoriesInADay) > 0;
}
