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
        game.Hold("w", "the walker still stands there", () => Forward() is > 3.1f and < 3.3f);
        game.Picture("at the wall").Dispose();

        game.Press("Escape");
        Assert.Equal(0, game.WaitForEnd());
    }
}
