using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Asks whether the player really wants to leave, and takes them home. It stands on any widget.</summary>
public class PausePanelController : Script
{
    /// <summary>The player has answered "No".</summary>
    public Signal Declined { get; } = new();

    private Popup? _question;

    public void OnPauseButtonClick()
    {
        // The disk may have filled up since the last save.
        if (Find.First<Autosave>().IsAlive(out var autosave)) autosave.SaveNow();
        _question = Dialog.Ask(
            Get<Widget>()!, "Leave the island?",
            SaveSystem.Failure ?? "Your things are saved, and the boat waits until you are back.", "Yes", OnYesClick, "No", Icons.Leave,
            declined: OnNoClick);
    }

    public void OnNoClick()
    {
        if (_question != null) _question.Close();
        Declined.Raise();
    }

    public void OnYesClick() => Leaving.GoHome();
}
