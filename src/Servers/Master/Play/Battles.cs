namespace Quorrin.Servers.Master;

/// <summary>Battles against the computer. The game reports them, and the server's own clock says how long they took.</summary>
internal static class Battles
{
    private const double ShortestMinutes = 0.5;   // what ends sooner earns nothing
    private const double LongestMinutes = 30;
    private const int PointsForMinute = 5;
    private const int PointsForVictory = 50;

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

        var minutes = Math.Min((context.Now - since).TotalMinutes, LongestMinutes);
        if (minutes < ShortestMinutes) return new();

        var points = (int)(minutes * PointsForMinute) + (request.isWinner ? PointsForVictory : 0);
        WonPoints.Add(context, points);
        context.Run(
            "UPDATE accounts SET battle_points = battle_points + ?2, victories = victories + ?3 WHERE id = ?1", points, request.isWinner);
        return new();
    }
}
