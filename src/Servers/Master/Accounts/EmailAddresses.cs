using System.Net.Mail;

namespace Quorrin.Servers.Master;

/// <summary>The e-mail addresses of accounts: each belongs to one account, and a code can confirm it.</summary>
internal sealed class EmailAddresses(MasterServer server)
{
    public const int Longest = 254;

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
        if (data.Number("SELECT count(*) FROM accounts WHERE email_key = ?1", Accounts.KeyOf(email)) > 0)
            throw Refusal.Taken("An account with this e-mail address exists already. If the password is lost, you can get a new one.");
    }

    public static ClientResponseUpdate Change(RequestContext context, ClientRequestSetEmail request)
    {
        var email = Check(request.email);
        if (Accounts.KeyOf(email) == context.Text("SELECT email_key FROM accounts WHERE id = ?1")) return Updated.Count(0, 1);

        Sessions.RefuseStale(context);
        RefuseTaken(context.Data, email);
        context.Run("DELETE FROM codes WHERE account_id = ?1");   // they went to the old address
        context.Run(
            "UPDATE accounts SET email = ?2, email_key = ?3, email_confirmed = ?4 WHERE id = ?1",
            email, Accounts.KeyOf(email), !context.Server.Settings.AskForCodes);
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
