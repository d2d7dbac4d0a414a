/*
 * Checks over HTTP what the servers answer about regions, battle rooms, rankings and the pay for
 * matches. Each test starts its own server with TestServer.StartAsync and adds players, who ask as
 * clients through GetAsync and PostAsync or speak as a region or room server through
 * PostAsServerAsync. The server remembers reports and requests, so the order of calls within a
 * test is part of what it checks. Tests about expiry and pay move the server's clock with Advance
 * instead of waiting.
 */
using System.Net;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

public class PlayTests
{
    /// <summary>
    /// Without configured regions the list has one server and size_x is 0. With two, the island is
    /// two strips along x, and the list of servers shrinks when one of them stays silent while the
    /// strips remain.
    /// </summary>
    [Fact]
    public async Task Region_servers_divide_the_island_into_strips()
    {
        await using var one = await TestServer.StartAsync();
        var single = await (await one.AddPlayerAsync()).GetAsync("/servers");
        Assert.Equal("0 16 1000 4", single.Show("size_x", "view_distance", "view_max_connections", "view_max_peers"));
        Assert.Equal("127.0.0.1:5212", single.List("servers").Single().Text("address"));

        await using var two = await TestServer.StartAsync(settings => settings with { Regions = ["10.0.0.1:5212", "10.0.0.2:5212"] });
        var ana = await two.AddPlayerAsync();
        // Only the second region reports, so the first keeps its count of 0 and the order of the
        // list shows which is which.
        await ana.PostAsServerAsync("/region_update_server", new { address = "10.0.0.2:5212", connections = 7 });
        var grid = await ana.GetAsync("/servers");
        Assert.Equal("2 1 6 10", grid.Show("size_x", "size_z", "max_x", "max_z"));
        Assert.Equal([0, 7], grid.List("servers").Select(region => region.Number("connections")));
        // The nesting is x, then z, then positions in the servers list: strip 0 is served by entry
        // 0, strip 1 by entry 1.
        Assert.Equal("[[[0]],[[1]]]", grid["regions"]!.ToJsonString());

        // The first region has not reported by the end of this minute and drops out. The second
        // reports again right after it and stays.
        two.Advance(TimeSpan.FromMinutes(1));
        await ana.PostAsServerAsync("/region_update_server", new { address = "10.0.0.2:5212", connections = 7, publicKey = "k2" });
        grid = await ana.GetAsync("/servers");
        Assert.Equal(["10.0.0.2:5212 k2"], grid.List("servers").Select(region => region!.Show("address", "publicKey")));
        // The positions are counted anew: the second region is now entry 0 but still serves strip
        // 1, and strip 0 is left empty. A size_x that followed the number of live servers would
        // move the borders of the strips.
        Assert.Equal("2 [[[]],[[0]]]", $"{grid.Show("size_x")} {grid["regions"]!.ToJsonString()}");
    }

    /// <param name="forwardedFor">What a web server in front, which is trusted or not, says of the caller.</param>
    [Theory]
    [InlineData(null, false, "127.0.0.1")]
    [InlineData("127.0.0.1", false, "192.0.2.7")]
    [InlineData("127.0.0.1", true, "127.0.0.1")]
    [InlineData("203.0.113.9", true, "192.0.2.7")]
    [InlineData("127.0.0.1, 203.0.113.9", true, "192.0.2.7")]   // the first is what the caller says of itself
    public async Task Only_callers_on_the_same_machine_find_the_island_beside_them(string? forwardedFor, bool isTrusted, string address)
    {
        await using var server = await TestServer.StartAsync(settings => settings with
        {
            Regions = ["192.0.2.7:5212"],
            PublicAddress = IPAddress.Parse("192.0.2.7"),
            StartsRegion = true,
            Proxies = isTrusted ? [IPAddress.Loopback] : [],
        });
        var ana = await server.AddPlayerAsync();
        // A default header goes with the requests sent after this line, so the player was added
        // without it.
        if (forwardedFor != null) server.Http.DefaultRequestHeaders.Add("X-Forwarded-For", forwardedFor);

        Assert.Equal($"{address}:5212", (await ana.GetAsync("/servers")).List("servers").Single().Text("address"));
    }

    /// <summary>
    /// A region server has only the token that a player shows it. It trades the token for the
    /// account and then uses the account's id to store places and change items in the player's
    /// name.
    /// </summary>
    [Fact]
    public async Task A_region_server_learns_who_is_there_and_speaks_for_them()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");

