/*
 * Lets a real game run at four times its speed while xdotool sends it random keys and clicks, and
 * watches the memory of the game and of its walkers. Run cuts the hour into minutes of the game's
 * own clock; for each, PlayUntil alternates between one deed and a look at the processes, and
 * returns the peaks. The fifth minute is then set beside the last. A click may leave the island,
 * so the scene is checked before each deed.
 */
using System.Diagnostics;
using System.Globalization;
using KorvelEngine;

namespace Quorrin.Bench;

/// <summary>Random keys and clicks on the island for an hour of its time. The memory may not grow with it.</summary>
public sealed class EveningComparison : Comparison
{
    private const int Minutes = 60;
    private const int FirstMeasured = 5;
    private const int Speed = 4;
    private const string Island = SceneNameConfig.METAVERSE_SCENE;
    private const string Hub = SceneNameConfig.MENU_MOBILE_SCENE;

    private static readonly string[] s_ways = ["w", "a", "s", "d"];

    /// <summary>
    /// Without w, a, s and d, which Play holds down to walk instead of tapping them.
    /// </summary>
    private static readonly string[] s_keys =
    [
        .. "bcefghijklmnopqrtuvxyz12345".Select(letter => $"{letter}"), "space", "Tab", "Escape", "Return",
    ];

    /// <summary>
    /// A fixed seed, so the deeds come in the same order in each run.
    /// </summary>
    private readonly Random _chance = new(1);
    private BenchMaster _master = null!;
    private BenchGame _game = null!;

    public override string Name => "evening";
    public override string Summary =>
        "memory over an hour of random keys and clicks on the island, in 15 minutes (needs a display and xdotool)";
    public override int Rounds => 1;

    public override void Run(Figures figures)
    {
        _master = new BenchMaster("--parent", $"{Environment.ProcessId}", "--folk", "on");
        _game = new BenchGame(_master, "regular", "--speed", $"{Speed}");
        _game.Await(Island);
        var start = Now();
        Dictionary<string, double> early = [];
        Dictionary<string, double> late = [];
        for (var minute = 1; minute <= Minutes; minute++)
        {
            // Each end is counted from the start, so a minute that overran does not push back the
            // later ones.
            late = PlayUntil(start + minute * 60);
            if (minute == FirstMeasured) early = late;
            if (minute % FirstMeasured == 0)
                Console.WriteLine($"minute {minute}: {string.Join(", ", late.Select(part => $"{part.Key} {part.Value:0} MB"))}");
        }

        foreach (var (part, memory) in late)
        {
            figures.Add($"{part} after an hour", memory, "MB", aim: 900);
            // A part that was not seen in the fifth minute has nothing to be compared with. Growth
            // from 500 to 590 MB gives 1.18 and meets the aim.
            if (early.TryGetValue(part, out var before)) figures.Add($"{part} beside the fifth minute", memory / before, "times", aim: 1.2);
        }

        // An aim is met below its value, so a single error misses this one.
        figures.Add("errors in the log", _game.Errors, "", aim: 1);
        _game.End();
    }

    /// <summary>The most that each process had meanwhile, in MB.</summary>
    private Dictionary<string, double> PlayUntil(double end)
    {
        var most = new Dictionary<string, double>();
        while (Now() < end)
        {
            if (_game.Ask("scene") != $"\"{Island}\"") ReturnToIsland();
            Play();
            foreach (var process in Process.GetProcessesByName("Quorrin"))
            {
                // Of several processes of the same part the largest counts, not their sum.
                if (PartOf(process) is { } part) most[part] = Math.Max(most.GetValueOrDefault(part), process.WorkingSet64 / 1e6);
                process.Dispose();
            }
        }

        return most;
    }

    /// <summary>Null for a game that somebody else plays on this machine.</summary>
    private string? PartOf(Process process)
    {
        if (process.Id == _game.ProcessId) return "the game";

        try
        {
            // The walkers run under the same process name as the game, so their arguments have to
            // tell them apart, and the master's address shows that they are ours. Linux separates
            // the arguments with zero characters.
            var arguments = File.ReadAllText($"/proc/{process.Id}/cmdline").Split('\0');
            return arguments.Contains("--npc-server") && arguments.Contains(_master.Address) ? "the walkers" : null;
        }
        catch (IOException)
        {
            return null;   // it has just ended
        }
    }

    /// <summary>
    /// Seconds on the game's clock, not the machine's: at speed 4, a minute here passes in 15 real
    /// seconds.
    /// </summary>
    private double Now() => double.Parse(_game.Ask("time"), CultureInfo.InvariantCulture);

    // Some of the buttons lead elsewhere.
    private void ReturnToIsland()
    {
        _game.Ask($"go {Hub}");
        _game.Await(Hub);
        _game.Ask($"go {Island}");
        _game.Await(Island);
    }

    private void Play()
    {
        // Half of the deeds are steps, as 2 and 3 both fall to the default; keys and clicks get a
        // quarter each.
        switch (_chance.Next(4))
        {
            case 0:
                Do("key", _chance.GetItems(s_keys, 1)[0]);
                break;
            case 1:
                Do("mousemove", $"{_chance.Next(800)}", $"{_chance.Next(450)}");
                Do("mousedown", "1", "sleep", "0.1", "mouseup", "1");
                break;
            default:
                var way = _chance.GetItems(s_ways, 1)[0];
                Do("keydown", way, "sleep", "0.5", "keyup", way);
                break;
        }
    }

    private static void Do(params string[] deeds)
    {
        // Waiting keeps the deeds apart: the sleep and the release belong to the same call, so a
        // key or button is up again before the next deed begins.
        using var tool = Process.Start("xdotool", deeds);
        tool.WaitForExit();
    }
}
