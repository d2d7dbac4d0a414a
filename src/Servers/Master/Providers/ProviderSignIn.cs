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
        var identity = await Questions.CheckGoogleAsync(request.googleIdToken);
        return new ClientResponseGoogleAuthenticate(await EnterAsync(identity, request.googleIdToken!));
    }

    public async Task<object> GoogleMobileAsync(Caller caller, ClientRequestGoogleAuthenticateMobile request)
    {
        var (accessToken, idToken) = await Questions.ChangeGoogleCodeAsync(request.googleAuthorizationCode);
        var identity = await Questions.CheckGoogleAsync(idToken);
        return new ClientResponseGoogleAuthenticateMobile(await EnterAsync(identity, idToken), accessToken, idToken);
    }

    public async Task<object> FacebookAsync(Caller caller, ClientRequestFacebookAuthenticate request)
    {
        var accessToken = await Questions.ChangeFacebookCodeAsync(request.code, request.redirectUri);
        return await FacebookMobileAsync(caller, new(accessToken));
    }

    public async Task<object> FacebookMobileAsync(Caller caller, ClientRequestFacebookAuthenticateMobile request)
    {
        var accessToken = request.facebookAccessToken ?? "";
        var identity = await Questions.CheckFacebookAsync(accessToken);
        return new ClientResponseFacebookAuthenticate(await EnterAsync(identity, accessToken), accessToken);
    }

    public async Task<object> AppleAsync(Caller caller, ClientRequestAppleAuthenticate request)
    {
        var identity = await Questions.ChangeAppleCodeAsync(request.appleAuthorizationCode);
        var registerToken = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
        return new ClientResponseAppleAuthenticate(await EnterAsync(identity, registerToken), registerToken, warning: identity.HidesEmail);
    }

    /// <summary>Facebook sends the browser here; it goes on to the game on the same machine, and nowhere else.</summary>
    public static Task ReturnToGame(HttpContext http)
    {
        if (Routes.RestOf(http) == GamePort) http.Response.Redirect($"http://127.0.0.1:{GamePort}/{http.Request.QueryString}");
        else http.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }

    private Task<string> EnterAsync(Identity identity, string proof) => server.Data.ChangeAsync(data =>
    {
        if (Identities.FindAccount(data, identity) is { } account) return Sessions.Begin(data, account, server.Now);

        Identities.Remember(data, proof, identity, server.Now);
        return "";
    });
}

internal sealed record ClientRequestGoogleAuthenticate(string? googleIdToken);

internal sealed record ClientResponseGoogleAuthenticate(string token);

internal sealed record ClientRequestGoogleAuthenticateMobile(string? googleAuthorizationCode);

internal sealed record ClientResponseGoogleAuthenticateMobile(string token, string googleAccessToken, string googleIdToken);

internal sealed record ClientRequestFacebookAuthenticate(string? code, string? redirectUri);

internal sealed record ClientRequestFacebookAuthenticateMobile(string? facebookAccessToken);

internal sealed record ClientResponseFacebookAuthenticate(string token, string facebookAccessToken);

internal sealed record ClientRequestAppleAuthenticate(string? appleAuthorizationCode);

internal sealed record ClientResponseAppleAuthenticate(string token, string registerToken, bool warning);
