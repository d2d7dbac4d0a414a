using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>
/// Six digits that prove who reads the post of an address. This server sends no post: it prints them on its console. Each asker has tries
/// of their own, so that nobody can use up those of somebody else.
/// </summary>
internal static class EmailCodes
{
    private const int Digits = 6;
    private const int Tries = 5;
    private static readonly TimeSpan s_life = TimeSpan.FromMinutes(15);

    /// <param name="account">Null sends nothing, but takes as long.</param>
    /// <param name="asker">From where the code is asked for and has to come back; empty for somebody who is signed in.</param>
    public static async Task SendAsync(MasterServer server, string? account, string purpose, string asker)
    {
        var line = await server.Data.ChangeAsync(data =>
        {
            data.Run("DELETE FROM codes WHERE ends_at < ?1", server.Now);
            if (account == null) return null;

            // All who ask get the same one. Whoever hosts could not tell which belongs to whom. It ends when it would have for the first,
            // so that nobody can keep it alive.
            var (code, end) = data.First(
                "SELECT code, ends_at FROM codes WHERE account_id = ?1 AND purpose = ?2 AND tries_left > 0",
                row => (row.GetString(0), row.GetUtc(1)), account, purpose);
            if (code == null)
            {
                code = RandomNumberGenerator.GetString("0123456789", Digits);
                end = server.Now + s_life;
            }

            data.Run(
                "INSERT OR REPLACE INTO codes (account_id, purpose, asker, code, tries_left, ends_at) VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
                account, purpose, asker, code, Tries, end);

            // The account may have got another address since the caller looked.
            return data.First(
                "SELECT email, username FROM accounts WHERE id = ?1",
                row => $"{ConsoleLines.Code}{row.TextOrNull(0)} ({row.GetString(1)}) to {purpose}: {code}", account);
        });
        if (line != null) server.Settings.Console.WriteLine(line);
    }

    /// <summary>
    /// Uses a code up, which confirms the address that it went to. False for a wrong one, null when none is valid any more. The try counts
    /// before the answer, and stays counted.
    /// </summary>
    public static Task<bool?> UseAsync(MasterServer server, string? account, string? code, string purpose, string asker) =>
        server.Data.ChangeAsync(data =>
    {
        var tried = data.Run(
            """
            UPDATE codes SET tries_left = tries_left - 1
            WHERE account_id = ?1 AND purpose = ?2 AND asker = ?3 AND tries_left > 0 AND ends_at >= ?4
            """,
            account, purpose, asker, server.Now);
        if (tried == 0) return (bool?)null;

        const string Own = "SELECT count(*) FROM codes WHERE account_id = ?1 AND purpose = ?2 AND asker = ?3 AND code = ?4";
        if (data.Number(Own, account, purpose, asker, code?.Trim()) == 0) return false;

        data.Run("DELETE FROM codes WHERE account_id = ?1 AND purpose = ?2", account, purpose);
        EmailAddresses.Confirm(data, account!);
        return true;
    });
}
