namespace Quorrin.Servers.Master;

/// <summary>The calendar: points for each day on which a player comes by, missed days for a price, a present for each whole week.</summary>
internal static class CheckIn
{
    public static ClientResponseEventCheckInData ShowEvent(Visit visit) => new()
    {
        eventStartDate = visit.Season.Start,
        eventEndDate = visit.Season.End,
        eventDuration = Season.Days,
        dailyWonPoint = visit.Server.Rewards.Arcade.daily_points,
        specialWonPoint = visit.Server.Rewards.Arcade.weekly_points,
        makeupStartCost = visit.Server.Rewards.Arcade.first_make_up_price,
        makeupProgressiveCost = visit.Server.Rewards.Arcade.make_up_price_rise,
    };

    public static ClientResponseCheckIn Show(Visit visit)
    {
        var season = visit.Season.Number;
        var claims = visit.All(
            "SELECT day, made_up FROM check_ins WHERE account_id = ?1 AND season = ?2",
            row => (Day: row.GetInt32(0), MadeUp: row.GetBoolean(1)), season);
        var rewards = visit.All("SELECT week FROM weekly_rewards WHERE account_id = ?1 AND season = ?2", row => row.GetInt32(0), season);

        return new()
        {
            totalCount = claims.Count,
            makeupCount = claims.Count(claim => claim.MadeUp),
            checkInData = [.. Enumerable.Range(0, Season.Days).Select(day => claims.Exists(claim => claim.Day == day))],
            specialCheckInData = [.. Enumerable.Range(0, Season.Weeks).Select(rewards.Contains)],
        };
    }

    public static ClientResponseCheckIn ClaimToday(Visit visit)
    {
        Claim(visit, visit.Season.DayOf(visit.Now), madeUp: false);
        WonPoints.Add(visit, visit.Server.Rewards.Arcade.daily_points);
        return Show(visit);
    }

    public static Done MakeUp(Visit visit, ClientRequestLateCheckIn request)
    {
        var today = visit.Season.DayOf(visit.Now);
        if (request.index < 0 || request.index >= today) throw new Refusal("Only days that have passed can be made up.");

        var rules = visit.Server.Rewards.Arcade;
        var price = rules.first_make_up_price + rules.make_up_price_rise * Show(visit).makeupCount;
        Claim(visit, request.index, madeUp: true);
        WonPoints.Spend(visit, price);
        WonPoints.Add(visit, rules.daily_points);
        return new();
    }

    public static ClientResponseSpecialCheckIn ClaimWeek(Visit visit, ClientRequestSpecialCheckIn request)
    {
        var week = request.week - 1;
        if (week is < 0 or >= Season.Weeks) throw new Refusal("There is no such week.");

        var days = Show(visit).checkInData!.Skip(week * 7).Take(7);
        if (days.Contains(false)) throw new Refusal("Check in on all seven days of this week first.");

        var claimed = visit.Run(
            "INSERT OR IGNORE INTO weekly_rewards (account_id, season, week) VALUES (?1, ?2, ?3)", visit.Season.Number, week);
        if (claimed == 0) throw new Refusal("You have already received the reward of this week.");

        WonPoints.Add(visit, visit.Server.Rewards.Arcade.weekly_points);
        var prize = visit.Server.Rewards.WeeklyPrize(week);
        Inventory.GivePrize(visit, prize);
        return new() { prizeReferenceId = prize };
    }

    private static void Claim(Visit visit, int day, bool madeUp)
    {
        var claimed = visit.Run(
            "INSERT OR IGNORE INTO check_ins (account_id, season, day, made_up) VALUES (?1, ?2, ?3, ?4)", visit.Season.Number, day, madeUp);
        if (claimed == 0) throw new Refusal("You have already received the reward of this day.");
    }
}
