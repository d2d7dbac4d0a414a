using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Servers.Master;

/// <summary>A person for whom a provider vouches. With Apple the address may be missing or stand for another one.</summary>
internal sealed record Identity(string Provider, string Subject, string? Email, bool HidesEmail = false);

/// <summary>Which account belongs to which person at Google, Facebook and Apple.</summary>
internal static class Identities
{
    private static readonly TimeSpan s_timeToRegister = TimeSpan.FromHours(1);

    public static string? FindAccount(DatabaseConnection data, Identity identity) =>
        data.Text("SELECT account_id FROM identities WHERE provider = ?1 AND subject = ?2", identity.Provider, identity.Subject);

    /// <summary>Remembers who was proven by a token, until that person has chosen a name.</summary>
    public static void Remember(DatabaseConnection data, string proof, Identity identity, DateTime now)
    {
        data.Run("DELETE FROM proven_identities WHERE ends_at < ?1", now);
        data.Run(
            "INSERT OR REPLACE INTO proven_identities (proof, provider, subject, email, ends_at) VALUES (?1, ?2, ?3, ?4, ?5)",
            Hash(proof), identity.Provider, identity.Subject, identity.Email, now + s_timeToRegister);
    }

    public static Identity Recall(DatabaseConnection data, string proof, DateTime now)
    {
        return data.First(
            "SELECT provider, subject, email FROM proven_identities WHERE proof = ?1 AND ends_at >= ?2",
            row => new Identity(row.GetString(0), row.GetString(1), row.TextOrNull(2)), Hash(proof), now)
            ?? throw Refusal.NotProven("Your sign-in has run out. Please sign in once more.");
    }

    public static void Bind(DatabaseConnection data, Identity identity, string account)
    {
        var bound = data.Run(
            "INSERT OR IGNORE INTO identities (provider, subject, account_id) VALUES (?1, ?2, ?3)",
            identity.Provider, identity.Subject, account);
        if (bound == 0) throw Refusal.Taken($"Your {identity.Provider} account already has a player here. Please sign in with it.");
    }

    private static byte[] Hash(string proof) => SHA256.HashData(Encoding.UTF8.GetBytes(proof));
}
