namespace Quorrin.Servers.Master;

/// <summary>An account's won points: the one place where they come and go.</summary>
internal static class WonPoints
{
    private const int Most = 2_000_000_000;   // the game reads balances as 32-bit numbers

    public static ClientResponseUserWonPoints Show(RequestContext context) => new() { wonPoint = BalanceOf(context) };

    public static int BalanceOf(RequestContext context) => (int)context.Number("SELECT won_points FROM accounts WHERE id = ?1");

    public static void Add(RequestContext context, int points) =>
        context.Run("UPDATE accounts SET won_points = min(won_points + ?2, ?3) WHERE id = ?1", points, Most);

    /// <summary>Takes the price, or says no when the account has less.</summary>
    public static void Spend(RequestContext context, long price)
    {
        if (context.Run("UPDATE accounts SET won_points = won_points - ?2 WHERE id = ?1 AND won_points >= ?2", price) == 0)
            throw TooFew(context, price);
    }

    public static Refusal TooFew(RequestContext context, long price) =>
        new($"This costs {price} points, and you have {BalanceOf(context)}.");
}
