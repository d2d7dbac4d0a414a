/*
 * Shows the host's words for the state of the hunt and lets the player start it. Show picks the
 * words and buttons and remembers the status; OnOkButtonClick reads that status to tell whether
 * "OK" also activates the hunt. After a successful start the counter on the display is told to
 * fetch the record.
 */
using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>What the host says about the diamond hunt, and where the player begins it.</summary>
public class NPCDiamondHunterDialogueCanvas : NPCDialogueCanvas
{
    /// <summary>
    /// Set by Show. Since one button serves both to start and to close, this decides what a click
    /// on it does.
    /// </summary>
    public DiamondHunterQuestStatus currentStatus;
    public Widget NotStartedPanel = null!, InProgressPanel = null!, FinishedPanel = null!;

    private const string Title = "Diamond hunt";

    private Button _ok = null!, _back = null!;

    public static NPCDiamondHunterDialogueCanvas AddTo(Widget canvas)
    {
        var card = MessageCard.AddEmpty(canvas, "Hunt dialogue");
        return card.Object.Add<NPCDiamondHunterDialogueCanvas>(dialogue => dialogue.Compose(card));
    }

    /// <summary>
    /// There are words for NotStarted, InProgress and Finished, the three that
    /// DiamondQuest.StatusOf yields. The two statuses that follow a claim belong to DiamondPanel
    /// and would leave no words on the card.
    /// </summary>
    public void Show(DiamondHunterQuestStatus status)
    {
        var isNew = status == DiamondHunterQuestStatus.NotStarted;
        currentStatus = status;
        NotStartedPanel.Object.SetActive(isNew);
        InProgressPanel.Object.SetActive(status == DiamondHunterQuestStatus.InProgress);
        FinishedPanel.Object.SetActive(status == DiamondHunterQuestStatus.Finished);
        // "Later" is offered just when there is something to put off; otherwise "OK" closes the
        // card by itself.
        _back.Object.SetActive(isNew);
        _ok.Text = Languages.Translate(isNew ? "Start the hunt" : "OK");
        // The inherited Show without arguments, which switches the object on. It comes last, when
        // words and buttons are already right.
        Show();
    }

    public override void OnOkButtonClick()
    {
        if (currentStatus == DiamondHunterQuestStatus.NotStarted) ActivateQuest();
        // Closes without waiting for the server's answer; a failed start is told by a toast.
        Hide();
    }

    public override void OnBackButtonClick() => Hide();

    public void ActivateQuest() => StartRoutine(async () =>
    {
        if ((await SingletonMasterClient.DiamondHunterActivateProgress(new())).Exception is { } error)
        {
            Toasts.ShowBad(MasterServerError.Explain(error));
            return;
        }

        GameSounds.Play("success");
        // The answer to the activation is not used for the count, so the counter asks for the
        // record itself.
        if (DiamondHunterInfo.Get().IsAlive(out var counter)) counter.UpdateInfo();
    });

    private void Compose(MessageCard card)
    {
        questType = NPCEventType.DiamondHunter;
        ((Halo)card.AddPicture(ItemIcons.Get("diamond")).Parent!).IsLit = false;
        NotStartedPanel = card.AddWords(Title,
            "I have hidden diamonds all over the island. Find every one, and a heap of points is yours.").Words;
        InProgressPanel = card.AddWords(Title,
            "Keep looking! Try the waterfall, the summit, the barn, the forest, the bees and the far ends of the island.").Words;
        FinishedPanel = card.AddWords(Title, "You have found them all. Next season I will hide them again.").Words;
        _back = card.AddAnswer("Later", OnBackButtonClick, ButtonKind.Quiet);
        // Has no text yet, as Show sets it for each status.
        _ok = card.AddAnswer("", OnOkButtonClick);
    }
}
