/*
 * Moves stacks between bar, chest, worn equipment, bag and ground, mostly by dragging, and checks
 * where they end up. ItemWorld supplies the drag and the text notation for stock. Moves between
 * slots are compared straight after the drag, while a drop into the world is only an order: the
 * avatar has to walk there first, so those tests play on before they look.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Engine.Interface;
using static Quorrin.Game.Tests.Panels.ItemWorld;

namespace Quorrin.Game.Tests.Panels;

public class MovingTests
{
    /// <summary>
    /// Like stacks merge (5 + 3 = 8), but 15 + 6 leaves both as they were. Different items swap, an
    /// empty slot simply receives the stack, and account seeds do not mix with plain ones.
    /// </summary>
    [Theory]
    [InlineData("carrot*5 carrot*3", "- carrot*8")]
    [InlineData("carrot*15 carrot*6", "carrot*15 carrot*6")]
    [InlineData("carrot*5 axe", "axe carrot*5")]
    [InlineData("carrot*5", "- carrot*5")]
    [InlineData("wheat_seeds! wheat_seeds*2", "wheat_seeds! wheat_seeds*2")]
    public void The_first_slot_is_dragged_onto_the_second(string before, string after)
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, before);

        // A drag must not count as a click, so no menu may open during or after it, and no slot
        // may stay selected.
        world.Drag(At(world.Bar, 0), At(world.Bar, 1), onTheWay: () => Assert.Equal("", world.Menu));
        Assert.Equal(after, Read(world.Own));
        Assert.Null(ItemSlotPanel.GetSelectedSlotInAllPanels());
        Assert.Equal("", world.Menu);
    }

    /// <summary>
    /// Without the limit the whole stack moves or swaps. With it, one piece goes into an empty slot
    /// (5 becomes 4 and 1), and an occupied slot takes nothing, even of the same item.
    /// </summary>
    [Theory]
    [InlineData(false, "wood*5", "-", "-", "wood*5")]
    [InlineData(false, "axe!", "stone", "stone", "axe!")]
    [InlineData(true, "wood*5", "-", "wood*4", "wood")]
    [InlineData(true, "wood*5", "stone", "wood*5", "stone")]
    [InlineData(true, "wood", "wood", "wood", "wood")]
    public void A_stack_is_dragged_into_a_chest(bool oneByOne, string own, string inside, string ownAfter, string insideAfter)
    {
        using var world = new ItemWorld();
        var chest = world.OpenChest();
        chest.limit_one_item = oneByOne;
        world.Fill(world.Own, own);
        world.Fill(chest.GetInventory()!, inside);

        world.Drag(At(world.Bar, 0), At(chest, 0));
        Assert.Equal((ownAfter, insideAfter), (Read(world.Own), Read(chest.GetInventory()!)));
    }

    [Fact]
    public void Keys_alone_empty_a_slot_of_the_chest_which_is_filled_once_and_closes_behind_the_player()
    {
        using var world = new ItemWorld();
        var chest = world.OpenChest("welcome_chest");
        var inside = chest.GetInventory()!;

        // The first Space selects the letter in the chest, the arrows lead out of the chest to the
        // player's own slots, and the second Space moves it there.
        world.Type(Key.Space, Key.RightArrow, Key.RightArrow, Key.RightArrow, Key.RightArrow, Key.RightArrow, Key.Space);
        Assert.Equal("letter", Read(world.Own));
        world.Type(Key.Escape);
        // Escape may close only the chest; the same key press must not pause the game as well.
        Assert.False(chest.IsVisible() || world.Game.IsPaused());

        // The new chest has the same id, so it must show the kept contents with slot 0 still empty
        // instead of being stocked again. The inventory fetched earlier remains the one to read.
        Storage.GetAll()[0].Object.DestroyNow();
        world.OpenChest("welcome_chest");
        Assert.StartsWith("- bread*4", Read(inside));

        // Walking away for 1.5 s must close the panel without any key meant for it.
        world.Hold(Key.S, 1.5f);
        Assert.False(StoragePanel.IsAnyVisible());
    }

    [Fact]
    public void A_menu_that_a_click_opened_in_a_window_takes_Return_and_gives_the_keys_back_to_its_slot()
    {
        using var world = new ItemWorld();
        var chest = world.OpenChest("welcome_chest");

        world.ClickAt(At(chest, 1));
        // Return takes the first row although the menu was opened by pointer. One of four breads
        // is eaten, and the focus goes back to the slot the menu came from.
        world.Type(Key.Return);
        Assert.StartsWith("letter bread*3", Read(chest.GetInventory()!));
        Assert.Same(chest.GetSlotByIndex(1)!.View, Focus.Current);
    }

    [Fact]
    public void Clothes_go_to_their_own_place_and_a_worn_bag_takes_anything_but_bags()
    {
        using var world = new ItemWorld();
        var worn = EquipPanel.AddColumns(world.Screen.AddStage());
        worn.canvas_group!.At(0, -200);
        world.Fill(world.Own, "frog_backpack wood*3 travel_pack");

        // The backpack is dropped on the feet slot on purpose: it must find its way to the
        // backpack slot.
        world.Drag(At(world.Bar, 0), At(worn, (int)EquipSlot.Feet));
        Assert.Equal("frog_backpack", world.Player.EquipData.GetEquippedItem(EquipSlot.Backpack)?.item_id);

        // The bag's panel needs a moment to appear once the bag is worn.
        world.Play(0.3f);
        var bag = BagPanel.Get("ana")!;
        world.Drag(At(world.Bar, 1), At(bag, 0));
        // The second bag is refused and stays in slot 2, so the worn one holds only the wood.
        world.Drag(At(world.Bar, 2), At(bag, 1));
        Assert.Equal("wood*3", Read(bag.GetInventory()!));

        // Taking the bag off keeps the wood inside it: only the bag itself appears in slot 4, and
        // its panel closes.
        world.Drag(At(worn, (int)EquipSlot.Backpack), At(world.Bar, 4));
        Assert.Equal("- - travel_pack - frog_backpack", Read(world.Own));
        Assert.False(bag.IsVisible());
    }

    [Fact]
    public void A_stack_dragged_onto_the_ground_is_carried_there_and_flies_back_when_it_is_taken()
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, "carrot*5");
        // A worn value shows whether durability survives the drop and the pick-up; the check at
        // the end allows 1 for change over time.
        world.Own.GetItem(0)!.durability = 100;
        var spot = new Vector3(3, 0, 3);

        world.Drag(At(world.Bar, 0), world.At(spot));
        // Nothing may lie on the ground yet, because the avatar carries the stack to the spot
        // before dropping it.
        Assert.Empty(Item.GetAll());
        world.PlayUntil(() => Item.GetAll().Count == 1, "the drop");
        var lying = Item.GetAll()[0];
        Assert.Equal(0, Vector3.Distance(lying.Position, spot), 0.5f);
        Assert.Equal(("-", 5), (Read(world.Own), lying.SaveData!.quantity));

        world.Play(1);
        world.Click(lying.Position);
        world.PlayUntil(() => Find.First<ItemTakeFX>() != null, "the carrots to fly");
        var flight = Find.First<ItemTakeFX>()!.Get<Widget>()!;
        var last = Vector2.Zero;
        // Steps frame by frame until the flying widget is destroyed and keeps its last centre,
        // since its position cannot be asked for afterwards. That point must lie within 50 pixels
        // of slot 0.
        for (; flight != null; world.Frame()) last = flight.ScreenArea.Center;

        Assert.Equal(0, Vector2.Distance(last, At(world.Bar, 0)), 50f);
        Assert.Equal("carrot*5", Read(world.Own));
        Assert.Equal(100, world.Own.GetItem(0)!.durability, 1f);
        Assert.Empty(PlayerData.Get()!.dropped_items);
    }

    /// <summary>
    /// Each row names what happens between releasing the stack and the avatar's arrival. The
    /// account axe stays even when nothing intervenes. Turning away cancels the drop, a swap puts
    /// another item in the slot so neither is dropped, and a wall only makes the walk longer.
    /// </summary>
    [Theory]
    [InlineData("axe!", "nothing", "axe!")]
    [InlineData("wood", "the player turns away", "wood")]
    [InlineData("wood stone", "the slots are swapped", "stone wood")]
    [InlineData("wood", "a wall with a way round it", "-")]
    public void What_comes_between_a_drag_and_its_drop(string own, string between, string after)
    {
        using var world = new ItemWorld();
        world.Fill(world.Own, own);

        world.Drag(At(world.Bar, 0), world.At(new Vector3(0, 0, 6)));
        if (between == "the player turns away") world.Click(new Vector3(-1, 0, 1));
        if (between == "the slots are swapped") world.Own.SwapItemSlots(0, 1);
        if (between == "a wall with a way round it") world.AddBlock(new Vector3(0, 1, 3), new Vector3(10, 2, 0.5f));
        world.Play(8);

        Assert.Equal(after, Read(world.Own));
        Assert.Equal(after == "-" ? 1 : 0, Item.GetAll().Count);
    }

    [Fact]
    public void An_item_dragged_onto_a_thing_is_used_on_it_when_the_avatar_arrives()
    {
        using var world = new ItemWorld();
        var burn = new Burn { merge_target = new GroupData() };
        ItemData.Set([new ItemData { id = "log", isNFT = false, actions = [burn] }]);
        world.Fill(world.Own, "log*2");
        var fire = world.AddThing(new Vector3(4, 0, 4));
        // The thing joins the very group the action targets, which makes it a fitting target for
        // the log.
        fire.AddGroup(burn.merge_target);

        // Aiming half a unit above the base makes the drop land on the thing and not on the ground
        // beside it.
        world.Drag(At(world.Bar, 0), world.At(fire.Position + Vector3.UnitY * 0.5f));
        world.Play(4);

        Assert.Equal("log", Read(world.Own));
        Assert.Null(ItemSlotPanel.GetSelectedSlotInAllPanels());
    }

    /// <summary>
    /// Removes one piece per call, so the remaining count tells how often the action ran: from two
    /// logs, one left means exactly once.
    /// </summary>
    private class Burn : MAction
    {
        public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select) =>
            slot.GetInventory()!.RemoveItemAt(slot.index, 1);
    }
}
