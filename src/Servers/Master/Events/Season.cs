namespace Quorrin.Servers.Master;

/// <summary>Four weeks in which one check-in calendar, one diamond hunt and one event shop run. The next season follows at once.</summary>
internal sealed record Season(int Number, DateTime Start)
{
    public const int Days = 28;
    public const int Weeks = Days / 7;

    /// <summary>The last second that still counts.</summary>
    public DateTime End => Start.AddDays(Days).AddSeconds(-1);

    /// <param name="firstDay">The first day of the first season.</param>
    /// <param name="now">The time that the season is wanted for.</param>
    public static Season At(DateTime firstDay, DateTime now)
    {
        var number = (int)Math.Floor((now - firstDay).TotalDays / Days);
        return new(number, firstDay.AddDays(number * Days));
    }

    /// <summary>The day of the season, from 0.</summary>
    public int DayOf(DateTime now) => (now - Start).Days;
}
