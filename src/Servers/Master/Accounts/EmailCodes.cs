using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>Six digits that prove who reads the post of an address. This server sends no post: it prints them on its console.</summary>
internal static class EmailCodes
{
    private const int Digits = 6;
    private const int Tries = 5;
    private static readonly TimeSpan Life = TimeSpan.FromMinutes(15);

    public static async Task SendAsync(MasterServer server, string account, string email, string purpose)
    {
        var code = RandomNumberGenerator.GetString("0123456789", Digits);
        await server.Data.ChangeAsync(data => data.Run(
            "INSERT OR REPLACE INTO codes (account_id, purpose, code, tries_left, ends_at) VALUES (?1, ?2, ?3, ?4, ?5)",
            account, purpose, code, Tries, server.Now + Life));
        server.Settings.Console.WriteLine($"Code for {email} to {purpose}: {code}");
    }

    /// <summary>Uses a code up, or says no. The try counts before the answer, and stays counted.</summary>
    public static async Task UseAsync(MasterServer server, string account, string? code, string purpose)
    {
        var right = await server.Data.ChangeAsync(data =>
        {
            var tried = data.Run(
                "UPDATE codes SET tries_left = tries_left - 1 WHERE account_id = ?1 AND purpose = ?2 AND tries_left > 0 AND ends_at >= ?3",
                account, purpose, server.Now);
            if (tried == 0) return (bool?)null;

            return data.Run("DELETE FROM codes WHERE account_id = ?1 AND purpose = ?2 AND code = ?3", account, purpose, code?.Trim()) == 1;
        });

        if (right == null) throw new Refusal("This code no longer works. Please ask for a new one.");
        if (right == false) throw new Refusal("This code is wrong. Please look again.");
    }
}
