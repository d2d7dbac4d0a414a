namespace Quorrin.Servers.Master;

/// <summary>Changes passwords: with the old one, or with a code sent to the account's address.</summary>
internal sealed class Passwords(MasterServer server)
{
    private const int Shortest = 8;
    private const int Longest = 200;

    private readonly TryLimit _codesAsked = new(server, tries: 5, TimeSpan.FromMinutes(10));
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

        // Each code may be guessed at a few times, and somebody may ask from many addresses.
        _codesForMailbox.Count(Accounts.KeyOf(request.email));

        // One answer for every address, so that nobody learns which of them have an account.
        if (FindByEmail(request.email) is var (account, email))
            await EmailCodes.SendAsync(server, account, email, ConsoleLines.ResetPassword);
        return new Done();
    }

    public async Task<object> ResetAsync(Caller caller, ClientRequestForgottenPasswordReset request)
    {
        var password = Check(request.new_password);
        var account = FindByEmail(request.email)?.Account;

        // One answer for all failures, so that nobody learns which addresses have an account.
        if (await EmailCodes.UseAsync(server, account, request.reset_code, ConsoleLines.ResetPassword) != true)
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

    private (string Account, string Email)? FindByEmail(string? email) => server.Data.Read(data => data.First<(string, string)?>(
        "SELECT id, email FROM accounts WHERE email_key = ?1", row => (row.GetString(0), row.GetString(1)), Accounts.KeyOf(email ?? "")));
}
