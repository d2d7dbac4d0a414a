namespace Quorrin.Servers.Master;

/// <summary>Lets players in by name and password.</summary>
internal sealed class SignIn(MasterServer server)
{
    private readonly TryLimit _triesForName = new(server, tries: 5, TimeSpan.FromMinutes(3));
    private readonly TryLimit _triesFromAddress = new(server, tries: 300, TimeSpan.FromMinutes(3));

    public async Task<object> EnterAsync(Caller caller, ClientRequestLogin request)
    {
        GameAccess.RefuseSignIn(server, request.version);

        // Counted by name and address together, so that nobody can lock somebody else out.
        var name = Accounts.KeyOf(request.username ?? "");
        if (name.Length > Registration.LongestName) throw WrongPassword();   // each name is remembered for a while

        var address = caller.Sender;
        var nameFromAddress = name + " " + address;
        _triesFromAddress.Count(address);
        _triesForName.Count(nameFromAddress);

        var (account, password) = server.Data.Read(data => data.First(
            "SELECT id, password FROM accounts WHERE username_key = ?1", row => (row.GetString(0), row.TextOrNull(1)), name));
        if (!await server.Passwords.MatchesAsync(request.password ?? "", password, caller)) throw WrongPassword();

        var token = await server.Data.ChangeAsync(data => Enter(data, account, password, address));
        _triesForName.Forgive(nameFromAddress);
        _triesFromAddress.Forgive(address);
        return new ClientResponseLogin { token = token };
    }

    /// <summary>The password may have been changed while the slow hash ran, to keep this very caller out.</summary>
    private string Enter(DatabaseConnection data, string account, string? checkedPassword, string sender) =>
        data.Text("SELECT password FROM accounts WHERE id = ?1", account) == checkedPassword
            ? Sessions.Begin(data, account, sender, server.Now)
            : throw WrongPassword();

    private static Refusal WrongPassword() => Refusal.NotProven("Wrong user name or password.");
}
