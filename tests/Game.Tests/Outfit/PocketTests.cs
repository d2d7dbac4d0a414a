/*
 * Moves items between the ground, the pockets and a worn bag, and uses them up by eating or by
 * count. The slots are read back as text through Describe, and what lies on the ground through
 * Item.GetAll. Picking up takes time, so those checks play the world on before they look. Drinks
 * turn into bottles, which need a place of their own.
 */
using System.Numerics;
using KorvelEngine;
using static Quorrin.Game.Tests.Outfit.OutfitWorld;

namespace Quorrin.Game.Tests.Outfit;

public class PocketTests
{
    [Fact]
    public void What_is_gained_goes_into_the_pockets_then_into_the_bag_and_then_to_the_ground()
    {
        using var world = new OutfitWorld();
        world.Player.InventoryData.size = 1;
        world.Wear("frog_backpack");

        // The egg fills the one pocket and the four bag slots take wool, wheat, bottle and hoodie.
        // The travel pack may not go into a bag, so it lands on the ground, as do the jeans that
        // find no room. The moon crown turns up nowhere.
        foreach (var id in (string[])["egg", "travel_pack", "moon_crown", "wool", "wheat", "bottle", "hoodie", "jeans"])
            world.Pockets.GainItem(Def(id), 1);

        Assert.Equal("0:egg", Describe(world.Player.InventoryData));
        Assert.Equal("0:wool 1:wheat 2:bottle 3:hoodie", Describe(world.Pockets.BagData));
        Assert.Equal(["travel_pack", "jeans"], Item.GetAll().Select(item => item.data.id));
        // Full slots do not forbid a gain, because the ground takes the rest.
        Assert.True(world.Pockets.CanGainItem(Def("jeans"), 1));
        Assert.False(world.Pockets.CanGainItem(Def("moon_crown"), 1) || world.Pockets.CanGainItem(Def("puppy"), 1));
    }

    [Fact]
    public void A_dropped_stack_comes_back_as_it_was_and_only_once()
    {
        using var world = new OutfitWorld();
        world.Player.InventoryData.AddItemAt("axe", 4, 1, durability: 7, "crafted here");
        world.Pockets.DropItem(4);
        var axe = Assert.Single(Item.GetAll());
        Assert.Empty(world.Player.InventoryData.items);

        // Two requests for one axe must yield one axe, and it arrives between 0.3 and 0.5 seconds
        // later.
        world.Pockets.TakeItem(axe);
        world.Pockets.AutoTakeItem(axe);
        world.Play(0.3f);
        Assert.Empty(world.Player.InventoryData.items);

        world.Play(0.2f);
        Assert.Equal("0:axe", Describe(world.Player.InventoryData));
        Assert.Equal(7, world.Player.InventoryData.GetItem(0)!.durability);

        var egg = Item.Create(Def("egg"), Vector3.UnitX, 1);
        world.Pockets.AutoTakeItem(egg);
        world.Pockets.AutoTakeItem(egg);
        // The wool is destroyed while its pickup is under way, so it must not arrive.
        var wool = Item.Create(Def("wool"), Vector3.UnitX, 1);
        world.Pockets.TakeItem(wool);
        wool.DestroyItem();
        world.Play(0.5f);
        Assert.Equal("0:axe 1:egg", Describe(world.Player.InventoryData));
    }

    [Fact]
    public void A_drink_leaves_its_bottle_on_the_ground_when_there_is_no_slot_for_it()
    {
        using var world = new OutfitWorld(rules => rules.playerAttributesEnabled = true);
        world.Player.InventoryData.size = 1;
        world.Player.Data.SetAttributeValue(AttributeType.Thirst, 10, 100);
        Fill(world.Player.InventoryData, "0:water*2", ofAccount: false);

        // One water stays in the single slot, so the bottle falls to the ground.
        world.Pockets.EatItem(0);
        Assert.Equal("bottle", Assert.Single(Item.GetAll()).data.id);
        Assert.Equal(10 + Def("water").eat_thirst, world.Player.Data.GetAttributeValue(AttributeType.Thirst));

        // The last water frees the slot for its bottle; the next call meets that bottle and
        // changes nothing.
        world.Pockets.EatItem(0);
        world.Pockets.EatItem(0);
        Assert.Equal("0:bottle", Describe(world.Player.InventoryData));
    }

    [Fact]
    public void Using_up_empties_the_pockets_before_the_bag_and_leaves_no_more_bottles_than_there_were()
    {
        using var world = new OutfitWorld();
        world.Wear("frog_backpack");
        Fill(world.Player.InventoryData, "0:wool*2 1:milk 2:water", ofAccount: false);
        Fill(world.Pockets.BagData!, "0:wool*2", ofAccount: false);

        // Two of the three come from the pockets and one from the bag, which leaves one there.
        world.Pockets.UseItem(Def("wool"), 3);
        Assert.Equal("0:wool", Describe(world.Pockets.BagData));

        // Five are asked for but there is one milk, then one water, so two bottles come back and
        // not ten.
        world.Pockets.UseItem(world.Player.InventoryData, Def("milk"), 5);
        world.Pockets.UseItemInGroup(GroupData.Get("drinks"), 5);
        Assert.Equal("0:bottle*2", Describe(world.Player.InventoryData));
    }
}
