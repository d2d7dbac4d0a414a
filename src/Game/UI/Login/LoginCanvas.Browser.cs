/*
 * Holds the settings and helpers of the browser sign-in and passes the screen's calls on to
 * BrowserSignIn. That class reads the endpoints and Facebook options from here when a flow runs,
 * and uses the static helpers for ports, random values and hashes. Coming back to the game, or
 * pressing the notice's button, leads through SendErrorRequest to GiveUp, which ends a visit that
 * is still waiting.
 */
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Quorrin.Engine;

namespace KorvelEngine.Game;

// What the browser's flows are asked for, and where they lead.
public partial class LoginCanvas
{
    /// <summary>
    /// Limits a single request to a provider, not the time that the player spends in the browser.
    /// </summary>
    internal const double ProviderSeconds = 30;

    /// <summary>The master server passes Facebook's answer on to this port and no other.</summary>
    public int DefaultOpenPort = 51236;

    public string GoogleAuthorizationEndpoint = AuthenticationConfig.GoogleAuthorizationEndpoint;
    public string GoogleTokenRequestEndpoint = AuthenticationConfig.GoogleTokenRequestEndpoint;
    public string FacebookAuthorizationEndpoint = AuthenticationConfig.FacebookAuthorizationEndpoint;
    public string FacebookScope = "public_profile,email";
    public string FacebookDisplay = "popup";
    /// <summary>
    /// Has to ask for a code, because FindFault rejects an answer without one.
    /// </summary>
    public string FacebookResponseType = "code";

    private readonly BrowserSignIn _browser;

    /// <summary>
    /// For port 0 the system picks a free one, and the probe tells which.
    /// </summary>
    public static int GetRandomUnusedPort() => GetSpecificPort(0);

    /// <summary>An <see cref="IOException"/> when it is taken.</summary>
    public static int GetSpecificPort(int port)
    {
        // Closed again on return, so that the caller can open its own listener on the port.
        using var probe = new OneRequestServer(port);
        return probe.Port;
    }

    /// <summary>
    /// 32 bytes become 43 characters, as each character holds 6 bits and the padding is left out.
    /// </summary>
    public static string GenerateRandomDataBase64url(uint length) => Base64UrlEncodeNoPadding(RandomNumberGenerator.GetBytes((int)length));
    /// <summary>
    /// This alphabet has "-" and "_" in place of "+" and "/", so the result can stand in an address
    /// without escaping.
    /// </summary>
    public static string Base64UrlEncodeNoPadding(byte[] buffer) => Base64Url.EncodeToString(buffer);
    public static byte[] Sha256Ascii(string text) => SHA256.HashData(Encoding.ASCII.GetBytes(text));

    // Who comes back to the game without having finished gets the form again.
    protected override void OnAppFocus(bool focused)
    {
        // Happens at every return to the window. Without a waiting visit GiveUp does nothing.
        if (focused) SendErrorRequest();
    }

    /// <summary>
    /// Runs as a routine, as neither the focus event nor a button can await the request.
    /// </summary>
    public void SendErrorRequest() => StartRoutine(_browser.GiveUp);

    public Task DoGoogleOAuthAsync(string clientId, string clientSecret) => _browser.AskGoogle(clientId, clientSecret);

    public Task ExchangeCodeForTokensAsync(string code, string codeVerifier, string redirectUri, string clientId, string clientSecret) =>
        _browser.ExchangeCode(code, codeVerifier, redirectUri, clientId, clientSecret);

    public Task GoogleAuthenticate(string? accessToken, string? idToken) => _browser.GoogleAuthenticate(accessToken, idToken);
    public Task DoFBOAuthAsync(string clientId) => _browser.AskFacebook(clientId);
    public Task FacebookAuthenticate(string code, string facebookRedirectUri) => _browser.FacebookAuthenticate(code, facebookRedirectUri);

    public Task<Dictionary<string, string>> HandleGetContext(OneRequestServer listener, string providersHome) =>
        _browser.WaitForReturn(listener, providersHome);
}
