using System.Globalization;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Date and time of the saved game, and a ring that fills until noon and empties after it.</summary>
public class TimeClockUI : Script
{
    public Label day_txt = null!, time_txt = null!;
    public Ring clock_fill = null!;

    private (DateTime Date, float Hour)? _shown;

    public static TimeClockUI AddTo(Widget parent)
    {
        var pill = parent.AddRow(12).Named("Clock").Tall(52);
        pill.Look = Look.Glass;
        pill.Corner = 26;
        pill.Padding = new Sides(7, 0, 20, 0);
        var clock = pill.Object.Add<TimeClockUI>();
        clock.clock_fill = pill.AddWidget<Ring>().Sized(40, 40);
        clock.clock_fill.HasGlass = false;
        clock.clock_fill.Thickness = 6;
        clock.time_txt = pill.AddLabel("", TextStyle.Label.WithWeight(Weight.Bold));
        clock.day_txt = pill.AddNote("");
        return clock;
    }

    protected override void OnFrame()
    {
        if (PlayerData.Get() is not { } game || _shown == (game.currentTime.Date, game.day_time)) return;

        var hour = game.day_time;
        _shown = (game.currentTime.Date, hour);
        day_txt.Text = game.currentTime.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture);
        // A whole minute as a part of an hour may fall a hair short of itself.
        var minutes = (int)(hour * 60 + 0.01f);
        time_txt.Text = $"{minutes / 60}:{minutes % 60:00}";
        clock_fill.IsAnticlockwise = hour > 12;
        clock_fill.FillAmount = hour > 12 ? 2 - hour / 12 : hour / 12;
        clock_fill.Icon = hour is >= 6 and < 18 ? Icons.Sun : Icons.Moon;
    }
}
