/*
 * Plays through the daily check-in, the change of seasons and the diamond hunt against a test
 * server whose clock server.Advance moves on. Players act through requests, RefusalAsync takes the
 * ones that have to fail, and points and records are read back afterwards. The steps within a test
 * build on each other, so their order matters. The last test needs no server and feeds Footsteps
 * with places and times directly.
 */
using System.Net;
using System.Text.Json.Nodes;
using Corvane.Netcode.Transport;
using Quorrin.Servers.Region;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

public class EventTests
{
    [Fact]
    public async Task Missed_days_cost_more_each_time_and_a_whole_week_brings_a_present()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var terms = await ana.GetAsync("/fetch_event_data");
        var daily = terms.Number("dailyWonPoint");
        var first = terms.Number("makeupStartCost");
        var rise = terms.Number("makeupProgressiveCost");
        // Counted before the first check-in, as the base for the sum further down.
        var points = await ana.CountPointsAsync();

        await RefusalAsync(ana.PostAsync("/late_check_in", new { index = 0 }));   // nobody could have been there before today
        server.Advance(TimeSpan.FromDays(3));
        await ana.SignInAsync();
        await ana.PostAsync("/daily_check_in");
        await RefusalAsync(ana.PostAsync("/daily_check_in"));
        // Day 3 is today and already taken, and -1 is no day at all. That leaves days 0, 1 and 2
        // to make up.
        await RefusalAsync(ana.PostAsync("/late_check_in", new { index = 3 }));
        await RefusalAsync(ana.PostAsync("/late_check_in", new { index = -1 }));
        // The price rises with each day made up: first, first + rise, first + 2 * rise, together 3
        // * first + 3 * rise. Four days pay their reward, today and these three.
        for (var day = 0; day < 3; day++) await ana.PostAsync("/late_check_in", new { index = day });
        await RefusalAsync(ana.PostAsync("/late_check_in", new { index = 0 }));
        Assert.Equal(points + 4 * daily - 3 * first - 3 * rise, await ana.CountPointsAsync());

        // Only days 0 to 3 are done, and a present needs all seven. Weeks count from 1 in the
        // request, days from 0.
        await RefusalAsync(ana.PostAsync("/special_check_in", new { week = 1 }));
        for (var day = 4; day < 7; day++)
        {
            server.Advance(TimeSpan.FromDays(1));
            await ana.SignInAsync();
            await ana.PostAsync("/daily_check_in");
        }

        Assert.NotEmpty((await ana.PostAsync("/special_check_in", new { week = 1 })).Text("prizeReferenceId"));
        await RefusalAsync(ana.PostAsync("/special_check_in", new { week = 1 }));

