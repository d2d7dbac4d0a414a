namespace Quorrin.Servers.Master;

/// <summary>The calendar: points for each day on which a player comes by, missed days for a price, and a present for each whole week.</summary>
internal static class CheckIn
{
    private const int DailyPoints = 100;
    private const int WeeklyPoints = 500;
    private const int FirstMakeUpPrice = 150;
    private const int PriceRise = 50;

    public static ClientResponseEventCheckInData ShowEvent(Visit visit) =>
        new(visit.Season.Start, visit.Season.End, Season.Days, DailyPoints, WeeklyPoints, FirstMakeUpPrice, PriceRise);

    public static ClientResponseCheckIn Show(Visit visit)
    {
        var days = new bool[Season.Days];
        var makeUps = 0;
        foreach (var (day, madeUp) in visit.Data.All(
            "SELECT day, made_up FROM check_ins WHERE account_id = ?1 AND season = ?2", row => (row.GetInt32(0), row.GetBoolean(1)), visit.AccountId, visit.Season.Number))
        {
            days[day] = true;
            if (madeUp) makeUps++;
        }

        var weeks = new bool[Season.Weeks];
        foreach (var week in visit.Data.All("SELECT week FROM weekly_rewards WHERE account_id = ?1 AND season = ?2", row => row.GetInt32(0), visit.AccountId, visit.Season.Number))
            weeks[week] = true;

        return new(days.Count(claimed => claimed), makeUps, days, weeks);
    }

    public static ClientResponseCheckIn ClaimToday(Visit visit)
    {
        Claim(visit, visit.Season.DayOf(visit.Now), madeUp: false);
        return Show(visit);
    }

    public static Done MakeUp(Visit visit, ClientRequestLateCheckIn request)
    {
        if (request.index < 0 || request.index >= visit.Season.DayOf(visit.Now)) throw new Refusal("Only days that have passed can be made up.");

        var price = FirstMakeUpPrice + PriceRise * Show(visit).makeupCount;
        Claim(visit, request.index, madeUp: true);
        WonPoints.Spend(visit, price);
        return new();
    }

    public static ClientResponseSpecialCheckIn ClaimWeek(Visit visit, ClientRequestSpecialCheckIn request)
    {
        var week = request.week - 1;
        if (week is < 0 or >= Season.Weeks) throw new Refusal("There is no such week.");
        if (Show(visit).checkInData.Skip(week * 7).Take(7).Contains(false)) throw new Refusal("Check in on all seven days of this week first.");

        if (visit.Data.Run("INSERT OR IGNORE INTO weekly_rewards (account_id, season, week) VALUES (?1, ?2, ?3)", visit.AccountId, visit.Season.Number, week) == 0)
            throw new Refusal("You have already received the reward of this week.");

        WonPoints.Add(visit, WeeklyPoints);
        var prize = visit.Server.Rewards.WeeklyPrize(week);
        Inventory.Give(visit.Data, visit.AccountId, prize, visit.Now, gift: true);
        return new(prize);
    }

    private static void Claim(Visit visit, int day, bool madeUp)
    {
        if (visit.Data.Run(
            "INSERT OR IGNORE INTO check_ins (account_id, season, day, made_up) VALUES (?1, ?2, ?3, ?4)", visit.AccountId, visit.Season.Number, day, madeUp) == 0)
            throw new Refusal("You have already received the reward of this day.");

        WonPoints.Add(visit, DailyPoints);
    }
}

internal sealed record ClientResponseEventCheckInData(
    DateTime eventStartDate, DateTime eventEndDate, int eventDuration, int dailyWonPoint, int specialWonPoint, int makeupStartCost, int makeupProgressiveCost);

internal sealed record ClientResponseCheckIn(int totalCount, int makeupCount, bool[] checkInData, bool[] specialCheckInData);

internal sealed record ClientRequestLateCheckIn(int index);

internal sealed record ClientRequestSpecialCheckIn(int week);

internal sealed record ClientResponseSpecialCheckIn(string prizeReferenceId);
