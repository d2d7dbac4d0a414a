/*
 * Tests what livestock eats, gives and grows into. Time passes in two ways: PassMinutes turns the
 * clock for hunger and growth, while Play and Expect run the frames in which animals walk and eat.
 * The saved data matters as well, since a grown or carried animal must be neither doubled nor
 * saved too early.
 */
using System.Numerics;
using KorvelEngine;
using Quorrin.Game.Tests.Panels;

namespace Quorrin.Game.Tests.Animals;

public class LivestockTests
{
    /// <summary>
    /// Counts the eggs lying in the scene anew at each use.
    /// </summary>
    private static int Eggs => Craftable.CountSceneObjects(ItemData.Get("egg")!);

    [Fact]
    public void A_hen_lays_only_after_a_meal_and_only_while_her_last_egg_is_gone()
    {
        using var world = new Meadow();
        var hen = Meadow.Put("chicken", 3, 3).Get<AnimalLivestock>()!;
        world.Frame();
        world.PassMinutes(10);
        world.Play(3);
        // Ten minutes without food bring no egg, so time alone is not enough.
        Assert.Equal(0, Eggs);

        var trough = Meadow.Place("trough", 3, 5.5f).Get<ItemStack>()!;
        world.Expect("an egg", () => Eggs == 1);
        Assert.Equal(trough.item_start - 1, trough.GetItemCount());

        world.PassMinutes(10);
        world.Expect("a second meal", () => trough.GetItemCount() == trough.item_start - 2);
        world.Play(1);
        // The second meal is eaten but not counted, because the first egg still lies there.
        Assert.Equal((1, 0), (Eggs, hen.GetEatCount()));
    }

    [Fact]
    public void Sheep_eat_fodder_on_the_ground_but_nothing_else_and_give_their_wool_once()
    {
        using var world = new Meadow();
        var sheep = Meadow.Put("sheep", 0, 3).Get<AnimalLivestock>()!;
        // The stone lies nearer to the sheep than the wheat, so going for the nearest item would
        // be noticed.
        var stone = Item.Create(ItemData.Get("stone")!, new Vector3(0, 0, 4), 1);
        var wheat = Item.Create(ItemData.Get("wheat")!, new Vector3(3, 0, 3), 1);
        world.Frame();
        world.PassMinutes(10);
        world.Expect("wool", sheep.HasProduct);
        // The variable wheat is not reassigned: the engine's comparison treats a destroyed object
        // as null.
        Assert.True(wheat == null && stone != null && sheep.product_sign!.IsActive);

        for (var i = 0; i < 2; i++)
        {
            sheep.Get<Selectable>()!.Use(world.Player, sheep.Position);
            world.Play(1);
        }

        // The sheep was used twice, but the second use finds no wool left.
        Assert.Equal(1, world.Player.InventoryData.CountItem("wool"));
    }

    [Fact]
    public void A_dragged_bottle_milks_a_cow_once_and_wheat_fills_the_trough()
    {
        using var world = new ItemWorld();
        var cow = Meadow.Put("cow", 2, 2).Get<AnimalLivestock>()!;
        // Standing still keeps the cow under the point that the bottles are dragged to.
        cow.wander = WanderBehavior.None;
        // Sets the saved product before the cow's first frame, so that she can be milked without a
        // meal.
        Meadow.Saved.SetCustomInt(cow.GetSubUID("product"), 1);
        var trough = Meadow.Place("trough", -2, 2).Get<ItemStack>()!;
        // Starts empty, so the 5 counted at the end can only be the dragged wheat.
        trough.item_start = 0;
        world.Own.AddItemAt("bottle", 0, 2, 0, "bottles");
        world.Own.AddItemAt("wheat", 1, 5, 0, "wheat");
        world.Play(0.5f);

        // Two bottles are dragged to the cow one after the other. The second finds no milk, which
        // leaves one bottle and one milk.
        foreach (var (slot, thing) in new (int, Component)[] { (0, cow), (0, cow), (1, trough) })
        {
            world.Drag(ItemWorld.At(world.Bar, slot), world.At(thing.Position + Vector3.UnitY * 0.4f));
            world.Play(2.5f);
        }

        Assert.Equal((1, 1, 5), (world.Own.CountItem("bottle"), world.Own.CountItem("milk"), trough.GetItemCount()));
    }

    [Fact]
    public void A_chick_of_the_island_grows_into_a_hen_that_is_there_once_after_a_load()
    {
        using var world = new Meadow();
        var chick = Meadow.Place("chick", 3, 3).Get<AnimalLivestock>()!;
        Meadow.Place("trough", 3, 4.5f);
        world.Frame();
        world.PassMinutes(10);
        world.Expect("a meal", () => chick.GetEatCount() == 1);
        world.Play(1);
        world.PassMinutes(10);
        world.Expect("a hen", () => chick == null);

        world.ReloadAnimals();
        // The same place gives the same uid, so this is the chick that the scene brings along at
        // every visit. It must vanish, as it has already grown into the saved hen.
        Meadow.Place("chick", 3, 3);
        world.Play(0.1f);
        Assert.Equal("chicken", Assert.Single(Character.GetAll()).data!.id);
    }

    [Fact]
    public void The_clocks_of_a_chick_start_when_it_is_set_down()
    {
        using var world = new Meadow();
        var basket = ItemData.Get("chick_basket")!;
        Assert.Contains(basket.actions, action => action is ActionBuild);
        var chick = Character.CreateBuildMode(basket.character_data!, new Vector3(0, 0, 2));
        chick.GetBuildable()!.StartBuild(world.Player);
        world.Play(0.2f);
        // These ten minutes pass while the chick is still being placed and must not count. Once it
        // is set down, three minutes are enough to make it hungry.
        world.PassMinutes(10);
        Assert.Empty(Meadow.Saved.trained_characters);

        chick.GetBuildable()!.FinishBuild();
        world.Play(0.2f);
        Assert.NotNull(chick.SaveData);
        Assert.False(chick.Get<AnimalLivestock>()!.IsHungry());
        world.PassMinutes(3);
        Assert.True(chick.Get<AnimalLivestock>()!.IsHungry());
    }
}
