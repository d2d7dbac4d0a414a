using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Http.Json;
using System.Text.Json;
using KorvelEngine;

namespace Quorrin.Bench;

/// <summary>The real game goes through all its modes again and again; nothing may pile up.</summary>
public sealed class TourComparison : Comparison
{
    private const int Laps = 20;
    private const string Hub = SceneNameConfig.MENU_MOBILE_SCENE;
    private const string Password = "warm-kettle";

    // The hub gives the region servers so long before it enters the island.
    private const double IslandWaitSeconds = 3;

    private static readonly string[] s_stops =
    [
        SceneNameConfig.METAVERSE_SCENE, SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE, SceneNameConfig.MINIGAME_MENU,
        SceneNameConfig.MAP_EDITOR_SCENE, SceneNameConfig.ITEM_MAKER_MENU, SceneNameConfig.ITEM_MAKER,
    ];

    private readonly BlockingCollection<string> _answers = [];
    private Process _game = null!;
    private int _errors;

    public override string Name => "tour";
    public override string Summary => "hub, island, battle, arcade, editor and item maker, 20 times in one run (needs a display)";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        StartGame(new BenchMaster("--parent", $"{Environment.ProcessId}", "--folk", "off"));
        Await(Hub);
        var slowest = new Dictionary<string, double>();
        Dictionary<string, double> second = [];
        for (var lap = 1; lap <= Laps; lap++)
        {
            foreach (var stop in s_stops.SelectMany(stop => new[] { stop, Hub }))
                slowest[stop] = Math.Max(slowest.GetValueOrDefault(stop), Go(stop));
            if (lap == 2) second = TakeCensus();
        }

        foreach (var (what, count) in TakeCensus())
        {
            figures.Add($"{what} after the last lap", count, "");
            figures.Add($"{what} beside the second lap", count / second[what], "times", aim: 1.1);
        }

        foreach (var (scene, seconds) in slowest) figures.Add($"the slowest change to {scene}", seconds, "s", aim: 2);
        figures.Add("errors in the log", _errors, "", aim: 1);
        _game.StandardInput.Close();
        _game.WaitForExit();
    }

    private void StartGame(BenchMaster master)
    {
        using var http = new HttpClient();
        var account = new { username = "tourist", password = Password, email = "tourist@example.org" };
        http.PostAsJsonAsync($"{master.Address}/v1/client/register", account).Result.EnsureSuccessStatusCode();

        var program = Path.Combine(AppContext.BaseDirectory, "../../Game/release/Quorrin");
        string[] arguments = ["--witness", "--size", "800x450", "--master", master.Address, "-user", account.username, "--scene", Hub];
        _game = Process.Start(new ProcessStartInfo(program, arguments)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            RedirectStandardError = true,
            Environment = { ["QUORRIN_DATA"] = Path.Combine(master.Folder, "player"), ["QUORRIN_PASSWORD"] = Password },
        })!;
        _game.OutputDataReceived += (_, line) => HandleLine(line.Data ?? "");
        _game.ErrorDataReceived += (_, line) => HandleLine(line.Data ?? "");
        _game.BeginOutputReadLine();
        _game.BeginErrorReadLine();
    }

    private void HandleLine(string line)
    {
        if (line.Split("witness: ") is ["", var answer]) _answers.Add(answer);
        if (!line.StartsWith("Error:") && !line.StartsWith("Exception:")) return;

        Interlocked.Increment(ref _errors);
        Console.Error.WriteLine(line);
    }

    private double Go(string scene)
    {
        var clock = Stopwatch.StartNew();
        Ask($"go {scene}");
        Await(scene);
        var seconds = clock.Elapsed.TotalSeconds - (scene == SceneNameConfig.METAVERSE_SCENE ? IslandWaitSeconds : 0);

        // Long enough for what a scene starts in its first frames.
        Thread.Sleep(500);
        return seconds;
    }

    private void Await(string scene)
    {
        var clock = Stopwatch.StartNew();
        while (Ask($"arrived {scene}") != "true")
        {
            if (clock.Elapsed.TotalSeconds > 60) throw new TimeoutException($"The game does not arrive in '{scene}'.");
            Thread.Sleep(20);
        }
    }

    private Dictionary<string, double> TakeCensus() => JsonSerializer.Deserialize<Dictionary<string, double>>(Ask("census"))!;

    private string Ask(string question)
    {
        _game.StandardInput.WriteLine(question);
        return _answers.TryTake(out var answer, TimeSpan.FromSeconds(60))
            ? answer
            : throw new TimeoutException($"The game does not answer '{question}'.");
    }
}
