/*
 * Draws one day cell and acts on its click. SetData works out the cell's state from hasCheckedIn
 * and from its index against the panel's today, and paints everything from that. A click either
 * explains why nothing can be collected, opens the make-up question through checkInCanvas, or runs
 * Claim for today. After a success the cell is set through the panel, not directly, so that the
 * totals and the week's present follow.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>One day of the calendar: collected, missed, today, or still ahead.</summary>
public class DailyRewardSlot : Script
{
    public static readonly Look Done = new(Accent.Play.Tint, default, 0);

    private static readonly Look s_missed = new(Palette.BadTint, default, 0);

    public DailyRewardPanel dailyRewardPanel = null!;
    public Button button = null!;
    public Symbol iconTick = null!, iconX = null!;
    public bool hasCheckedIn;

    /// <summary>The day of the event, from 0.</summary>
    public int index;

    private Symbol _star = null!;
    private Panel _shine = null!;
    private Glow _ring = null!;
    private Label _number = null!, _caption = null!;
    /// <summary>
    /// True while the server is asked, so that further clicks do not send a second request.
    /// </summary>
    private bool _isClaiming;

    private CheckInCanvas checkInCanvas => dailyRewardPanel.checkInCanvas;

    private int Today => dailyRewardPanel.GetNextAvailableCheckInIndex();

    public static DailyRewardSlot AddTo(Button button, DailyRewardPanel panel, int index) => button.Object.Add<DailyRewardSlot>(slot =>
    {
        // The order matters: Init needs the button, SetIndex writes into the label that Init
        // makes, and Reset compares the index with the panel's today.
        slot.dailyRewardPanel = panel;
        slot.button = button;
        slot.Init();
        slot.SetIndex(index);
        slot.Reset();
    });

    public void SetIndex(int index)
    {
        this.index = index;
        button.Named($"Day {index + 1}");
        _number.Text = $"{index + 1}";
    }

    public void Reset() => SetData(false);

    /// <summary>
    /// With today at 3 and nothing collected, day 1 is missed, day 3 is due and day 5 lies ahead.
    /// While today is -1, no cell is due or missed. The result is not recalculated by itself: when
    /// today or the points change, this has to be called again.
    /// </summary>
    public void SetData(bool hasCheckedIn)
    {
        this.hasCheckedIn = hasCheckedIn;
        var isDue = !hasCheckedIn && index == Today;
        var isMissed = !hasCheckedIn && index < Today;

        button.Look = hasCheckedIn ? Done : isMissed ? s_missed : isDue ? Look.Primary : Look.Card;
        // Set in both cases, so that a cell shrinks back once it is collected.
        button.Transform.LocalScale = new Vector3(isDue ? 1.05f : 1);
        iconTick.Enabled = hasCheckedIn;
        iconX.Enabled = isMissed;
        _star.Enabled = !hasCheckedIn && !isMissed;
        _ring.Enabled = isDue;
        _shine.Enabled = isDue;

        // 0 until the event's data is there; a day ahead then shows no number.
        var points = dailyRewardPanel.GetDailyWonPoint();
        _caption.Text = isMissed ? Languages.Translate("Make up")
            : isDue ? string.Format(Languages.Translate("Collect {0}"), points)
            : hasCheckedIn || points == 0 ? "" : $"{points}";
        _caption.Color = isMissed ? Palette.Bad : isDue ? Palette.Ink : Palette.SecondInk;
    }

    public void OnThisSlotClick()
    {
        // Without the dates no day is today. Another try brings them, or says why there are none.
        if (dailyRewardPanel.eventStartDate == default)
        {
            dailyRewardPanel.FetchEventData();
            return;
        }

        // Stored before any popup opens, because OnButtonLateCheckInConfirm later reads from the
        // panel which day to make up.
        dailyRewardPanel.SetCurrentActiveIndex(index);
        // Days ahead are turned away first, then collected ones. What is left is missed if it lies
        // before today, and otherwise is today itself.
        if (index > Today)
            checkInCanvas.ShowGenericErrorPanel("You cannot receive reward on this day yet.");
        else if (hasCheckedIn)
            checkInCanvas.ShowGenericErrorPanel(
                index == Today ? "You have already received reward for today." : "You have already received reward for this day.");
        else if (index < Today)
            checkInCanvas.ShowCheckInMissedPanel(string.Format(Languages.Translate(
                "You have missed the chance to receive reward on this day. Do you want to spend {0} points to make up for it?"),
                dailyRewardPanel.CalculateMakeupCost()));
        else if (!_isClaiming)
            StartRoutine(Claim);
    }

    /// <summary>
    /// The request names no day, unlike the one for a late check-in; on success this cell is the
    /// one marked. After an error the cell stays due and can be clicked again.
    /// </summary>
    private async Task Claim()
    {
        _isClaiming = true;
        var error = (await SingletonMasterClient.DailyCheckIn()).Exception;
        _isClaiming = false;
        if (error != null)
        {
            checkInCanvas.ShowError(error);
            return;
        }

        // Goes through the panel, which also renews the total and the days left of the week.
        dailyRewardPanel.SetDataForSpecificIndex(index, true);
        checkInCanvas.ShowDailyRewardSuccessPanel(AccountTexts.InWords(dailyRewardPanel.GetDailyWonPoint()), isDailyReward: true);
        WonPointUpdateEvent.Trigger();
    }

    public void Init()
    {
        button.Corner = 24;
        button.Clicked.Add(OnThisSlotClick);

        _ring = button.AddWidget<Glow>("Today").Fill(new Sides(-6, -6, -6, -12));
        _ring.Corner = 30;
        _shine = button.AddWidget<Panel>("Shine").Sized(78, 78).At(Spot.Center, 0, -8);
        _shine.Look = new Look(Palette.Milk.WithAlpha(0.85f), default, 0);
        _shine.Corner = 39;

        _number = button.AddNote("", TextStyle.SmallButton).At(14, 10);
        _star = button.AddWidget<Symbol>("Star").Sized(58, 58).At(Spot.Center, 0, -10);
        _star.Artwork = Coins.Star;
        iconTick = button.AddSymbol(Icons.Check, 64).At(Spot.Center);
        iconTick.Color = Accent.Play.Base;
        iconX = button.AddSymbol(Icons.Close, 52).At(Spot.Center, 0, -2);
        iconX.Color = Palette.Bad;
        _caption = button.AddLabel("", TextStyle.SmallButton).At(Spot.Bottom, 0, 10);
        // 135 - 20 leaves 115, so a long translation keeps 10 free on each side of the cell.
        _caption.MaxWidth = DailyRewardPanel.DayWidth - 20;
    }
}
