using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Servers.Master;

/// <summary>
/// Who is signed in. A session has one token after the other, and the file keeps only their hashes,
/// so that a stolen file opens no account.
/// </summary>
internal static class Sessions
{
    private const int MostTokens = 100;

    private static readonly TimeSpan s_life = TimeSpan.FromDays(2);

    // What could take an account away for good needs more than a token.
    private static readonly TimeSpan s_freshness = TimeSpan.FromMinutes(10);

    // A game whose new token got lost on the way goes on with the old one and asks again after ten minutes.
    private static readonly TimeSpan s_lifeAfterRenewal = TimeSpan.FromMinutes(30);

    /// <summary>Signs an account in and returns the token.</summary>
    /// <param name="sender">From where it is entered.</param>
    public static string Begin(DatabaseConnection data, string account, string sender, DateTime now)
    {
        Machines.Remember(data, account, sender, now);

        // Of a game that signs in without end, the newest tokens stay.
        data.Run(
            """
            DELETE FROM tokens WHERE account_id = ?1 AND (ends_at < ?2 OR hash NOT IN (
                SELECT hash FROM tokens WHERE account_id = ?1 ORDER BY ends_at DESC LIMIT ?3))
            """,
            account, now, MostTokens - 1);
        return AddToken(data, account, session: Ids.New(), provenAt: now, now);
    }

    public static (string Account, string Session)? Find(DatabaseConnection data, string token, DateTime now)
    {
        return data.First<(string, string)?>(
            "SELECT account_id, session FROM tokens WHERE hash = ?1 AND ends_at >= ?2",
            row => (row.GetString(0), row.GetString(1)),
            Hash(token), now);
    }

    public static bool IsOpen(DatabaseConnection data, string session, DateTime now) =>
        data.Number("SELECT EXISTS (SELECT 1 FROM tokens WHERE session = ?1 AND ends_at >= ?2)", session, now) == 1;

    /// <param name="renewals">Each one leaves a token behind that lives on for a while, and the next has to look at all of them.</param>
    public static ClientResponseRefresh Renew(RequestContext context, TryLimit renewals)
    {
        renewals.Count(context.Session);
        context.Data.Run(
            "UPDATE tokens SET ends_at = min(ends_at, ?2) WHERE session = ?1", context.Session, context.Now + s_lifeAfterRenewal);
        return new() { token = AddToken(context.Data, context.AccountId, context.Session, FindProof(context), context.Now) };
    }

    /// <summary>Says no unless the player has just shown a password, or a provider has vouched. A renewed token does not count.</summary>
    public static void RefuseStale(RequestContext context)
    {
        if (FindProof(context) is not { } proven || proven + s_freshness < context.Now)
            throw Refusal.NotYours("To change this, please leave and sign in again first.");
    }

    public static Done End(RequestContext context)
    {
        context.Data.Run("DELETE FROM tokens WHERE session = ?1", context.Session);
        return new();
    }

    /// <summary>Signs the account out everywhere, except in one session.</summary>
    public static void EndOthers(DatabaseConnection data, string account, string except) =>
        data.Run("DELETE FROM tokens WHERE account_id = ?1 AND session <> ?2", account, except);

    /// <summary>When the session began. Null for one from a time when that was not kept.</summary>
    private static DateTime? FindProof(RequestContext context) => context.Data.First(
        "SELECT proven_at FROM tokens WHERE session = ?1 AND proven_at IS NOT NULL", row => (DateTime?)row.GetUtc(0), context.Session);

    private static string AddToken(DatabaseConnection data, string account, string session, DateTime? provenAt, DateTime now)
    {
        var token = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        data.Run(
            "INSERT INTO tokens (hash, account_id, session, proven_at, ends_at) VALUES (?1, ?2, ?3, ?4, ?5)",
            Hash(token), account, session, provenAt, now + s_life);
        return token;
    }

    private static byte[] Hash(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
