namespace KorvelEngine.Game;

/// <summary>As whom the game speaks to a provider, and where.</summary>
internal sealed record ProviderClient(
    string ClientID, string AuthorizationEndpoint, string TokenRequestEndpoint = "", string ClientSecret = "");

/// <summary>
/// The game's ids at Google and Facebook; they come from the environment. Without them a master server on this machine plays both, for
/// trials. The secret of Google's web client belongs to the master server alone.
/// </summary>
internal static class AuthenticationConfig
{
    public const string FacebookGraphUserEndpoint = "https://graph.facebook.com/me";
    public const string FacebookGraphUserFields = "fields=id,email";

    private const string GoogleAuthorizationPath = "/o/oauth2/v2/auth";
    private const string GoogleTokenRequestPath = "/oauth2/v4/token";
    private const string FacebookAuthorizationPath = "/v15.0/dialog/oauth";
    private const string TrialClient = "trial";

    public static bool IsForTrials => GoogleClientID == "" && FacebookClientID == "";

    // The first of several is the one for desktops.
    private static string GoogleClientID => Read("QUORRIN_GOOGLE_CLIENT").Split(' ')[0];
    private static string GoogleClientSecret => Read("QUORRIN_GOOGLE_DESKTOP_SECRET");
    private static string FacebookClientID => Read("QUORRIN_FACEBOOK_CLIENT");

    /// <summary>An <see cref="IOException"/> tells the player when there is no such way in.</summary>
    public static ProviderClient ForGoogle(string master) => GoogleClientID == ""
        ? ForTrials("Google", master, GoogleAuthorizationPath)
        : new(GoogleClientID, $"https://accounts.google.com{GoogleAuthorizationPath}",
            $"https://www.googleapis.com{GoogleTokenRequestPath}", GoogleClientSecret);

    /// <inheritdoc cref="ForGoogle"/>
    public static ProviderClient ForFacebook(string master) => FacebookClientID == ""
        ? ForTrials("Facebook", master, FacebookAuthorizationPath)
        : new(FacebookClientID, $"https://www.facebook.com{FacebookAuthorizationPath}");

    private static ProviderClient ForTrials(string provider, string master, string path) => IsForTrials && new Uri(master).IsLoopback
        ? new(TrialClient, master + path, master + GoogleTokenRequestPath)
        : throw new IOException($"Signing in with {provider} is not set up for this server. Please choose another way.");

    private static string Read(string name) => (Environment.GetEnvironmentVariable(name) ?? "").Trim();
}
