/*
 * Tests the inventories of the player "ana": stacking, wear, bags, and the merging of the server's
 * list with what is saved. xUnit makes a new instance for each case, so each begins with a fresh
 * world and bag and ends with Dispose. Pieces added with a definition id such as "def-axe" belong
 * to the account and follow other rules than gathered ones, which have none.
 */
using KorvelEngine;

namespace Quorrin.Game.Tests.Core;

public class InventoryTests : IDisposable
{
    /// <summary>
    /// Field initializers run from top to bottom, and the world must have been entered before the
    /// bag can be asked for.
    /// </summary>
    private readonly GameWorld _world = new GameWorld().Enter();
    private readonly InventoryData _bag = InventoryData.Get(InventoryType.Inventory, "ana")!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void A_stack_goes_whole_to_where_it_fits()
    {
        // 15 and 5 share slot 0. The next 6 no longer fit there and go whole to slot 1, and the 30
        // go whole to slot 2. With all three slots in use the egg gets -1.
        _bag.size = 3;
        Assert.Equal(0, _bag.AddItem("carrot", 15, 240, "a"));
        Assert.Equal(0, _bag.AddItem("carrot", 5, 240, "b"));
        Assert.Equal(1, _bag.AddItem("carrot", 6, 240, "c"));
        Assert.Equal(2, _bag.AddItem("carrot", 30, 240, "d"));
        Assert.Equal(-1, _bag.AddItem("egg", 1, 120, "e"));
        // The + 1 turns the expected -1 into 0: an unknown item is refused even with a quantity of
        // 0.
        Assert.Equal(0, _bag.AddItem("no such item", 0, 0, "f") + 1);

        // The joined stack has the uid of the part that came last. The total below is 20 + 6 + 30.
        Assert.Equal((20, "b"), (_bag.GetItem(0)!.quantity, _bag.GetItem(0)!.uid));
        Assert.Equal(56, _bag.CountItem("carrot"));
        Assert.Equal(56, _bag.CountItemInGroup(ItemData.Get("carrot")!.groups[0]));
    }

    [Fact]
    public void Stacks_that_are_put_together_share_their_wear()
    {
        _bag.AddItemAt("axe", 4, 10, 1f, "old");
        _bag.AddItemAt("axe", 4, 10, 0.5f, "new");
        _bag.AddItemAt("egg", 4, 1, 1f, "other");

        // (10 × 1 + 10 × 0.5) / 20 = 0.75. The egg put on the same slot changes nothing, as
        // another item lies there.
        Assert.Equal((20, 0.75f, "new", "axe"),
            (_bag.GetItem(4)!.quantity, _bag.GetItem(4)!.durability, _bag.GetItem(4)!.uid, _bag.GetItem(4)!.item_id));
    }

    [Fact]
    public void Items_are_taken_from_the_first_stacks()
    {
        for (var slot = 0; slot < 3; slot++) _bag.AddItemAt("wood", slot, 5, 0, "");
        _bag.RemoveItemAt(0, 5);
        _bag.AddItemAt("wood", 5, 5, 0, "");

        // Slot 5 stands where slot 0 stood.
        _bag.RemoveItem("wood", 7);
        // The entries are used up in the order in which they stand in the collection, not by slot
        // number: all 5 of slot 5 go first, then 2 of slot 1.
        Assert.Equal([(1, 3), (2, 5)], _bag.items.Select(entry => (entry.Key, entry.Value.quantity)));

        // Only 8 are left; asking for more empties the bag and does not fail.
        _bag.RemoveItem("wood", 99);
        Assert.Empty(_bag.items);
    }

