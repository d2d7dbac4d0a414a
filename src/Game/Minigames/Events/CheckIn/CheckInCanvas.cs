using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The calendar of the daily check-in with its popups, of which one at most is shown.</summary>
public class CheckInCanvas : Script
{
    public DailyRewardPanel dailyRewardPanel = null!;
    public MessageCard PanelSpecialRewardSuccess = null!, PanelDailyRewardSuccess = null!;
    public MessageCard PanelCheckInError = null!, PanelCheckInMissed = null!, PanelLateCheckIn = null!;
    public Label TextSpecialRewardSuccessPrizePoint = null!, TextSpecialRewardSuccessPrizeItem = null!;
    public Image ImageSpecialRewardSuccessPrize = null!;

    private Modal _screen = null!;

    public static CheckInCanvas Add()
    {
        var screen = Modal.AddTo<Modal>(Modal.AddCanvas(null, "Check-in", order: 10), "Screen");
        return screen.Object.Add<CheckInCanvas>(calendar => calendar.Compose(screen));
    }

    public void Show()
    {
        HideAllPopupPanels();
        _screen.Show();
        dailyRewardPanel.FetchEventData();
    }

    public void HideEverything()
    {
        HideAllPopupPanels();
        _screen.Hide();
    }

    public void HideAllPopupPanels()
    {
        foreach (var popup in Object.GetAllBelow<MessageCard>(inactiveToo: true))
            popup.Hide();
    }

    public void ShowGenericErrorPanel(string message) => Open(PanelCheckInError, message);

    public void ShowError(Exception error) => ShowGenericErrorPanel(MasterServerError.Explain(error));

    public void ShowCheckInMissedPanel(string message) => Open(PanelCheckInMissed, message);

    public void ShowLateCheckInPanel(string message) => Open(PanelLateCheckIn, message);

    public void ShowDailyRewardSuccessPanel(string message, bool isDailyReward)
    {
        PanelDailyRewardSuccess.Title.Text = Languages.Translate(isDailyReward ? "Checked in!" : "Made up!");
        Open(PanelDailyRewardSuccess, message);
        GameSounds.Play("success");
    }

    public void ShowSpecialRewardSuccessPanel(string prizePoint, string prizeItem, int prizeIndex)
    {
        TextSpecialRewardSuccessPrizePoint.Text = prizePoint;
        TextSpecialRewardSuccessPrizeItem.Text = prizeItem;
        ImageSpecialRewardSuccessPrize.Sprite = ItemIcons.Get(ArcadeContent.WeeklyPrize(prizeIndex));
        Open(PanelSpecialRewardSuccess, "The present waits among your gifts.");
        GameSounds.Play("arcade_win");
    }

    public void OnButtonDailyRewardMissedConfirm() => ShowLateCheckInPanel(string.Format(
        Languages.Translate("You will need to spend {0} points to make up for this check in. Do you want to continue?"),
        dailyRewardPanel.CalculateMakeupCost()));

    public void OnButtonLateCheckInConfirm() => StartRoutine(async () =>
    {
        HideAllPopupPanels();
        var day = dailyRewardPanel.GetCurrentActiveIndex();
        if (await SingletonMasterClient.LateCheckIn(new() { index = day }) is { } error)
        {
            ShowError(error);
            return;
        }

        dailyRewardPanel.IncreaseMakeupCount();
        dailyRewardPanel.SetDataForSpecificIndex(day, true);
        ShowDailyRewardSuccessPanel("You have make up for this check in!", isDailyReward: false);
        WonPointUpdateEvent.Trigger();
    });

    private void Open(MessageCard popup, string message)
    {
        HideAllPopupPanels();
        popup.Show(message);
    }

    private void Compose(Modal screen)
    {
        _screen = screen;
        screen.BlurWorld();
        var window = screen.AddWindow("Daily check-in", Icons.Calendar, 1420, 864, HideEverything).At(Spot.Center, 0, -12);
        screen.Content = window;
        dailyRewardPanel = DailyRewardPanel.AddTo(window, this);

        AddSuccessPopups();
        AddQuestions();
        PanelCheckInError = MessageCard.AddError(screen);
    }

    private void AddSuccessPopups()
    {
        PanelDailyRewardSuccess = MessageCard.AddTo(_screen, "Day reward", null, "");
        PanelDailyRewardSuccess.Text.Style = TextStyle.Label;
        PanelDailyRewardSuccess.AddPicture(ItemIcons.Get("star"));
        PanelDailyRewardSuccess.AddAnswer("OK", HideAllPopupPanels);

        PanelSpecialRewardSuccess = MessageCard.AddTo(_screen, "Week reward", null, "");
        TextSpecialRewardSuccessPrizeItem = PanelSpecialRewardSuccess.Title;
        TextSpecialRewardSuccessPrizePoint = PanelSpecialRewardSuccess.AddLine("", TextStyle.Heading3);
        ImageSpecialRewardSuccessPrize = PanelSpecialRewardSuccess.AddPicture();
        PanelSpecialRewardSuccess.AddAnswer("OK", HideAllPopupPanels);
    }

    private void AddQuestions()
    {
        PanelCheckInMissed = MessageCard.AddTo(_screen, "Missed day", Icons.Calendar, "Missed a day?");
        PanelCheckInMissed.AddAnswer("No", HideAllPopupPanels, ButtonKind.Quiet);
        PanelCheckInMissed.AddAnswer("Yes", OnButtonDailyRewardMissedConfirm);

        PanelLateCheckIn = MessageCard.AddTo(_screen, "Make-up price", Icons.Star, "Make up");
        PanelLateCheckIn.AddAnswer("Cancel", HideAllPopupPanels, ButtonKind.Quiet);
        PanelLateCheckIn.AddAnswer("Pay", OnButtonLateCheckInConfirm);
    }
}
