/*
 * Runs the OAuth sign-in for Google and Facebook through the desktop's browser. AskGoogle and
 * AskFacebook open a listener, send the browser to the provider's page and wait until BrowserVisit
 * hands back the query of the returning request. TakeCode then checks that query and yields the
 * code or leads back to the form. Google's code is exchanged for tokens here, while Facebook's
 * goes to the master server as it is. Both flows end in AcceptProviderReply with the master
 * server's own token.
 */
using System.Text;
using Quorrin.Engine;
using static KorvelEngine.Game.LoginCanvas;

namespace KorvelEngine.Game;

/// <summary>
/// Signing in with Google or Facebook on a desktop. The provider's page opens in the browser, which comes back to a port of this machine
/// with a code.
/// </summary>
public sealed class BrowserSignIn(LoginCanvas screen)
{
    /// <summary>
    /// Shared by both flows and GiveUp, since it holds the address at which a waiting listener can
    /// be reached.
    /// </summary>
    private readonly BrowserVisit _visit = new(screen);

    /// <summary>For a player who comes back to the game without having finished.</summary>
    public Task GiveUp() => _visit.GiveUp();

    public Task<Dictionary<string, string>> WaitForReturn(OneRequestServer listener, string providersHome) =>
        _visit.WaitForReturn(listener, providersHome);

    public async Task AskGoogle(string clientId, string clientSecret)
    {
        // Goes out with the page's address and has to come back unchanged in the query, which ties
        // the answer to this attempt.
        var state = GenerateRandomDataBase64url(32);
        var page = await AuthenticationConfig.ResolvePage(screen.GoogleAuthorizationEndpoint, "Google", clientId, state);
        // PKCE: the page gets just the SHA-256 hash of the verifier, and ExchangeCode later sends
        // the verifier itself, so that Google can match the two.
        var verifier = GenerateRandomDataBase64url(32);
        var challenge = Base64UrlEncodeNoPadding(Sha256Ascii(verifier));
        // Listens before the browser opens, so that even a quick answer finds somebody. Its
        // address is the one to which Google sends the player back.
        using var listener = new OneRequestServer(GetRandomUnusedPort());
        var redirectUri = listener.Address;
        OpenBrowser($"{page}&response_type=code&scope=openid%20profile%20email&redirect_uri={Uri.EscapeDataString(redirectUri)}"
            + $"&code_challenge={challenge}&code_challenge_method=S256");

        var query = await WaitForReturn(listener, "https://www.google.com");
        if (TakeCode(query, query.GetValueOrDefault("error"), state) is { } code)
            await ExchangeCode(code, verifier, redirectUri, clientId, clientSecret);
    }

    public async Task ExchangeCode(string code, string codeVerifier, string redirectUri, string clientId, string clientSecret)
    {
        var endpoint = await AuthenticationConfig.Resolve(screen.GoogleTokenRequestEndpoint, "Google", clientId);
        // OAuth wants the same redirect address here as in the request for the code, which is why
        // the caller passes it on.
        var form = $"code={Uri.EscapeDataString(code)}&redirect_uri={Uri.EscapeDataString(redirectUri)}&client_id={clientId}"
            + $"&code_verifier={codeVerifier}&client_secret={clientSecret}&scope=&grant_type=authorization_code";
        var reply = await new HttpRequest("POST", endpoint) { Body = Encoding.ASCII.GetBytes(form), LimitSeconds = ProviderSeconds }
            .With("Content-Type", "application/x-www-form-urlencoded")
            .With("Accept", "Accept=text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8")
            .Send(screen.UntilDestroyed);
        // An empty answer counts as no connection and is tested first, as it would leave the
        // exception below without a message.
        if (reply.Text == "") throw new IOException("Can't reach Google. Check your connection and try again.");
        // A good status is not enough: the text must also read as tokens. Otherwise Google's
        // answer itself becomes the message.
        if (!reply.IsOk || Json.Read<GoogleTokens>(reply.Text) is not { } tokens)
        {
            Log.Error(reply.Text);
            throw new IOException(reply.Text);
        }

        screen.Tokens.GoogleAccess = tokens.access_token;
        screen.Tokens.GoogleId = tokens.id_token;
        await GoogleAuthenticate(tokens.access_token, tokens.id_token);
    }