        var record = await ana.PostAsync("/fetch_check_in_data");
        // Days 0 to 6 are done and day 7 is still to come, so the eighth entry is false.
        Assert.Equal([true, true, true, true, true, true, true, false], record.List("checkInData").Take(8).Select(day => (bool)day!));
        Assert.Equal([true, false, false, false], record.List("specialCheckInData").Select(week => (bool)week!));
    }

    [Fact]
    public async Task A_missed_day_is_not_paid_with_its_own_reward()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        // Buying 59 turns brings the balance down to the 50 points that the refusal names. The
        // price has to be covered before the reward of the made-up day is added.
        await ana.PostAsync("/minigame_egg_grab_machine_buyturn?requestTurnToBuy=59");
        server.Advance(TimeSpan.FromDays(1));
        await ana.SignInAsync();

        Assert.Equal("This costs 150 points, and you have 50.", await RefusalAsync(ana.PostAsync("/late_check_in", new { index = 0 })));
    }

    [Fact]
    public async Task A_new_season_begins_when_one_ends()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        await ana.PostAsync("/daily_check_in");
        var end = (DateTime)(await ana.GetAsync("/fetch_event_data"))["eventEndDate"]!;

        // Four weeks, as many as specialCheckInData has entries, are enough to land in the next
        // season.
        server.Advance(TimeSpan.FromDays(28));
        await ana.SignInAsync();

        var terms = await ana.GetAsync("/fetch_event_data");
        // The seasons join without gap or overlap: the new one starts one second after the old
        // one's last.
        Assert.Equal(end.AddSeconds(1), (DateTime)terms["eventStartDate"]!);
        // The check-in made before the jump belongs to the old season and must not be carried
        // over.
        Assert.Equal(0, (await ana.PostAsync("/fetch_check_in_data")).Number("totalCount"));
        await ana.PostAsync("/daily_check_in");
    }

    [Fact]
    public async Task Each_diamond_counts_once_and_the_last_one_brings_the_prize()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        Assert.Equal(2, (await ana.GetAsync("/get_minigame_diamond_hunter_event_data")).Number("totalDiamondCount"));

        var props = await ana.PostAsync("/load_map_objects", new { itemTypes = new[] { "Prop" }, minX = 0, maxX = 9, minY = 0, maxY = 9 });
        // The props in this corner of the test map are the diamonds, and a claim names one by its
        // _id.
        var diamonds = props.List("mapObjects").Select(diamond => diamond.Text("_id")).ToList();
        Task<JsonNode> Claim(string diamondId) => ana.PostAsync("/minigame_diamond_hunter_update_progress", new { diamondId });

        await RefusalAsync(Claim(diamonds[0]));    // the hunt has not begun
        await ana.PostAsync("/minigame_diamond_hunter_activate_progress", new { shouldCreateNew = false });
        await RefusalAsync(Claim("made up"));

        await Claim(diamonds[0]);
        // A repeated claim is answered without an error but must not count, or two claims of one
        // diamond would finish a hunt for two.
        Assert.False((await Claim(diamonds[0])).Is("finished"));

        // Taken after the first diamond, so the sum below shows that the last one paid the amount
        // and that claiming it again paid nothing more.
        var points = await ana.CountPointsAsync();
        var done = await Claim(diamonds[1]);
        await Claim(diamonds[1]);
        Assert.Equal((true, false, 2), (done.Is("finished"), done.Is("inProgress"), done.Number("diamondCount")));
        Assert.Equal(points + done.Number("amount"), await ana.CountPointsAsync());
    }

    [Fact]
    public async Task A_diamond_counts_only_for_who_has_walked_there()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        // Once a region server has reported in, a claim alone is no longer enough. The test above
        // has no such server, and there the claims go through without any walking.
        await ana.PostAsServerAsync("/region_update_server", new { address = "127.0.0.1:5212", connections = 1 });
        await ana.PostAsync("/minigame_diamond_hunter_activate_progress", new { shouldCreateNew = false });
        var props = await ana.PostAsync("/load_map_objects", new { itemTypes = new[] { "Prop" }, minX = 0, maxX = 9, minY = 0, maxY = 9 });
        var diamondId = props.List("mapObjects")[0].Text("_id");
        Task<JsonNode> Claim() => ana.PostAsync("/minigame_diamond_hunter_update_progress", new { diamondId });
        await RefusalAsync(Claim(), HttpStatusCode.Forbidden);

        var accountId = (await ana.PostAsServerAsync("/find_player", new { token = ana.Token })).Text("id");
        await ana.PostAsServerAsync("/update_places", new { places = new[] { new { accountId, x = 80, y = 0, z = 2 } } });
        server.Advance(TimeSpan.FromSeconds(20));
        // Neither a reported place nor the passing of 20 seconds opens the claim; what does is the
        // region server naming the diamond in /reach_diamonds.
        await RefusalAsync(Claim(), HttpStatusCode.Forbidden);

        await ana.PostAsServerAsync("/reach_diamonds", new { accountId, diamondIds = new[] { diamondId } });
        Assert.Equal(1, (await Claim()).Number("diamondCount"));
    }

    [Fact]
    public void Who_jumps_to_a_diamond_has_reached_it_no_sooner_than_by_running()
    {
        var start = HostTimestamp.Start;
        var steps = new Footsteps(default, [new("near", 5, 0, 0), new("far", 100, 0, 0)], start);
        // The calls share the same steps, so each goes on from the one before and their order
        // matters. The list is new each time and shows only what that call added.
        List<string> At(float x, double seconds)
        {
            List<string> reached = [];
            steps.Follow(new(x, 0, 0), start + HostTimespan.FromSeconds(seconds), reached);
            return reached;
        }

        Assert.Equal(["near"], At(0, 0));
        // The player stands at 100 from 0.1 seconds on, yet "far" is still out of reach after 9
        // seconds and counts after 10, when a runner could have come there.
        Assert.Empty(At(100, 0.1));
        Assert.Empty(At(100, 9));
        Assert.Equal(["far"], At(100, 10));
        // A diamond is reported once, so staying beside it adds nothing.
        Assert.Empty(At(100, 11));
    }
}
