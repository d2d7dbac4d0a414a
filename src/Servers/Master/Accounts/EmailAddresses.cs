using System.Net.Mail;

namespace Quorrin.Servers.Master;

/// <summary>
/// The e-mail addresses of accounts. Each belongs to one account, whose email_key it is. While it is not confirmed, others may name it
/// too, and it goes to whoever proves first to read its post.
/// </summary>
internal sealed class EmailAddresses(MasterServer server)
{
    public const int Longest = 254;

    // Each answer tells whether an address has an account, as it does for a registration.
    private readonly TryLimit _changesFromAddress = new(server, server.Settings.MostRegistrations, TimeSpan.FromHours(1));

    private readonly TryLimit _codesAsked = new(server, tries: 5, TimeSpan.FromMinutes(10));

    /// <summary>Returns the address without the blanks around it when it can be one.</summary>
    public static string Check(string? email)
    {
        email = (email ?? "").Trim();
        var isAddress = MailAddress.TryCreate(email, out var read) && read.Address == email && read.Host.Contains('.');
        return isAddress && email.Length <= Longest ? email : throw new Refusal("This is no e-mail address.");
    }

    public static void RefuseTaken(DatabaseConnection data, string email)
    {
        if (data.Number("SELECT count(*) FROM accounts WHERE email_key = ?1 AND email_confirmed", Accounts.KeyOf(email)) > 0)
            throw Refusal.Taken("An account with this e-mail address exists already. If the password is lost, you can get a new one.");
    }

    /// <summary>Returns the email_key for an account that gets an address nobody has confirmed. Null while it waits for a proof.</summary>
    public static string? Claim(DatabaseConnection data, string email, bool isConfirmed)
    {
        var key = Accounts.KeyOf(email);
        if (isConfirmed) data.Run("UPDATE accounts SET email = NULL, email_key = NULL WHERE email_key = ?1", key);
        return data.Number("SELECT count(*) FROM accounts WHERE email_key = ?1", key) == 0 ? key : null;
    }

    /// <summary>The player has shown to read the post of the account's address.</summary>
    public static void Confirm(DatabaseConnection data, string account)
    {
        if (data.Text("SELECT email FROM accounts WHERE id = ?1 AND email_key IS NULL", account) is { } email)
        {
            RefuseTaken(data, email);
            data.Run("UPDATE accounts SET email_key = ?2 WHERE id = ?1", account, Claim(data, email, isConfirmed: true));
        }
        data.Run("UPDATE accounts SET email_confirmed = 1 WHERE id = ?1", account);
    }

    public ClientResponseUpdate Change(RequestContext context, ClientRequestSetEmail request)
    {
        var email = Check(request.email);
        if (Accounts.KeyOf(email) == Accounts.KeyOf(context.Text("SELECT email FROM accounts WHERE id = ?1") ?? ""))
            return Updated.Count(0, 1);

        Sessions.RefuseStale(context);
        _changesFromAddress.Count(new Caller(server, context.Http).Sender);
        RefuseTaken(context.Data, email);
        var isConfirmed = !server.Settings.AskForCodes;
        context.Run("DELETE FROM codes WHERE account_id = ?1");   // they went to the old address
        context.Run(
            "UPDATE accounts SET email = ?2, email_key = ?3, email_confirmed = ?4 WHERE id = ?1",
            email, Claim(context.Data, email, isConfirmed), isConfirmed);
        return Updated.Count(1, 1);
    }

    public async Task<object> SendCodeAsync(Caller caller)
    {
        var (account, email) = caller.Read(context => (context.AccountId, context.Text("SELECT email FROM accounts WHERE id = ?1")));
        if (email == null) throw new Refusal("This account has no e-mail address.");

        _codesAsked.Count(account);
        await EmailCodes.SendAsync(server, account, email, ConsoleLines.ConfirmAddress);
        return new Done();
    }

    public async Task<object> VerifyAsync(Caller caller, ClientRequestVerifyEmailCode request)
    {
        var account = caller.Read(context => context.AccountId);
        return await EmailCodes.UseAsync(server, account, request.code, ConsoleLines.ConfirmAddress) switch
        {
            true => new Done(),
            false => throw new Refusal("This code is wrong. Please look again."),
            null => throw new Refusal("This code no longer works. Please ask for a new one."),
        };
    }
}
