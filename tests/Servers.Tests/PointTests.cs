/*
 * Checks that points, turns and items move together when players buy and play, also when many
 * requests arrive at once. The tests read the balance first, act through the HTTP routes, and
 * compare the new balance with what the accepted answers add up to. Two of them start the server
 * on an altered copy of the content, made by TestServer.ContentWith and deleted at the end. The
 * helpers below count accepted requests, spades and turns.
 */
using System.Net;
using System.Text.Json.Nodes;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

/// <summary>Points are won and spent by the server's count, however often and however quickly the game asks.</summary>
public class PointTests
{
    /// <summary>
    /// Has to agree with the price in the content, since the expected number of purchases is worked
    /// out from it.
    /// </summary>
    private const int SlotTurnPrice = 150;

    /// <summary>
    /// If checking and taking the points were two separate steps, purchases at the same moment
    /// could all see the full balance. A new player's 3000 points pay for 3000 / 150 = 20 of the
    /// thirty turns.
    /// </summary>
    [Fact]
    public async Task Thirty_purchases_at_once_buy_what_the_points_pay_for()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var points = await ana.CountPointsAsync();
        var turns = await CountTurnsAsync(ana, "slot_machine");

        var bought = await CountAcceptedAsync(30, () => ana.PostAsync("/minigame_slot_machine_buyturn?requestTurnToBuy=1"));

