/*
 * Turns a token or code that a provider gave the player into a session on this server. Each
 * sign-in first passes GameAccess.RefuseSignIn, then has ProviderQuestions establish the identity,
 * and ends in EnterAsync, which begins a session or remembers the identity under a proof. The
 * provider is asked before the database change begins, so its answer is not awaited inside
 * ChangeAsync. ReturnToGame stands apart: it only passes the browser on.
 */
using System.Buffers.Text;
using System.Security.Cryptography;

namespace Quorrin.Servers.Master;

/// <summary>
/// Signs players in for whom Google, Facebook or Apple vouch. Who has no account yet gets an empty token,
/// and registers with the provider's token as proof.
/// </summary>
internal sealed class ProviderSignIn(MasterServer server)
{
    private const string GamePort = "51236";   // the game waits there for the browser

    private ProviderQuestions Questions => server.Providers;

    public async Task<object> GoogleAsync(Caller caller, ClientRequestGoogleAuthenticate request)
    {
        GameAccess.RefuseSignIn(server, request.version);
        var identity = await Questions.CheckGoogleAsync(request.googleIdToken);
        return new ClientResponseGoogleAuthenticate { token = await EnterAsync(caller, identity, request.googleIdToken!) };
    }

    public async Task<object> GoogleMobileAsync(Caller caller, ClientRequestGoogleAuthenticateMobile request)
    {
        GameAccess.RefuseSignIn(server, request.version);
        var (accessToken, idToken) = await Questions.ChangeGoogleCodeAsync(request.googleAuthorizationCode);
        // The exchanged token goes through the same check as one sent by the game, which also
        // yields the identity.
        var identity = await Questions.CheckGoogleAsync(idToken);
        var token = await EnterAsync(caller, identity, idToken);
        // The id token is the proof given to EnterAsync, so the game needs it back:
        // Identities.Recall finds the identity only by the same text.
        return new ClientResponseGoogleAuthenticateMobile { token = token, googleAccessToken = accessToken, googleIdToken = idToken };
    }

    public async Task<object> FacebookAsync(Caller caller, ClientRequestFacebookAuthenticate request)
    {
        GameAccess.RefuseSignIn(server, request.version);
        var accessToken = await Questions.ChangeFacebookCodeAsync(request.code, request.redirectUri);
        return await FacebookMobileAsync(caller, new() { facebookAccessToken = accessToken, version = request.version });
    }

    public async Task<object> FacebookMobileAsync(Caller caller, ClientRequestFacebookAuthenticateMobile request)
    {
        GameAccess.RefuseSignIn(server, request.version);
        // Null becomes empty text here, so that neither the proof nor the answer holds null.
        var accessToken = request.facebookAccessToken ?? "";
        var identity = await Questions.CheckFacebookAsync(accessToken);
        return new ClientResponseFacebookAuthenticate
        {
            token = await EnterAsync(caller, identity, accessToken),
            facebookAccessToken = accessToken,
        };
    }

    public async Task<object> AppleAsync(Caller caller, ClientRequestAppleAuthenticate request)
    {
        GameAccess.RefuseSignIn(server, request.version);
        var identity = await Questions.ChangeAppleCodeAsync(request.appleAuthorizationCode);
        // The game gets no token of Apple's that could be the proof, so 32 random bytes, 43
        // characters in Base64Url, take that part. With an existing account nothing is stored
        // under them.
        var registerToken = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        var token = await EnterAsync(caller, identity, registerToken);
        return new ClientResponseAppleAuthenticate { token = token, registerToken = registerToken, warning = identity.HidesEmail };
    }

    /// <summary>Facebook sends the browser here; it goes on to the game on the same machine, and nowhere else.</summary>
    public static Task ReturnToGame(HttpContext http)
    {
        // The target is built from the constant; only the query string is taken over from the
        // request.
        if (Routes.RestOf(http) == GamePort) http.Response.Redirect($"http://127.0.0.1:{GamePort}/{http.Request.QueryString}");
        else http.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }

    /// <summary>
    /// Looks up and remembers in one change. The empty token means that no account is bound yet;
    /// the proof then holds for the hour that Identities allows.
    /// </summary>
    private Task<string> EnterAsync(Caller caller, Identity identity, string proof) => server.Data.ChangeAsync(data =>
    {
        if (Identities.FindAccount(data, identity) is { } account) return Sessions.Begin(data, account, caller.Sender, server.Now);

        Identities.Remember(data, proof, identity, server.Now);
        return "";
    });
}
