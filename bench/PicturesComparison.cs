using System.Diagnostics;
using System.Globalization;
using KorvelEngine;

namespace Quorrin.Bench;

/// <summary>
/// How many pictures a second the real game draws without a graphics card, for somebody who starts it for the first time. Beside it stands
/// the same game when the C library gives memory back after each pass, as it does by itself.
/// </summary>
public sealed class PicturesComparison : Comparison
{
    private const string Hub = SceneNameConfig.MENU_MOBILE_SCENE;
    private const string Island = SceneNameConfig.METAVERSE_SCENE;
    private const string Battle = SceneNameConfig.MINIGAME_BATTLEROYALE_SCENE;

    private const string UsualTrimThreshold = "131072";
    private const string Square = "62.5 44";

    // The game rests at 60 pictures a second. Only without that one sees whether it has time to spare.
    private const int MostPictures = 1000;

    private const int SecondsToSettle = 5;
    private const int SecondsToCount = 10;

    public override string Name => "pictures";
    public override string Summary => "pictures a second at Low in 1280 x 720 without a graphics card, in 12 minutes (needs a display)";
    public override int Rounds => 3;

    public override void Run(Figures figures)
    {
        Environment.SetEnvironmentVariable("LIBGL_ALWAYS_SOFTWARE", "1");
        Environment.SetEnvironmentVariable("MALLOC_TRIM_THRESHOLD_", null);
        Play((place, pictures, aim) => figures.AddAtLeast(place, pictures, "pictures a second", aim));
        Environment.SetEnvironmentVariable("MALLOC_TRIM_THRESHOLD_", UsualTrimThreshold);
        Play((place, pictures, _) => figures.Add($"{place}, when memory is given back", pictures, "pictures a second"));
    }

    private static void Play(Action<string, double, double> add)
    {
        // A newcomer has no settings yet, and nothing is in the cache of the graphics driver.
        var master = new BenchMaster("--parent", $"{Environment.ProcessId}", "--folk", "off");
        Environment.SetEnvironmentVariable("MESA_SHADER_CACHE_DIR", Path.Combine(master.Folder, "shaders"));

        var game = new BenchGame(master, null, "--size", "1280x720");
        game.Await(SceneNameConfig.LOGIN_SCENE);
        add("sign-in screen", CountPictures(game), 45);
        game.End();

        game = new BenchGame(master, "newcomer", "--size", "1280x720", "--scene", Hub);
        game.Await(Hub);
        add("hub", CountPictures(game), 60);

        Go(game, Battle);
        add("battle", CountPictures(game), 60);
        game.End();

        // Lamps cost time, and the island has the hour of the clock on the wall.
        add("island by day, on the way to the square", CountOnIsland(master, "early", hour: 12), 40);
        add("island at night, on the way to the square", CountOnIsland(master, "late", hour: 22), 40);
    }

    private static double CountOnIsland(BenchMaster master, string player, int hour)
    {
        var game = new BenchGame(master, player, "--size", "1280x720", "--scene", Hub, "--hour", $"{hour}", "--weather", "sunny");
        game.Await(Hub);
        Go(game, Island);
        game.Ask($"walk {Square}");
        var pictures = CountPictures(game);
        game.End();
        return pictures;
    }

    private static void Go(BenchGame game, string scene)
    {
        game.Ask($"go {scene}");
        game.Await(scene);
    }

    private static double CountPictures(BenchGame game)
    {
        Thread.Sleep(SecondsToSettle * 1000);
        game.Ask($"most_pictures {MostPictures}");
        var start = Stopwatch.GetTimestamp();
        var before = FrameOf(game);
        Thread.Sleep(SecondsToCount * 1000);
        return (FrameOf(game) - before) / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static int FrameOf(BenchGame game) => int.Parse(game.Ask("frame"), CultureInfo.InvariantCulture);
}
