using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Quorrin.Engine;

namespace KorvelEngine.Game;

// The provider's page opens in the browser, which comes back to a port of this machine with a code.
public partial class LoginCanvas
{
    private const double ProviderSeconds = 30;

    /// <summary>The master server passes Facebook's answer on to this port and no other.</summary>
    public int DefaultOpenPort = 51236;

    public string GoogleAuthorizationEndpoint = AuthenticationConfig.GoogleAuthorizationEndpoint;
    public string GoogleTokenRequestEndpoint = AuthenticationConfig.GoogleTokenRequestEndpoint;
    public string FacebookAuthorizationEndpoint = AuthenticationConfig.FacebookAuthorizationEndpoint;
    public string FacebookScope = "public_profile,email";
    public string FacebookDisplay = "popup";
    public string FacebookResponseType = "code";

    private readonly BrowserVisit _visit;

    public LoginCanvas() => _visit = new BrowserVisit(this);

    public static int GetRandomUnusedPort() => GetSpecificPort(0);

    /// <summary>An <see cref="IOException"/> when it is taken.</summary>
    public static int GetSpecificPort(int port)
    {
        using var probe = new OneRequestServer(port);
        return probe.Port;
    }

    public static string GenerateRandomDataBase64url(uint length) => Base64UrlEncodeNoPadding(RandomNumberGenerator.GetBytes((int)length));
    public static string Base64UrlEncodeNoPadding(byte[] buffer) => Base64Url.EncodeToString(buffer);
    public static byte[] Sha256Ascii(string text) => SHA256.HashData(Encoding.ASCII.GetBytes(text));

    // Who comes back to the game without having finished gets the form again.
    protected override void OnAppFocus(bool focused)
    {
        if (focused) SendErrorRequest();
    }

    public void SendErrorRequest() => StartRoutine(_visit.GiveUp);

    public async Task DoGoogleOAuthAsync(string clientId, string clientSecret)
    {
        var endpoint = await AuthenticationConfig.Resolve(GoogleAuthorizationEndpoint, "Google", clientId);
        var state = GenerateRandomDataBase64url(32);
        var verifier = GenerateRandomDataBase64url(32);
        var challenge = Base64UrlEncodeNoPadding(Sha256Ascii(verifier));
        using var listener = new OneRequestServer(GetRandomUnusedPort());
        var redirectUri = listener.Address;
        OpenBrowser($"{endpoint}?response_type=code&scope=openid%20profile%20email&redirect_uri={Uri.EscapeDataString(redirectUri)}"
            + $"&client_id={clientId}&state={state}&code_challenge={challenge}&code_challenge_method=S256");

        var query = await HandleGetContext(listener, "https://www.google.com");
        if (TakeCode(query, query.GetValueOrDefault("error"), state) is { } code)
            await ExchangeCodeForTokensAsync(code, verifier, redirectUri, clientId, clientSecret);
    }

    public async Task ExchangeCodeForTokensAsync(string code, string codeVerifier, string redirectUri, string clientId, string clientSecret)
    {
        var endpoint = await AuthenticationConfig.Resolve(GoogleTokenRequestEndpoint, "Google", clientId);
        var form = $"code={Uri.EscapeDataString(code)}&redirect_uri={Uri.EscapeDataString(redirectUri)}&client_id={clientId}"
            + $"&code_verifier={codeVerifier}&client_secret={clientSecret}&scope=&grant_type=authorization_code";
        var reply = await new HttpRequest("POST", endpoint) { Body = Encoding.ASCII.GetBytes(form), LimitSeconds = ProviderSeconds }
            .With("Content-Type", "application/x-www-form-urlencoded")
            .With("Accept", "Accept=text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8")
            .Send(UntilDestroyed);
        if (reply.Text == "") throw new IOException("Can't reach Google. Check your connection and try again.");
        if (!reply.IsOk || Json.Read<GoogleTokens>(reply.Text) is not { } tokens)
        {
            Log.Error(reply.Text);
            throw new IOException(reply.Text);
        }

        _authRegisterGoogleAccessToken = tokens.access_token;
        _authRegisterGoogleIdToken = tokens.id_token;
        await GoogleAuthenticate(tokens.access_token, tokens.id_token);
    }

    public async Task GoogleAuthenticate(string? accessToken, string? idToken)
    {
        var reply = Demand(await SingletonMasterClient.GoogleAuthenticate(
            new() { googleAccessToken = accessToken, googleIdToken = idToken, version = App.Version }));
        await AcceptProviderReply(reply.token);
    }

    public async Task DoFBOAuthAsync(string clientId)
    {
        var endpoint = await AuthenticationConfig.Resolve(FacebookAuthorizationEndpoint, "Facebook", clientId);
        var redirectUri = $"{await SingletonMasterClient.GetBaseURL()}{ClientPaths.FacebookAuthCode}{GetSpecificPort(DefaultOpenPort)}/";
        var state = GenerateRandomDataBase64url(32);
        using var listener = new OneRequestServer(DefaultOpenPort);
        OpenBrowser($"{endpoint}?client_id={clientId}&scope={FacebookScope}&response_type={FacebookResponseType}"
            + $"&display={FacebookDisplay}&redirect_uri={Uri.EscapeDataString(redirectUri)}&state={state}");

        var query = await HandleGetContext(listener, "https://www.facebook.com");
        var error = query.GetValueOrDefault("error_reason") is { Length: > 0 } reason ? reason : null;
        if (TakeCode(query, error, state) is { } code) await FacebookAuthenticate(code, redirectUri);
    }

    public async Task FacebookAuthenticate(string code, string facebookRedirectUri)
    {
        var reply = Demand(await SingletonMasterClient.FacebookAuthenticate(
            new() { code = code, redirectUri = facebookRedirectUri, version = App.Version }));
        _authRegisterFacebookAccessToken = reply.facebookAccessToken;
        await AcceptProviderReply(reply.token);
    }

    public Task<Dictionary<string, string>> HandleGetContext(OneRequestServer listener, string providersHome) =>
        _visit.WaitForReturn(listener, providersHome);

    private void OpenBrowser(string page)
    {
        if (!Browser.Open(page)) throw new IOException("No browser opens on this machine. Please sign in with a name and a password.");

        Card.Show(panelBrowser);
    }

    /// <summary>Null, and back to the form, when the player does not want to or the request was not the provider's.</summary>
    private string? TakeCode(Dictionary<string, string> query, string? error, string state)
    {
        if (BrowserVisit.FindFault(query, error, state) is { } fault)
        {
            Log.Warning(fault);
            Card.Show(panelLogin);
            return null;
        }

        panelBrowser.IsWaiting = true;
        return query["code"];
    }

    private sealed class GoogleTokens
    {
        public string? access_token = null;
        public string? id_token = null;
    }
}
