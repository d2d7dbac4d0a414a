/*
 * Checks what players can do with the things they own: wear them, accept them as gifts and turn
 * them into tokens. Most steps look an item up by name with FindAsync, change it with UpdateAsync
 * and list the belongings again, so that the stored state is judged and not just the reply. The
 * tests lean on what the test content gives a newcomer, except the last, which loads the content
 * folder beside the test binaries.
 */
using System.Net;
using System.Text.Json.Nodes;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

public class ItemTests
{
    /// <summary>
    /// The slot in which a worn hat ends up. The test asks for slot 7 and still finds 20.
    /// </summary>
    private const int Head = 20;

    [Fact]
    public async Task A_newcomer_is_dressed_and_wears_one_hat_at_a_time()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        // Equipping on top of a worn hat takes it off, whatever slot the request names.
        var hat = await FindAsync(ana, "top_hat");
        var update = await UpdateAsync(ana, hat, equipped: true, slot: 7);
        // Only the item that was named counts as modified, not the hat that came off for it.
        Assert.Equal(1, update.Number("modifiedCount"));

        var worn = (await ana.ListItemsAsync()).FindAll(item => item.Is("equipped"));
        Assert.Equal(["apron", "top_hat"], worn.Select(item => item.Text("itemId")).Order());
        Assert.Equal(Head, (await FindAsync(ana, "top_hat")).Number("slot"));

        // Peas are owned but cannot be worn.
        await RefusalAsync(UpdateAsync(ana, await FindAsync(ana, "peas"), equipped: true));
    }

    [Fact]
    public async Task A_set_and_a_top_displace_each_other()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        // Brings the gown, without which the first round of the loop would find nothing to put on.
        await ana.PostAsync("/event_shop_buy_item", new { slotIndex = 4 });

        // The order matters: the gown has to push off the apron worn from the start, then the
        // apron has to push off the gown.
        foreach (var piece in (string[])["gown", "apron"])
        {
            await UpdateAsync(ana, await FindAsync(ana, piece), equipped: true);
            var worn = (await ana.ListItemsAsync()).Where(item => item.Is("equipped")).Select(item => item.Text("itemId"));
            // The cap sits on the head and is left out, as neither piece touches it.
            Assert.Equal([piece], worn.Except(["cap"]));
        }
    }

    [Fact]
    public async Task A_gift_is_taken_once_and_stays_with_its_owner()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();

        var gift = (await ana.ListItemsAsync()).First(item => item.Is("gift"));
        // Ben names an item of Ana's by its id, which is refused as forbidden and leaves the gift
        // untouched for her.
        await RefusalAsync(UpdateAsync(ben, gift, gift: false), HttpStatusCode.Forbidden);

        await UpdateAsync(ana, gift, gift: false);
        // Asking to wrap it again is accepted but changes nothing; otherwise more than the one
        // untouched gift would be left.
        await UpdateAsync(ana, gift, gift: true);
        Assert.Single(await ana.ListItemsAsync(), item => item.Is("gift"));
    }

    [Fact]
    public async Task A_convertible_item_becomes_the_same_token_however_often_one_asks()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var items = await ana.ListItemsAsync();
        Task<JsonNode> Mint(JsonNode item) => ana.PostAsync("/lazy_mint", new { inventoryItemId = item.Text("inventoryItemId") });

        var convertible = items.Single(item => item.Is("nftConvertible"));
        var token = (await Mint(convertible)).Text("nftItemId");
        Assert.Matches("^[0-9a-f]{24}$", token);
        // The second request has to find the token of the first and not make a new one.
        Assert.Equal(token, (await Mint(convertible)).Text("nftItemId"));

        await RefusalAsync(Mint(items.First(item => !item.Is("nftConvertible"))));
    }

    [Fact]
    public async Task Definitions_carry_what_the_game_needs_to_wear_an_item()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        var definitions = (await ana.GetAsync("/inventory_definitions")).List("definitions");
        var spade = definitions.Single(definition => definition.Text("assetId") == "spade")!;
        Assert.Equal("Spade 10 40", spade.Show("name", "equip_slot", "durability"));
        // The _id of a definition is what owned items point to in itemDefinitionId; if the two did
        // not match, the game could not look up slot or durability.
        Assert.Contains(await ana.ListItemsAsync(), item => item.Text("itemDefinitionId") == spade.Text("_id"));
    }

    [Fact]
    public async Task The_games_own_items_dress_a_newcomer()
    {
        var content = Path.Combine(AppContext.BaseDirectory, "content");
        await using var server = await TestServer.StartAsync(settings => settings with { Content = content });
        var items = await (await server.AddPlayerAsync()).ListItemsAsync();

        Assert.True(items.Count(item => item.Is("equipped")) >= 3);
        Assert.Equal(2, items.Count(item => item.Is("gift")));
        Assert.Single(items, item => item.Is("nftConvertible"));
    }

    /// <summary>
    /// Asks the server anew on each call, so the result shows the state after earlier updates. It
    /// throws if the player does not own the item, and takes the first if there are several.
    /// </summary>
    private static async Task<JsonNode> FindAsync(TestPlayer player, string item) =>
        (await player.ListItemsAsync()).First(owned => owned.Text("itemId") == item);

    /// <summary>
    /// All the fields go out with each update, so one left out is sent as false or 0 and not as
    /// unchanged: UpdateAsync(ana, gift, gift: false) also says that the item is not worn.
    /// </summary>
    private static Task<JsonNode> UpdateAsync(TestPlayer player, JsonNode item, bool equipped = false, bool gift = false, int slot = 0)
    {
        var update = new { inventoryItemId = item.Text("inventoryItemId"), equipped, gift, slot };
        return player.PostAsync("/inventory_update", new { items = new[] { update } });
    }
}
