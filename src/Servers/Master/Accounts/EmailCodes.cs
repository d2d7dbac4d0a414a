using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>Six digits that prove who reads the post of an address. This server sends no post: it prints them on its console.</summary>
internal static class EmailCodes
{
    private const int Digits = 6;
    private const int Tries = 5;
    private static readonly TimeSpan s_life = TimeSpan.FromMinutes(15);

    public static async Task SendAsync(MasterServer server, string account, string email, string purpose)
    {
        var code = RandomNumberGenerator.GetString("0123456789", Digits);

        // The account may have got another address since the caller looked.
        await server.Data.ChangeAsync(data => data.Run(
            """
            INSERT OR REPLACE INTO codes (account_id, purpose, code, tries_left, ends_at)
            SELECT id, ?2, ?3, ?4, ?5 FROM accounts WHERE id = ?1 AND email = ?6
            """,
            account, purpose, code, Tries, server.Now + s_life, email));
        server.Settings.Console.WriteLine($"{ConsoleLines.Code}{email} to {purpose}: {code}");
    }

    /// <summary>
    /// Uses a code up, which confirms the address that it went to. False for a wrong one, null when none is valid any more. The try counts
    /// before the answer, and stays counted.
    /// </summary>
    public static Task<bool?> UseAsync(MasterServer server, string? account, string? code, string purpose) =>
        server.Data.ChangeAsync(data =>
    {
        var tried = data.Run(
            "UPDATE codes SET tries_left = tries_left - 1 WHERE account_id = ?1 AND purpose = ?2 AND tries_left > 0 AND ends_at >= ?3",
            account, purpose, server.Now);
        if (tried == 0) return (bool?)null;

        if (data.Run("DELETE FROM codes WHERE account_id = ?1 AND purpose = ?2 AND code = ?3", account, purpose, code?.Trim()) == 0)
            return false;

        EmailAddresses.Confirm(data, account!);
        return true;
    });
}
