/*
 * Signs players in through the trial provider pages over real HTTP, against a test server that
 * each test starts for itself. ApproveAsync opens the trial page without following its redirect,
 * QueryOf takes the code out of the redirect address, and a game endpoint then trades that code or
 * token. An empty "token" in the reply means that no account belongs to the identity yet, so
 * /register has to follow with the provider's token. After that the same identity yields a real
 * token.
 */
using System.Buffers.Text;
using System.Collections.Specialized;
using System.Net;
using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using System.Web;
using KorvelEngine.Game;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

/// <summary>Signs in as the game's desktop and phone builds do, with the trial pages in the place of the providers.</summary>
public class ProviderTests
{
    /// <summary>
    /// Nothing has to listen here, because BrowseAsync reads the redirect and does not follow it.
    /// </summary>
    private const string GameAddress = "http://127.0.0.1:50123/";
    private const string Email = "ana@example.org";

    [Fact]
    public async Task Google_brings_a_new_player_and_knows_the_player_next_time()
    {
        await using var server = await StartAsync();
        var ana = new TestPlayer(server, "ana");

        var idToken = await SignInWithGoogleAsync(server);
        Assert.Equal("", (await ana.PostAsync("/google_authenticate", new { googleIdToken = idToken })).Text("token"));
        // A made-up token is refused before the name is taken: the next line registers the same
        // "ana" without trouble.
        await RefusalAsync(ana.PostAsync("/register", new { username = "ana", googleIdToken = "made up" }), HttpStatusCode.Unauthorized);
        await ana.PostAsync("/register", new { username = "ana", googleIdToken = idToken });

        // The second round gets a new id token. Its reply now carries the account's own token,
        // without which /account could not be read below.
        idToken = await SignInWithGoogleAsync(server);
        ana.Token = (await ana.PostAsync("/google_authenticate", new { googleIdToken = idToken })).Text("token");
        Assert.Equal($"ana {Email} true", (await ana.GetAsync("/account")).Show("username", "email", "email_confirmed"));
    }

    [Fact]
    public async Task Facebook_comes_back_through_the_server_to_the_game_alone()
    {
        await using var server = await StartAsync();
        var ana = new TestPlayer(server, "ana");
        // The path carries the port of the waiting game, 51236, which the server turns into an
        // address on the player's own machine.
        var redirectUri = server.Url + "/v1/client/facebook_auth_code/51236/";

        // Two hops: the provider sends the browser to the server, and the server sends it on to
        // the game with the query unchanged, so the code survives both.
        var atServer = await ApproveAsync(server, redirectUri);
        var atGame = await BrowseAsync(atServer.ToString());
        Assert.Equal("http://127.0.0.1:51236/" + atServer.Query, atGame!.ToString());
        // With 8080 in the path there is no redirect at all, so a code cannot be steered to just
        // any port.
        Assert.Null(await BrowseAsync(atServer.ToString().Replace("51236", "8080")));

        // The code is traded together with the redirectUri it was issued for. As the player is
        // unknown, the reply holds a Facebook token to register with, and the phone endpoint
        // accepts that same token afterwards.
        var reply = await ana.PostAsync("/facebook_authenticate", new { code = QueryOf(atGame)["code"], redirectUri });
        var facebookToken = reply.Text("facebookAccessToken");
        Assert.Equal("", reply.Text("token"));
        await ana.PostAsync("/register", new { username = "ana", facebookToken });
        reply = await ana.PostAsync("/facebook_authenticate_mobile", new { facebookAccessToken = facebookToken });
        Assert.NotEqual("", reply.Text("token"));
    }

    [Fact]
    public async Task Apple_sends_a_token_to_register_with()
    {
        await using var server = await StartAsync();
        var ana = new TestPlayer(server, "ana");

        // No challenge is passed here, so the trial page gets an empty one and still hands out a
        // code.
        var code = QueryOf(await ApproveAsync(server, GameAddress))["code"];
        var reply = await ana.PostAsync("/apple_authenticate", new { appleAuthorizationCode = code });
        Assert.Equal("", reply.Text("token"));
        await ana.PostAsync("/register", new { username = "ana", appleJwtToken = reply.Text("registerToken") });
    }