    [Fact]
    public void Milk_goes_bad_everywhere_and_leaves_its_bottles()
    {
        _bag.AddItemAt("milk", 2, 3, 0.001f, "milk");
        _bag.AddItemAt("sneakers", 3, 1, 10f, "spare");
        var worn = InventoryData.GetEquip(InventoryType.Equipment, "ana");
        worn.EquipItem(EquipSlot.Feet, "sneakers", 10f, "shoes");
        _bag.AddItemAt("milk", 4, 1, 0.001f, "of the account", "def-milk");

        // At this speed one second of play is an hour of wear, so the worn shoes go from 10 to
        // about 9 while the spare pair in the bag stays at 10.
        _world.Manager.SetGameSpeedMultiplier(3600);
        _world.Play(seconds: 1);

        var bottles = _bag.GetItem(2)!;
        // Gathered milk becomes as many bottles with a new uid. The milk of the account stays milk
        // in its slot, with nothing left of its durability.
        Assert.Equal(("bottle", 3, ""), (bottles.item_id, bottles.quantity, bottles.itemDefinitionId));
        Assert.NotEqual("milk", bottles.uid);
        Assert.Equal(10f, _bag.GetItem(3)!.durability);
        Assert.Equal(("milk", 0f), (_bag.GetItem(4)!.item_id, _bag.GetItem(4)!.durability));
        Assert.Equal(9f, worn.GetEquippedItem(EquipSlot.Feet)!.durability, 0.05f);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(144)]
    public void What_keeps_for_weeks_wears_as_the_clock_runs(int framesASecond)
    {
        _bag.AddItemAt("milk", 2, 1, 1000, "milk");
        // 36 seconds are 0.01 of an hour. Near 1000 the steps of a float are about 0.00006 wide,
        // and a single frame at 144 a second wears off about 0.000002, which would be lost if it
        // were subtracted frame by frame.
        for (var frame = 0; frame < 36 * framesASecond; frame++) _world.Frame(1f / framesASecond);
        Assert.InRange(1000 - _bag.GetItem(2)!.durability, 0.0079f, 0.0101f);
    }

    [Fact]
    public void A_bag_never_goes_into_a_bag()
    {
        var pack = InventoryData.Get(InventoryType.Bag, "pack")!;
        _bag.AddItemAt("satchel", 0, 1, 0, "s");
        _bag.AddItemAt("wood", 1, 1, 0, "w");

        // The first swap has to be refused because a satchel is itself a bag; the second shows
        // that the pack does take other things.
        _world.Game.SwapInventoryItems(_bag, 0, pack, 0);
        _world.Game.SwapInventoryItems(_bag, 1, pack, 0);
        Assert.Equal("wood", Assert.Single(pack.items).Value.item_id);
        Assert.Equal("satchel", Assert.Single(_bag.items).Value.item_id);
    }

    [Fact]
    public void The_servers_list_replaces_only_what_the_server_knows()
    {
        // Wood and egg have no definition id and must stay. The hoe has one but is not on the
        // list, so it goes. The shovel is known by its uid "4" and keeps its slot and its wear,
        // and the torch stays in the chest and is not handed out again.
        _bag.AddItemAt("wood", 0, 9, 0, "gathered");
        _bag.AddItemAt("egg", 5, 2, 100, "found");
        _bag.AddItemAt("hoe", 1, 1, 50, "sold long ago", "def-hoe");
        _bag.AddItemAt("shovel", 7, 1, 12, "4", "def-shovel");
        InventoryData.Get(InventoryType.Storage, "chest")!.AddItemAt("torch", 0, 1, 100, "5", "def-torch");

        _world.Game.TakeOverServerItems("ana",
        [
            new(new("axe", 1, 100, "1", "def-axe", false, "")),
            new(new("straw_hat", 1, 1, "2", "def-hat", false, ""), EquipSlot.Head),
            new(new("bread", 1, 90, "3", "def-bread", false, ""), IsGift: true),
            new(new("shovel", 1, 100, "4", "def-shovel", false, "")),
            new(new("torch", 1, 100, "5", "def-torch", false, "")),
            new(new("jeans", 1, 1, "6", "def-jeans", false, "")),
        ]);

        // The axe takes slot 1, which the hoe left, and the jeans go to slot 10 although lower
        // slots are free. The entries are sorted as text, so "10" comes before "5".
        Assert.Equal(
            ["0 wood", "1 axe", "10 jeans", "5 egg", "7 shovel"], _bag.items.Select(entry => $"{entry.Key} {entry.Value.item_id}").Order());
        Assert.Equal((2, 12f), (_bag.GetItem(5)!.quantity, _bag.GetItem(7)!.durability));
        Assert.Equal("2", InventoryData.GetEquip(InventoryType.Equipment, "ana").GetEquippedItem(EquipSlot.Head)!.uid);
        var gifts = InventoryData.GetGift(InventoryType.Gift, "ana");
        Assert.Equal((1, "bread"), (gifts.size, gifts.GetItem(0)!.item_id));
    }

