/*
 * Signs two players in from the command line, the second on the servers that the first game
 * started.
 */
namespace Quorrin.Journeys;

public class CommandLineJourney
{
    [Fact]
    public void Two_games_sign_in_from_the_command_line_at_one_server()
    {
        using var ana = new Game(player: "ana", arguments: ["--scene", "First Steps"]);
        ana.WaitForScene("First Steps");
        using var ben = new Game(player: "ben", arguments: ["--scene", "First Steps"], beside: ana);
        ben.WaitForScene("First Steps");

        // A database in Ben's folder would mean that he had got a server of his own.
        Assert.False(File.Exists(Path.Combine(ben.Data, "master.db")));
    }
}
