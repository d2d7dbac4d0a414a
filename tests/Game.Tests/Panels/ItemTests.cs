/*
 * Plays item actions through to their effect on inventory, gold, ground and storage. Each test
 * builds its own ItemWorld, stocks it with the text notation of Fill, acts by pointer or by
 * calling an action or inventory method, and compares the text from Read. Effects that need
 * walking, building or fading take game time, so the tests play on or wait for a condition before
 * they assert.
 */
using System.Numerics;
using KorvelEngine;
using static Quorrin.Game.Tests.Panels.ItemWorld;

namespace Quorrin.Game.Tests.Panels;

public class ItemTests
{
    /// <summary>
    /// Each row gives the stock, the whole menu, the row chosen and the stock afterwards. Splitting
    /// 5 leaves 3 in place and puts 2 in the next slot; drinking one of two waters puts the empty
    /// bottle in slot 1; learning from the first cookbook empties slot 0 and leaves the second
    /// where it was. The hat marked as the account's is not offered Drop.
    /// </summary>
    [Theory]
    [InlineData("wood*5", "Split in half, Drop", "Split in half", "wood*3 wood*2")]
    [InlineData("wood", "Drop", "Drop", "-")]
    [InlineData("water*2", "Drink, Split in half, Drop", "Drink", "water bottle")]
    [InlineData("straw_hat!", "Equip", "Equip", "-")]
    [InlineData("cookbook cookbook", "Learn, Drop", "Learn", "- cookbook")]
    [InlineData("packed_chest*2", "Set up, Split in half, Drop", "Set up", "packed_chest")]
    [InlineData("postcard", "Look at it, Drop", "Look at it", "postcard")]
    public void The_menu_of_an_item_offers_what_can_be_done_and_does_it(string before, string offered, string chosen, string after)
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, before);

        world.ClickAt(At(world.Bar, 0));
        Assert.Equal(offered, world.Menu);
        world.Choose(chosen);
        // Setting up the chest only starts build mode. It still needs a click on the ground and
        // time to stand before the stock and the storage count can be compared.
        if (world.Player.IsBuildMode())
        {
            world.Click(new Vector3(1, 0, 0));
            world.PlayUntil(() => !world.Player.IsBuildMode(), "the chest to stand");
        }

        Assert.Equal(after, Read(world.Own));
        // Comparing against a condition makes each row also prove the absence of the other
        // effects, for example that drinking neither unlocks bread nor creates a storage.
        Assert.Equal(chosen == "Learn", world.Player.Data.IsIDUnlocked("bread"));
        Assert.Equal(chosen == "Set up" ? 1 : 0, Storage.GetAll().Count);
        Assert.Equal(chosen == "Look at it", ReadPanel.Get(ReadPanel.PictureId)!.IsVisible());
    }

    [Fact]
    public void A_choice_never_acts_on_what_has_come_into_the_slot_meanwhile()
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, "carrot bread");
        world.ClickAt(At(world.Bar, 0));

        // The menu was opened for the carrot, but slot 0 holds bread by the time Eat is chosen.
        // Both items must survive, in their swapped order.
        world.Own.SwapItemSlots(0, 1);
        world.Choose("Eat");
        Assert.Equal("bread carrot", Read(world.Own));
    }

    [Fact]
    public void A_box_is_used_up_by_opening_and_its_coins_become_gold_with_a_click()
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, "driftwood_box");

        world.ClickAt(At(world.Bar, 0));
        world.Choose("Open");
        Assert.StartsWith("coin*25", Read(world.Own));

        // Clicking coins turns them into gold at once, which is why no menu may be open
        // afterwards.
        world.ClickAt(At(world.Bar, 0));
        Assert.Equal((25, 0, ""), (world.Player.Data.gold, world.Own.CountItem("coin"), world.Menu));
    }

    [Fact]
    public void Hoe_and_seed_work_the_ground_in_front_of_the_avatar()
    {
        using var world = new ItemWorld();
        var worn = EquipPanel.AddColumns(world.Screen);
        world.Fill(world.Own, "hoe carrot_seeds*2");
        // Equipping moves the hoe out of slot 0 but leaves the seeds in slot 1, where the planting
        // step and the final comparison expect them.
        world.Player.Inventory.EquipItem(0);
        world.Play(0.15f);

        new ActionHoe().DoAction(world.Player, worn.GetSlotByIndex((int)EquipSlot.Hand)!);
        world.Play(0.4f);
        // Half full after 0.4 s means the work takes about 0.8 s, so the further 0.5 s finishes it
        // and the soil exists before planting starts.
        Assert.Equal(0.5f, Find.First<ActionProgress>()!.fill.FillAmount, 0.1f);
        world.Play(0.5f);
        new ActionPlant().DoAction(world.Player, world.Bar.GetSlotByIndex(1)!);
        world.Click(Assert.Single(Soil.GetAll()).Position);
        world.PlayUntil(() => Plant.GetAll().Exists(plant => plant.IsBuilt()), "the seed to be sown");
        world.Tap(Key.Escape);

        Assert.Null(Find.First<ActionProgress>());
        Assert.Equal(["soil", "carrot_plant"], Craftable.GetAll().Select(made => made.GetData()!.id));
        Assert.Equal("- carrot_seeds", Read(world.Own));
        Assert.Equal(ItemData.Get("hoe")!.durability - 1, world.Player.EquipData.GetEquippedItem(EquipSlot.Hand)!.durability);
    }

    [Fact]
    public void What_the_island_brings_stays_for_a_full_backpack_and_is_gone_for_good_once_taken()
    {
        using var world = new ItemWorld();
        // With a single slot, already held by an account shell, the plain shell finds no room: the
        // two kinds do not stack. Once there are two slots it is taken into the second.
        world.Own.size = 1;
        world.Fill(world.Own, "shell!");
        var shell = Lay(world, "shell", new Vector3(2, 3, 2));
        Assert.Equal(0, shell.Position.Y, 0.01f);

        world.Click(shell.Position);
        world.Play(3);
        Assert.True(shell != null);

        world.Own.size = 2;
        world.Click(shell.Position);
        // The variable is not reassigned, so this wait relies on a destroyed item comparing equal
        // to null. Assert.Null would look at the reference instead.
        world.PlayUntil(() => shell == null, "the shell to be taken");
        Assert.Equal("shell! shell", Read(world.Own));
        // Lay gives this shell the same id as the one taken, so it has to vanish during the short
        // play inside Lay.
        Assert.True(Lay(world, "shell", new Vector3(2, 0, 2)) == null);
    }

    [Fact]
    public void Coins_go_to_the_local_player_who_walks_over_them_and_not_to_a_nearer_one()
    {
        using var world = new ItemWorld();
        var ben = world.AddPlayer(new Vector3(0.7f, 0, 3), "ben");
        // The coins lie 0.1 from ben and must still be there after half a second. The local player
        // then stops 0.8 away from them and gets the 10 gold, with nothing entering the inventory.
        var coins = Lay(world, "coins", new Vector3(0.6f, 0, 3));
        world.Play(0.5f);
        Assert.True(coins != null);

        world.Player.MoveTo(new Vector3(-0.2f, 0, 3));
        world.PlayUntil(() => coins == null, "the coins to be gathered");
        Assert.Equal((10, 0, "-"), (world.Player.Data.gold, ben.Data.gold, Read(world.Own)));
    }

    [Fact]
    public void A_bag_that_was_found_keeps_its_contents_on_the_ground()
    {
        using var world = new ItemWorld();
        var pockets = world.Player.Inventory;
        pockets.AutoTakeItem(Lay(world, "frog_backpack", Vector3.UnitX));
        pockets.EquipItem(0);
        // Bag contents can be filled only while the bag is worn. Dropping, taking and wearing it
        // again must bring back the same stacks, including the account mark on the axe.
        world.Fill(pockets.BagData!, "axe! wood*3");

        pockets.DropItem(pockets.EquipData, (int)EquipSlot.Backpack);
        pockets.AutoTakeItem(Assert.Single(Item.GetAll()));
        pockets.EquipItem(0);
        Assert.Equal("axe! wood*3", Read(pockets.BagData!));
    }

    [Fact]
    public void A_trough_is_filled_once_and_remembers_that_it_was_emptied()
    {
        using var world = new ItemWorld();
        // Builds the trough as a fresh object under the same id each time, which is what ties the
        // second visit to the count left by the first.
        ItemStack Visit()
        {
            var trough = new SceneObject("Trough");
            trough.Add<UniqueID>().SetUID("the trough");
            var stack = trough.Add<ItemStack>(added =>
            {
                added.item_start = 3;
                added.item_mesh = new SceneObject("Hay", trough);
            });
            world.Frame();
            return stack;
        }

        var first = Visit();
        Assert.Equal((3, true), (first.GetItemCount(), first.item_mesh!.IsActive));
        // Taking 5 from 3 stops at 0. The second trough must then report 0 with its hay hidden,
        // not start at 3 again.
        first.RemoveItem(5);
        first.Object.DestroyNow();

        var again = Visit();
        Assert.Equal((0, false), (again.GetItemCount(), again.item_mesh!.IsActive));
    }

    /// <summary>
    /// Makes an item with a fixed id and plays briefly so that it can settle or remove itself. The
    /// result can therefore already compare equal to null, and two items laid in one world count as
    /// the same find.
    /// </summary>
    private static Item Lay(ItemWorld world, string template, Vector3 at)
    {
        var item = Template.Get(template)!.Make(at).Get<Item>()!;
        item.Get<UniqueID>()!.SetUID("of the island");
        world.Play(0.05f);
        return item;
    }
}
