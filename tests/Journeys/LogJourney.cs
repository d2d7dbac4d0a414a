/*
 * Starts a room server that has to fail, and checks that it ends with code 1 and that its log
 * names the log.txt which holds the reason.
 */
namespace Quorrin.Journeys;

public class LogJourney
{
    [Fact]
    public void A_game_that_ends_with_an_error_names_the_file_that_tells_why()
    {
        using var room = new Game(arguments: ["--headless", "--scene", "Room Server"]);
        room.ExpectError("The room cannot start");

        Assert.Equal(1, room.WaitForEnd());
        var file = Path.Combine(room.Data, "log.txt");
        Assert.Contains(file, room.Log);
        Assert.Contains("The room cannot start", File.ReadAllText(file));
    }
}
