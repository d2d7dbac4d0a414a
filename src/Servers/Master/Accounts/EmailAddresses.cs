using System.Net.Mail;

namespace Quorrin.Servers.Master;

/// <summary>
/// The e-mail addresses of accounts. Anybody can name one (email_named), and it belongs to whoever has last shown a code that went there
/// (email_key). Until somebody has, it keeps nobody out but those who name it twice on one machine.
/// </summary>
/// <param name="server">Where the accounts are.</param>
/// <param name="codesFromAddress">Shared with whoever else writes codes on the console.</param>
internal sealed class EmailAddresses(MasterServer server, TryLimit codesFromAddress)
{
    public const int Longest = 254;

    // Each answer tells whether an address has an account, as it does for a registration.
    private readonly TryLimit _changesFromAddress = new(server, server.Settings.MostRegistrations, TimeSpan.FromHours(1));

    private readonly TryLimit _codesAsked = new(server, tries: 5, TimeSpan.FromMinutes(10));

    /// <summary>Returns the address without the blanks around it when it can be one.</summary>
    public static string Check(string? email) => Read(email) ?? throw new Refusal("This is no e-mail address.");

    /// <summary>Null for what cannot be an address, or could pass for something else on the console of whoever hosts.</summary>
    public static string? Read(string? email)
    {
        email = (email ?? "").Trim();
        var isAddress = MailAddress.TryCreate(email, out var read) && read.Address == email && read.Host.Contains('.');
        return isAddress && email.Length <= Longest && email.All(IsVisible) ? email : null;
    }

    /// <summary>For the tables: several accounts may have named the same address.</summary>
    public static string? KeyOf(string? email) => Read(email) is { } address ? Accounts.KeyOf(address) : null;

    /// <param name="sender">From where the new account is made.</param>
    public static void RefuseTaken(DatabaseConnection data, string email, string sender)
    {
        const string Holders = """
            SELECT count(*) FROM accounts a WHERE email_named = ?1 AND email_confirmed
            AND (email_key IS NOT NULL OR EXISTS (SELECT 1 FROM machines m WHERE m.account_id = a.id AND m.sender = ?2))
            """;
        if (data.Number(Holders, KeyOf(email), sender) > 0)
            throw Refusal.Taken("An account with this e-mail address exists already. If the password is lost, you can get a new one.");
    }

    /// <summary>The player has shown to read the post of the account's address.</summary>
    public static void Confirm(DatabaseConnection data, string account)
    {
        var address = data.Text("SELECT email_named FROM accounts WHERE id = ?1", account);
        data.Run("UPDATE accounts SET email_key = NULL WHERE email_key = ?1", address);
        data.Run("UPDATE accounts SET email_key = email_named, email_confirmed = 1 WHERE id = ?1", account);

        // Others who wait for a code of that address have to name their own.
        data.Run("UPDATE accounts SET email = NULL, email_named = NULL WHERE email_named = ?1 AND NOT email_confirmed", address);
    }

    public ClientResponseUpdate Change(RequestContext context, ClientRequestSetEmail request)
    {
        var email = Check(request.email);
        if (KeyOf(email) == context.Text("SELECT email_named FROM accounts WHERE id = ?1")) return Updated.Count(0, 1);

        Sessions.RefuseStale(context);
        var sender = new Caller(server, context.Http).Sender;
        _changesFromAddress.Count(sender);
        RefuseTaken(context.Data, email, sender);
        context.Run("DELETE FROM codes WHERE account_id = ?1");   // they went to the old address
        context.Run(
            "UPDATE accounts SET email = ?2, email_named = ?3, email_key = NULL, email_confirmed = ?4 WHERE id = ?1",
            email, KeyOf(email), !server.Settings.AskForCodes);
        return Updated.Count(1, 1);
    }

    public async Task<object> SendCodeAsync(Caller caller)
    {
        var (account, email) = caller.Read(context => (context.AccountId, context.Text("SELECT email FROM accounts WHERE id = ?1")));
        if (email == null) throw new Refusal("This account has no e-mail address.");

        _codesAsked.Count(account);
        codesFromAddress.Count(caller.Sender);
        await EmailCodes.SendAsync(server, account, ConsoleLines.ConfirmAddress, asker: "");
        return new Done();
    }

    public async Task<object> VerifyAsync(Caller caller, ClientRequestVerifyEmailCode request)
    {
        var account = caller.Read(context => context.AccountId);
        return await EmailCodes.UseAsync(server, account, request.code, ConsoleLines.ConfirmAddress, asker: "") switch
        {
            true => new Done(),
            false => throw new Refusal("This code is wrong. Please look again."),
            null => throw new Refusal("This code no longer works. Please ask for a new one."),
        };
    }

    private static bool IsVisible(char letter) => letter is > ' ' and <= '~' || LetterForms.IsTyped(letter);
}
