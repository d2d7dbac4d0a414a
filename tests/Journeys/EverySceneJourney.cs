namespace Quorrin.Journeys;

public class EverySceneJourney
{
    private const string Hub = "Menu Mobile";

    // The way in, which every other journey takes, and what only the servers' own processes enter.
    private static readonly string[] s_elsewhere = ["Start", "Login", "Room Server", Hub];

    [Fact]
    public void Every_scene_starts_without_an_error_and_the_island_does_not_stay_in_memory()
    {
        using var game = new Game(size: "800x450", arguments: ["--scene", Hub], player: "ana");
        game.Arrive(Hub);
        var handlers = CountHandlers(game);
        foreach (var scene in game.Ask("scenes").EnumerateArray().Select(name => name.GetString()!).Except(s_elsewhere))
        {
            game.Ask($"go {scene}");
            game.Arrive(scene);
            game.WaitFrames(5);
            game.Picture(scene);
            game.Ask($"go {Hub}");
            game.Arrive(Hub);
        }

        // The island has four times as many as the hub.
        Assert.InRange(CountHandlers(game), 0, 2 * handlers);
    }

    private static int CountHandlers(Game game) => game.Ask("census").GetProperty("event handlers").GetInt32();
}
