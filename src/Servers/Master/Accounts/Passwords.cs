namespace Quorrin.Servers.Master;

/// <summary>Changes passwords: with the old one, or with a code sent to the account's address.</summary>
internal sealed class Passwords(MasterServer server)
{
    private const int Shortest = 8;
    private const int Longest = 200;

    private readonly TryLimit _codesAsked = new(server, tries: 5, TimeSpan.FromMinutes(10));
    private readonly TryLimit _codesForStranger = new(server, tries: 5, TimeSpan.FromHours(1));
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
        _codesAsked.Count(caller.Sender);
        if (request.email is not { Length: <= EmailAddresses.Longest }) return new Done();

        var account = FindAccount(caller, request.email, request.username);
        CountCode(caller, Accounts.KeyOf(request.email), account);

        // One answer for every address, so that nobody learns which of them have an account.
        if (account != null) await EmailCodes.SendAsync(server, account.Id, ConsoleLines.ResetPassword, caller.Sender);
        return new Done();
    }

    /// <summary>Each code may be guessed at a few times, and somebody may ask from many addresses.</summary>
    private void CountCode(Caller caller, string mailbox, ForgetfulAccount? account)
    {
        // From where the player has signed in, strangers cannot use up the tries.
        if (account is { IsKnownHere: true })
        {
            _codesForMailbox.Count($"{mailbox} {account.Id}");
            return;
        }

        _codesForStranger.Count($"{mailbox} {caller.Sender}");
        _codesForMailbox.Count(mailbox);
    }

    public async Task<object> ResetAsync(Caller caller, ClientRequestForgottenPasswordReset request)
    {
        var password = Check(request.new_password);
        var account = FindAccount(caller, request.email, request.username)?.Id;

        // One answer for all failures, so that nobody learns which addresses have an account.
        if (await EmailCodes.UseAsync(server, account, request.reset_code, ConsoleLines.ResetPassword, caller.Sender) != true)
            throw new Refusal("This code is wrong or no longer works. Please look again, or ask for a new one.");

        var hash = await server.Passwords.MakeAsync(password, caller);
        return await server.Data.ChangeAsync(data => Set(data, account!, hash, keepSession: ""));
    }

    private static ClientResponseUpdate Set(DatabaseConnection data, string account, string hash, string keepSession)
    {
        Sessions.EndOthers(data, account, keepSession);
        var changed = data.Run("UPDATE accounts SET password = ?2 WHERE id = ?1", account, hash);
        return Updated.Count(changed, changed);
    }

    /// <summary>
    /// Of several accounts that have named an address, the one that is meant: by its name, as the owner of the address, or because the
    /// player has signed in from there.
    /// </summary>
    private ForgetfulAccount? FindAccount(Caller caller, string? email, string? name) => server.Data.Read(data => data.First(
        """
        SELECT id, EXISTS (SELECT 1 FROM machines m WHERE m.account_id = a.id AND m.sender = ?3) AS is_known
        FROM accounts a WHERE email_named = ?1
        ORDER BY username_key = ?2 DESC, email_key IS NOT NULL DESC, is_known DESC, created_at LIMIT 1
        """,
        row => new ForgetfulAccount(row.GetString(0), row.GetBoolean(1)),
        Accounts.KeyOf(email ?? ""), Accounts.KeyOf(name ?? ""), caller.Sender));

    /// <param name="IsKnownHere">Its player has signed in from where the caller is.</param>
    private sealed record ForgetfulAccount(string Id, bool IsKnownHere);
}
