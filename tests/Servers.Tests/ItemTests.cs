using System.Net;
using System.Text.Json.Nodes;
using static Quorrin.Servers.Tests.TestPlayer;

namespace Quorrin.Servers.Tests;

public class ItemTests
{
    private const int Head = 20;

    [Fact]
    public async Task A_newcomer_is_dressed_and_wears_one_hat_at_a_time()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        // Equipping on top of a worn hat takes it off, whatever slot the request names.
        var hat = await FindAsync(ana, "top_hat");
        var update = await UpdateAsync(ana, hat, equipped: true, slot: 7);
        Assert.Equal(1, (int)update["modifiedCount"]!);

        var worn = (await ana.ListItemsAsync()).FindAll(item => (bool)item["equipped"]!);
        Assert.Equal(["apron", "top_hat"], worn.Select(item => Text(item, "itemId")).Order());
        Assert.Equal(Head, (int)(await FindAsync(ana, "top_hat"))["slot"]!);

        await RefusalAsync(UpdateAsync(ana, await FindAsync(ana, "peas"), equipped: true));
    }

    [Fact]
    public async Task A_gift_is_taken_once_and_stays_with_its_owner()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var ben = await server.AddPlayerAsync();

        var gift = (await ana.ListItemsAsync()).First(item => (bool)item["gift"]!);
        await RefusalAsync(UpdateAsync(ben, gift, gift: false), HttpStatusCode.Forbidden);

        await UpdateAsync(ana, gift, gift: false);
        await UpdateAsync(ana, gift, gift: true);
        Assert.Single(await ana.ListItemsAsync(), item => (bool)item["gift"]!);
    }

    [Fact]
    public async Task A_convertible_item_becomes_the_same_token_however_often_one_asks()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();
        var items = await ana.ListItemsAsync();
        Task<JsonNode> Mint(JsonNode item) => ana.PostAsync("/lazy_mint", new { inventoryItemId = Text(item, "inventoryItemId"), itemDefinitionId = "" });

        var convertible = items.Single(item => (bool)item["nftConvertible"]!);
        var token = Text(await Mint(convertible), "nftItemId");
        Assert.Matches("^[0-9a-f]{24}$", token);
        Assert.Equal(token, Text(await Mint(convertible), "nftItemId"));

        await RefusalAsync(Mint(items.First(item => !(bool)item["nftConvertible"]!)));
    }

    [Fact]
    public async Task Definitions_carry_what_the_game_needs_to_wear_an_item()
    {
        await using var server = await TestServer.StartAsync();
        var ana = await server.AddPlayerAsync();

        var definitions = (await ana.GetAsync("/inventory_definitions"))["definitions"]!.AsArray();
        var spade = definitions.Single(definition => Text(definition!, "assetId") == "spade")!;
        Assert.Equal(("Spade", 10, 40), (Text(spade, "name"), (int)spade["equip_slot"]!, (int)spade["durability"]!));
        Assert.Contains(await ana.ListItemsAsync(), item => Text(item, "itemDefinitionId") == Text(spade, "_id"));
    }

    private static async Task<JsonNode> FindAsync(TestPlayer player, string item) => (await player.ListItemsAsync()).First(owned => Text(owned, "itemId") == item);

    private static Task<JsonNode> UpdateAsync(TestPlayer player, JsonNode item, bool equipped = false, bool gift = false, int slot = 0) =>
        player.PostAsync("/inventory_update", new { items = new[] { new { inventoryItemId = Text(item, "inventoryItemId"), equipped, gift, slot } } });
}
