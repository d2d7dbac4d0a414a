using System.Buffers.Text;
using System.Net;
using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using System.Web;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

/// <summary>Signs in as the game's desktop and phone builds do, with the trial pages in the place of the providers.</summary>
public class ProviderTests
{
    private const string GameAddress = "http://127.0.0.1:50123/";
    private const string Email = "ana@example.org";

    [Fact]
    public async Task Google_brings_a_new_player_and_knows_the_player_next_time()
    {
        await using var server = await StartAsync();
        var ana = new TestPlayer(server, "ana");

        var tokens = await SignInWithGoogleAsync(server);
        Assert.Equal("", Text(await ana.PostAsync("/google_authenticate", tokens), "token"));
        await RefusalAsync(ana.PostAsync("/register", new { username = "ana", googleIdToken = "made up" }), HttpStatusCode.Unauthorized);
        await ana.PostAsync("/register", new { username = "ana", googleIdToken = Text(tokens, "googleIdToken") });

        ana.Token = Text(await ana.PostAsync("/google_authenticate", await SignInWithGoogleAsync(server)), "token");
        var account = await ana.GetAsync("/account");
        Assert.Equal(("ana", Email, true), (Text(account, "username"), Text(account, "email"), (bool)account["email_confirmed"]!));
    }

    [Fact]
    public async Task Facebook_comes_back_through_the_server_to_the_game_alone()
    {
        await using var server = await StartAsync();
        var ana = new TestPlayer(server, "ana");
        var redirectUri = server.Url + "/v1/client/facebook_auth_code/51236/";

        var atServer = await ApproveAsync(server, redirectUri);
        var atGame = await BrowseAsync(server, atServer.ToString());
        Assert.Equal("http://127.0.0.1:51236/" + atServer.Query, atGame.ToString());
        using (var elsewhere = await server.Http.GetAsync(atServer.ToString().Replace("51236", "8080"))) Assert.Equal(HttpStatusCode.NotFound, elsewhere.StatusCode);

        var reply = await ana.PostAsync("/facebook_authenticate", new { code = HttpUtility.ParseQueryString(atGame.Query)["code"], redirectUri });
        Assert.Equal("", Text(reply, "token"));
        await ana.PostAsync("/register", new { username = "ana", facebookToken = Text(reply, "facebookAccessToken") });
        Assert.NotEqual("", Text(await ana.PostAsync("/facebook_authenticate_mobile", new { facebookAccessToken = Text(reply, "facebookAccessToken") }), "token"));
    }

    [Fact]
    public async Task Apple_sends_a_token_to_register_with()
    {
        await using var server = await StartAsync();
        var ana = new TestPlayer(server, "ana");

        var reply = await ana.PostAsync("/apple_authenticate", new { appleAuthorizationCode = HttpUtility.ParseQueryString((await ApproveAsync(server, GameAddress)).Query)["code"] });
        Assert.Equal("", Text(reply, "token"));
        await ana.PostAsync("/register", new { username = "ana", appleJwtToken = Text(reply, "registerToken") });
    }

    [Fact]
    public async Task A_provider_that_is_not_set_up_is_refused()
    {
        await using var server = await TestServer.StartAsync();

        Assert.Contains("Google", await RefusalAsync(new TestPlayer(server, "ana").PostAsync("/google_authenticate", new { googleIdToken = "x" }), HttpStatusCode.NotImplemented));
    }

    private static Task<TestServer> StartAsync() => TestServer.StartAsync(settings => settings with { TrialSignIn = true });

    private static async Task<JsonNode> SignInWithGoogleAsync(TestServer server)
    {
        const string Verifier = "a-long-random-text-that-only-the-game-knows";
        var challenge = Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(Verifier)));
        var page = await server.Http.GetStringAsync($"{server.Url}/o/oauth2/v2/auth?response_type=code&redirect_uri={Uri.EscapeDataString(GameAddress)}&state=s&code_challenge={challenge}");
        Assert.Contains(challenge, page);

        var answer = HttpUtility.ParseQueryString((await ApproveAsync(server, GameAddress, challenge)).Query);
        Assert.Equal("s", answer["state"]);

        var form = new Dictionary<string, string> { ["code"] = answer["code"]!, ["redirect_uri"] = GameAddress, ["code_verifier"] = Verifier };
        using var reply = await server.Http.PostAsync(server.Url + "/oauth2/v4/token", new FormUrlEncodedContent(form));
        var tokens = (await reply.Content.ReadFromJsonAsync<JsonNode>())!;
        return new JsonObject { ["googleAccessToken"] = Text(tokens, "access_token"), ["googleIdToken"] = Text(tokens, "id_token") };
    }

    /// <summary>Types an address into the trial page, and returns where the browser is sent.</summary>
    private static Task<Uri> ApproveAsync(TestServer server, string redirectUri, string challenge = "") =>
        BrowseAsync(server, $"{server.Url}/trial_sign_in?email={Email}&state=s&code_challenge={challenge}&redirect_uri={Uri.EscapeDataString(redirectUri)}");

    private static async Task<Uri> BrowseAsync(TestServer server, string address)
    {
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        using var reply = await browser.GetAsync(address);
        return reply.Headers.Location!;
    }
}
