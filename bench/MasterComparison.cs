/*
 * Measures how fast a master server answers a crowd. The first run starts a BenchMaster and
 * registers the players; their tokens stay in _tokens, so later runs on the same object go
 * straight to measuring. PlayAsync then runs for all players at once, but sends the requests of
 * one player strictly one after another. The waits of everybody end in one sorted array, from
 * which the figures come. One failed request makes the whole run throw.
 */
using System.Diagnostics;
using System.Net.Http.Json;
using System.Text.Json.Nodes;

namespace Quorrin.Bench;

/// <summary>Lets 200 players ask the real master server for everything they ask during play, all at once.</summary>
public sealed class MasterComparison : Comparison
{
    private const int Players = 200;
    /// <summary>
    /// AskMixedAsync knows twelve kinds of request, so 60 lets each player send every kind five
    /// times.
    /// </summary>
    private const int RequestsOfPlayer = 60;
    private const double Aim = 2000;   // requests in a second

    private static readonly string[] s_props = ["Prop"];

    /// <summary>
    /// A player has one request open at a time, so with one connection for each nobody queues in
    /// the client.
    /// </summary>
    private readonly HttpClient _http = new(new SocketsHttpHandler { MaxConnectionsPerServer = Players });
    private readonly List<string> _tokens = [];
    private string _url = "";

    public override string Name => "master";

    public override string Summary => "mixed requests of 200 players to the master server";

    public override int Rounds => 3;

    public override void Run(Figures figures) => RunAsync(figures).GetAwaiter().GetResult();

    private async Task RunAsync(Figures figures)
    {
        if (_tokens.Count == 0) await StartAsync();

        var start = Stopwatch.GetTimestamp();
        // Select also hands PlayAsync the index, which becomes the player number.
        var waits = (await Task.WhenAll(_tokens.Select(PlayAsync))).SelectMany(all => all).Order().ToArray();
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;

        // Scaled to 2000 requests: 200 players send 12,000, so 6 s give 6 * 1000 * 2000 / 12,000 =
        // 1000 ms, just the aim. The first look into each inventory adds to the seconds but not to
        // the count.
        figures.Add($"{Aim:0} mixed requests", seconds * 1000 * Aim / waits.Length, "ms", aim: 1000);
        // Needs the sorted order: of 12,000 waits this is index 11,880, with 119 behind it.
        figures.Add("longest wait but for one request in a hundred", waits[waits.Length * 99 / 100], "ms");
    }

    private async Task StartAsync()
    {
        _url = new BenchMaster().Address + "/v1/client";
        _tokens.AddRange(await Task.WhenAll(Enumerable.Range(0, Players).Select(player => RegisterAsync("player" + player))));
    }

    private async Task<string> RegisterAsync(string username)
    {
        var reply = await AskAsync("", "/register", new { username, password = "correct horse", email = username + "@example.org" });
        return (string)reply["token"]!;
    }

    /// <summary>Returns how long each request took, in milliseconds.</summary>
    private async Task<List<double>> PlayAsync(string token, int player)
    {
        // The item that this player's updates move from slot to slot; First throws if everything
        // is equipped.
        var item = (await AskAsync(token, "/inventory_items"))["items"]!.AsArray().First(owned => !(bool)owned!["equipped"]!)!;
        var waits = new List<double>();
        for (var i = 0; i < RequestsOfPlayer; i++)
        {
            var start = Stopwatch.GetTimestamp();
            // The kind is (i + player) % 12, so players at the same i ask for different things: at
            // i = 0 player 3 loads cubes while player 9 creates a lamp.
            await AskMixedAsync(token, player, i, (string)item["inventoryItemId"]!);
            waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return waits;
    }

    /// <summary>A third of the requests changes something, as in play.</summary>
    private Task<JsonNode> AskMixedAsync(string token, int player, int i, string inventoryItemId) => ((i + player) % 12) switch
    {
        0 => AskAsync(token, "/account"),
        1 => AskAsync(token, "/get_user_won_points"),
        2 => AskAsync(token, "/inventory_items"),
        3 => AskAsync(token, "/load_map_cubes", new { minX = i % 10, maxX = i % 10 + 2, minY = 2, maxY = 4 }),
        4 => AskAsync(token, "/load_map_objects", new { itemTypes = s_props, minX = i % 10, maxX = i % 10 + 2, minY = 2, maxY = 4 }),
        5 => AskAsync(token, "/minigame_slot_machine_get_userdata"),
        6 => AskAsync(token, "/minigame_leaderboard?topPlayerCount=50"),
        7 => AskAsync(token, "/fetch_check_in_data", new { }),
        8 => AskAsync(token, "/inventory_update", new { items = new[] { new { inventoryItemId, slot = i } } }),
        9 => AskAsync(token, "/create_map_object", LampOf(player, i)),
        10 => AskAsync(token, "/send_analytics", new { timePlayed = 1.5 }),
        _ => AskAsync(token, "/refresh", new { }),
    };

    /// <summary>Each player builds on a cell of their own in the meadow.</summary>
    private static object LampOf(int player, int i) =>
        new { assetId = "lamp", itemType = "Prop", subState = 1, x = (76 + player % 40) * 4, y = i, z = (3 + player / 40) * 4 };

    /// <summary>
    /// Sends a GET without a body and a POST with one, which is why some callers pass an empty
    /// object.
    /// </summary>
    private async Task<JsonNode> AskAsync(string token, string path, object? body = null)
    {
        using var request = new HttpRequestMessage(body == null ? HttpMethod.Get : HttpMethod.Post, _url + path);
        request.Headers.TryAddWithoutValidation("Authorization", "Bearer " + token);
        if (body != null) request.Content = JsonContent.Create(body);

        using var reply = await _http.SendAsync(request);
        var text = await reply.Content.ReadAsStringAsync();
        return reply.IsSuccessStatusCode ? JsonNode.Parse(text)! : throw new InvalidOperationException($"{path}: {text}");
    }
}