    public async Task GoogleAuthenticate(string? accessToken, string? idToken)
    {
        // The master server turns Google's tokens into a token of its own, and that one signs the
        // player in.
        var reply = Demand(await SingletonMasterClient.GoogleAuthenticate(
            new() { googleAccessToken = accessToken, googleIdToken = idToken, version = App.Version }));
        await screen.AcceptProviderReply(reply.token);
    }

    public async Task AskFacebook(string clientId)
    {
        var state = GenerateRandomDataBase64url(32);
        var page = await AuthenticationConfig.ResolvePage(screen.FacebookAuthorizationEndpoint, "Facebook", clientId, state);
        // Throws when the port is taken, before the master server is asked or a browser opens. The
        // port can't be swapped for a free one.
        var port = GetSpecificPort(screen.DefaultOpenPort);
        // Facebook returns to the master server, not to this machine. The port at the end of the
        // path, as in "51236/", tells the server where to pass the answer on.
        var redirectUri = $"{await SingletonMasterClient.GetBaseURL()}{ClientPaths.FacebookAuthCode}{port}/";
        using var listener = new OneRequestServer(screen.DefaultOpenPort);
        OpenBrowser($"{page}&scope={screen.FacebookScope}&response_type={screen.FacebookResponseType}"
            + $"&display={screen.FacebookDisplay}&redirect_uri={Uri.EscapeDataString(redirectUri)}");

        var query = await WaitForReturn(listener, "https://www.facebook.com");
        // An empty reason has to become null, because FindFault takes any error that is not null
        // for a refusal.
        var error = query.GetValueOrDefault("error_reason") is { Length: > 0 } reason ? reason : null;
        // The redirect address goes along because the exchange of the code, which the master
        // server does, must repeat it.
        if (TakeCode(query, error, state) is { } code) await FacebookAuthenticate(code, redirectUri);
    }

    public async Task FacebookAuthenticate(string code, string facebookRedirectUri)
    {
        var reply = Demand(await SingletonMasterClient.FacebookAuthenticate(
            new() { code = code, redirectUri = facebookRedirectUri, version = App.Version }));
        // This flow never holds a Facebook token until the master server's reply brings it.
        screen.Tokens.Facebook = reply.facebookAccessToken;
        await screen.AcceptProviderReply(reply.token);
    }

    private void OpenBrowser(string page)
    {
        // Thrown before the card changes, so the form stays in place, and the caller's using
        // closes the listener on the way out.
        if (!Browser.Open(page)) throw new IOException("No browser opens on this machine. Please sign in with a name and a password.");

        screen.Card.Show(screen.panelBrowser);
    }

    /// <summary>Null, and back to the form, when the player does not want to or the request was not the provider's.</summary>
    private string? TakeCode(Dictionary<string, string> query, string? error, string state)
    {
        // GiveUp ends here as well: its request carries no code, so it counts as malformed and the
        // form returns.
        if (BrowserVisit.FindFault(query, error, state) is { } fault)
        {
            Log.Warning(fault);
            screen.Card.Show(screen.panelLogin);
            return null;
        }

        // The browser's part is over, but the servers still have to be asked.
        screen.panelBrowser.IsWaiting = true;
        // The key is there, since FindFault rejects a query whose code is missing or empty.
        return query["code"];
    }

    /// <summary>
    /// The field names are the keys of the token answer, so they can't be renamed freely. A key
    /// that is missing leaves its field null.
    /// </summary>
    private sealed class GoogleTokens
    {
        public string? access_token = null;
        public string? id_token = null;
    }
}
