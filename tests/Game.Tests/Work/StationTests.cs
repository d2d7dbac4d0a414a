/*
 * Works the stations a player can build: campfire, well, furnace, cooking pot and gate. The tests
 * build a station ahead of the player, drag stacks from the bar onto it or click it, let the game
 * run, and compare the backpack's text with what is expected. The pot tests go on through
 * MixingPanel, whose inventory is filled directly and whose buttons are pressed by widget name.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Work;

public class StationTests
{
    /// <summary>
    /// The furnace takes ore in pairs: of 5 it takes 4 and leaves 1, and a single ore stays in the
    /// backpack. The fire burns one wood of a plain stack but leaves the stack marked with an
    /// exclamation mark whole.
    /// </summary>
    [Theory]
    [InlineData("campfire", "fish*2", "fish grilled_fish")]
    [InlineData("campfire", "wood*2", "wood")]
    [InlineData("campfire", "wood*2!", "wood*2!")]
    [InlineData("well", "bottle*2", "bottle water")]
    [InlineData("furnace", "copper_ore*5", "copper_ore")]
    [InlineData("furnace", "copper_ore", "copper_ore")]
    public void An_item_dragged_onto_a_station_is_used_there(string station, string before, string after)
    {
        using var world = new WorkWorld(before);

        world.DragOnto(0, world.Build(station).Object);
        world.Play(4);

        Assert.Equal(after, world.Carried);
    }

    [Fact]
    public void An_item_is_dragged_past_a_thing_that_has_no_use_for_it()
    {
        using var world = new WorkWorld("wood*2");
        var fire = world.Build("campfire").Object;
        // At z = 2.5 - 1.3 = 1.2 the tree stands between the origin and the fire. As a trigger its
        // collider is no solid obstacle on the way there.
        world.Put("tree", WorkWorld.Ahead + new Vector3(0, 0, -1.3f)).Get<CapsuleCollider>()!.IsTrigger = true;

        world.DragOnto(0, fire);
        world.Play(4);

        Assert.Equal("wood", world.Carried);
    }

    [Fact]
    public void A_fire_that_has_burnt_down_cooks_again_after_it_got_wood()
    {
        using var world = new WorkWorld("fish wood");
        var fire = world.Build("campfire").Get<Firepit>()!;
        // The haste is only for burning down. Back at 1, the walk and the cooking below run at
        // their usual pace.
        world.Game.SetGameSpeedMultiplier(600);
        world.PlayUntil(() => !fire.IsOn(), "the fire to go out");
        world.Game.SetGameSpeedMultiplier(1);
        Assert.False(fire.Get<Selectable>()!.HasGroup(GroupData.Get("fire")));

        // The wood in slot 1 has to go first, because the fish in slot 0 cooks only on a burning
        // fire.
        world.DragOnto(1, fire.Object);
        world.Play(2);
        world.DragOnto(0, fire.Object);
        world.Play(4);

        Assert.Equal("grilled_fish", world.Carried);
    }

    [Fact]
    public void A_furnace_gives_its_bars_within_a_minute_and_the_action_key_takes_them()
    {
        using var world = new WorkWorld("copper_ore*4");
        var furnace = world.Build("furnace").Get<Furnace>()!;
        furnace.Rotation = Angles.FromEuler(0, 180, 0);   // as players place it, with its mouth towards them
        // The action offered depends on the state: an explanation while the furnace is empty, and
        // word of the smelting once ore is in.
        Assert.IsType<ActionExplain>(furnace.Get<Selectable>()!.FindAutoAction(world.Player));
        world.DragOnto(0, furnace.Object);
        world.PlayUntil(furnace.HasItem, "the ore to go in");
        Assert.IsType<ActionTellSmelting>(furnace.Get<Selectable>()!.FindAutoAction(world.Player));

        world.Game.SetGameSpeedMultiplier(20);
        // 3 seconds at speed 20 make 60 seconds of game time, the minute in the test's name.
        world.Play(3);

        // Four ore give two bars, which fall to the ground instead of going into the backpack.
        Assert.Equal(2, WorkWorld.CountLying("copper_bar"));

        world.Hold(Key.LeftControl, 0.1f);
        world.Play(2);
        Assert.Equal("copper_bar*2", world.Carried);
    }

    [Fact]
    public void A_fish_that_left_its_slot_while_cooking_gives_nothing()
    {
        using var world = new WorkWorld("fish");
        world.DragOnto(0, world.Build("campfire").Object);
        // The swap below has to come while the cooking runs: earlier, there would be no action yet
        // that remembers the slot.
        world.PlayUntil(world.Player.IsDoingAction, "the cooking");

        world.Own.RemoveItemAt(0, 1);
        // The stone lands in the slot the fish has left, so the cooking ends on a slot with
        // something else in it. It must neither use up the stone nor give a grilled fish.
        world.Fill(world.Own, "stone");
        world.Play(3);

        Assert.Equal("stone", world.Carried);
    }

    /// <summary>
    /// The soup needs water and three vegetables, and carrots alone will do: of 10 carrots 3 are
    /// taken and 7 stay. With two vegetables nothing is mixed. The water's bottle comes back to the
    /// backpack.
    /// </summary>
    [Theory]
    [InlineData("carrot water tomato carrot", "bottle field_soup", "-")]
    [InlineData("carrot water tomato", "-", "carrot water tomato")]
    [InlineData("apple wheat egg wheat apple", "apple_pie", "-")]
    [InlineData("water carrot*10", "bottle field_soup", "- carrot*7")]
    public void The_pot_mixes_a_recipe_or_keeps_the_ingredients(string ingredients, string carried, string left)
    {
        using var world = new WorkWorld();
        world.Player.EquipData.EquipItem(EquipSlot.Backpack, "travel_pack", 1, "bag");
        world.ClickOn(world.Build("cooking_pot").Object);
        world.PlayUntil(MixingPanel.Get()!.IsFullyVisible, "the pot");
        var bag = BagPanel.GetAll().Find(bag => bag.IsVisible())!.canvas_group!;
        // While the pot is open the bag's panel hangs inside the mixing panel, and it must not
        // cover the bar.
        Assert.True(bag.Parent == MixingPanel.Get()!.canvas_group);
        Assert.False(bag.ScreenArea.Overlaps(world.Bar.canvas_group!.ScreenArea));
        var pot = MixingPanel.Get()!.GetInventory()!;
        world.Fill(pot, ingredients);

        world.Press("Mix");
        // The first press mixes, the second takes the product out of its slot.
        world.Press("Mixed");

        Assert.Equal(carried, world.Carried);
        Assert.Equal(left, WorkWorld.Read(pot));

        world.Type(Key.Escape);
        Assert.False(MixingPanel.IsAnyVisible());
    }

    [Fact]
    public void A_soup_waits_in_its_pot_through_a_load_and_a_piece_comes_out_without_a_stack_going_in()
    {
        using var world = new WorkWorld();
        var place = world.Build("cooking_pot").Object;
        world.ClickOn(place);
        world.PlayUntil(MixingPanel.Get()!.IsFullyVisible, "the pot");
        var panel = MixingPanel.Get()!;
        world.Fill(panel.GetInventory()!, "water carrot tomato carrot egg");
        world.Press("Mix");
        // The dash passes over slot 0, where the bottle from the mixing lies, so the wood goes
        // into slot 1.
        world.Fill(world.Own, "- wood*10");
        // Drags the egg, at index 4 of the pot, onto the wood. The egg has to move on to the next
        // free slot, and the wood must not be swapped into the pot.
        world.Drag(WorkWorld.At(panel, 4), WorkWorld.Named("Slot 1").ScreenArea.Center);
        Assert.Equal(("bottle wood*10 egg", "- - - - - - field_soup"), (world.Carried, WorkWorld.Read(panel.GetInventory()!)));

        world.Type(Key.Escape);
        world.Game.Save();
        // Reads the file back from disk, so the soup is proved to be in the save and not just in
        // memory.
        Assert.Contains(SaveSystem.LoadFile(PlayerData.LoadLast().filename)!.inventories.Values, pot => pot.HasItem("field_soup"));
        world.ClickOn(place);
        world.PlayUntil(MixingPanel.Get()!.IsFullyVisible, "the pot");
        world.Press("Mixed");
        Assert.Equal("bottle wood*10 egg field_soup", world.Carried);
    }

    [Fact]
    public void A_gate_is_silent_until_it_swings_and_then_lets_people_through()
    {
        using var world = new WorkWorld();
        if (TheAudio.Get() == null) TheAudio.Template.Make(Vector3.Zero);
        var gate = world.Build("gate");
        // Building the gate must not start its sound. Without this check a sound begun too early
        // would pass the last assertion.
        Assert.False(TheAudio.Get()!.DoesChannelExist("animation"));

        world.ClickOn(gate.Object);
        world.Play(2);

        // As a trigger the collider no longer blocks anyone.
        Assert.True(gate.Get<Collider>()!.IsTrigger);
        Assert.Equal(GameSounds.Get("gate_open"), TheAudio.Get()!.GetChannel("animation")!.Clip);
    }
}
