/*
 * Keeps a player's calendar for the current season as rows in check_ins and weekly_rewards.
 * ClaimToday and MakeUp both go through Claim, which takes a day only once, and then settle the
 * points; ClaimWeek looks at the calendar from Show before it gives the weekly prize. Days and
 * weeks count from 0 in the tables, while the week in a request counts from 1. context.All and
 * context.Run put the player's account in ?1, so the values passed to them begin at ?2.
 */
namespace Quorrin.Servers.Master;

/// <summary>The calendar: points for each day on which a player comes by, missed days for a price, a present for each whole week.</summary>
internal static class CheckIn
{
    public static ClientResponseEventCheckInData ShowEvent(RequestContext context) => new()
    {
        eventStartDate = context.Season.Start,
        eventEndDate = context.Season.End,
        eventDuration = Season.Days,
        dailyWonPoint = context.Server.Rewards.Arcade.daily_points,
        specialWonPoint = context.Server.Rewards.Arcade.weekly_points,
        makeupStartCost = context.Server.Rewards.Arcade.first_make_up_price,
        makeupProgressiveCost = context.Server.Rewards.Arcade.make_up_price_rise,
    };

    public static ClientResponseCheckIn Show(RequestContext context)
    {
        var season = context.Season.Number;
        var claims = context.All(
            "SELECT day, made_up FROM check_ins WHERE account_id = ?1 AND season = ?2",
            row => (Day: row.GetInt32(0), MadeUp: row.GetBoolean(1)), season);
        var rewards = context.All("SELECT week FROM weekly_rewards WHERE account_id = ?1 AND season = ?2", row => row.GetInt32(0), season);

        return new()
        {
            totalCount = claims.Count,
            makeupCount = claims.Count(claim => claim.MadeUp),
            checkInData = [.. Enumerable.Range(0, Season.Days).Select(day => claims.Exists(claim => claim.Day == day))],
            specialCheckInData = [.. Enumerable.Range(0, Season.Weeks).Select(rewards.Contains)],
        };
    }

    public static ClientResponseCheckIn ClaimToday(RequestContext context)
    {
        // Throws when today is already taken, so the points below are added once a day.
        Claim(context, context.Season.DayOf(context.Now), madeUp: false);
        WonPoints.Add(context, context.Server.Rewards.Arcade.daily_points);
        return Show(context);
    }

    public static Done MakeUp(RequestContext context, ClientRequestLateCheckIn request)
    {
        var today = context.Season.DayOf(context.Now);
        // Today is refused as well: on day 5, the days 0 to 4 can be made up, and day 5 is left to
        // ClaimToday.
        if (request.index < 0 || request.index >= today) throw new Refusal("Only days that have passed can be made up.");

        var rules = context.Server.Rewards.Arcade;
        // Counted before Claim adds this day, so the first make-up costs first_make_up_price alone
        // and the third costs two rises more.
        var price = rules.first_make_up_price + rules.make_up_price_rise * Show(context).makeupCount;
        Claim(context, request.index, madeUp: true);
        WonPoints.Spend(context, price);
        WonPoints.Add(context, rules.daily_points);
        return new();
    }

    public static ClientResponseSpecialCheckIn ClaimWeek(RequestContext context, ClientRequestSpecialCheckIn request)
    {
        var week = request.week - 1;
        if (week is < 0 or >= Season.Weeks) throw new Refusal("There is no such week.");

        // Week 2 of a request is week 1 here and covers the days 7 to 13. Days that were made up
        // count like the others.
        var days = Show(context).checkInData!.Skip(week * 7).Take(7);
        if (days.Contains(false)) throw new Refusal("Check in on all seven days of this week first.");

        var claimed = context.Run(
            "INSERT OR IGNORE INTO weekly_rewards (account_id, season, week) VALUES (?1, ?2, ?3)", context.Season.Number, week);
        if (claimed == 0) throw new Refusal("You have already received the reward of this week.");

        WonPoints.Add(context, context.Server.Rewards.Arcade.weekly_points);
        var prize = context.Server.Rewards.WeeklyPrize(week);
        Inventory.GivePrize(context, prize);
        return new() { prizeReferenceId = prize };
    }

    /// <summary>
    /// The key of check_ins is account, season and day, without made_up, so a day claimed in time
    /// cannot be made up too. The insert then changes no row, and the refusal comes before the
    /// callers touch any points.
    /// </summary>
    private static void Claim(RequestContext context, int day, bool madeUp)
    {
        var claimed = context.Run(
            "INSERT OR IGNORE INTO check_ins (account_id, season, day, made_up) VALUES (?1, ?2, ?3, ?4)",
            context.Season.Number, day, madeUp);
        if (claimed == 0) throw new Refusal("You have already received the reward of this day.");
    }
}
