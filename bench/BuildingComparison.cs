using System.Diagnostics;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Text.Json.Nodes;
using Corvane.Netcode.Messages;
using Corvane.Netcode.Transport;
using Corvane.Netcode.Util;
using Corvane.Scene.Core;
using KorvelEngine;

namespace Quorrin.Bench;

/// <summary>
/// How long it takes until others see what a player builds on the shared island, also while some place and remove things without end.
/// </summary>
public sealed class BuildingComparison : Comparison
{
    private const double AimedDelay = 100;
    private const int Things = 20;
    private const int Attackers = 3;
    private const int ThingsOfAttacker = 300;

    private readonly Dictionary<string, long> _seen = [];

    public override string Name => "building";
    public override string Summary => "how soon others see what a player builds, also beside players who build and remove without end";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster();
        using var server = master.StartRegion(out var region);
        using var host = new Host(RegionConnection.CreateHostConfig());
        try
        {
            var (builder, _) = Register(master.Address, "builder");
            var (_, token) = Register(master.Address, "witness");
            var listener = new PeerEvents();
            listener.OnReceive += (_, reader, _) => Note(reader);
            var witness = host.Connect(region, RegionConnection.CreatePeerConfig(), listener);
            if (!SpinWait.SpinUntil(() => witness.Connected, 8000)) throw new InvalidOperationException("The region does not answer.");
            witness.Send(new NetworkMessageComponent(
                new(0, 8, 1, NetworkIds.PlayerAuthenticator), new ClientAuthenticationRequestMessage(token)));
            Thread.Sleep(2000);

            Build(builder, row: 78);   // all code runs for the first time
            figures.Add("longest delay, quiet", Build(builder, row: 80), "ms", AimedDelay);
            using var stop = new CancellationTokenSource();
            var attacks = Enumerable.Range(0, Attackers).Select(i => Task.Run(() => Flood(master.Address, i, stop.Token))).ToArray();
            Thread.Sleep(2000);
            figures.Add($"longest delay beside {Attackers} floods", Build(builder, row: 82), "ms", AimedDelay);
            stop.Cancel();
            figures.Add("refused requests of the floods", attacks.Sum(attack => attack.Result), "requests");
        }
        finally
        {
            server.Kill();
        }
    }

    /// <summary>Gives the longest delay in milliseconds.</summary>
    private double Build(HttpClient builder, int row)
    {
        var longest = 0.0;
        for (var i = 0; i < Things; i++)
        {
            var uid = $"Prop_{row * 4}_{i}_40";
            var start = Stopwatch.GetTimestamp();
            Place(builder, Lamp(row, i, column: 10)).EnsureSuccessStatusCode();
            if (!SpinWait.SpinUntil(() => Find(uid) != 0, 20_000)) throw new InvalidOperationException($"Nobody sees {uid}.");

            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start, Find(uid)).TotalMilliseconds);
            Thread.Sleep(50);
        }
        return longest;
    }

    /// <summary>Gives how many requests were refused.</summary>
    private static int Flood(string master, int number, CancellationToken stop)
    {
        var (attacker, _) = Register(master, $"attacker{number}");
        var things = Enumerable.Range(0, ThingsOfAttacker).Select(height => Lamp(90 + number * 4, height, column: 15)).ToArray();
        for (var refused = 0; ; Thread.Sleep(5))
        {
            if (stop.IsCancellationRequested) return refused;
            if (!Place(attacker, things).IsSuccessStatusCode) refused++;

            var own = attacker.PostAsJsonAsync("load_map_objects_of_account", new { itemTypes = new[] { "Prop" } }).Result
                .Content.ReadFromJsonAsync<JsonNode>().Result!["mapObjects"]!.AsArray();
            var removals = own.Select(thing => new { _id = (string?)thing!["_id"] }).ToArray();
            if (!attacker.PostAsJsonAsync("update_map_objects", new { mapObjects = removals }).Result.IsSuccessStatusCode) refused++;
        }
    }

    private static object Lamp(int row, int height, int column) =>
        new { assetId = "lamp", itemType = "Prop", subState = 1, x = row * 4, y = height, z = column * 4 };

    private static HttpResponseMessage Place(HttpClient player, params object[] things) =>
        player.PostAsJsonAsync("create_map_objects", new { mapObjects = things }).Result;

    private static (HttpClient Player, string Token) Register(string master, string username)
    {
        var http = new HttpClient { BaseAddress = new Uri($"{master}/v1/client/") };
        var account = new { username, password = "correct horse", email = $"{username}@example.org" };
        using var reply = http.PostAsJsonAsync("register", account).Result;
        var token = (string)reply.Content.ReadFromJsonAsync<JsonNode>().Result!["token"]!;
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", token);
        return (http, token);
    }

    private void Note(Reader reader)
    {
        if (NetworkMessageHeader.Read(reader).NetworkID != NetworkIds.MapUpdater) return;

        var uid = MapUpdateMessage.Read(reader).updatedMapObject?.uid ?? "";
        lock (_seen) _seen.TryAdd(uid, Stopwatch.GetTimestamp());
    }

    private long Find(string uid)
    {
        lock (_seen) return _seen.GetValueOrDefault(uid);
    }
}
