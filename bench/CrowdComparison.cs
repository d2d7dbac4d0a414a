/*
 * Grows a crowd of simulated players on one region server and measures, size by size, how fast and
 * how completely their messages reach the others. Run starts the servers and cleans up; Grow
 * registers and connects the missing players, lets the crowd settle and calls Measure, whose
 * answer decides whether to go on. They share _players, which only grows, and no player sends
 * anything unless Play keeps calling it.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Text.Json.Nodes;

namespace Quorrin.Bench;

/// <summary>
/// More and more players on one real region server, who all see each other, until it takes too long to pass on their steps.
/// </summary>
public sealed class CrowdComparison : Comparison
{
    private const int AimedPlayers = 500;
    private const double AimedDelay = 50;   // milliseconds
    private const double SettleSeconds = 3;
    private const double MeasuredSeconds = 8;

    /// <summary>
    /// Has to ascend, as Grow only adds players, and may not pass CrowdPlayer.Most, the number of
    /// rows in the table of sending times.
    /// </summary>
    private static readonly int[] s_sizes = [50, 200, 350, AimedPlayers, 600, 700, 800, 900, CrowdPlayer.Most];

    private readonly List<CrowdPlayer> _players = [];

    public override string Name => "crowd";
    public override string Summary => "players who walk, turn and chat on one region server; they share the machine with it";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster();
        using var server = master.StartRegion(out var region);
        try
        {
            Grow(figures, master.Address, server, region);
        }
        finally
        {
            _players.ForEach(player => player.Dispose());
            // Disposing of the Process only lets go of its handle; the server itself would run on.
            server.Kill();
        }
    }

    private void Grow(Figures figures, string master, Process server, IPEndPoint region)
    {
        var largest = 0;
        foreach (var size in s_sizes)
        {
            var tokens = Register(master, size - _players.Count).GetAwaiter().GetResult();
            foreach (var token in tokens)
            {
                _players.Add(new CrowdPlayer(_players.Count, region, token));
                Play(0.01);
            }

            Play(SettleSeconds);
            // A miss below 500 players does not end the growth, so a larger size can still become
            // the largest.
            if (Measure(figures, server, size)) largest = size;
            else if (size >= AimedPlayers) break;
        }

        figures.Add($"the largest crowd below {AimedDelay} ms", largest, "players");
    }

    /// <summary>False when the server does not keep up.</summary>
    private bool Measure(Figures figures, Process server, int size)
    {
        var before = (Server: server.TotalProcessorTime, Own: Environment.CpuUsage.TotalTime,
            Bytes: _players.Sum(player => player.BytesReceived));
        _players.ForEach(player => player.IsCounted = true);
        Play(MeasuredSeconds);
        _players.ForEach(player => player.IsCounted = false);
        var serverTime = server.TotalProcessorTime - before.Server;
        var ownTime = Environment.CpuUsage.TotalTime - before.Own;
        var bytes = _players.Sum(player => player.BytesReceived) - before.Bytes;
        // Gives messages that left at the very end a second to arrive; what is still on its way
        // afterwards counts as missing.
        Play(1);

        var delays = new long[CrowdPlayer.LongestDelay];
        // Each message should reach everyone but its sender: 1000 messages among 50 players make
        // 49,000 arrivals due.
        var due = _players.Sum(player => player.TakeCounts(delays)) * (size - 1L);
        var delay = Percentile(delays, 0.99);
        var missing = 100.0 * (due - delays.Sum()) / due;
        void Add(string what, double value, string unit, double? aim = null) => figures.Add($"{size} players, {what}", value, unit, aim);

        Add("messages passed on", delays.Sum() / MeasuredSeconds, "a second");
        Add("processor time of the server", serverTime.TotalSeconds / MeasuredSeconds, "cores");
        Add("processor time of all players", ownTime.TotalSeconds / MeasuredSeconds, "cores");
        Add("bandwidth of the server", bytes / 1e6 / MeasuredSeconds, "MB/s");
        Add("bandwidth of one player", bytes / 1e3 / MeasuredSeconds / size, "kB/s");
        Add("messages that did not arrive", missing, "%", size <= AimedPlayers ? 1 : null);
        Add("delay of the 50th percentile", Percentile(delays, 0.5), "ms");
        Add("delay of the 99th percentile", delay, "ms", size <= AimedPlayers ? AimedDelay : null);
        // With nothing sent, missing is NaN, and the answer is false.
        return delay < AimedDelay && missing < 1;
    }

    /// <summary>Rounded up to whole milliseconds.</summary>
    private static int Percentile(long[] counts, double part)
    {
        // Slot i holds delays from i up to i + 1 ms, hence the 1 at the end. With counts 0, 3, 1
        // and a part of 0.5, left goes 2, -1, so slot 1 is found and the answer is 2 ms.
        var left = counts.Sum() * part;
        return Array.FindIndex(counts, count => (left -= count) <= 0) + 1;
    }

    private void Play(double seconds)
    {
        for (var clock = Stopwatch.StartNew(); clock.Elapsed.TotalSeconds < seconds; Thread.Sleep(1))
            foreach (var player in _players) player.Play();
    }

    private async Task<string[]> Register(string master, int count)
    {
        using var http = new HttpClient(new SocketsHttpHandler { MaxConnectionsPerServer = 8 });
        // Numbers go on from the players already there, so no name comes twice, and WhenAll keeps
        // their order, so each token meets the player of its number in Grow.
        return await Task.WhenAll(Enumerable.Range(_players.Count, count).Select(async number =>
        {
            var account = new { username = $"player{number}", password = "correct horse", email = $"player{number}@example.org" };
            using var reply = await http.PostAsJsonAsync($"{master}/v1/client/register", account);
            return (string)(await reply.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<JsonNode>())!["token"]!;
        }));
    }
}
