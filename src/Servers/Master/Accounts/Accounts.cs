using System.Security.Cryptography;
using KorvelEngine.ChatSystem;

namespace Quorrin.Servers.Master;

/// <summary>The accounts themselves: who they are and where in the world they stand.</summary>
internal static class Accounts
{
    private const string CodeLetters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";   // without those that look alike
    private const int StartingPoints = 3000;
    private const int MostMinutesInOneReport = 24 * 60;

    /// <summary>Names and addresses that differ only in capitals count as the same.</summary>
    public static string KeyOf(string text) => text.Trim().ToLowerInvariant();

    public static ClientResponseAccount Show(RequestContext context) => Read(context.Server, context.Data, context.AccountId);

    public static ClientResponseAccount Read(MasterServer server, DatabaseConnection data, string account)
    {
        var start = server.Island.Start;
        return data.First(
            "SELECT address, username, email, email_confirmed, x, y, z, entered_ref_code FROM accounts WHERE id = ?1",
            row => new ClientResponseAccount
            {
                id = account,
                address = row.GetString(0),
                username = row.GetString(1),
                email = row.TextOrNull(2),
                email_confirmed = row.GetBoolean(3),
                whitelist = true,
                x = row.IsDBNull(4) ? start.X : row.GetFloat(4),
                y = row.IsDBNull(5) ? start.Y : row.GetFloat(5),
                z = row.IsDBNull(6) ? start.Z : row.GetFloat(6),
                start_x = start.X,
                start_y = start.Y,
                start_z = start.Z,
                referralCode = row.TextOrNull(7) ?? "",
            },
            account)!;
    }

    /// <summary>Makes an account with everything that a new player gets. The name and the address have to be free.</summary>
    public static string Create(MasterServer server, DatabaseConnection data, NewAccount account)
    {
        RefuseTaken(data, account);

        var id = Ids.New();
        var address = "0x" + RandomNumberGenerator.GetHexString(40, lowercase: true);
        data.Run(
            """
            INSERT INTO accounts (
                id, username, username_key, username_look, password, email, email_named, email_confirmed, address,
                ref_code, entered_ref_code, won_points, created_at)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13)
            """,
            id, account.Username, KeyOf(account.Username), NameLook.KeyOf(account.Username), account.Password,
            account.Email, EmailAddresses.KeyOf(account.Email), account.IsProven || !server.Settings.AskForCodes, address,
            RandomNumberGenerator.GetString(CodeLetters, 8), account.EnteredRefCode, StartingPoints, server.Now);

        if (account.IsProven) EmailAddresses.Confirm(data, id);
        server.Rewards.Welcome(data, id, server.Now);
        return id;
    }

    /// <summary>Says no when somebody else has the name or the e-mail address.</summary>
    public static void RefuseTaken(DatabaseConnection data, NewAccount account)
    {
        if (IsTaken(data, account.Username)) throw Refusal.Taken($"The name {account.Username} is taken. Please choose another one.");

        if (account.Email != null) EmailAddresses.RefuseTaken(data, account.Email, account.Sender);
        if (account.EnteredRefCode != null) ReferralCodes.RefuseUnknown(data, account.EnteredRefCode);
    }

    /// <summary>Also when the name only looks like another player's, or like that of the server.</summary>
    public static bool IsTaken(DatabaseConnection data, string name) =>
        NameLook.IsNear(LettersOf(name), LettersOf(ServerAnnouncement.Name))
        || data.Number("SELECT count(*) FROM accounts WHERE username_key = ?1", KeyOf(name)) > 0
        || data.All("SELECT username FROM accounts WHERE username_look = ?1", row => row.GetString(0), NameLook.KeyOf(name))
            .Exists(taken => NameLook.AreAlike(taken, name));

    public static Done AddPlayTime(RequestContext context, ClientRequestSendAnalytics request)
    {
        var minutes = Math.Clamp(request.timePlayed, 0, MostMinutesInOneReport);
        context.Run("UPDATE accounts SET minutes_played = minutes_played + ?2 WHERE id = ?1", minutes);
        return new();
    }

    // However it is parted, "server_announcement" looks the same in a hurry.
    private static string LettersOf(string name) => string.Concat(name.Where(char.IsLetterOrDigit));
}

/// <summary>What has to be known before an account can be made. Without a password, a provider vouches for the player.</summary>
/// <param name="IsProven">Nobody has to show a code for the address.</param>
/// <param name="Sender">From where it is made.</param>
internal sealed record NewAccount(
    string Username, string? Password, string? Email, string Sender, string? EnteredRefCode = null, bool IsProven = false);