    [Fact]
    public void What_was_put_on_from_a_chest_after_the_last_save_is_worn_and_has_left_the_chest()
    {
        var chest = InventoryData.Get(InventoryType.Storage, "chest")!;
        chest.AddItemAt("straw_hat", 3, 1, 12, "1", "def-hat");

        _world.Game.TakeOverServerItems("ana", [new(new("straw_hat", 1, 100, "1", "def-hat", false, ""), EquipSlot.Head)]);

        Assert.Empty(chest.items);
        // The 12 from the chest is kept, not the 100 that the server names.
        Assert.Equal(12, InventoryData.GetEquip(InventoryType.Equipment, "ana").GetEquippedItem(EquipSlot.Head)!.durability);
    }

    /// <summary>
    /// The hat stays away while something that still exists holds it: a standing chest, or the bag
    /// whose uid "2" is on the list of owned pieces. It comes back if the chest is smashed, or if
    /// the bag "sold" is not on that list.
    /// </summary>
    [Theory]
    [InlineData("standing", false)]
    [InlineData("smashed", true)]
    [InlineData("in a lost bag", true)]
    [InlineData("in a bag of the account", false)]
    public void A_piece_of_the_account_comes_back_when_nothing_holds_it_any_more(string chest, bool comesBack)
    {
        GameTemplates.Register();
        _world.Player.Object.DestroyNow();   // nobody stands by to be handed the piece
        var built = Construction.Create(ConstructionData.Get("chest")!, default)!;
        _world.Frame();
        // A chest's storage goes by the unique id of the built object, and a bag's by the uid of
        // the bag as an item.
        var holder = chest.StartsWith("in a")
            ? InventoryData.Get(InventoryType.Bag, chest == "in a lost bag" ? "sold" : "2")!
            : InventoryData.Get(InventoryType.Storage, built.Get<UniqueID>()!.unique_id)!;
        holder.AddItemAt("straw_hat", 0, 1, 12, "1", "def-hat");
        if (chest == "smashed") built.Kill();
        _world.Play(1);

        ServerItem[] owned =
            [new(new("straw_hat", 1, 100, "1", "def-hat", false, "")), new(new("satchel", 1, 100, "2", "def-bag", false, ""))];
        // Taken over twice, because the outcome must be the same when the server sends an
        // unchanged list again.
        _world.Game.TakeOverServerItems("ana", owned);
        _world.Game.TakeOverServerItems("ana", owned);

        Assert.Equal(comesBack, _bag.HasItem("straw_hat"));
    }

    [Fact]
    public void An_account_piece_needs_a_slot_of_its_own()
    {
        _bag.size = 1;
        _bag.AddItem("wood", 1, 0, "gathered");

        // One more gathered wood would join the stack in the only slot. A piece of the account may
        // not join it, and so AddItem gives -1.
        Assert.True(_bag.CanTakeItem("wood", 1));
        Assert.False(_bag.CanTakeItem("wood", 1, isAccountPiece: true));
        Assert.Equal(-1, _bag.AddItem("wood", 1, 0, "1", "def-wood"));
    }

    [Fact]
    public void What_came_to_a_full_backpack_takes_the_next_slot_that_is_free()
    {
        ServerItem[] owned = [new(new("axe", 1, 100, "1", "def-axe", false, ""))];
        _bag.size = 1;
        _bag.AddItem("axe", 1, 50, "gathered");
        // The only slot is taken by the gathered axe, which must not be pushed out. Once it is
        // gone, the next takeover with the same list puts the account's axe into slot 0.
        _world.Game.TakeOverServerItems("ana", owned);
        Assert.Equal("gathered", _bag.GetItem(0)!.uid);

        _bag.RemoveItemAt(0, 1);
        _world.Game.TakeOverServerItems("ana", owned);
        Assert.Equal([(0, "1")], _bag.items.Select(entry => (entry.Key, entry.Value.uid)));
    }
}
