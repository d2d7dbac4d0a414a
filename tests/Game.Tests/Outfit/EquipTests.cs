/*
 * Puts clothes on and takes them off through world.Pockets, then compares what is worn, carried
 * and bagged with texts in the form that Describe writes. Prepare turns such texts into a world
 * and AssertHolds reads the world back, so a row of data is a before and an after. Worn pieces are
 * keyed by slot number as well: the rows use 20 for hats, 30 for the hoodie, 50 for the backpack,
 * 80 for jeans and 110 for overalls.
 */
using System.Text.RegularExpressions;
using KorvelEngine;
using Quorrin.Game.Tests.Master;
using static Quorrin.Game.Tests.Outfit.OutfitWorld;

namespace Quorrin.Game.Tests.Outfit;

public class EquipTests
{
    /// <summary>
    /// A single hat trades places with the worn one, but from a stack of two the exchange is
    /// refused, since slot 0 stays taken. Overalls push out hoodie and jeans, which need places
    /// besides slot 0: with an egg in slot 1 just slot 2 is left, so nothing changes unless a bag
    /// takes the jeans.
    /// </summary>
    [Theory]
    [InlineData("", "0:straw_hat*3", "20:straw_hat", "0:straw_hat*2")]
    [InlineData("wool_cap", "0:straw_hat", "20:straw_hat", "0:wool_cap")]
    [InlineData("wool_cap", "0:straw_hat*2", "20:wool_cap", "0:straw_hat*2")]
    [InlineData("", "0:egg", "", "0:egg")]
    [InlineData("hoodie jeans", "0:overalls", "110:overalls", "1:hoodie 2:jeans")]
    [InlineData("overalls", "0:jeans 1:egg", "80:jeans", "1:egg 2:overalls")]
    [InlineData("hoodie jeans", "0:overalls 1:egg", "30:hoodie 80:jeans", "0:overalls 1:egg")]
    [InlineData("hoodie jeans frog_backpack", "0:overalls 1:egg", "50:frog_backpack 110:overalls", "1:egg 2:hoodie", "0:jeans")]
    public void Putting_on_the_first_of_three_slots(
        string worn, string carried, string wornAfter, string carriedAfter, string bagAfter = "")
    {
        using var world = Prepare(worn, carried);
        world.Pockets.EquipItem(0);
        AssertHolds(world, wornAfter, carriedAfter, bagAfter);
    }

    /// <summary>
    /// A hat in the target slot is swapped; a hoodie there, or slot -1, leaves everything as it
    /// was.
    /// </summary>
    [Theory]
    [InlineData("", 0, "", "0:straw_hat")]
    [InlineData("0:wool_cap", 0, "20:wool_cap", "0:straw_hat")]
    [InlineData("0:hoodie", 0, "20:straw_hat", "0:hoodie")]
    [InlineData("", -1, "20:straw_hat", "")]
    public void Taking_a_hat_off_into_a_slot(string carried, int slot, string wornAfter, string carriedAfter)
    {
        using var world = Prepare("straw_hat", carried);
        world.Pockets.UnequipItemTo(EquipSlot.Head, slot);
        AssertHolds(world, wornAfter, carriedAfter, "");
    }

    /// <summary>
    /// A stack holds 20, so 19 takes the hat and 20 does not. The second count must be before + 1
    /// even when the hat is refused, which shows it was not lost.
    /// </summary>
    [Theory]
    [InlineData("", "", 19, 20)]
    [InlineData("", "", 20, 20)]
    [InlineData("of the account", "", 2, 2)]
    [InlineData("", "of the account", 1, 1)]
    public void A_hat_is_taken_off_onto_its_like_only_when_there_is_room_and_neither_belongs_to_the_account(
        string worn, string carried, int before, int after)
    {
        using var world = new OutfitWorld();
        var body = world.Player.EquipData;
        var pockets = world.Player.InventoryData;
        body.EquipItem(EquipSlot.Head, "straw_hat", 7, "worn", worn);
        pockets.AddItemAt("straw_hat", 0, before, 7, "carried", carried);

        world.Pockets.UnequipItemTo(EquipSlot.Head, 0);
        Assert.Equal((after, before + 1), (pockets.CountItem("straw_hat"), world.Pockets.CountItem(Def("straw_hat"))));
    }

    [Fact]
    public void A_bag_never_ends_up_inside_itself()
    {
        using var world = Prepare("frog_backpack", "0:egg 1:wool 2:wheat");
        var bag = world.Pockets.BagData!;
        Fill(bag, "0:travel_pack");

        // With the pockets full, each of these three calls could put the worn backpack into its
        // own bag; the last does so by exchanging it for the pack inside.
        world.Pockets.UnequipItemTo(bag, EquipSlot.Backpack, 1);
        world.Pockets.UnequipItem(EquipSlot.Backpack);
        world.Pockets.EquipItem(bag, 0);
        AssertHolds(world, "50:frog_backpack", "0:egg 1:wool 2:wheat", "0:travel_pack");
    }

    [Fact]
    public void The_server_hears_where_each_of_its_own_pieces_went()
    {
        using var world = Prepare("hoodie jeans", "0:overalls");
        using var server = new ScriptedMaster();
        server.Answer("/inventory_update", 200, "{}");
        WorldNetwork.BuildMenu();

        // This hat is gained without account ids, so taking it off must not add a fourth report.
        world.Pockets.GainItem(world.Player.EquipData, Def("straw_hat"), 1);
        world.Pockets.UnequipItemTo(EquipSlot.Head, 50);
        world.Pockets.EquipItem(0);
        world.PlayUntil(() => server.Asked.Count >= 3, "three reports");

        // Cuts each report down to uid, equipped flag and slot; sorting makes the order of arrival
        // irrelevant.
        var reports = server.Asked.Select(asked => Regex.Replace(asked, """.*Id":"(.*)","equipped":(\w+).*"slot":(\d+).*""", "$1 $2 $3"));
        Assert.Equal(["hoodie-uid false 1", "jeans-uid false 2", "overalls-uid true 110"], reports.Order());
    }

    private static OutfitWorld Prepare(string worn, string carried)
    {
        var world = new OutfitWorld();
        world.Player.InventoryData.size = 3;
        // Wearing comes before filling and plays a frame.
        world.Wear(worn.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        Fill(world.Player.InventoryData, carried);
        return world;
    }

    private static void AssertHolds(OutfitWorld world, string worn, string carried, string bag)
    {
        InventoryData?[] all = [world.Player.EquipData, world.Player.InventoryData, world.Pockets.BagData];
        Assert.Equal([worn, carried, bag], all.Select(Describe));
        // Durability and both ids must survive each move, not just the item's name.
        Assert.All(all.SelectMany(inventory => inventory?.items.Values ?? []), entry =>
            Assert.Equal((7f, $"{entry.item_id}-uid", $"{entry.item_id}-def"), (entry.durability, entry.uid, entry.itemDefinitionId)));
    }
}
