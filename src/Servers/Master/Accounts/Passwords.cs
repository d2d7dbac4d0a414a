namespace Quorrin.Servers.Master;

/// <summary>Changes passwords: with the old one, or with a code sent to the account's address.</summary>
/// <param name="server">Where the accounts are.</param>
/// <param name="codesFromAddress">Shared with whoever else writes codes on the console.</param>
internal sealed class Passwords(MasterServer server, TryLimit codesFromAddress)
{
    private const int Shortest = 8;
    private const int Longest = 200;

    // From where a player has signed in, by account. All others count by what they send.
    private readonly TryLimit _codesForOwner = new(server, tries: 10, TimeSpan.FromHours(1));
    private readonly TryLimit _codesForStranger = new(server, tries: 5, TimeSpan.FromMinutes(10));
    private readonly TryLimit _codesForStrangerAndMailbox = new(server, tries: 5, TimeSpan.FromHours(1));
    private readonly TryLimit _codesForMailbox = new(server, tries: 10, TimeSpan.FromHours(1));
    private readonly TryLimit _oldPasswordsTried = new(server, tries: 5, TimeSpan.FromMinutes(3));

    /// <summary>Returns the password when it is good enough for a new one.</summary>
    public static string Check(string? password)
    {
        if (password is { Length: >= Shortest and <= Longest }) return password;

        throw new Refusal($"Please choose a password of at least {Shortest} characters.");
    }

    public async Task<object> ChangeAsync(Caller caller, ClientRequestSetPassword request)
    {
        var wanted = Check(request.newPassword);
        var (account, old) = caller.Read(context => (context.AccountId, context.Text("SELECT password FROM accounts WHERE id = ?1")));

        _oldPasswordsTried.Count(account);
        if (!await server.Passwords.MatchesAsync(request.oldPassword ?? "", old, caller)) throw new Refusal("The old password is wrong.");

        var hash = await server.Passwords.MakeAsync(wanted, caller);
        return await caller.ChangeAsync(context => Set(context.Data, account, hash, keepSession: context.Session));
    }

    public async Task<object> SendResetCodeAsync(Caller caller, ClientRequestForgottenPasswordSendEmail request)
    {
        codesFromAddress.Count(caller.Sender);
        if (EmailAddresses.KeyOf(request.email) is not { } mailbox) return new Done();

        var accounts = FindAccounts(caller, mailbox, request.username);
        CountCode(caller, mailbox, accounts.FirstOrDefault());
        if (accounts.Count > 1) throw Refusal.Taken("Several players have this e-mail address. Please type your user name, too.");

        // One answer for everything else, after the same work, so that nobody learns who has an account.
        await EmailCodes.SendAsync(server, accounts.FirstOrDefault()?.Id, ConsoleLines.ResetPassword, caller.Sender);
        return new Done();
    }

    /// <summary>Each code may be guessed at a few times, and somebody may ask from many addresses.</summary>
    private void CountCode(Caller caller, string mailbox, ForgetfulAccount? account)
    {
        // From where the player has signed in, strangers cannot use up the tries.
        if (account is { IsKnownHere: true })
        {
            _codesForOwner.Count(account.Id);
            return;
        }

        _codesForStranger.Count(caller.Sender);
        _codesForStrangerAndMailbox.Count($"{mailbox} {caller.Sender}");
        _codesForMailbox.Count(mailbox);
    }

    public async Task<object> ResetAsync(Caller caller, ClientRequestForgottenPasswordReset request)
    {
        var password = Check(request.new_password);
        var accounts = FindAccounts(caller, EmailAddresses.KeyOf(request.email), request.username);
        var account = accounts is [var only] ? only : null;

        // One answer for all failures, so that nobody learns which addresses have an account.
        if (await EmailCodes.UseAsync(server, account?.Id, request.reset_code, ConsoleLines.ResetPassword, caller.Sender) != true)
            throw new Refusal("This code is wrong or no longer works. Please look again, or ask for a new one.");

        var hash = await server.Passwords.MakeAsync(password, caller);
        await server.Data.ChangeAsync(data => Set(data, account!.Id, hash, keepSession: ""));

        // With the code they have proven that the account is theirs, and they may have forgotten its name, too.
        return new ClientResponseForgottenPasswordReset { username = account!.Name };
    }

    private static ClientResponseUpdate Set(DatabaseConnection data, string account, string hash, string keepSession)
    {
        Sessions.EndOthers(data, account, keepSession);
        var changed = data.Run("UPDATE accounts SET password = ?2 WHERE id = ?1", account, hash);
        return Updated.Count(changed, changed);
    }

    /// <summary>Two of the accounts that have named an address; with a name, only the one that is called so.</summary>
    private List<ForgetfulAccount> FindAccounts(Caller caller, string? mailbox, string? name) => server.Data.Read(data => data.All(
        """
        SELECT id, username, EXISTS (SELECT 1 FROM machines m WHERE m.account_id = a.id AND m.sender = ?3) AS is_known
        FROM accounts a WHERE email_named = ?1 AND ?2 IN ('', username_key) ORDER BY is_known DESC LIMIT 2
        """,
        row => new ForgetfulAccount(row.GetString(0), row.GetString(1), row.GetBoolean(2)),
        mailbox, Accounts.KeyOf(name ?? ""), caller.Sender));

    /// <param name="IsKnownHere">Its player has signed in from where the caller is.</param>
    private sealed record ForgetfulAccount(string Id, string Name, bool IsKnownHere);
}
