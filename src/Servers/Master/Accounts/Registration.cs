/*
 * Turns a registration request into an account and its first session token. RegisterAsync counts
 * the try against the sender's address, then AcceptAsync checks the name and chooses between a
 * password and provider tokens. Both ways end in Accounts.Create followed by Sessions.Begin within
 * one ChangeAsync call. The count of tries lives in the instance, so all requests have to share
 * one.
 */
namespace Quorrin.Servers.Master;

/// <summary>Makes accounts for new players: with a password, or after Google, Facebook or Apple vouched for them.</summary>
internal sealed class Registration(MasterServer server)
{
    /// <summary>
    /// SignIn turns away names whose key is longer than this, so a change here also changes who can
    /// sign in.
    /// </summary>
    public const int LongestName = 20;

    private const int ShortestName = 2;

    /// <summary>
    /// The hour runs from an address's first counted try, and later tries do not extend it.
    /// </summary>
    private readonly TryLimit _accountsFromAddress = new(server, server.Settings.MostRegistrations, TimeSpan.FromHours(1));

    public async Task<object> RegisterAsync(Caller caller, ClientRequestRegister request)
    {
        GameAccess.RefuseSignIn(server, request.version);
        var address = caller.Sender;
        // Stands before the try block, so that a refusal for too many tries is not itself forgiven
        // when the name happens to be taken.
        _accountsFromAddress.Count(address);
        try
        {
            return await AcceptAsync(caller, request);
        }
        catch (Refusal) when (server.Data.Read(data => Accounts.IsTaken(data, (request.username ?? "").Trim())))
        {
            // Who looks for a free name has made no account yet. All other refusals count: they could tell which addresses have one.
            _accountsFromAddress.Forgive(address);
            throw;
        }
    }

    private async Task<ClientResponseRegister> AcceptAsync(Caller caller, ClientRequestRegister request)
    {
        var username = CheckName(request.username);
        var refCode = string.IsNullOrWhiteSpace(request.referralCode) ? null : ReferralCodes.Clean(request.referralCode);
        string?[] tokens = [request.googleIdToken, request.facebookToken, request.appleJwtToken];
        // Missing and empty tokens drop out. A single one left is enough to skip the password way,
        // and then the request's password and email are not looked at.
        var proofs = tokens.OfType<string>().Where(token => token != "").ToList();

        var token = proofs.Count == 0
            ? await RegisterWithPasswordAsync(caller, request, username, refCode)
            : await server.Data.ChangeAsync(data => RegisterWithProofs(data, proofs, username, caller.Sender, refCode));
        return new ClientResponseRegister { token = token };
    }

    private async Task<string> RegisterWithPasswordAsync(
        Caller caller, ClientRequestRegister request, string username, string? refCode)
    {
        var password = Passwords.Check(request.password);
        var account = new NewAccount(username, password, EmailAddresses.Check(request.email), caller.Sender, refCode);

        // The slow hash is only worth it when the rest is in order; what happens meanwhile is seen by the second look inside Create.
        server.Data.Read(data => { Accounts.RefuseTaken(data, account); return true; });
        // Until here the record holds the password as Passwords.Check returned it; only the result
        // of MakeAsync goes on to Create.
        account = account with { Password = await server.Passwords.MakeAsync(password, caller) };

        return await server.Data.ChangeAsync(
            data => Sessions.Begin(data, Accounts.Create(server, data, account), caller.Sender, server.Now));
    }

    private string RegisterWithProofs(DatabaseConnection data, List<string> proofs, string username, string sender, string? refCode)
    {
        var identities = proofs.ConvertAll(proof => Identities.Recall(data, proof, server.Now));
        // The first address that can be read wins, in the order Google, Facebook, Apple. With
        // none, the account is created with a null email.
        var email = identities.Select(identity => EmailAddresses.Read(identity.Email)).FirstOrDefault(address => address != null);

        // The trial pages believe any address.
        var isProven = !server.Settings.TrialSignIn;
        var account = Accounts.Create(server, data, new(username, Password: null, email, sender, refCode, isProven));

        foreach (var identity in identities) Identities.Bind(data, identity, account);
        return Sessions.Begin(data, account, sender, server.Now);
    }

    private static string CheckName(string? name)
    {
        // Trimmed before it is measured: " Bo " counts as 2 letters and passes, while null or
        // blanks come to 0 and are refused.
        name = (name ?? "").Trim();
        var isReadable = name.All(letter => LetterForms.IsTyped(letter) || letter is '_' or '-' or '.' or ' ');
        if (isReadable && name.Length is >= ShortestName and <= LongestName) return name;

        throw new Refusal($"Please choose a name of {ShortestName} to {LongestName} letters and digits.");
    }
}
