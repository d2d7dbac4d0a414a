/*
 * Sends requests over HTTP and returns the reply's JSON, or throws RefusedException. Registering
 * or signing in stores the token that later player requests carry, so one of them comes before
 * whatever needs an account. Requests made as a server go under another path with the server's own
 * token.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text.Json.Nodes;

namespace Quorrin.Servers.Tests;

/// <summary>Talks to a server as the game does. A refusal is thrown with the server's message.</summary>
internal sealed class TestPlayer(TestServer server, string name)
{
    public const string Password = "correct horse";

    public string Name => name;

    public string Email => $"{name}@example.org";

    public string Token { get; set; } = "";

    public async Task RegisterAsync() =>
        Token = (await PostAsync("/register", new { username = name, password = Password, email = Email })).Text("token");

    /// <summary>
    /// Another password serves accounts that were not registered here, such as the one AddFolkAsync
    /// opens.
    /// </summary>
    public async Task SignInAsync(string password = Password) =>
        Token = (await PostAsync("/login", new { username = name, password })).Text("token");

    public Task<JsonNode> GetAsync(string path) => SendAsync(HttpMethod.Get, "/v1/client" + path, null, Token);

    public Task<JsonNode> PostAsync(string path, object? body = null) => SendAsync(HttpMethod.Post, "/v1/client" + path, body, Token);

    /// <summary>Asks as one of the game's other servers does.</summary>
    public Task<JsonNode> PostAsServerAsync(string path, object body) =>
        SendAsync(HttpMethod.Post, "/v1/dev" + path, body, server.DevToken);

    public async Task<int> CountPointsAsync() => (await GetAsync("/get_user_won_points")).Number("wonPoint");

    public async Task<List<JsonNode>> ListItemsAsync() => [.. (await GetAsync("/inventory_items")).List("items").OfType<JsonNode>()];

    /// <summary>What the server says when it refuses. Fails when it agrees.</summary>
    public static async Task<string> RefusalAsync(Task request, HttpStatusCode status = HttpStatusCode.BadRequest)
    {
        // ThrowsAsync wants exactly this type, so a broken connection or an unreadable reply fails
        // the test and does not pass as a refusal.
        var refused = await Assert.ThrowsAsync<RefusedException>(() => request);
        Assert.Equal(status, refused.Status);
        return refused.Message;
    }

    private async Task<JsonNode> SendAsync(HttpMethod method, string path, object? body, string token)
    {
        using var request = new HttpRequestMessage(method, server.Url + path);
        // Added without validation, so the client does not reject a token for its form before the
        // server sees it.
        request.Headers.TryAddWithoutValidation("Authorization", "Bearer " + token);
        if (body != null) request.Content = JsonContent.Create(body);

        using var reply = await server.Http.SendAsync(request);
        // Read before the status is looked at, since a refusal has its message in the JSON too. A
        // body that is not JSON throws here.
        var json = await reply.Content.ReadFromJsonAsync<JsonNode>();
        // Only 200 counts as agreement; even a 201 would be thrown as a refusal.
        return reply.StatusCode == HttpStatusCode.OK ? json! : throw new RefusedException(reply.StatusCode, json!.Text("message"));
    }
}
