/*
 * Draws the present at the end of a week and claims it on a click. The panel calls SetData for the
 * tick and then ShowDaysLeft with the number of days not collected, from which text, colour and
 * look follow. Claim asks the server, fetches the prize items, and shows the popup through
 * checkInCanvas. The tick itself is the memory of whether the present was taken; there is no
 * separate field for it.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The present for a whole week of check-ins. Whether it is due, the master server decides.</summary>
public class SpecialRewardSlot : Script
{
    public DailyRewardPanel dailyRewardPanel = null!;
    public Button button = null!;
    public Symbol iconTick = null!;

    /// <summary>The week, from 0.</summary>
    public int index;

    private Label _number = null!, _present = null!, _status = null!;
    private Image _picture = null!;
    private bool _isClaiming;

    private CheckInCanvas checkInCanvas => dailyRewardPanel.checkInCanvas;

    public static SpecialRewardSlot AddTo(Button button, DailyRewardPanel panel, int index) => button.Object.Add<SpecialRewardSlot>(slot =>
    {
        slot.dailyRewardPanel = panel;
        slot.button = button;
        // Init makes the labels and the picture that SetIndex fills. The panel must have added
        // this week's sprite by then.
        slot.Init();
        slot.SetIndex(index);
    });

    public void SetIndex(int index)
    {
        this.index = index;
        button.Named($"Week {index + 1} reward");
        _number.Text = $"{index + 1}";
        _present.Follow(ArcadeContent.WeeklyPrize(index)?.title ?? "item");
        _picture.Sprite = checkInCanvas.specialRewardItemSprites[index];
    }

    /// <summary>
    /// Leaves the status text and the look as they were, so ShowDaysLeft has to follow.
    /// </summary>
    public void SetData(bool hasCheckedIn) => iconTick.Object.SetActive(hasCheckedIn);

    public void ShowDaysLeft(int days)
    {
        var isTaken = iconTick.Object.IsActive;
        // With today at 9, week 1 starts on day 7 and is under way, while week 2 starts on day 14
        // and lies ahead. A week ahead shows its points instead of the days left.
        var isAhead = index * DailyRewardPanel.DaysInWeek > dailyRewardPanel.GetNextAvailableCheckInIndex();
        var status = isTaken ? "Collected"
            : days == 0 ? "Collect"
            : isAhead ? "+ {0} points"
            : days == 1 ? "1 day to go" : "{0} days to go";
        // Texts without a {0} ignore the number, so one call serves all five.
        _status.Text = string.Format(Languages.Translate(status), isAhead ? dailyRewardPanel.GetSpecialWonPoint() : days);
        _status.Color = isTaken ? Palette.Good : days == 0 ? Palette.Ink : Palette.SecondInk;
        button.Look = isTaken ? DailyRewardSlot.Done : days == 0 ? Look.Primary : Look.Card;
    }

    public void OnThisButtonClick()
    {
        // The days left are not checked here; a claim that comes too early is answered by the
        // server and shown as an error.
        if (!_isClaiming) StartRoutine(Claim);
    }

    private async Task Claim()
    {
        _isClaiming = true;
        // The server counts weeks from 1, while index and the list of pictures count from 0.
        var (reply, error) = await SingletonMasterClient.SpecialCheckIn(new() { week = index + 1 });
        // Fetched before NameOf looks up the name of the prize, and still under the guard against
        // a second click.
        if (error == null) await PrizeItems.Fetch();
        _isClaiming = false;
        if (error != null)
        {
            checkInCanvas.ShowError(error);
            return;
        }

        var points = AccountTexts.InWords(dailyRewardPanel.GetSpecialWonPoint());
        checkInCanvas.ShowSpecialRewardSuccessPanel(points, PrizeItems.NameOf(reply?.prizeReferenceId), index);
        // The tick must be set first, because ShowDaysLeft reads it; once it is on, the 0 no
        // longer matters.
        SetData(true);
        ShowDaysLeft(0);
        WonPointUpdateEvent.Trigger();
    }

    public void Init()
    {
        button.Corner = 24;
        button.Look = Look.Card;
        button.Clicked.Add(OnThisButtonClick);
        _picture = button.AddWidget<Image>("Picture").Sized(98, 98).At(Spot.Left, 12);

        var texts = button.AddColumn().Wide(150).At(Spot.Left, 120);
        texts.AddRow(4, week =>
        {
            week.AddNote("", TextStyle.Note).Follow("Week");
            _number = week.AddNote("", TextStyle.Note);
        });
        _present = texts.AddLabel("", TextStyle.SmallButton);
        _present.MaxLines = 2;

        var status = texts.AddRow(6);
        iconTick = status.AddSymbol(Icons.Check, 18);
        iconTick.Color = Palette.Good;
        iconTick.Object.SetActive(false);
        _status = status.AddLabel("", TextStyle.SmallStrong);
    }
}
