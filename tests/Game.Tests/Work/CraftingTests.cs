/*
 * Checks crafting, building, sowing and taking down, mostly through the clicks and keys of a
 * player. A WorkWorld is filled from a text such as "wood*5 stone*4", where a number gives the
 * size of a stack and "!" marks pieces that belong to the account; Carried gives the inventory
 * back in the same notation. Building tests enter build mode through StartCraftingOrBuilding,
 * choose a spot and play on until something is built or given up. The test of the island uses an
 * IslandWorld and its grid instead.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Interface;
using Quorrin.Game.Tests.Grid;
using Quorrin.Game.Tests.Panels;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Work;

public class CraftingTests
{
    [Fact]
    public void The_screens_make_a_pickaxe_and_then_say_what_is_missing_for_another()
    {
        using var world = new WorkWorld("wood*5 stone*4");
        world.Type(Key.C);
        world.Play(0.6f);
        world.Press("Recipe pickaxe");
        world.Press("Craft it");
        // Starting costs nothing yet; the ingredients go only when the pickaxe is finished.
        Assert.Equal("wood*5 stone*4", world.Carried);

        world.PlayUntil(() => !world.Crafting.IsCrafting(), "the pickaxe");
        world.Press("Recipe pickaxe");

        // The pickaxe cost 2 wood and 3 stone. One stone is left, so the next one lacks 2, as the
        // label says.
        Assert.Equal("wood*3 stone pickaxe", world.Carried);
        Assert.False(((Button)WorkWorld.Named("Craft it")).IsInteractable);
        Assert.Equal("You need 2 more stone", ((Label)WorkWorld.Named("Missing")).Text);
    }

    [Fact]
    public void Return_leads_into_the_page_and_makes_the_chosen_recipe_as_the_hint_says()
    {
        using var world = new WorkWorld("wood*5 stone*4");
        world.Type(Key.C);
        world.Play(0.6f);
        Assert.Contains(Find.All<Label>(), label => label.Text == "Choose");

        // Return has two meanings here: the first moves the focus into the page, the later one
        // crafts the recipe that has the focus.
        world.Type(Key.Return);
        world.Play(0.6f);
        Assert.True(CraftSubPanel.GetAll()[0].focused);

        Focus.Show(WorkWorld.Named("Recipe pickaxe"));
        world.Play(0.6f);
        Assert.DoesNotContain(Find.All<Label>(), label => label.Text == "Choose");
        world.Type(Key.Return);
        Assert.True(world.Crafting.IsCrafting());
    }

    /// <summary>
    /// The same ingredients fail without the workbench and pass beside it. A bar marked as the
    /// account's does not count, and wood does not take the place of the tomato.
    /// </summary>
    [Theory]
    [InlineData("shovel", "wood*2 copper_bar", "", false)]
    [InlineData("shovel", "wood*2 copper_bar", "workbench", true)]
    [InlineData("shovel", "wood*2 copper_bar!", "workbench", false)]
    [InlineData("oak_shield", "wood*4 iron_bar", "workbench", false)]
    [InlineData("field_soup", "water carrot*2 tomato", "campfire", true)]
    [InlineData("field_soup", "water carrot*2 wood", "campfire", false)]
    public void A_recipe_needs_its_ingredients_its_station_and_its_buildings(string recipe, string stacks, string beside, bool isPossible)
    {
        using var world = new WorkWorld(stacks);
        if (beside != "") world.Build(beside, Vector3.UnitZ * 1.3f);

        Assert.Equal(isPossible, world.Crafting.CanCraft(CraftData.Get(recipe)));
    }

    [Fact]
    public void A_workbench_whose_pages_are_offered_is_near_enough_for_its_recipes()
    {
        using var world = new WorkWorld("wood*2 copper_bar");
        // More than twice as far as in the theory above. Offering the pages and allowing the
        // recipe must agree on the reach, or the screen would show recipes that cannot be made.
        world.Build("workbench", Vector3.UnitZ * 2.8f);

        Assert.NotNull(world.Crafting.GetCraftStation());
        Assert.True(world.Crafting.CanCraft(CraftData.Get("shovel")));
    }

    [Fact]
    public void Walking_off_costs_nothing_and_the_accounts_pieces_are_never_paid_with()
    {
        using var world = new WorkWorld("wood*2! wood*2 stone*3");
        world.Crafting.StartCraftingOrBuilding(ItemData.Get("pickaxe")!);
        world.Play(0.5f);
        // Walking breaks off the work. The 3 seconds after it would be enough to finish, as the
        // second attempt shows, so unchanged stacks mean that it really stopped.
        world.Hold(Key.W, 0.3f);
        world.Play(3);
        Assert.Equal("wood*2! wood*2 stone*3", world.Carried);

        world.Crafting.StartCraftingOrBuilding(ItemData.Get("pickaxe")!);
        world.Play(3);
        // The unmarked wood and the stone are used up, while the marked stack stays whole.
        Assert.Equal("wood*2! pickaxe", world.Carried);
    }

    [Fact]
    public void A_click_walks_to_the_ghost_and_builds_it_on_the_grid()
    {
        using var world = new WorkWorld("wood*3");
        world.Crafting.StartCraftingOrBuilding(ConstructionData.Get("fence")!);
        world.Play(0.6f);

        // Off the grid on purpose: (4.2, 2.9) has to end up at (4, 3).
        world.Click(new Vector3(4.2f, 0, 2.9f));
        world.PlayUntil(() => !world.Crafting.IsBuildMode(), "the fence");

        var record = Assert.Single(PlayerData.Get()!.built_constructions).Value;
        Assert.Equal(0, Vector3.Distance(new Vector3(4, 0, 3), record.pos), 0.001f);
        // The fence took 2 of the 3 pieces of wood.
        Assert.Equal("wood", world.Carried);
        Assert.True(world.Player.Position.X > 1);
    }

    [Fact]
    public void Who_sows_goes_on_until_the_seeds_are_used_up_and_other_clicks_only_walk()
    {
        // Three seeds in two stacks for four beds, so sowing has to go on into the second stack
        // and end before the last bed.
        using var world = new WorkWorld("carrot_seeds*2 carrot_seeds", holds: "hoe");
        var beds = Enumerable.Range(0, 4).Select(x => new Vector3(x - 1, 0, 3)).ToList();
        foreach (var bed in beds) Construction.Create(ConstructionData.Get("soil")!, bed);
        world.ClickAt(ItemWorld.At(world.Bar, 0));
        world.Choose("Sow");

        foreach (var bed in beds)
        {
            world.Click(bed);
            // The second click on the same bed must not cost another seed.
            world.Click(bed);
            world.Play(2.5f);

            var lawn = bed - Vector3.UnitZ * 2;
            // The last seed ends build mode, so it is asked again before each step. While it
            // lasts, a click on the lawn may only lead the player there.
            if (world.Player.IsBuildMode()) world.Click(lawn);
            if (world.Player.IsBuildMode()) world.PlayUntil(() => Vector3.Distance(lawn, world.Player.Position) < 0.3f, "the walk");
        }

        Assert.Equal(beds[..3], Plant.GetAll().Select(plant => plant.Position), (a, b) => Vector3.Distance(a, b) < 0.1f);
        // Still the four beds from the start: no click on the lawn has dug a new one.
        Assert.Equal(4, Soil.GetAll().Count);
        Assert.Equal("-", world.Carried);
        Assert.False(world.Player.IsBuildMode());
    }

    [Fact]
    public void One_tree_is_planted_for_each_time_that_it_is_asked_for()
    {
        using var world = new WorkWorld("apple_seeds*3");
        world.ClickAt(ItemWorld.At(world.Bar, 0));
        world.Choose("Sow");
        foreach (var x in new[] { -2, 2 })
        {
            world.Click(new Vector3(x, 0, 3));
            world.Play(4);
        }

        // Only the first click plants. The second finds build mode ended and just walks the player
        // to x = 2, which the next line confirms.
        Assert.Equal("apple_seeds*2", world.Carried);
        Assert.Equal(2, world.Player.Position.X, 0.3f);
    }

    [Fact]
    public void A_toadstool_does_not_grow_back_under_what_was_built_in_its_place()
    {
        using var world = new WorkWorld();
        var heap = world.Put("toadstools").Get<ItemProvider>()!;
        // The heap has to be empty before the chest comes, as only an empty one can grow back.
        heap.RemoveItem();
        var chest = world.Build("chest");
        // Speeding up in proportion to the spawn time keeps the wait short, however long the heap
        // takes to grow.
        world.Game.SetGameSpeedMultiplier(heap.item_spawn_time * 3600);
        world.Play(3);
        Assert.False(heap.HasItem());

        chest.Kill();
        // Once the chest is gone the toadstool does return, so it was the chest that held it back
        // and not a lack of time.
        world.PlayUntil(heap.HasItem, "the next toadstool");
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Mouse1)]
    public void Leaving_build_mode_on_the_way_costs_and_leaves_nothing(Key key)
    {
        using var world = new WorkWorld("wood*2");
        world.Crafting.StartCraftingOrBuilding(ConstructionData.Get("fence")!);
        world.Play(0.6f);
        world.Click(new Vector3(5, 0, 3));
        // Long enough to set off, too short to reach a spot almost 6 away, so the key comes in the
        // middle of the walk.
        world.Play(0.2f);

        world.Tap(key);
        // Time enough for a fence that was not really given up to appear after all.
        world.Play(4);

        Assert.Empty(Construction.GetAll());
        Assert.Empty(PlayerData.Get()!.built_constructions);
        Assert.Equal("wood*2", world.Carried);
    }

    [Theory]
    [InlineData("lawn", true)]
    [InlineData("water", false)]
    [InlineData("cliff", false)]
    [InlineData("roof", false)]
    [InlineData("tree", false)]
    [InlineData("fence", false)]
    [InlineData("neighbour", true)]
    [InlineData("toadstools", false)]
    [InlineData("picked toadstools", true)]
    [InlineData("dig_spot", false)]
    public void A_fence_stands_only_on_free_flat_ground(string ground, bool isAllowed)
    {
        // Cliff and roof are blocks whose top is at height 1, so the spot is put on top of them.
        var spot = new Vector3(3, ground is "cliff" or "roof" ? 1 : 0, 3);
        using var world = new WorkWorld("wood*2");
        if (ground == "water") spot = new Vector3(103, 0, 3);
        if (ground == "water") world.AddBlock(spot - Vector3.UnitY / 2, new Vector3(4, 1, 4), Layers.Water);
        // Covers x from 2.9 to 4.9, so the spot at 3 is only 0.1 from the edge and a fence there
        // would stick out over it.
        if (ground == "cliff") world.AddBlock(new Vector3(3.9f, 0.5f, 3), new Vector3(2, 1, 4), Layers.Cells);
        // Reaches from 1 to 5 and leaves room on all sides; here it is the Structure layer that
        // forbids building, not the edge.
        if (ground == "roof") world.AddBlock(new Vector3(3, 0.5f, 3), new Vector3(4, 1, 4), Layers.Structure);
        if (ground is "tree" or "toadstools" or "dig_spot") world.Put(ground, spot);
        if (ground == "picked toadstools") world.Put("toadstools", spot).Get<ItemProvider>()!.RemoveItem();
        if (ground == "fence") world.Build("fence", spot);
        // One cell further on, which must not count as taken, or fences could never form a row.
        if (ground == "neighbour") world.Build("fence", spot + Vector3.UnitX);
        world.Crafting.StartCraftingOrBuilding(ConstructionData.Get("fence")!);
        world.Play(0.6f);

        world.Crafting.TryBuildAt(spot);

        Assert.Equal(isAllowed, world.Crafting.ClickedBuild());
    }

    /// <summary>
    /// What grows or stands at (20, 20) is tried against a fence at the given place. Daisies,
    /// string lights and a butterfly give way; a lantern blocks its own spot but not the one a unit
    /// beside it. At (69, 28) the daisies are far off, so it is the mown pitch that refuses.
    /// </summary>
    [Theory]
    [InlineData("mushroom_brown", 20, 20, false)]
    [InlineData("daisies", 20, 20, true)]
    [InlineData("daisies", 69, 28, false)]
    [InlineData("garden_light", 19.75f, 19.75f, false)]
    [InlineData("garden_light", 21, 20, true)]
    [InlineData("driftwood", 20, 20, false)]
    [InlineData("bunny", 20, 20, false)]
    [InlineData("string_lights", 20, 20, true)]
    [InlineData("butterfly", 20, 20, true)]
    public void On_the_island_mushrooms_lanterns_and_the_soccer_pitch_stay_free(string there, float x, float z, bool isAllowed)
    {
        using var world = new IslandWorld();
        // Grown things and props live in different lists of the grid, so the name is looked up to
        // choose the right one.
        var isGrown = Array.Exists(world.Grid.GetObjectEntries(State.NaturalFeature), entry => entry.name == there);
        world.Put(isGrown ? State.NaturalFeature : State.Prop, there, 20, 20);
        world.Grid.ground.Mown = SoccerPitch.Cells;
        world.Add<TheData>();
        world.Load().centerobject.Position = new Vector3(x, 0, z);
        // The window is rebuilt after the centre has moved, so that the things around the tested
        // place are there to be hit.
        world.Grid.RebuildWindow(2);
        world.Frame();

        var fence = Construction.CreateBuildMode(ConstructionData.Get("fence")!, Vector3.Zero).GetBuildable();
        Assert.Equal(isAllowed, fence.MayStandAt(new(x, 0, z)));
    }

    [Fact]
    public void Who_points_at_a_cliff_walks_to_the_foot_of_the_ladder()
    {
        using var world = new WorkWorld("wood*4");
        // The block begins at z = 4 and its top is at 1.5. The click lands on top, 0.2 behind the
        // edge, and the walk must end on the ground 0.25 in front of the face.
        world.AddBlock(new Vector3(0, 0.75f, 9), new Vector3(10, 1.5f, 10), Layers.Cells);
        world.Crafting.StartCraftingOrBuilding(ConstructionData.Get("ladder")!);
        world.Play(0.6f);

        world.Crafting.TryBuildAt(new Vector3(0, 1.5f, 4.2f));

        Assert.Equal(new Vector3(0, 0, 3.75f), world.Player.Walk.Target, (a, b) => Vector3.Distance(a, b) < 0.1f);
    }

    [Fact]
    public void Behind_a_wall_the_next_click_chooses_another_spot()
    {
        using var world = new WorkWorld("wood*2");
        // 90 wide, so that no way leads round it to the spot at z = 6.
        world.AddBlock(new Vector3(0, 1, 2), new Vector3(90, 2, 0.5f), Layers.Structure);
        world.Crafting.StartCraftingOrBuilding(ConstructionData.Get("fence")!);
        world.Play(0.6f);

        world.Crafting.TryBuildAt(new Vector3(0, 0, 6));
        world.PlayUntil(() => !world.Player.IsAutoMove(), "the walk to end at the wall");
        // A moment more after the walk has ended, so that build mode can notice that the spot was
        // not reached.
        world.Play(0.1f);
        world.Player.OnClickFloor(new Vector3(-3, 0, 0));
        world.PlayUntil(() => Construction.GetAll().Any(built => built.IsBuilt()), "the fence");

        // The fence stands where the second click was, on the near side, and not behind the wall.
        Assert.Equal(-3, Construction.GetAll()[0].Position.X, 0.1f);
    }

    [Fact]
    public void A_hammer_gives_back_the_chest_and_all_that_was_in_it()
    {
        using var world = new WorkWorld(holds: "hammer");
        var chest = world.Build("chest");
        world.Fill(InventoryData.Get(InventoryType.Storage, chest.GetUID())!, "carrot*3");

        world.ClickOn(chest.Object);
        // The variable is never assigned again; it equals null once the engine has destroyed the
        // chest.
        world.PlayUntil(() => chest == null, "its end", 20);

        Assert.Empty(PlayerData.Get()!.built_constructions);
        // Things may lie on the ground or have been picked up already, so both are added up.
        Assert.Equal(3, WorkWorld.CountLying("carrot") + world.Count("carrot"));
        Assert.Equal(1, WorkWorld.CountLying("packed_chest") + world.Count("packed_chest"));
    }

    /// <summary>
    /// One neighbour to the north still gives a straight piece, "NS", while two at a corner give
    /// just "EN". Three and four give a fence with as many arms.
    /// </summary>
    [Theory]
    [InlineData("N", "NS")]
    [InlineData("EN", "EN")]
    [InlineData("WS", "WS")]
    [InlineData("ENW", "ENW")]
    [InlineData("ENWS", "ENWS")]
    public void A_fence_reaches_out_to_its_neighbours_until_they_are_taken_down(string neighbours, string arms)
    {
        using var world = new WorkWorld();
        var post = new Vector3(0, 0, 4);
        // The order of the entries is the order of the letters in Arms, so expected texts have to
        // be written as E, N, W, S.
        var ways = new Dictionary<char, Vector3>
        {
            ['E'] = Vector3.UnitX,
            ['N'] = Vector3.UnitZ,
            ['W'] = -Vector3.UnitX,
            ['S'] = -Vector3.UnitZ,
        };
        // Feels for a collider 0.35 from the middle of the post with a radius of 0.05. That stays
        // within the post's own cell, so a neighbour one unit away is not taken for an arm.
        string Arms() => string.Concat(ways.Where(way => IsSolid(post + way.Value * 0.35f)).Select(way => way.Key));
        static bool IsSolid(Vector3 place) => Physics.OverlapsSphere(place + Vector3.UnitY * 0.4f, 0.05f, 1 << Layers.Structure);

        Construction.Create(ConstructionData.Get("fence")!, post, Angles.FromEuler(0, 180, 0));
        var built = neighbours.Select(way => world.Build("fence", post + ways[way])).ToList();
        Assert.Equal(arms, Arms());

        foreach (var fence in built) fence.Kill();
        world.Play(1);
        // Without neighbours the fence goes back to its plain shape, which runs from east to west.
        Assert.Equal("EW", Arms());
    }
}
