namespace KorvelEngine.Game;

/// <summary>
/// The game's ids at Google and Facebook; they come from the environment. Without them a master server on this machine plays both, for
/// trials. The secret of Google's web client belongs to the master server alone.
/// </summary>
public static class AuthenticationConfig
{
    public const string GOOGLE_AUTHORIZATION_ENDPOINT = "https://accounts.google.com/o/oauth2/v2/auth";
    public const string GOOGLE_TOKEN_REQUEST_ENDPOINT = "https://www.googleapis.com/oauth2/v4/token";
    public const string FACEBOOK_AUTHORIZATION_ENDPOINT = "https://www.facebook.com/v15.0/dialog/oauth";
    public const string FACEBOOK_GRAPH_USER_ENDPOINT = "https://graph.facebook.com/me";
    public const string FACEBOOK_GRAPH_USER_FIELDS = "fields=id,email";

    private const string GOOGLE_CLIENT_ID = "QUORRIN_GOOGLE_CLIENT";
    private const string GOOGLE_CLIENT_SECRET = "QUORRIN_GOOGLE_DESKTOP_SECRET";
    private const string GOOGLE_WEB_CLIENT_ID = "QUORRIN_GOOGLE_WEB_CLIENT";
    private const string FACEBOOK_CLIENT_ID = "QUORRIN_FACEBOOK_CLIENT";
    private const string TrialClient = "trial";

    public static string GoogleAuthorizationEndpoint => GOOGLE_AUTHORIZATION_ENDPOINT;
    public static string GoogleTokenRequestEndpoint => GOOGLE_TOKEN_REQUEST_ENDPOINT;
    public static string FacebookAuthorizationEndpoint => FACEBOOK_AUTHORIZATION_ENDPOINT;
    public static string FacebookGraphUserEndpoint => FACEBOOK_GRAPH_USER_ENDPOINT;
    public static string FacebookGraphUserFields => FACEBOOK_GRAPH_USER_FIELDS;

    /// <summary>The first of several, which is the one for desktops.</summary>
    public static string GoogleClientID => IsForTrials ? TrialClient : Read(GOOGLE_CLIENT_ID).Split(' ')[0];

    public static string GoogleClientSecret => Read(GOOGLE_CLIENT_SECRET);

    /// <summary>For whom a phone's authorization codes are meant: the master server.</summary>
    public static string GoogleWebClientID => Read(GOOGLE_WEB_CLIENT_ID);

    public static string FacebookClientID => IsForTrials ? TrialClient : Read(FACEBOOK_CLIENT_ID);
    public static bool IsForTrials => Read(GOOGLE_CLIENT_ID) == "" && Read(FACEBOOK_CLIENT_ID) == "";

    /// <summary>
    /// The provider's endpoint, or for trials the same path on the master server. An <see cref="IOException"/> tells the player when there
    /// is no such way in.
    /// </summary>
    public static async Task<string> Resolve(string endpoint, string provider, string clientId)
    {
        if (clientId is not ("" or TrialClient)) return endpoint;

        var master = await MasterServerAddress.Find();
        return clientId == TrialClient && new Uri(master).IsLoopback ? master + new Uri(endpoint).AbsolutePath : throw NotSetUp(provider);
    }

    /// <summary>The same for the page that the browser opens, with what each provider wants to know first.</summary>
    /// <param name="state">The text by which the game knows the answer again.</param>
    public static async Task<string> ResolvePage(string endpoint, string provider, string clientId, string state)
    {
        var page = $"{await Resolve(endpoint, provider, clientId)}?client_id={clientId}&state={state}";
        if (clientId != TrialClient) return page;

        var proof = LocalMaster.ProveHost(state);
        return proof != null || !MasterServerAddress.IsHostedHere ? $"{page}&proof={proof}" : throw NotSetUp(provider);
    }

    private static IOException NotSetUp(string provider) =>
        new($"{provider} is not set up for this server. Create an account. If you have one, \"Forgot password?\" gives it a password.");

    private static string Read(string variable) => (Environment.GetEnvironmentVariable(variable) ?? "").Trim();
}
