/*
 * Holds the state of the event and fills the calendar's cells from it. FetchEventData brings
 * dates, points and prices, works out today's index and then awaits FetchAndDisplayData, which
 * adds missing weeks, sets each cell and ends in ShowProgress. The cells read today's index, the
 * points and the price back from here, so these must be stored before any cell is set. A cell's
 * index is also its place in dailyRewardSlots, and seven of them belong to one SpecialRewardSlot.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

/// <summary>The days and weeks of the check-in, filled with what the master server knows.</summary>
public partial class DailyRewardPanel : Script
{
    public const int DaysInWeek = 7;

    public CheckInCanvas checkInCanvas = null!;
    public Label textEventDuration = null!;

    /// <summary>One row for each week.</summary>
    public List<Row> panelsDailyContent = [];
    /// <summary>
    /// Has to equal DaysInWeek: InitPanel counts cells by this number but gives out indexes by the
    /// other.
    /// </summary>
    public int numberOfSlotsPerContent = DaysInWeek;
    public List<DailyRewardSlot> dailyRewardSlots = [];
    public List<SpecialRewardSlot> specialRewardSlots = [];

    /// <summary>Today, counted from the first day of the event. Until that is known every day lies ahead.</summary>
    public int nextAvailableCheckInIndex = -1;
    /// <summary>
    /// A default eventStartDate means that no dates have come yet; a click on a day then fetches
    /// them instead of claiming.
    /// </summary>
    public DateTime eventStartDate, eventEndDate;
    public int dailyWonPoint, specialWonPoint;
    public int makeupStartCost, makeupProgressiveCost, makeupCount;

    /// <summary>The day that was clicked last.</summary>
    public int currentActiveIndex;

    protected override void OnCreate()
    {
        EventBus.Listen<WonPointUpdateEvent>(this, _ => ShowBalance());
        Init();
    }

    /// <summary>Fills the weeks that are still empty.</summary>
    public void Init()
    {
        // Day cells go first, so that the week's present ends up behind its seven days in the row.
        InitPanel();
        InitSpecialRewardPanel();
    }

    public void InitPanel()
    {
        // Starts at the first row without cells, so a repeated call adds nothing. With 28 cells
        // and 6 rows it starts at week 4, whose first day gets index 28.
        for (var week = dailyRewardSlots.Count / numberOfSlotsPerContent; week < panelsDailyContent.Count; week++)
            for (var day = 0; day < numberOfSlotsPerContent; day++)
                dailyRewardSlots.Add(DailyRewardSlot.AddTo(AddDayCell(panelsDailyContent[week]), this, week * DaysInWeek + day));
    }

    public void InitSpecialRewardPanel()
    {
        for (var week = specialRewardSlots.Count; week < panelsDailyContent.Count; week++)
        {
            // The picture must be in the list before the slot is made, because SetIndex reads it
            // from there by week.
            checkInCanvas.specialRewardItemSprites.Add(ItemIcons.Get(ArcadeContent.WeeklyPrize(week)));
            specialRewardSlots.Add(SpecialRewardSlot.AddTo(AddWeekCell(panelsDailyContent[week]), this, week));
        }
    }

    public int GetNextAvailableCheckInIndex() => nextAvailableCheckInIndex;

    public int GetDailyWonPoint() => dailyWonPoint;

    public int GetSpecialWonPoint() => specialWonPoint;

    public int GetCurrentActiveIndex() => currentActiveIndex;

    public void SetCurrentActiveIndex(int index) => currentActiveIndex = index;

    /// <summary>
    /// The price rises with each day made up: a start of 100 and a step of 50 give 200 after two.
    /// </summary>
    public int CalculateMakeupCost() => makeupStartCost + makeupProgressiveCost * makeupCount;

    public void IncreaseMakeupCount() => makeupCount++;

    /// <summary>
    /// Counts from midnight of the first day, whatever the hour of the start. If the event begins
    /// on a Monday at 15:00, the index becomes 1 on Tuesday at 00:00.
    /// </summary>
    public void CalculateNextAvailableCheckInIndex() => nextAvailableCheckInIndex = (Time.Universal - eventStartDate.Date).Days;

    public void SetDataForSpecificIndex(int index, bool hasCheckedIn)
    {
        dailyRewardSlots[index].SetData(hasCheckedIn);
        ShowProgress();
    }

    public void FetchEventData() => StartRoutine(async () =>
    {
        var (data, error) = await SingletonMasterClient.FetchEventData();
        if (error != null) checkInCanvas.ShowError(error);
        // Without data the old values stay, and the check-in record is not asked for.
        if (data == null) return;

        eventStartDate = data.eventStartDate;
        eventEndDate = data.eventEndDate;
        dailyWonPoint = data.dailyWonPoint;
        specialWonPoint = data.specialWonPoint;
        makeupStartCost = data.makeupStartCost;
        makeupProgressiveCost = data.makeupProgressiveCost;
        // Must follow the start date and precede the cells, which compare their index with it.
        CalculateNextAvailableCheckInIndex();
        ShowDates();
        ShowBalance();
        await FetchAndDisplayData();
    });

    public async Task FetchAndDisplayData()
    {
        var (record, error) = await SingletonMasterClient.FetchCheckInData();
        if (error != null) checkInCanvas.ShowError(error);
        else if (record == null) Log.Error("Failed to fetch daily reward data");
        if (record == null) return;

        // Whole weeks count: 42 entries give 6 rows, while 100 give 14 and are held at 12. A
        // missing list counts as 0 and leaves the rows as they are.
        AddWeeks(Math.Min(MaxWeeks, (record.checkInData?.Count ?? 0) / DaysInWeek));
        Init();
        makeupCount = record.makeupCount;
        // Cells beyond the end of the record count as not collected.
        foreach (var day in dailyRewardSlots)
            day.SetData(record.checkInData?.ElementAtOrDefault(day.index) ?? false);
        foreach (var week in specialRewardSlots)
            week.SetData(record.specialCheckInData?.ElementAtOrDefault(week.index) ?? false);

        // Comes after both loops, since the week cells need their own tick and the state of their
        // days.
        ShowProgress();
        // An index before the first or after the last cell gives null, and the focus stays where
        // it is. It also stays if the panel was closed during the wait.
        var today = dailyRewardSlots.ElementAtOrDefault(nextAvailableCheckInIndex);
        if (today != null && IsActiveAndEnabled) Focus.StartAt(today.button);
    }

    private void ShowBalance() => StartRoutine(async () =>
    {
        // A failed request leaves the last balance standing, or the dash if there was none.
        if ((await SingletonMasterClient.GetUserWonPoints()).Result is { } balance) _balance.Text = $"{balance.wonPoint}";
    });

    private void ShowDates()
    {
        textEventDuration.Text = $"{new EventDates(eventStartDate, eventEndDate)}";
        // Each row begins on the weekday of the start, so seven names serve every week. The
        // English name is cut to three letters, such as Wed, and then translated.
        for (var day = 0; day < DaysInWeek; day++)
            _weekdays[day].Text = Languages.Translate($"{eventStartDate.AddDays(day).DayOfWeek}"[..3]);
    }

    private void ShowProgress()
    {
        _tip.Text = string.Format(Languages.Translate("Missed a day? Make it up for {0} points, the next one costs {1} more."),
            CalculateMakeupCost(), makeupProgressiveCost);
        _total.Text = string.Format(Languages.Translate("{0} of {1} days collected"),
            dailyRewardSlots.Count(day => day.hasCheckedIn), dailyRewardSlots.Count);

        // Week 2 looks at the cells 14 to 20 and is told how many of them are not collected.
        foreach (var week in specialRewardSlots)
            week.ShowDaysLeft(dailyRewardSlots.Skip(week.index * DaysInWeek).Take(DaysInWeek).Count(day => !day.hasCheckedIn));
    }
}
