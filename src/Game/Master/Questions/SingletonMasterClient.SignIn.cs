/*
 * Signs players in by name, Google, Facebook or Apple, renews their token and signs them out; it
 * also asks about maintenance and the game version. Static methods start a request and wrap its
 * outcome. Requests that change the sign-in pass a callback to Request, which receives a session
 * and the reply. A sign-in replaces the shared _session with a new one, a renewal works on the
 * session it is given, and a sign-out puts an empty one in place. Comparing sessions is what lets
 * late answers be ignored.
 */
namespace KorvelEngine.Game;

// Sign-in, token renewal and sign-out: only these change who is signed in.
public partial class SingletonMasterClient
{
    public static Task<ResultWrapper<ClientResponseGameMaintenance>> GameMaintenance(
        Finish<ClientResponseGameMaintenance>? finish = null) =>
        RunTask(Instance.GameMaintenanceAsync(), finish);

    public static Task<ResultWrapper<ClientResponseGameVersion>> GameVersion(
        ClientRequestGameVersion request, Finish<ClientResponseGameVersion>? finish = null) =>
        RunTask(Instance.GameVersionAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseRegister>> Register(
        ClientRequestRegister request, Finish<ClientResponseRegister>? finish = null) =>
        RunTask(Instance.RegisterAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseLogin>> Login(ClientRequestLogin request, Finish<ClientResponseLogin>? finish = null) =>
        RunTask(Instance.LoginAsync(request), finish);

    /// <summary>
    /// Success does not prove that the player is signed in: the reply may come without a token when
    /// there is no account yet, so the caller must look at reply.token.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseGoogleAuthenticate>> GoogleAuthenticate(
        ClientRequestGoogleAuthenticate request, Finish<ClientResponseGoogleAuthenticate>? finish = null) =>
        RunTask(Instance.GoogleAuthenticateAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseGoogleAuthenticateMobile>> GoogleAuthenticateMobile(
        ClientRequestGoogleAuthenticateMobile request, Finish<ClientResponseGoogleAuthenticateMobile>? finish = null) =>
        RunTask(Instance.GoogleAuthenticateMobileAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseFacebookAuthenticate>> FacebookAuthenticate(
        ClientRequestFacebookAuthenticate request, Finish<ClientResponseFacebookAuthenticate>? finish = null) =>
        RunTask(Instance.FacebookAuthenticateAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseFacebookAuthenticateMobile>> FacebookAuthenticateMobile(
        ClientRequestFacebookAuthenticateMobile request, Finish<ClientResponseFacebookAuthenticateMobile>? finish = null) =>
        RunTask(Instance.FacebookAuthenticateMobileAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseAppleAuthenticate>> AppleAuthenticate(
        ClientRequestAppleAuthenticate request, Finish<ClientResponseAppleAuthenticate>? finish = null) =>
        RunTask(Instance.AppleAuthenticateAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseRefresh>> Refresh(Finish<ClientResponseRefresh>? finish = null) =>
        RunTask(Instance.RefreshAsync(), finish);

    /// <summary>The player is signed out at once, whatever the server replies later.</summary>
    public static Task<Exception?> Logout(Action<Exception?>? finish = null)
    {
        // The request is started while the old session is still in place. If the session were
        // replaced first, the request would start with an empty one, and the server could not tell
        // who is leaving.
        var answer = RunTask(Instance.LogoutAsync(), finish);
        // Replacing the object, rather than clearing it, also makes sign-in answers still on their
        // way fail the comparison in SignIn, so they cannot sign the player back in.
        Instance._session = new();
        return answer;
    }

    public Task<ClientResponseGameMaintenance?> GameMaintenanceAsync() => Request<ClientResponseGameMaintenance>(Endpoints.GameMaintenance);

    public Task<ClientResponseGameVersion?> GameVersionAsync(ClientRequestGameVersion request) =>
        Request<ClientResponseGameVersion>(Endpoints.GameVersion, request);

    /// <summary>
    /// The name comes from the request and the token from the reply. SignIn needs both to build the
    /// new session.
    /// </summary>
    public Task<ClientResponseRegister?> RegisterAsync(ClientRequestRegister request) =>
        Request<ClientResponseRegister>(Endpoints.Register, request, (session, reply) => SignIn(session, request.username, reply.token));

    public Task<ClientResponseLogin?> LoginAsync(ClientRequestLogin request) =>
        Request<ClientResponseLogin>(Endpoints.Login, request, (session, reply) => SignIn(session, request.username, reply.token));

    public Task<ClientResponseGoogleAuthenticate?> GoogleAuthenticateAsync(ClientRequestGoogleAuthenticate request) =>
        Request<ClientResponseGoogleAuthenticate>(
            Endpoints.GoogleAuthenticate, request, (session, reply) => SignInIfKnown(session, reply.token));

    public Task<ClientResponseGoogleAuthenticateMobile?> GoogleAuthenticateMobileAsync(ClientRequestGoogleAuthenticateMobile request) =>
        Request<ClientResponseGoogleAuthenticateMobile>(
            Endpoints.GoogleAuthenticateMobile, request, (session, reply) => SignInIfKnown(session, reply.token));

    public Task<ClientResponseFacebookAuthenticate?> FacebookAuthenticateAsync(ClientRequestFacebookAuthenticate request) =>
        Request<ClientResponseFacebookAuthenticate>(
            Endpoints.FacebookAuthenticate, request, (session, reply) => SignInIfKnown(session, reply.token));

    public Task<ClientResponseFacebookAuthenticateMobile?> FacebookAuthenticateMobileAsync(
        ClientRequestFacebookAuthenticateMobile request) =>
        Request<ClientResponseFacebookAuthenticateMobile>(
            Endpoints.FacebookAuthenticateMobile, request, (session, reply) => SignInIfKnown(session, reply.token));

    public Task<ClientResponseAppleAuthenticate?> AppleAuthenticateAsync(ClientRequestAppleAuthenticate request) =>
        Request<ClientResponseAppleAuthenticate>(
            Endpoints.AppleAuthenticate, request, (session, reply) => SignInIfKnown(session, reply.token));

    /// <summary>
    /// Begins again on the session given to the callback and leaves _session alone. A renewal that
    /// arrives after a sign-out thus touches only the abandoned session and does not sign anybody
    /// in. The username stays as it was.
    /// </summary>
    public Task<ClientResponseRefresh?> RefreshAsync() =>
        Request<ClientResponseRefresh>(Endpoints.Refresh, then: (session, reply) => session.Begin(reply.token));

    public Task LogoutAsync() => Request(Endpoints.Logout);

    // Begins a new session, unless the player has signed out or in since the request was sent.
    private void SignIn(Session asked, string? username, string? token)
    {
        // Suppose two logins are sent from the same session. The first answer replaces _session,
        // so the second no longer matches and is dropped here without an error; its caller still
        // gets the reply.
        if (_session != asked) return;

        // A new object marks the change of player. Reusing the old one would let an earlier
        // request pass the check above.
        _session = new() { Username = username };
        _session.Begin(token);
    }

    // Google, Facebook and Apple may know somebody who has no account here yet.
    private void SignInIfKnown(Session asked, string? token)
    {
        // Without a token the current session stays untouched. With one, the username is carried
        // over from the session that asked, because the callbacks pass on only the token.
        if (!string.IsNullOrEmpty(token)) SignIn(asked, asked.Username, token);
    }
}
