using KorvelEngine.Game;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>What the host says about the diamond hunt, and where the player begins it.</summary>
public class NPCDiamondHunterDialogueCanvas : NPCDialogueCanvas
{
    public DiamondHunterQuestStatus currentStatus;

    private MessageCard _card = null!;
    private Button _ok = null!, _back = null!;

    public static NPCDiamondHunterDialogueCanvas AddTo(Widget canvas)
    {
        var card = MessageCard.AddTo(canvas, "Hunt dialogue", null, "Diamond hunt");
        return card.Object.Add<NPCDiamondHunterDialogueCanvas>(dialogue =>
        {
            dialogue.questType = NPCEventType.DiamondHunter;
            dialogue._card = card;
            ((Halo)card.AddPicture(ItemIcons.Get("diamond")).Parent!).IsLit = false;
            dialogue._back = card.AddAnswer("Later", dialogue.OnBackButtonClick, ButtonKind.Quiet);
            dialogue._ok = card.AddAnswer("", dialogue.OnOkButtonClick);
        });
    }

    public void Show(DiamondHunterQuestStatus status)
    {
        currentStatus = status;
        Show();

        var isNew = status == DiamondHunterQuestStatus.NotStarted;
        _back.Object.SetActive(isNew);
        _ok.Text = Languages.Translate(isNew ? "Start the hunt" : "OK");
        _card.Show(status switch
        {
            DiamondHunterQuestStatus.NotStarted =>
                "I have hidden diamonds all over the island. Find every one, and a heap of points is yours.",
            DiamondHunterQuestStatus.InProgress =>
                "Keep looking! Try the waterfall, the summit, the barn, the forest, the bees and the far ends of the island.",
            _ => "You have found them all. Next season I will hide them again.",
        });
    }

    public override void OnOkButtonClick()
    {
        if (currentStatus == DiamondHunterQuestStatus.NotStarted) ActivateQuest();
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
        if (DiamondHunterInfo.Get().IsAlive(out var counter)) counter.UpdateInfo();
    });
}
