/*
 * Opens and closes the check-in calendar and chooses the popup that lies over it. Show has
 * dailyRewardPanel ask the server, and the day and week cells then call the Show...Panel methods,
 * which go through Open. A missed day passes two questions, ShowCheckInMissedPanel and
 * ShowLateCheckInPanel, before OnButtonLateCheckInConfirm sends the request. The day in question
 * is kept in dailyRewardPanel, so it must be set there before the first question opens.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Engine.Pictures;

namespace KorvelEngine.Game;

/// <summary>The calendar of the daily check-in with its popups, of which one at most is shown.</summary>
public partial class CheckInCanvas : Script
{
    public WindowPanel PanelReward = null!;
    public DailyRewardPanel dailyRewardPanel = null!;
    public Button ButtonClose = null!;

    /// <summary>The present of each week.</summary>
    public List<Sprite?> specialRewardItemSprites = [];

    public MessageCard PanelSpecialRewardSuccess = null!;
    public Label TextSpecialRewardSuccessPrizePoint = null!, TextSpecialRewardSuccessPrizeItem = null!;
    public Image ImageSpecialRewardSuccessPrize = null!;
    public Button ButtonSpecialRewardSuccessConfirm = null!;

    // One popup with two faces: for today, and for a day that was made up.
    public MessageCard PanelDailyRewardSuccess = null!;
    public Widget SubPanelDailyRewardSuccessPopup = null!, SubPanelLateCheckInSuccessPopup = null!;
    public Label TextDailyRewardSuccess = null!, TextLateCheckInSuccess = null!;
    public Button ButtonDailyRewardSuccessConfirm = null!;

    public MessageCard PanelCheckInError = null!, PanelCheckInMissed = null!, PanelLateCheckIn = null!;
    public Label TextCheckInErrorMessage = null!, TextCheckInMissedMessage = null!, TextCheckInMakeUpMessage = null!;
    public Button ButtonGenericErrorConfirm = null!;
    public Button ButtonCheckInMissedConfirm = null!, ButtonCheckInMissedClose = null!;
    public Button ButtonCheckInMakeUpConfirm = null!, ButtonCheckInMakeUpClose = null!;

    public void Show()
    {
        // A reply that arrives after closing can still open a popup, so they are hidden again
        // before the screen appears.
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

    public void ShowGenericErrorPanel(string message) => Open(PanelCheckInError, TextCheckInErrorMessage, message);

    public void ShowError(Exception error) => ShowGenericErrorPanel(MasterServerError.Explain(error));

    public void ShowCheckInMissedPanel(string message) => Open(PanelCheckInMissed, TextCheckInMissedMessage, message);

    public void ShowLateCheckInPanel(string message) => Open(PanelLateCheckIn, TextCheckInMakeUpMessage, message);

    public void ShowDailyRewardSuccessPanel(string message, bool isDailyReward)
    {
        // The two faces share the card, so both are switched each time; otherwise the one from the
        // last success would stay visible.
        SubPanelDailyRewardSuccessPopup.Object.SetActive(isDailyReward);
        SubPanelLateCheckInSuccessPopup.Object.SetActive(!isDailyReward);
        Open(PanelDailyRewardSuccess, isDailyReward ? TextDailyRewardSuccess : TextLateCheckInSuccess, message);
        GameSounds.Play("success");
    }

    /// <summary>
    /// prizeIndex is the week from 0 and must have an entry in specialRewardItemSprites. prizePoint
    /// is shown as given, while prizeItem goes through Translate in Open.
    /// </summary>
    public void ShowSpecialRewardSuccessPanel(string prizePoint, string prizeItem, int prizeIndex)
    {
        TextSpecialRewardSuccessPrizePoint.Text = prizePoint;
        ImageSpecialRewardSuccessPrize.Sprite = specialRewardItemSprites[prizeIndex];
        Open(PanelSpecialRewardSuccess, TextSpecialRewardSuccessPrizeItem, prizeItem);
        GameSounds.Play("arcade_win");
    }

    public void OnButtonSpecialRewardSuccessConfirm() => HideAllPopupPanels();
    public void OnButtonDailyRewardSuccessConfirm() => HideAllPopupPanels();
    public void OnButtonGenericErrorConfirm() => HideAllPopupPanels();
    public void OnButtonDailyRewardMissedClose() => HideAllPopupPanels();
    public void OnButtonLateCheckInClose() => HideAllPopupPanels();

    /// <summary>
    /// Nothing is paid yet: this names the price at the present count of made-up days and asks once
    /// more.
    /// </summary>
    public void OnButtonDailyRewardMissedConfirm() => ShowLateCheckInPanel(string.Format(
        Languages.Translate("You will need to spend {0} points to make up for this check in. Do you want to continue?"),
        dailyRewardPanel.CalculateMakeupCost()));

    public void OnButtonLateCheckInConfirm() => StartRoutine(async () =>
    {
        HideAllPopupPanels();
        // Copied before the wait, because a click on another cell changes the active index while
        // the server answers.
        var day = dailyRewardPanel.GetCurrentActiveIndex();
        if (await SingletonMasterClient.LateCheckIn(new() { index = day }) is { } error)
        {
            ShowError(error);
            return;
        }

        // Raised before the cell is set, since SetDataForSpecificIndex rewrites the tip with the
        // price of the next make-up. After an error neither step runs, and the price stays.
        dailyRewardPanel.IncreaseMakeupCount();
        dailyRewardPanel.SetDataForSpecificIndex(day, true);
        ShowDailyRewardSuccessPanel("You have make up for this check in!", isDailyReward: false);
        // Makes the panel ask for the new balance, and the hub's reminder ask for today's state.
        WonPointUpdateEvent.Trigger();
    });

    private void Open(MessageCard popup, Label text, string message)
    {
        // The text is set and the other popups are hidden before this one shows, which keeps it to
        // one popup at a time.
        text.Text = Languages.Translate(message);
        HideAllPopupPanels();
        popup.Show();
    }
}
