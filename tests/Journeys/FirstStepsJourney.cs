/*
 * Tries the first scene twice: in a window, where keys move the walker, and headless at ten times
 * the speed, where boxes fall. Positions come from the witness as arrays, with the height at index
 * 1 and the way forward at index 2.
 */
namespace Quorrin.Journeys;

public class FirstStepsJourney
{
    [Fact]
    public void The_first_scene_opens_in_a_window_and_one_walks_by_keys_up_to_the_wall()
    {
        using var game = new Game(arguments: ["--scene", "First Steps"]);
        game.WaitForScene("First Steps");
        float Forward() => game.Ask("object Walker")[2].GetSingle();

        game.Hold("w", "the walker is under way", () => Forward() > 0);
        game.Picture("under way").Dispose();
        game.Hold("Up", "the walker stands at the wall", () => Forward() > 3.1f);
        // The upper bound is what shows that the wall holds: a walker who got through would be
        // past 3.3.
        game.Hold("w", "the walker still stands there", () => Forward() is > 3.1f and < 3.3f);
        game.Picture("at the wall").Dispose();

        game.Press("Escape");
        Assert.Equal(0, game.WaitForEnd());
    }

    [Fact]
    public void Without_a_window_the_boxes_fall_faster_than_in_real_time()
    {
        using var game = new Game(arguments: ["--scene", "First Steps", "--headless", "--speed", "10"]);
        game.WaitForScene("First Steps");
        // At speed 10, 30 seconds of game time take about 3 real ones. The limit of 25 is below
        // 30, so a game running in real time would fail.
        game.WaitUntil("half a minute of game time", () => game.Ask("time").GetDouble() > 30, limitSeconds: 25);
        Assert.InRange(game.Ask("object Box")[1].GetSingle(), 0.4f, 0.8f);
    }
}
