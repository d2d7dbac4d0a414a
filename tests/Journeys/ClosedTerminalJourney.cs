using System.Diagnostics;

namespace Quorrin.Journeys;

public class ClosedTerminalJourney
{
    /// <summary>On macOS a click on the game opens that window, and many players end the game by closing it.</summary>
    [Fact]
    public void A_game_whose_terminal_window_is_closed_saves_first()
    {
        using var game = new Game(player: "ana", size: "640x360");
        game.Arrive("Metaverse");
        foreach (var saved in FindSaves(game)) File.Delete(saved);

        using (var signal = Process.Start("sh", ["-c", $"kill -HUP {game.ProcessId}"])) signal.WaitForExit();

        Assert.Equal(0, game.WaitForEnd());
        Assert.NotEmpty(FindSaves(game));
    }

    private static string[] FindSaves(Game game) => Directory.GetFiles(game.Data, "*.farming");
}
