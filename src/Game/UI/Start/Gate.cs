using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Asks whether the game is open and whether this version may play.
/// Who may not reads why, and can quit; when the server is silent, try again.
/// </summary>
public static class Gate
{
    private static IMasterServer Server =>
        IMasterServer.Client ?? throw new InvalidOperationException("This build has no way to ask the server.");

    /// <summary>False when a notice stands over the screen.</summary>
    public static async Task<bool> Pass(Widget screen)
    {
        try
        {
            await Server.GameMaintenance();
            if (await Server.GameVersion(App.Version)) return true;

            Refuse(screen, "There is a new version", "Get the new one, and everything will wait where you left it.", Icons.Reload);
        }
        catch (ServerUnreachableException error)
        {
            OfferToTryAgain(screen, error.Message);
        }
        catch (Exception error)
        {
            Refuse(screen, "Closed for a moment", error.Message, Icons.Clock);
        }

        return false;
    }

    /// <summary>However the notice is closed, the game ends.</summary>
    public static void Refuse(Widget screen, string title, string reason, Icon sign) =>
        Dialog.Tell(screen, title, reason, "Quit", sign: sign).Closed.Add(App.Quit);

    // Escape tries again too: behind the notice nothing would work.
    private static void OfferToTryAgain(Widget screen, string reason) =>
        Dialog.Ask(screen, "Closed for a moment", reason, "Try again", static () => { }, "Quit", Icons.Clock, declined: App.Quit)
            .Closed.Add(SceneNav.RestartLevel);
}
