namespace Quorrin.Servers.Master;

/// <summary>
/// Battles against the computer. The game reports them and how long they took without their pauses; the server's own clock sets the limit.
/// </summary>
internal static class Battles
{
    private const double ShortestMinutes = 0.5;   // what ends sooner earns nothing
    private const double LongestMinutes = 30;

    // The server was away when a match began, and the game could not tell. Whoever comes later is paid from then on.
    private const double LongestDelayMinutes = 180;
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
        var (sinceStart, sincePaid) = context.First(
            "SELECT battle_since, coalesce(battles_paid_until, created_at) FROM accounts WHERE id = ?1 AND battle_since IS NOT NULL",
            row => ((double, double)?)(MinutesSince(row.GetUtc(0)), MinutesSince(row.GetUtc(1))))
            ?? throw new Refusal("No battle has begun.");

        context.Run("UPDATE accounts SET battle_since = NULL WHERE id = ?1");

        // What the game says of a start that came late is believed as far as no minute is paid twice.
        var claimed = Math.Min(request.minutesSinceStart, Math.Min(sincePaid, LongestDelayMinutes));
        var passed = Math.Max(sinceStart, claimed);
        var minutes = Math.Min(request.timePlayed, Math.Min(passed, LongestMinutes));
        if (!(minutes >= ShortestMinutes)) return new();

        context.Run("UPDATE accounts SET battles_paid_until = ?2 WHERE id = ?1", context.Now.AddMinutes(minutes - passed));
        var isVictory = request.isWinner && TryCountVictory(context);
        var points = (int)(minutes * PointsForMinute) + (isVictory ? PointsForVictory : 0);
        WonPoints.Add(context, points);
        context.Run(
            "UPDATE accounts SET battle_points = battle_points + ?2, victories = victories + ?3 WHERE id = ?1", points, isVictory);
        return new();

        double MinutesSince(DateTime time) => (context.Now - time).TotalMinutes;
    }

    private static bool TryCountVictory(RequestContext context) => context.Run(
        """
        UPDATE accounts
        SET victories_that_day = iif(victory_day IS ?2, victories_that_day + 1, 1), victory_day = ?2
        WHERE id = ?1 AND (victory_day IS NOT ?2 OR victories_that_day < ?3)
        """,
        $"{context.Now:yyyy-MM-dd}", MostVictoriesInADay) > 0;
}
