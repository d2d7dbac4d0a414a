using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks whether the game is open and whether this version may play. Who may not reads why, and can only quit.</summary>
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
            if (await AskToTryAgain(screen, error.Message)) return await Pass(screen);

            App.Quit();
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

    private static async Task<bool> AskToTryAgain(Widget screen, string reason)
    {
        var tryAgain = false;
        var notice = Dialog.Ask(screen, "Closed for a moment", reason, "Try again", () => tryAgain = true, no: "Quit", sign: Icons.Clock);
        await Wait.Until(() => notice == null || !notice.IsOpen);
        return tryAgain;
    }
}