        // The division drops the remainder: points that do not pay for a whole turn stay with the
        // player.
        Assert.Equal(points / SlotTurnPrice, bought);
        Assert.Equal(points - bought * SlotTurnPrice, await ana.CountPointsAsync());
        Assert.Equal(turns + bought, await CountTurnsAsync(ana, "slot_machine"));
    }

    /// <summary>
    /// Offer 1 is a spade for 10 points with a stock of two. One player gets it once however often
    /// she asks, and the second buyer takes the last.
    /// </summary>
    [Fact]
    public async Task The_event_shop_sells_once_to_each_player_until_the_stock_is_gone()
    {
        await using var server = await TestServer.StartAsync();
        TestPlayer[] players = [await server.AddPlayerAsync(), await server.AddPlayerAsync(), await server.AddPlayerAsync()];
        var points = await players[0].CountPointsAsync();
        var spades = await CountSpadesAsync(players[0]);

        // Ten requests at once, of which one may pass. The two lines after it show that the nine
        // others took no points and gave no spade.
        Assert.Equal(1, await CountAcceptedAsync(10, () => BuyAsync(players[0], 1)));
        Assert.Equal(points - 10, await players[0].CountPointsAsync());
        Assert.Equal(spades + 1, await CountSpadesAsync(players[0]));

        await BuyAsync(players[1], 1);
        Assert.Contains("sold out", await RefusalAsync(BuyAsync(players[2], 1)));
        await RefusalAsync(BuyAsync(players[2], 2));    // far too dear
        await RefusalAsync(BuyAsync(players[2], 6), HttpStatusCode.NotFound);

        // What was too dear is still there.
        var offers = (await players[2].GetAsync("/event_shop_get_data")).List("prizeDefinitions");
        // Offer 1 is down to 0. Offer 2 still has its 1, so the refused purchase did not take from
        // the stock.
        Assert.Equal([50, 0, 1, 9, 9, 9], offers.Select(offer => offer.Number("amount")));
        Assert.Equal(2, offers[1].List("buyerIds").Count);
    }

    [Theory]
    [InlineData("[3, 3, 3]", "[3, 3, 2]", "three slots alike")]
    [InlineData("\"amount\": 25, \"slots\": [2]", "\"amount\": 25, \"slots\": [5]", "one slot from 0 to 4")]
    [InlineData("\"point\", \"amount\": 75", "\"gold\", \"amount\": 75", "only points")]
    [InlineData("{ \"tickets\": 1, \"type\": \"point\", \"amount\": 500, \"slots\": [0], \"picture\": \"star\" },", "", "8 prizes")]
    public async Task A_table_that_a_machine_cannot_show_is_refused_with_its_line(string before, string after, string reason)
    {
        // Makes a copy of the content with one mistake in it, while the line is looked up in the
        // unchanged text.
        var content = TestServer.ContentWith((before, after));
        var text = File.ReadAllText(Path.Combine(TestServer.Content, "arcade.json"));
        var line = text[..text.IndexOf(before, StringComparison.Ordinal)].Count(letter => letter == '\n') + (after == "" ? 2 : 1);

        // The mistake has to stop the start, before a player can meet the table.
        var error = await Assert.ThrowsAsync<StartRefusedException>(
            () => TestServer.StartAsync(settings => settings with { Content = content }));
        Assert.Contains($"arcade.json:{line}: ", error.Message);
        Assert.Contains(reason, error.Message);
        Directory.Delete(content, recursive: true);
    }

    [Theory]
    [InlineData("slot_machine", 3)]
    [InlineData("wheel_of_fortune", 1)]
    [InlineData("candy_machine", 1)]
    [InlineData("egg_grab_machine", 1)]
    public async Task A_machine_hands_over_what_it_shows_and_stops_without_turns(string machine, int slots)
    {
        // Every second capsule holds an item.
        var content = TestServer.ContentWith(
            ("\"tickets\": 40, \"type\": \"point\", \"amount\": 5,", "\"tickets\": 60, \"type\": \"item\", \"amount\": 1,"));
        // The altered content gives the candy machine a good chance of an item, so that both kinds
        // of prize are likely to be counted.
        await using var server = await TestServer.StartAsync(settings => settings with { Content = content });
        var ana = await server.AddPlayerAsync();
        var points = await ana.CountPointsAsync();
        var items = (await ana.ListItemsAsync()).Count;

        // The turns are read once and counted down here, so the loop plays exactly as many times
        // as the server promised. A machine that stops early fails inside it.
        for (var turns = await CountTurnsAsync(ana, machine); turns > 0; turns--)
        {
            var prize = await ana.PostAsync($"/minigame_{machine}_play", new { token = (string?)null });
            Assert.Equal(slots, prize.List("slotValues").Count);
            // The sums are kept from the answers alone. What was shown must therefore equal what
            // the account holds after the last turn.
            if (prize.Text("prizeType") == "point") points += prize.Number("amount");
            if (prize.Text("prizeType") == "item") items++;
        }

        Assert.Equal(points, await ana.CountPointsAsync());
        Assert.Equal(items, (await ana.ListItemsAsync()).Count);
        // The first play beyond the last turn must be refused, not paid with points.
        await RefusalAsync(ana.PostAsync($"/minigame_{machine}_play"));
        Directory.Delete(content, recursive: true);
    }

    [Theory]
    [InlineData("/minigame_slot_machine_buyturn?requestTurnToBuy=0", 0)]
    [InlineData("/minigame_egg_grab_machine_buyturn?requestTurnToBuy=-3", 0)]
    [InlineData("/minigame_candy_machine_buyturn", -1)]
    [InlineData("/minigame_wheel_of_fortune_buyturn", int.MaxValue)]
    [InlineData("/minigame_wheel_of_fortune_buyturn", 4)]    // a new player has points for three
    public async Task Strange_numbers_of_turns_are_refused(string path, int buyTurn)
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var points = await ana.CountPointsAsync();

        // Two routes read the number from the query and two from the body. At 1000 points a turn,
        // int.MaxValue turns would cost -1000 in wrapping 32-bit arithmetic and seem affordable,
        // so the price must not overflow. Four turns cost 4000, more than the 3000 at hand.
        await RefusalAsync(ana.PostAsync(path, new { buyTurn }));
        Assert.Equal(points, await ana.CountPointsAsync());
    }

    [Fact]
    public async Task Whoever_cannot_pay_a_single_turn_reads_its_price()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        // Three turns at 1000 points use up all that a new player has.
        await ana.PostAsync("/minigame_wheel_of_fortune_buyturn", new { buyTurn = 3 });

        // Zero turns are refused in any case, but with an empty purse the answer names the price
        // of one turn instead of objecting to the number.
        var refusal = await RefusalAsync(ana.PostAsync("/minigame_wheel_of_fortune_buyturn", new { buyTurn = 0 }));
        Assert.Equal("This costs 1000 points, and you have 0.", refusal);
    }

    /// <summary>
    /// Starts all requests without waiting for one another and answers how many passed.
    /// </summary>
    private static async Task<int> CountAcceptedAsync(int times, Func<Task> request)
    {
        // Turns each outcome into a value, null for success, because otherwise the first refusal
        // would make WhenAll throw and hide the rest.
        var answers = await Task.WhenAll(Enumerable.Range(0, times).Select(_ => Record.ExceptionAsync(request).AsTask()));
        // A refusal with 400 is expected. Anything else, such as a server error or a broken
        // connection, fails the test instead of passing for a refusal.
        Assert.DoesNotContain(answers, answer => answer is not (null or RefusedException { Status: HttpStatusCode.BadRequest }));
        return answers.Count(answer => answer == null);
    }

    private static Task<JsonNode> BuyAsync(TestPlayer player, int slotIndex) => player.PostAsync("/event_shop_buy_item", new { slotIndex });

    /// <summary>
    /// Counts entries in the inventory, so one more spade has to be one more entry.
    /// </summary>
    private static async Task<int> CountSpadesAsync(TestPlayer player) =>
        (await player.ListItemsAsync()).Count(item => item.Text("itemId") == "spade");

    /// <summary>
    /// The machine's name becomes part of the route, so it must be written as the server writes it.
    /// </summary>
    private static async Task<int> CountTurnsAsync(TestPlayer player, string machine) =>
        (await player.GetAsync($"/minigame_{machine}_get_userdata")).Number("availablePlayTurnCount");
}
