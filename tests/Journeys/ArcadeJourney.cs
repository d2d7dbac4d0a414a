/*
 * Takes a new account from the hub through the check-in to the arcade and plays four machines in a
 * row by keys. Play starts the machine in front, PlayNext first leaves it and turns the carousel
 * by one, and Confirm waits for a result, keeps a picture of it and presses Return.
 */
namespace Quorrin.Journeys;

public class ArcadeJourney
{
    [Fact]
    public void A_newcomer_checks_in_and_plays_every_machine()
    {
        using var game = new Game(player: "ana", size: "960x540", arguments: ["--scene", "Menu Mobile"]);
        game.Arrive("Menu Mobile");
        game.Click("Check in");
        game.Click("Collect 100");
        Confirm(game, "Checked in!");
        game.Press("Escape");
        game.Click("Arcade");
        game.Arrive("Minigame Menu");
        game.WaitFor("3100 Points");

        Play(game);
        Confirm(game, "Prize popup");
        PlayNext(game);
        Confirm(game, "Prize popup");

        PlayNext(game);
        game.WaitFor("Turn the knob!");
        game.Press("Return");
        game.WaitFor("Capsule");
        game.Press("Return");
        Confirm(game, "Won");

        PlayNext(game);
        Confirm(game, "Won");
        game.WaitFor("2");
    }

    private static void PlayNext(Game game)
    {
        // Escape waits for "2", where Play waited for "3" before its second Return.
        game.WaitFor("2");
        game.Press("Escape");
        game.Press("Right");
        // Play presses Return at once, so the carousel must have stopped at the next machine
        // before.
        game.WaitUntil("the carousel to rest", () => !game.Ask("carousel").GetBoolean());
        Play(game);
    }

    private static void Play(Game game)
    {
        game.Press("Return");
        game.WaitFor("3");
        game.Press("Return");
    }

    private static void Confirm(Game game, string widget)
    {
        game.WaitFor(widget);
        game.Picture(widget).Dispose();
        game.Press("Return");
    }
}
