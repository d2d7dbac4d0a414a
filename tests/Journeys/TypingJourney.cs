/*
 * Clicks a sign-in field and edits it: select-all lets the typed text replace the old, and
 * BackSpace turns "Jorunn x2" into "Jorunn x".
 */
namespace Quorrin.Journeys;

public class TypingJourney
{
    [Fact]
    public void One_clicks_a_field_and_types_into_it()
    {
        using var game = new Game(arguments: ["--scene", "Interface Gallery Sign-in"]);
        game.Click("Fennimore");
        game.Press("ctrl+a");
        game.Type("Jorunn x2");
        game.Press("BackSpace");
        game.WaitFor("Jorunn x");
        game.Press("Tab");
        game.Picture("typed").Dispose();
    }
}
