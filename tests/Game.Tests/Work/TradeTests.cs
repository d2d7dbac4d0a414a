/*
 * Checks buying and selling at a stall, and that the prices in the game's content cannot be turned
 * into a money machine. The trade tests open a shop through Visit, choose goods by widget name,
 * press the deal button, and compare backpack and gold. The price test needs no world: it works
 * out the cheapest way to get each item from the content alone.
 */
using KorvelEngine;

namespace Quorrin.Game.Tests.Work;

public class TradeTests
{
    /// <summary>
    /// Wood costs 4 and sells for 1: of 9 gold two purchases leave 1, and 3 gold buy nothing. With
    /// one wood the second press finds nothing left to sell. The marked stack and the keeper of the
    /// flower stall refuse the sale.
    /// </summary>
    [Theory]
    [InlineData("market_stall", 9, "", "Buy wood", "wood*2", 1)]
    [InlineData("market_stall", 3, "", "Buy wood", "-", 3)]
    [InlineData("market_stall", 0, "wood*3", "Sell wood", "wood", 2)]
    [InlineData("market_stall", 0, "wood stone", "Sell wood", "- stone", 1)]
    [InlineData("market_stall", 0, "wood*3!", "Sell wood", "wood*3!", 0)]
    [InlineData("flower_stall", 0, "wood*3", "Sell wood", "wood*3", 0)]
    public void Two_presses_trade_what_gold_and_keeper_allow(string shop, int gold, string before, string choice, string after, int left)
    {
        using var world = Visit(shop, before);
        world.Player.Data.gold = gold;

        world.Press(choice);
        // The same handler carries out a purchase or a sale, depending on the goods chosen before.
        for (var i = 0; i < 2; i++) ShopPanel.Get()!.OnClickBuy();

        Assert.Equal(after, world.Carried);
        Assert.Equal(left, world.Player.Data.gold);
    }

    [Fact]
    public void Goods_keep_their_place_when_a_neighbour_is_sold_out_or_bought()
    {
        using var world = Visit("market_stall", "wood stone");
        world.Player.Data.gold = 9;
        // Remembered before the first deal. Selling the only wood and buying it back must not
        // shift the entry next to it.
        var place = WorkWorld.Named("Sell stone").ScreenArea;

        world.Press("Sell wood");
        world.Press("Deal");
        Assert.Equal("- stone", world.Carried);
        Assert.Equal(place, WorkWorld.Named("Sell stone").ScreenArea);

        world.Press("Buy wood");
        world.Press("Deal");
        Assert.Equal("wood stone", world.Carried);
        Assert.Equal(place, WorkWorld.Named("Sell stone").ScreenArea);
    }

    [Fact]
    public void What_a_full_backpack_cannot_hold_falls_to_the_ground()
    {
        using var world = Visit("market_stall", "");
        // One axe for each slot leaves no room for the wood.
        world.Fill(world.Own, string.Join(' ', Enumerable.Repeat("axe", world.Own.size)));
        world.Player.Data.gold = 50;

        world.Press("Buy wood");
        world.Press("Deal");

        // The price of 4 is paid although the wood ends up on the ground.
        Assert.Equal(46, world.Player.Data.gold);
        Assert.Equal(1, WorkWorld.CountLying("wood"));
    }

    [Fact]
    public void Nothing_that_is_bought_or_made_of_bought_things_sells_at_a_profit()
    {
        var content = GameContent.Get();
        // Infinity means that no way to get the item is known yet. It also keeps a recipe with
        // such an ingredient from counting as cheap.
        var costs = content.Items.ToDictionary(item => item, _ => double.PositiveInfinity);
        foreach (var item in content.Shops.SelectMany(shop => shop.items)) costs[item] = item.buy_cost;

        // Adds the fixed ingredients and, for each filler group, its cheapest member. Min throws
        // on an empty group, so each group in a recipe needs at least one item.
        double CostOf(CraftData recipe) => recipe.craft_items.Sum(item => costs[item])
            + recipe.craft_fillers.Sum(group => content.Items.Where(item => item.HasGroup(group)).Min(item => costs[item]));

        // Builds the whole list anew at each call, from the costs as they stand then. A recipe's
        // cost is divided by the number it yields, with at least 1 to avoid a division by zero,
        // while smelting multiplies by the ore that one bar takes.
        IEnumerable<(ItemData? Product, double Cost)> Ways() =>
        [
            .. content.Items.Where(item => item.craft_items.Count + item.craft_fillers.Count > 0)
                .Select(item => (item, CostOf(item) / Math.Max(1, item.craft_quantity))),
            .. content.Constructions.Where(built => built.craftable).Select(built => (built.take_item_data, CostOf(built))),
            .. content.Items.Select(item => (item.container_data, costs[item])),
            .. content.Items.SelectMany(item => item.actions.Select(action => action switch
            {
                ActionCook cook => (cook.cooked_item, costs[item]),
                ActionFill fill => (fill.filled_item, costs[item]),
                ActionCut cut => (cut.cut_item, costs[item]),
                ActionFurnace smelt => (smelt.melt_item, costs[item] * smelt.melt_item_quantity),
                _ => (null, 0),
            })),
        ];

        // Lowers one cost per round until no way is cheaper than what is known, so savings pass on
        // through chains of recipes. When nothing is found, the default tuple has a null product,
        // the pattern fails and the loop ends.
        while (Ways().FirstOrDefault(way => way.Product != null && way.Cost < costs[way.Product]) is ({ } product, var cost))
            costs[product] = cost;

        // Items that cannot be bought or made keep an infinite cost and so pass.
        Assert.Empty(costs.Where(item => item.Key.sell_cost > item.Value)
            .Select(item => $"{item.Key.id} costs {item.Value:0.#} and sells for {item.Key.sell_cost}"));
    }

    private static WorkWorld Visit(string shop, string stacks)
    {
        var world = new WorkWorld(stacks);
        world.Put(shop).GetBelow<ShopNPC>()!.OpenShop();
        // Gives the shop's window time to open before a test looks for its widgets. The caller
        // disposes of the world.
        world.Play(0.6f);
        return world;
    }
}
