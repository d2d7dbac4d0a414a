namespace Quorrin.Servers.Master;

/// <summary>From where each player has signed in, so that a stranger's requests are told from the player's own.</summary>
internal static class Machines
{
    private const int MostForAccount = 5;

    /// <param name="sender">As <see cref="Caller.Sender"/> gives it.</param>
    public static void Remember(DatabaseConnection data, string account, string sender, DateTime now)
    {
        data.Run("INSERT OR REPLACE INTO machines (account_id, sender, seen_at) VALUES (?1, ?2, ?3)", account, sender, now);
        data.Run(
            """
            DELETE FROM machines WHERE account_id = ?1 AND sender NOT IN (
                SELECT sender FROM machines WHERE account_id = ?1 ORDER BY seen_at DESC LIMIT ?2)
            """,
            account, MostForAccount);
    }
}
