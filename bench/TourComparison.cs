using System.Diagnostics;
using System.Text.Json;
using KorvelEngine;

namespace Quorrin.Bench;

/// <summary>The real game goes through all its modes again and again; nothing may pile up.</summary>
public sealed class TourComparison : Comparison
{
    private const int Laps = 20;
    private const string Hub = SceneNameConfig.MENU_MOBILE_SCENE;

    // The hub gives the region servers so long before it enters the island.
    private const double IslandWaitSeconds = 3;

    private static readonly string[] s_stops =
    [
        SceneNameConfig.METAVERSE_SCENE, SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE, SceneNameConfig.MINIGAME_MENU,
        SceneNameConfig.MAP_EDITOR_SCENE, SceneNameConfig.ITEM_MAKER_MENU, SceneNameConfig.ITEM_MAKER,
    ];

    // How long a newcomer takes between form and hub, at the least.
    private const int NewcomerSeconds = 30;

    private BenchGame _game = null!;

    public override string Name => "tour";
    public override string Summary => "hub, island, battle, arcade, editor and item maker, 20 times in one run (needs a display)";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        var master = new BenchMaster("--parent", $"{Environment.ProcessId}", "--folk", "off");
        Start(master, "hasty");
        figures.Add("the first way to the island, clicked at once", Go(SceneNameConfig.METAVERSE_SCENE), "s", aim: 4);
        _game.End();

        Start(master, "tourist");
        Thread.Sleep(NewcomerSeconds * 1000);
        figures.Add($"the first way to the island, clicked after {NewcomerSeconds} s", Go(SceneNameConfig.METAVERSE_SCENE), "s", aim: 1.5);
        Go(Hub);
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

        foreach (var (scene, seconds) in slowest)
            figures.Add($"the slowest change to {scene}", seconds, "s", aim: scene == SceneNameConfig.METAVERSE_SCENE ? 1.5 : 2);
        figures.Add("errors in the log", _game.Errors, "", aim: 1);
        _game.End();
    }

    /// <summary>As for a newcomer, nothing is in the cache of the graphics driver.</summary>
    private void Start(BenchMaster master, string player)
    {
        Environment.SetEnvironmentVariable("MESA_SHADER_CACHE_DIR", Path.Combine(master.Folder, $"shaders-{player}"));
        _game = new BenchGame(master, player, "--scene", Hub);
        _game.Await(Hub);
    }

    private double Go(string scene)
    {
        var clock = Stopwatch.StartNew();
        _game.Ask($"go {scene}");
        _game.Await(scene);
        var seconds = clock.Elapsed.TotalSeconds - (scene == SceneNameConfig.METAVERSE_SCENE ? IslandWaitSeconds : 0);

        // Long enough for what a scene starts in its first frames.
        Thread.Sleep(500);
        return seconds;
    }

    private Dictionary<string, double> TakeCensus() => JsonSerializer.Deserialize<Dictionary<string, double>>(_game.Ask("census"))!;
}
