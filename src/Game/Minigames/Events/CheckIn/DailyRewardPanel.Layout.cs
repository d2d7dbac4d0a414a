using Quorrin.Engine.Interface;

namespace KorvelEngine.Game;

public partial class DailyRewardPanel
{
    private const int Weeks = 4;
    private const float DayWidth = 135;
    private const float CellHeight = 136;
    private const float Gap = 14;

    private Label[] _weekdays = [];
    private Label _balance = null!, _tip = null!, _total = null!;

    public static DailyRewardPanel AddTo(WindowPanel window, CheckInCanvas screen) => window.Object.Add<DailyRewardPanel>(panel =>
    {
        window.Padding = new Sides(44, 110, 44, 28);
        panel.checkInCanvas = screen;
        panel.AddHead(window);
        for (var week = 0; week < Weeks; week++)
            panel.AddWeek(window.AddRow(Gap).After(18), week);
        window.AddSpace();
        panel.AddFoot(window.AddRow(12));
    });

    private void AddHead(WindowPanel window)
    {
        var corner = window.AddRow(36).At(Spot.TopRight, 112, 20);
        textEventDuration = corner.AddNote("", TextStyle.Body);
        _balance = corner.AddMoney(Coins.Star, "–");

        var names = window.AddRow(Gap).Tall(26);
        _weekdays = [.. Enumerable.Range(0, DaysInWeek).Select(_ => names.AddNote("", TextStyle.SmallStrong).Wide(DayWidth))];
        foreach (var name in _weekdays)
            name.TextAlign = TextAlign.Center;
        names.AddNote("Week reward", TextStyle.SmallStrong).After(24);
    }

    private void AddWeek(Row row, int week)
    {
        for (var day = 0; day < DaysInWeek; day++)
            dailyRewardSlots.Add(DailyRewardSlot.AddTo(row.AddButton("").Sized(DayWidth, CellHeight), this, week * DaysInWeek + day));
        specialRewardSlots.Add(SpecialRewardSlot.AddTo(row.AddButton("").Tall(CellHeight).After(14).Growing(), this, week));
    }

    private void AddFoot(Row foot)
    {
        foot.AddSymbol(Icons.Bulb, 24).Color = Palette.SecondInk;
        _tip = foot.AddNote("", TextStyle.Body).Growing();
        _total = foot.AddNote("", TextStyle.Body);
    }
}
