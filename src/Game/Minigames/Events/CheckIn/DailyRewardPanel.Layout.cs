/*
 * Lays out the inside of the calendar window: a head with dates, balance and weekday names, a
 * scrolling column of weeks, and a foot with tip and total. AddTo builds these from top to bottom,
 * but the week rows stay empty until Init puts cells into them. The texts are filled later by
 * ShowDates, ShowBalance and ShowProgress.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

public partial class DailyRewardPanel
{
    // Four fit into the window; the weeks of a longer event scroll.
    private const int ShownWeeks = 4, MaxWeeks = 12;
    internal const float DayWidth = 135;
    private const float CellHeight = 136;
    private const float Gap = 14;

    private Column _weeks = null!;
    private Label[] _weekdays = [];
    private Label _balance = null!, _tip = null!, _total = null!;

    public static DailyRewardPanel AddTo(WindowPanel window, CheckInCanvas screen) => window.Object.Add<DailyRewardPanel>(panel =>
    {
        window.Padding = new Sides(44, 110, 44, 28);
        // Needed before Init meets a row, because the week cells put their pictures into this
        // canvas's list.
        panel.checkInCanvas = screen;
        panel.AddHead(window);
        panel.AddCalendar(window);
        panel.AddFoot(window.AddRow(12));
    });

    private void AddHead(WindowPanel window)
    {
        var corner = window.AddRow(36).At(Spot.TopRight, 112, 20);
        textEventDuration = corner.AddNote("", TextStyle.Body);
        _balance = corner.AddMoney(Coins.Star, "–");

        var names = window.AddRow(Gap).Tall(26);
        // Left blank because the first column is the weekday on which the event starts, known once
        // the dates arrive.
        _weekdays = [.. Enumerable.Range(0, DaysInWeek).Select(_ => names.AddNote("", TextStyle.SmallStrong).Wide(DayWidth))];
        foreach (var name in _weekdays)
            name.TextAlign = TextAlign.Center;
        names.AddNote("Week reward", TextStyle.SmallStrong).After(24);
    }

    // The view reaches beyond the cells, or it would cut off today's ring.
    private void AddCalendar(WindowPanel window)
    {
        var view = window.AddWidget<Widget>("Room").Growing().AddWidget<ScrollView>("Weeks").Fill(new Sides(-16, 0, -32, 8));
        view.BarRoom = 16;
        // One row and the gap below it, 136 + 18 = 154, so a step moves by a whole week. Change it
        // together with the gap of the column below.
        view.Step = CellHeight + 18;
        _weeks = view.Content.AddColumn(18);
        _weeks.Padding = new Sides(16, 18);
        AddWeeks(ShownWeeks);
    }

    /// <summary>
    /// Grows the list to count rows and takes none away: with 4 rows, a count of 6 adds two and a
    /// count of 3 adds none.
    /// </summary>
    private void AddWeeks(int count)
    {
        while (panelsDailyContent.Count < count) panelsDailyContent.Add(_weeks.AddRow(Gap));
    }

    private static Button AddDayCell(Row week) => week.AddButton("").Sized(DayWidth, CellHeight);

    private static Button AddWeekCell(Row week) => week.AddButton("").Tall(CellHeight).After(14).Growing();

    private void AddFoot(Row foot)
    {
        foot.AddSymbol(Icons.Bulb, 24).Color = Palette.SecondInk;
        _tip = foot.AddNote("", TextStyle.Body).Growing();
        _total = foot.AddNote("", TextStyle.Body);
    }
}
