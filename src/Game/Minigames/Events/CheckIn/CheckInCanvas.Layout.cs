/*
 * Builds the check-in screen: one calendar window and the popups that lie over it. Add makes the
 * modal and hands it to Compose, which keeps it in _screen, adds the window with its
 * DailyRewardPanel and then the popups. The popup buttons are wired to the OnButton methods here,
 * while many labels start empty because the Show methods fill them when a popup opens.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

public partial class CheckInCanvas
{
    private Modal _screen = null!;

    public static CheckInCanvas Add()
    {
        var screen = Modal.AddTo<Modal>(Modal.AddCanvas(null, "Check-in", order: 10), "Screen");
        return screen.Object.Add<CheckInCanvas>(calendar => calendar.Compose(screen));
    }

    private void Compose(Modal screen)
    {
        // Set before the Add methods run, because they hang their cards on it. The cards must lie
        // below this object, or HideAllPopupPanels would not find them.
        _screen = screen;
        screen.BlurWorld();
        PanelReward = screen.AddWindow("Daily check-in", Icons.Calendar, 1420, 864).At(Spot.Center, 0, -12);
        ButtonClose = PanelReward.AddTool(Icons.Close, HideEverything);
        screen.Content = PanelReward;
        // Cancelling ends in the same method as the close button, so either way the popups go
        // together with the calendar.
        screen.Cancelled = HideEverything;
        dailyRewardPanel = DailyRewardPanel.AddTo(PanelReward, this);

        AddDayReward();
        AddWeekReward();
        AddQuestions();
        AddError();
    }

    private void AddDayReward()
    {
        var popup = MessageCard.AddEmpty(_screen, "Day reward");
        popup.AddPicture(ItemIcons.Get("star"));
        (SubPanelDailyRewardSuccessPopup, TextDailyRewardSuccess) = popup.AddWords("Checked in!", "", TextStyle.Label);
        (SubPanelLateCheckInSuccessPopup, TextLateCheckInSuccess) = popup.AddWords("Made up!", "", TextStyle.Label);
        ButtonDailyRewardSuccessConfirm = popup.AddAnswer("OK", OnButtonDailyRewardSuccessConfirm);
        PanelDailyRewardSuccess = popup;
    }

    private void AddWeekReward()
    {
        var popup = MessageCard.AddTo(_screen, "Week reward", null, "", "The present waits among your gifts.");
        // The title doubles as the label for the present's name, so the card is made without one.
        TextSpecialRewardSuccessPrizeItem = popup.Title;
        TextSpecialRewardSuccessPrizePoint = popup.AddLine("", TextStyle.Heading3);
        ImageSpecialRewardSuccessPrize = popup.AddPicture();
        ButtonSpecialRewardSuccessConfirm = popup.AddAnswer("OK", OnButtonSpecialRewardSuccessConfirm);
        PanelSpecialRewardSuccess = popup;
    }

    private void AddQuestions()
    {
        PanelCheckInMissed = MessageCard.AddTo(_screen, "Missed day", Icons.Calendar, "Missed a day?");
        TextCheckInMissedMessage = PanelCheckInMissed.Text;
        ButtonCheckInMissedClose = PanelCheckInMissed.AddAnswer("No", OnButtonDailyRewardMissedClose, ButtonKind.Quiet);
        ButtonCheckInMissedConfirm = PanelCheckInMissed.AddAnswer("Yes", OnButtonDailyRewardMissedConfirm);

        PanelLateCheckIn = MessageCard.AddTo(_screen, "Make-up price", Icons.Star, "Make up");
        // AddPrice takes the confirming action first but hands back the closing button first;
        // swapping the two names below would still compile.
        TextCheckInMakeUpMessage = PanelLateCheckIn.Text;
        (ButtonCheckInMakeUpClose, ButtonCheckInMakeUpConfirm) =
            PanelLateCheckIn.AddPrice("Pay", OnButtonLateCheckInConfirm, OnButtonLateCheckInClose);
    }

    private void AddError()
    {
        PanelCheckInError = MessageCard.AddTo(_screen, "Error", Icons.Warning, "That did not work", isBad: true);
        TextCheckInErrorMessage = PanelCheckInError.Text;
        ButtonGenericErrorConfirm = PanelCheckInError.AddAnswer("OK", OnButtonGenericErrorConfirm);
    }
}
