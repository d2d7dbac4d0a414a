namespace Quorrin.Journeys;

public class EverySceneJourney
{
    private const string Hub = "Menu Mobile";

    // The way in, which every other journey takes, and what only the servers' own processes enter.
    private static readonly string[] s_elsewhere = ["Start", "Login", "Room Server", Hub];

    [Fact]
    public void Every_scene_starts_without_an_error()
    {
        using var game = new Game(size: "800x450", arguments: ["--scene", Hub], player: "ana");
        foreach (var scene in game.Ask("scenes").EnumerateArray().Select(name => name.GetString()!).Except(s_elsewhere))
        {
            game.Arrive(Hub);
            game.Ask($"go {scene}");
            game.Arrive(scene);
            game.WaitFrames(5);
            game.Picture(scene);
            game.Ask($"go {Hub}");
        }
    }
}
