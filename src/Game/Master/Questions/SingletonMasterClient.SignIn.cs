namespace KorvelEngine.Game;

// Coming in, staying and leaving: only these change who is signed in.
public partial class SingletonMasterClient
{
    public static Task<ResultWrapper<ClientResponseGameMaintenance>> GameMaintenance(
        Finish<ClientResponseGameMaintenance>? finish = null) =>
        Ask(Endpoints.GameMaintenance, null, finish);

    public static Task<ResultWrapper<ClientResponseGameVersion>> GameVersion(
        ClientRequestGameVersion request, Finish<ClientResponseGameVersion>? finish = null) =>
        Ask(Endpoints.GameVersion, request, finish);

    public static Task<ResultWrapper<ClientResponseRegister>> Register(
        ClientRequestRegister request, Finish<ClientResponseRegister>? finish = null) =>
        Ask(Endpoints.Register, request, finish, (session, reply) => SignIn(session, request.username, reply.token));

    public static Task<ResultWrapper<ClientResponseLogin>> Login(ClientRequestLogin request, Finish<ClientResponseLogin>? finish = null) =>
        Ask(Endpoints.Login, request, finish, (session, reply) => SignIn(session, request.username, reply.token));

    public static Task<ResultWrapper<ClientResponseGoogleAuthenticate>> GoogleAuthenticate(
        ClientRequestGoogleAuthenticate request, Finish<ClientResponseGoogleAuthenticate>? finish = null) =>
        Ask(Endpoints.GoogleAuthenticate, request, finish, (session, reply) => SignInIfKnown(session, reply.token));

    public static Task<ResultWrapper<ClientResponseGoogleAuthenticateMobile>> GoogleAuthenticateMobile(
        ClientRequestGoogleAuthenticateMobile request, Finish<ClientResponseGoogleAuthenticateMobile>? finish = null) =>
        Ask(Endpoints.GoogleAuthenticateMobile, request, finish, (session, reply) => SignInIfKnown(session, reply.token));

    public static Task<ResultWrapper<ClientResponseFacebookAuthenticate>> FacebookAuthenticate(
        ClientRequestFacebookAuthenticate request, Finish<ClientResponseFacebookAuthenticate>? finish = null) =>
        Ask(Endpoints.FacebookAuthenticate, request, finish, (session, reply) => SignInIfKnown(session, reply.token));

    public static Task<ResultWrapper<ClientResponseFacebookAuthenticateMobile>> FacebookAuthenticateMobile(
        ClientRequestFacebookAuthenticateMobile request, Finish<ClientResponseFacebookAuthenticateMobile>? finish = null) =>
        Ask(Endpoints.FacebookAuthenticateMobile, request, finish, (session, reply) => SignInIfKnown(session, reply.token));

    public static Task<ResultWrapper<ClientResponseAppleAuthenticate>> AppleAuthenticate(
        ClientRequestAppleAuthenticate request, Finish<ClientResponseAppleAuthenticate>? finish = null) =>
        Ask(Endpoints.AppleAuthenticate, request, finish, (session, reply) => SignInIfKnown(session, reply.token));

    public static Task<ResultWrapper<ClientResponseRefresh>> Refresh(Finish<ClientResponseRefresh>? finish = null) =>
        Ask(Endpoints.Refresh, null, finish, (session, reply) => session.Begin(reply.token));

    /// <summary>The player is signed out at once, whatever the server says later.</summary>
    public static Task<Exception?> Logout(Action<Exception?>? finish = null)
    {
        var answer = Tell(Endpoints.Logout, null, finish);
        Get<SingletonMasterClient>()._session = new();
        return answer;
    }

    // A new stay begins, unless the player has signed out or in while the question was under way.
    private static void SignIn(Session asked, string? username, string? token)
    {
        var client = Get<SingletonMasterClient>();
        if (client._session != asked) return;

        client._session = new() { Username = username };
        client._session.Begin(token);
    }

    // Google, Facebook and Apple may know somebody who has no account here yet.
    private static void SignInIfKnown(Session asked, string? token)
    {
        if (!string.IsNullOrEmpty(token)) SignIn(asked, asked.Username, token);
    }
}
