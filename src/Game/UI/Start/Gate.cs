using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>
/// Checks whether the game is open and whether this version may play. Otherwise a notice gives the reason, with a button to quit, or to
/// try again when the server does not answer.
/// </summary>
/// <param name="screen">What the notices open over.</param>
/// <param name="quit">What their button does.</param>
public sealed class Gate(Widget screen, Action quit)
{
    private const string LastNotice = "last_notice";

    /// <summary>The notice of a failed check; null while there is none.</summary>
    public Popup? panelMaintenance, panelVersion;

    /// <summary>False when a notice stands over the screen.</summary>
    public async Task<bool> Check()
    {
        panelMaintenance = await CheckMaintenance();
        if (panelMaintenance == null) panelVersion = await CheckVersion();
        if (panelMaintenance == null && panelVersion == null) return true;

        if (CommandLineSignIn.IsAlone) App.Fail(exitCode: 1);
        return false;
    }

    /// <summary>However the notice is closed, the game ends.</summary>
    public Popup Refuse(string title, string reason, Icon sign)
    {
        var notice = Dialog.ShowMessage(screen, title, reason, "Quit", sign: sign);
        notice.Closed.Add(quit);
        return notice;
    }

    private async Task<Popup?> CheckMaintenance()
    {
        var (answer, error) = await SingletonMasterClient.GameMaintenance();
        if (error != null) return Explain(error, "Closed for a moment", Icons.Clock);

        await TellNotice(answer?.notice ?? "");
        return null;
    }

    /// <summary>Each player reads it once. It is about what has been, and so not for those who have never played here.</summary>
    private async Task TellNotice(string text)
    {
        var last = MasterServerAddress.SettingFor(LastNotice);
        if (text == "" || text == Settings.GetText(last) || CommandLineSignIn.IsAlone) return;

        var isRead = !LastName.IsKnownHere;
        if (!isRead) Dialog.ShowMessage(screen, "News from the server", text, "Go on", sign: Icons.Bell).Closed.Add(() => isRead = true);
        await Wait.Until(() => isRead);
        Settings.Set(last, text);
    }

    private async Task<Popup?> CheckVersion()
    {
        var (answer, error) = await SingletonMasterClient.GameVersion(new() { version = App.Version });
        if (error != null) return Explain(error, "This version can't be checked", Icons.Reload);
        if (answer is { access: true }) return null;

        return Refuse("There is a new version", "Get the new one, and everything will wait where you left it.", Icons.Reload);
    }

    private Popup Explain(Exception error, string title, Icon sign)
    {
        var reason = MasterServerError.Explain(error);
        if (error is not IOException && !MasterServerError.IsSilence(error)) return Refuse(title, reason, sign);

        // Escape tries again too: behind the notice nothing would work.
        var notice = Dialog.Ask(
            screen, "The server does not answer", reason, "Try again", static () => { }, "Quit", Icons.Warning, declined: quit);
        notice.Closed.Add(SceneNav.RestartLevel);
        return notice;
    }
}