    /// <summary>Through a tunnel, strangers come from this machine too.</summary>
    [Fact]
    public async Task On_a_server_for_others_only_its_host_plays_Google()
    {
        // IsHost is what sets this server apart from that of StartAsync: here the trial page wants
        // a proof as well.
        await using var server = await TestServer.StartAsync(settings => settings with { TrialSignIn = true, IsHost = true });
        Task<Uri?> TryAsync(string proof) => BrowseAsync(
            $"{server.Url}/trial_sign_in?email={Email}&state=s&redirect_uri={Uri.EscapeDataString(GameAddress)}&proof={proof}");

        Assert.Null(await TryAsync(""));
        // The proof is bound to the state of the request, which is "s" in TryAsync. One made with
        // the right DevToken but for "another" is therefore refused, and a refusal shows as a
        // missing redirect.
        Assert.Null(await TryAsync(OwnerProof.Make(server.DevToken, "another")));
        Assert.NotNull(QueryOf((await TryAsync(OwnerProof.Make(server.DevToken, "s")))!)["code"]);
    }

    [Fact]
    public async Task A_provider_that_is_not_set_up_is_refused()
    {
        // Started without TrialSignIn, so no provider stands behind the endpoint and it answers
        // 501, whatever the token says.
        await using var server = await TestServer.StartAsync();
        var ana = new TestPlayer(server, "ana");

        await RefusalAsync(ana.PostAsync("/google_authenticate", new { googleIdToken = "any" }), HttpStatusCode.NotImplemented);
    }

    private static Task<TestServer> StartAsync() => TestServer.StartAsync(settings => settings with { TrialSignIn = true });

    /// <summary>What the desktop game does: a page in the browser, a code, and a secret text that only the game knows.</summary>
    private static async Task<string> SignInWithGoogleAsync(TestServer server)
    {
        // The secret itself is sent only in the last step, as code_verifier. The pages before it
        // see no more than its SHA-256 hash in Base64Url, which has no characters that need
        // escaping in a query.
        const string Secret = "a-long-random-text-that-only-the-game-knows";
        var challenge = Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(Secret)));
        var page = await server.Http.GetStringAsync($"{server.Url}/o/oauth2/v2/auth?redirect_uri={GameAddress}&code_challenge={challenge}");
        Assert.Contains(challenge, page);

        // The state must come back as it was sent; the game can tell by it that the answer belongs
        // to its own question.
        var answer = QueryOf(await ApproveAsync(server, GameAddress, challenge));
        Assert.Equal("s", answer["state"]);

        var form = new FormUrlEncodedContent([new("code", answer["code"]), new("redirect_uri", GameAddress), new("code_verifier", Secret)]);
        using var reply = await server.Http.PostAsync(server.Url + "/oauth2/v4/token", form);
        return (await reply.Content.ReadFromJsonAsync<JsonNode>())!.Text("id_token");
    }

    /// <summary>Types an address into the trial page, and returns where the browser is sent.</summary>
    private static async Task<Uri> ApproveAsync(TestServer server, string redirectUri, string challenge = "")
    {
        // The address is escaped because it is itself a value in a query; an & or # in it would
        // otherwise cut it short.
        var back = Uri.EscapeDataString(redirectUri);
        // The caller expects approval, so a refusal, which BrowseAsync returns as null, fails the
        // test where the result is used.
        return (await BrowseAsync($"{server.Url}/trial_sign_in?email={Email}&state=s&code_challenge={challenge}&redirect_uri={back}"))!;
    }

    /// <summary>Null when the browser is sent nowhere.</summary>
    private static async Task<Uri?> BrowseAsync(string address)
    {
        // With automatic redirects the client would go on to the game's address, where nobody
        // answers, and the Location header with the code would be lost.
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        using var reply = await browser.GetAsync(address);
        return reply.Headers.Location;
    }

    /// <summary>
    /// A name that is not in the query gives null, which is how a missing code shows up.
    /// </summary>
    private static NameValueCollection QueryOf(Uri address) => HttpUtility.ParseQueryString(address.Query);
}
