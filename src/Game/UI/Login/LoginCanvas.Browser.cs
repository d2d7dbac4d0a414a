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

    /// <summary>Where the browser is awaited; null while it is not.</summary>
    private string? currentRedirectUri;

    // Who comes back to the game without having finished gets the form again.
    protected override void OnAppFocus(bool focused)
    {
        if (focused) SendErrorRequest();
    }

    /// <summary>Knocks where the browser is awaited, without a code: that ends the wait.</summary>
    public void SendErrorRequest()
    {
        if (currentRedirectUri is { } address) StartRoutine(() => HttpRequest.Get(address).Send(UntilDestroyed));
    }

    private async Task<string?> DoGoogleOAuthAsync()
    {
        var google = AuthenticationConfig.ForGoogle(await MasterServerAddress.Find());
        var verifier = GenerateRandomDataBase64url(32);
        var challenge = Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(verifier)));
        using var door = new OneRequestServer();
        var redirect = Uri.EscapeDataString(door.Address);
        var state = GenerateRandomDataBase64url(32);
        var page = $"{google.AuthorizationEndpoint}?response_type=code&scope=openid%20profile%20email&redirect_uri={redirect}"
            + $"&client_id={google.ClientID}&state={state}&code_challenge={challenge}&code_challenge_method=S256";
        if (await AwaitCode(door, page, state, "https://www.google.com") is not { } code) return null;

        var tokens = await ExchangeCodeForTokensAsync(google, code, verifier, redirect);
        authRegisterGoogleAccessToken = tokens.access_token;
        authRegisterGoogleIdToken = tokens.id_token;
        var answer = await SingletonMasterClient.GoogleAuthenticate(
            new() { googleAccessToken = tokens.access_token, googleIdToken = tokens.id_token, version = App.Version });
        return Demand(answer).token ?? "";
    }

    private static async Task<GoogleTokens> ExchangeCodeForTokensAsync(ProviderClient google, string code, string verifier, string redirect)
    {
        var form = $"code={Uri.EscapeDataString(code)}&redirect_uri={redirect}&client_id={google.ClientID}&code_verifier={verifier}"
            + $"&client_secret={google.ClientSecret}&scope=&grant_type=authorization_code";
        var body = Encoding.ASCII.GetBytes(form);
        var reply = await new HttpRequest("POST", google.TokenRequestEndpoint) { Body = body, LimitSeconds = ProviderSeconds }
            .With("Content-Type", "application/x-www-form-urlencoded")
            .With("Accept", "Accept=text/html,application/xhtml+xml,application/xml;q=0.9,*/*;q=0.8")
            .Send();
        if (reply.IsOk && Json.Read<GoogleTokens>(reply.Text) is { } tokens) return tokens;
        if (reply.Text == "") throw new IOException("Can't reach Google. Check your connection and try again.");

        Log.Error(reply.Text);
        throw new IOException(reply.Text);
    }

    private async Task<string?> DoFBOAuthAsync()
    {
        var master = await MasterServerAddress.Find();
        var facebook = AuthenticationConfig.ForFacebook(master);
        using var door = new OneRequestServer(DefaultOpenPort);
        var redirect = $"{master}/v1/client/facebook_auth_code/{door.Port}/";
        var state = GenerateRandomDataBase64url(32);
        var page = $"{facebook.AuthorizationEndpoint}?client_id={facebook.ClientID}&scope=public_profile,email&response_type=code"
            + $"&display=popup&redirect_uri={Uri.EscapeDataString(redirect)}&state={state}";
        if (await AwaitCode(door, page, state, "https://www.facebook.com") is not { } code) return null;

        var reply = Demand(await SingletonMasterClient.FacebookAuthenticate(
            new() { code = code, redirectUri = redirect, version = App.Version }));
        authRegisterFacebookAccessToken = reply.facebookAccessToken;
        return reply.token ?? "";
    }

    /// <summary>Null when the player does not want to, or somebody else than the provider has knocked.</summary>
    private async Task<string?> AwaitCode(OneRequestServer door, string page, string state, string providersHome)
    {
        if (!Browser.Open(page)) throw new IOException("No browser opens on this machine. Please sign in with a name and a password.");

        Card.Show(panelBrowser);
        currentRedirectUri = door.Address;
        // The door has to close with this screen, and a routine that was stopped runs no further line.
        using var closing = UntilDestroyed.Register(door.Dispose);
        var values = await door.Answer(AnswerPage(providersHome), UntilDestroyed);
        currentRedirectUri = null;
        panelBrowser.IsWaiting = true;
        if (FindFault(values, state) is not { } fault) return values["code"];

        Log.Warning(fault);
        return null;
    }

    // Codes and states are secrets, so only their names are told.
    private static string? FindFault(Dictionary<string, string> values, string state)
    {
        if ((values.GetValueOrDefault("error_reason") ?? values.GetValueOrDefault("error")) is { } error)
            return $"OAuth authorization error: {error}.";
        if (values.GetValueOrDefault("code", "") == "" || !values.ContainsKey("state"))
            return $"Malformed authorization response. {string.Join(", ", values.Keys)}";
        return values["state"] == state ? null : "Received request with invalid state";
    }

    private static string GenerateRandomDataBase64url(int length) => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(length));

    private static string AnswerPage(string providersHome) => $$"""
        <!doctype html>
        <html lang="en">
        <head>
          <meta charset="utf-8">
          <meta http-equiv="refresh" content="10;url={{providersHome}}">
          <title>Quorrin</title>
          <style>
            body { display: grid; place-items: center; min-height: 100vh; margin: 0; background: #8cc2de }
            h1 { font: 700 24px system-ui, sans-serif; color: #27304f; background: #f8f2e7; padding: 44px; border-radius: 32px }
          </style>
        </head>
        <body><h1>Authentication successfully. Please return to the game.</h1></body>
        </html>
        """;

    private sealed class GoogleTokens
    {
        public string? access_token = null;
        public string? id_token = null;
    }
}
