namespace Quorrin.Servers.Master;

/// <summary>
/// How the server proves itself to Google, Facebook and Apple, and where it asks them. Client ids and secrets come from the environment;
/// a provider without a client id is not set up.
/// </summary>
internal sealed record ProviderSettings
{
    /// <summary>The ids of all our programs that may send Google tokens. Codes of phones are made for the last one.</summary>
    public IReadOnlyList<string> GoogleClients { get; init; } = [];
    public string GoogleWebClient => GoogleClients[^1];
    public string GoogleSecret { get; init; } = "";
    public string GoogleTokens { get; init; } = "https://oauth2.googleapis.com/token";
    public string GoogleTokenInfo { get; init; } = "https://oauth2.googleapis.com/tokeninfo";

    public string FacebookClient { get; init; } = "";
    public string FacebookSecret { get; init; } = "";
    public string FacebookGraph { get; init; } = "https://graph.facebook.com";

    public string AppleClient { get; init; } = "";
    public string AppleSecret { get; init; } = "";
    public string AppleTokens { get; init; } = "https://appleid.apple.com/auth/token";

    public bool AreSetUp => GoogleClients.Count > 0 || FacebookClient != "" || AppleClient != "";

    public static ProviderSettings From(StartOptions options) => new()
    {
        GoogleClients = options.All("google-client"),
        GoogleSecret = options.Text("google-secret"),
        FacebookClient = options.Text("facebook-client"),
        FacebookSecret = options.Text("facebook-secret"),
        AppleClient = options.Text("apple-client"),
        AppleSecret = options.Text("apple-secret"),
    };

    /// <summary>The trial pages of this server in the place of the real providers.</summary>
    public static ProviderSettings ForTrials(int port) => ForTrials($"http://127.0.0.1:{port}");

    private static ProviderSettings ForTrials(string server) => new()
    {
        GoogleClients = [TrialProvider.Client],
        GoogleTokens = server + "/oauth2/v4/token",
        GoogleTokenInfo = server + "/tokeninfo",
        FacebookClient = TrialProvider.Client,
        FacebookGraph = server,
        AppleClient = TrialProvider.Client,
        AppleTokens = server + "/auth/token",
    };
}