        var found = await ana.PostAsServerAsync("/find_player", new { token = ana.Token });
        Assert.Equal("ana", found.Text("username"));
        // An unknown token must end in 401 and not in an empty account, or a region server would
        // let strangers in.
        await RefusalAsync(ana.PostAsServerAsync("/find_player", new { token = "made up" }), HttpStatusCode.Unauthorized);

        var accountId = found.Text("id");
        await ana.PostAsServerAsync("/update_places", new { places = new[] { new { accountId, x = 3.5, y = 1, z = 2 } } });
        // The place is read back through the player's own request, which shows that the report
        // reached the account. 3.5 has an exact binary form, so comparing floats for equality
        // holds.
        Assert.Equal(3.5f, (float)(await ana.GetAsync("/account"))["x"]!);

        var hat = (await ana.ListItemsAsync()).First(item => item.Text("itemId") == "top_hat");
        var item = new { inventoryItemId = hat.Text("inventoryItemId"), equipped = true, slot = 20 };
        var record = await ana.PostAsServerAsync("/inventory_update", new { accountId, item });
        // The answer must name the owner and the definition of the item, neither of which was sent
        // as such: the request had only the account's id and the id of the inventory entry.
        Assert.Equal($"{accountId} {hat.Text("itemDefinitionId")} true", record.Show("ownerAccountId", "itemDefinitionId", "equipped"));
    }

    /// <summary>
    /// A room is offered while its last report is fresh and it is not closed. Reports after 60
    /// seconds of silence are still fresh, after 120 no longer.
    /// </summary>
    [Fact]
    public async Task Room_servers_are_offered_while_they_report()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        Task Report(string? ip, int port, int connectedPlayerCount, bool isClosed = false) =>
            ana.PostAsServerAsync("/battle_royale_update_server", new { ip, port, connectedPlayerCount, isClosed });

        await Report("10.0.0.7", 7000, 0);
        await Report("10.0.0.7", 7001, 2);
        server.Advance(TimeSpan.FromSeconds(60));
        // A room that gives no ip is listed under the address its report came from, here
        // 127.0.0.1.
        await Report(null, 7002, 0);
        await Report(null, 7003, 9, isClosed: true);
        // A second report from the same ip and port renews the entry instead of adding one. It
        // also raises the count to 5, which puts this room before 7001 with 2 and 7002 with 0.
        await Report("10.0.0.7", 7000, 5);
        // Port 0 cannot be joined, so the report is refused and leaves no trace in the list below.
        await RefusalAsync(Report("10.0.0.7", 0, 5));
        Assert.Equal(["10.0.0.7:7000", "10.0.0.7:7001", "127.0.0.1:7002"], await ListRoomsAsync(ana));

        server.Advance(TimeSpan.FromSeconds(60));
        // Room 7001 last spoke 120 seconds ago and is gone. The other two spoke 60 seconds ago.
        Assert.Equal(["10.0.0.7:7000", "127.0.0.1:7002"], await ListRoomsAsync(ana));
    }

    [Fact]
    public async Task The_host_reads_once_which_battle_room_a_player_has_not_reached()
    {
        await using var server = await TestServer.StartAsync(settings => settings with { IsHost = true });
        var ana = await server.AddPlayerAsync("ana");
        await ana.PostAsServerAsync("/battle_royale_update_server", new { ip = "10.0.0.7", port = 7000 });

        // Port 7001 belongs to no room that has reported, so it yields no line. The first 7000
        // yields one, and the repeated 7000 must not yield a second.
        foreach (var port in new[] { 7001, 7000, 7000 }) await ana.PostAsync("/battle_royale_missed_room", new { ip = "10.0.0.7", port });
        // The whole console output is compared, so any further line would fail the test, not just
        // a repeated one.
        Assert.Equal(
            "ana has not reached the battle room at 10.0.0.7:7000. Is that UDP port open in the firewall, and does the router forward it?",
            server.Console.Trim());
    }

    /// <summary>
    /// The server remembers which room holds an account and tells any other room that reports it to
    /// refuse it. The place becomes free when the holder reports without the account or falls
    /// silent.
    /// </summary>
    [Fact]
    public async Task An_account_has_one_place_among_all_rooms()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        // Answers with the refused ids, joined by spaces. An empty string means that the room may
        // keep all whom it named.
        async Task<string> ReportAsync(int port, params string[] accountIds) => string.Join(' ', (await ana.PostAsServerAsync(
            "/battle_royale_update_server", new { ip = "10.0.0.7", port, accountIds })).List("refusedAccountIds"));

        Assert.Equal("", await ReportAsync(7000, "ana", "ben"));
        Assert.Equal("ana", await ReportAsync(7001, "ana", "cleo"));
        // This report leaves out ben, which frees him, so room 7001 can take him in the next line.
        // Ana was refused there and stays with room 7000.
        Assert.Equal("", await ReportAsync(7000, "ana"));
        Assert.Equal("", await ReportAsync(7001, "ben", "cleo"));

        server.Advance(TimeSpan.FromSeconds(100));   // the first room has fallen silent
        Assert.Equal("", await ReportAsync(7001, "ana"));

        // With the clock standing still, ana leaves and returns ten times and is accepted. The
        // eleventh return, after the loop, is refused although no other room holds her.
        for (var i = 0; i < 10; i++)
        {
            // A report without ids empties the room. Without it the next report would only confirm
            // a place that ana has already.
            await ReportAsync(7001);
            Assert.Equal("", await ReportAsync(7001, "ana"));
        }
        await ReportAsync(7001);
        Assert.Equal("ana", await ReportAsync(7001, "ana"));
    }

    /// <summary>
    /// Asking for the list of rooms is the sign that a player has left. It lets another room take
    /// her while the old one still names her, but the old one cannot then claim her back.
    /// </summary>
    [Fact]
    public async Task Who_leaves_a_room_that_does_not_notice_yet_can_enter_another_but_not_both()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var id = (await ana.GetAsync("/account")).Text("id");
        async Task<int> RefuseAsync(int port) => (await ana.PostAsServerAsync(
            "/battle_royale_update_server", new { ip = "10.0.0.7", port, accountIds = new[] { id } })).List("refusedAccountIds").Count();

        // Gives room 7000 the place. The count of refusals is of no interest here.
        await RefuseAsync(7000);
        await ana.GetAsync("/battle_royale_servers");
        Assert.Equal(0, await RefuseAsync(7001));
        await ana.GetAsync("/battle_royale_servers");
        // A tuple is evaluated from left to right, so the old room speaks first. It is refused,
        // and the room that took her over keeps her.
        Assert.Equal((1, 0), (await RefuseAsync(7000), await RefuseAsync(7001)));
    }

    /// <summary>
    /// A request for rooms stays open while there is no open room, and the reports of rooms are
    /// answered with the accounts that wait. One sender address counts for one waiting account, and
    /// an account in a match does not count.
    /// </summary>
    [Fact]
    public async Task Rooms_hear_who_waits_for_one_and_of_one_sender_only_the_first()
    {
        // The test's own connection must be a trusted proxy, or the forwarded addresses would not
        // tell the senders apart.
        await using var server = await TestServer.StartAsync(settings => settings with { Proxies = [IPAddress.Loopback] });
        var players = new List<TestPlayer>();
        for (var i = 0; i < 4; i++) players.Add(await server.AddPlayerAsync());
        var ids = new List<string>();
        foreach (var player in players) ids.Add((await player.GetAsync("/account")).Text("id"));
        // Turns the awaited ids into positions in the list of players, so "1 3" means the second
        // and the fourth player.
        async Task<string> ReportAsync(bool isClosed, params string[] accountIds) => string.Join(' ', (await players[0].PostAsServerAsync(
            "/battle_royale_update_server", new { ip = "10.0.0.7", port = 7000, isClosed, accountIds }))
            .List("awaitedAccountIds").Select(id => ids.IndexOf((string)id!)));

        // A closed room is not offered, so the searches below stay open, while player 0 is known
        // to be in its match.
        await ReportAsync(isClosed: true, ids[0]);
        var searches = new List<Task>();
        foreach (var (player, sender, expected) in new[]
            { (0, "192.0.2.1", ""), (1, "192.0.2.1", "1"), (2, "192.0.2.1", "1"), (3, "192.0.2.9", "1 3") })
        {
            // Add appends to a header that is already there, so without the removal the request
            // would carry several senders.
            server.Http.DefaultRequestHeaders.Remove("X-Forwarded-For");
            server.Http.DefaultRequestHeaders.Add("X-Forwarded-For", sender);
            // The task is kept and not awaited, because it does not end before a room opens.
            searches.Add(players[player].GetAsync("/battle_royale_servers"));
            server.Advance(TimeSpan.FromSeconds(1));
            var awaited = "";
            // The search travels on its own, so the room asks again every 100 milliseconds, for at
            // most 30 seconds of real time, until the server knows of it.
            for (var end = DateTime.UtcNow.AddSeconds(30); DateTime.UtcNow < end; await Task.Delay(100))
            {
                awaited = await ReportAsync(isClosed: true, ids[0]);
                if (awaited == expected) break;
            }

            Assert.Equal(expected, awaited);   // the first of all is in a match
        }

        // The first report of an open room answers all searches that were held back.
        await ReportAsync(isClosed: false, ids[0]);
        await Task.WhenAll(searches).WaitAsync(TimeSpan.FromSeconds(10));
        // Players 1 and 3 have arrived and are no longer awaited. Player 2 has not, and is now
        // named because player 1 no longer takes the place of their common sender.
        Assert.Equal("2", await ReportAsync(isClosed: false, ids[0], ids[1], ids[3]));
        server.Advance(TimeSpan.FromSeconds(30));
        // After 30 seconds without a new search, player 2 is forgotten.
        Assert.Equal("", await ReportAsync(isClosed: false, ids[0], ids[1], ids[3]));
    }

    /// <summary>
    /// A player who is given a list is expected at its first room. If she never arrives, the third
    /// and fourth request no longer announce her, so that she cannot hold a place for ever by
    /// asking.
    /// </summary>
    [Fact]
    public async Task A_room_hears_who_was_sent_there_and_not_for_long_of_those_who_never_come()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var id = (await ana.GetAsync("/account")).Text("id");
        async Task<string> ReportAsync(int port, int connectedPlayerCount, params string[] accountIds)
        {
            var answer = await ana.PostAsServerAsync(
                "/battle_royale_update_server", new { ip = "10.0.0.7", port, connectedPlayerCount, accountIds });
            // Two counts, expected and then awaited: "1 0" is one player sent here and nobody
            // waiting for a room.
            return $"{answer.List("expectedAccountIds").Count()} {answer.List("awaitedAccountIds").Count()}";
        }

        await ReportAsync(7000, 0);
        await ReportAsync(7001, 1);   // the fullest comes first
        foreach (var answer in (string[])["1 0", "1 0", "0 0", "0 0"])
        {
            await ana.GetAsync("/battle_royale_servers");
            Assert.Equal(("0 0", answer), (await ReportAsync(7000, 0), await ReportAsync(7001, 1)));
        }

        // Who comes after all is waited for the next time.
        await ReportAsync(7001, 1, id);
        await ReportAsync(7001, 1);
        await ana.GetAsync("/battle_royale_servers");
        Assert.Equal("1 0", await ReportAsync(7001, 1));
        // An expectation also ends with time: 30 seconds later the room hears of nobody.
        server.Advance(TimeSpan.FromSeconds(30));
        Assert.Equal("0 0", await ReportAsync(7001, 1));
    }

    [Fact]
    public async Task The_server_api_wants_the_secret_of_the_data_folder()
    {
        await using var server = await TestServer.StartAsync();
        // Three groups of 60 letters, digits, underscores or hyphens, joined by dots.
        Assert.Matches(@"^[\w-]{60}\.[\w-]{60}\.[\w-]{60}$", server.DevToken);

        // Posts directly and passes no token, so the server has to answer 401.
        using var reply = await server.Http.PostAsync(server.Url + "/v1/dev/map_changes", new StringContent("""{"after":0}"""));
        Assert.Equal(HttpStatusCode.Unauthorized, reply.StatusCode);
    }

    /// <summary>
    /// A victory counts when enough time lies between start and end by the server's clock. Points
    /// come from the minutes played and the victory, and the board is sorted by victories.
    /// </summary>
    [Fact]
    public async Task Rankings_follow_what_players_win()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        var victories = (await ana.GetAsync("/battleroyale_leaderboard_victories?topPlayerCount=50")).AsArray();
        // Five others are on the board already, so a newcomer is sixth.
        Assert.Equal((5, 6), (victories.Count, (await ana.GetAsync("/battleroyale_current_user_ranking_victories")).Number("rank")));

        // A victory after two seconds is none.
        await ana.PostAsync("/start_new_offline_battle_royale_game");
        await ana.PostAsync("/end_offline_battle_royale_game", new { timePlayed = 999, isWinner = true });
        Assert.Equal(0, (await ana.GetAsync("/battleroyale_current_user_ranking")).Number("wonPoint"));

        // Of nine minutes she has paused three.
        for (var i = 0; i < 5; i++)
        {
            await ana.PostAsync("/start_new_offline_battle_royale_game");
            server.Advance(TimeSpan.FromMinutes(9));
            await ana.PostAsync("/end_offline_battle_royale_game", new { timePlayed = 6, isWinner = true });

            // One end for each start.
            server.Advance(TimeSpan.FromMinutes(1));
            await TestPlayer.RefusalAsync(ana.PostAsync("/end_offline_battle_royale_game", new { isWinner = true }));
        }

        // With five victories ana has passed two of the five others. She is fourth and thus the
        // last of the top four.
        var best = (await ana.GetAsync("/battleroyale_leaderboard_victories?topPlayerCount=4")).AsArray();
        Assert.Equal("ana 5", best.Last()!.Show("playerName", "numberOfVictories"));
        Assert.Equal("4 5", (await ana.GetAsync("/battleroyale_current_user_ranking_victories")).Show("rank", "numberOfVictories"));
        // Six minutes at 5 points are 30, and a victory adds 50, so five matches make 400. The
        // three paused minutes pay nothing.
        Assert.Equal(5 * (30 + 50), (await ana.GetAsync("/battleroyale_current_user_ranking")).Number("wonPoint"));
    }

    /// <summary>
    /// The game may report a match late and say how long ago it began. The server pays 5 points a
    /// minute, but only for minutes since the account was made that no earlier match has used up.
    /// </summary>
    [Fact]
    public async Task A_match_that_began_while_the_server_was_away_is_paid_and_no_minute_twice()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var before = await ana.CountPointsAsync();
        // Start and end follow at once, so the length of the match rests on minutesSinceStart
        // alone. The result is the sum won since the test began, not the pay of this match.
        async Task<int> EndAsync(float timePlayed, float minutesSinceStart)
        {
            await ana.PostAsync("/start_new_offline_battle_royale_game");
            await ana.PostAsync("/end_offline_battle_royale_game", new { timePlayed, minutesSinceStart });
            return await ana.CountPointsAsync() - before;
        }

        // Nobody has played before they had an account.
        server.Advance(TimeSpan.FromMinutes(4));
        // Ten minutes are claimed, but the account is four minutes old: 4 * 5 = 20. 1e30 minutes
        // are more than a TimeSpan can hold, so the value has to be limited rather than cause an
        // error.
        Assert.Equal(20, await EndAsync(10, 1e30f));
        // The same four minutes again add nothing.
        Assert.Equal(20, await EndAsync(4, 4));

        // Two matches of an outage, reported one after the other when it is over.
        server.Advance(TimeSpan.FromMinutes(20));
        // At minute 24, a match that began 18 minutes ago started at minute 6, after the paid
        // ones, and its five minutes pay 25.
        Assert.Equal(20 + 25, await EndAsync(5, 18));
        Assert.Equal(20 + 25 + 50, await EndAsync(10, 12));
        // The last twelve minutes have paid for ten already, so two are left: 2 * 5 = 10.
        Assert.Equal(20 + 25 + 50 + 10, await EndAsync(10, 12));

        server.Advance(TimeSpan.FromHours(9));
        for (var i = 0; i < 20; i++) await EndAsync(30, 30 * 60);
        // Nine hours have room for eighteen matches of 30 minutes, yet 21 reports add only 180
        // minutes, as much as six. A limit beyond the free minutes is at work.
        Assert.Equal(105 + 180 * 5, await EndAsync(30, 30 * 60));
    }

    /// <summary>
    /// Of 62 victories within about 32 minutes, 60 count. A day later the next one counts again and
    /// is added to the old total, which does not start anew.
    /// </summary>
    [Fact]
    public async Task More_victories_than_fit_into_a_day_do_not_count_until_the_next()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync("ana");
        async Task<int> WinAsync(int times)
        {
            for (var i = 0; i < times; i++)
            {
                await ana.PostAsync("/start_new_offline_battle_royale_game");
                // 31 seconds are enough for a victory to count, unlike the end right after the
                // start in the test of the rankings.
                server.Advance(TimeSpan.FromSeconds(31));
                await ana.PostAsync("/end_offline_battle_royale_game", new { timePlayed = 1, isWinner = true });
            }

            return (await ana.GetAsync("/battleroyale_current_user_ranking_victories")).Number("numberOfVictories");
        }

        Assert.Equal(60, await WinAsync(62));
        server.Advance(TimeSpan.FromDays(1));
        Assert.Equal(61, await WinAsync(1));
    }

    [Fact]
    public async Task Computer_fighters_have_names_of_their_own()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        var names = (await ana.PostAsync("/fetch_random_usernames", new { token = (string?)null, count = 30 })).List("usernames");
        Assert.Equal(30, names.Select(name => (string)name!).Distinct().Count());
        // A negative count is refused rather than answered with an empty list.
        await RefusalAsync(ana.PostAsync("/fetch_random_usernames", new { count = -1 }));
    }

    /// <summary>
    /// Lists the offered rooms as "ip:port" in the server's order. Asking changes state: the server
    /// takes the player for one who seeks a room, which matters to tests about places.
    /// </summary>
    private static async Task<List<string>> ListRoomsAsync(TestPlayer player) =>
        [.. (await player.GetAsync("/battle_royale_servers")).List("servers").Select(room => $"{room.Text("ip")}:{room!["port"]}")];
}
