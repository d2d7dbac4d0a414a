/*
 * Builds small islands from strings of cells and placed things, sets a walker on them and checks
 * where it ends up after walking, clicking, building or falling. The tests put their map into an
 * IslandWorld, load it, get the walker from AddWalker and then step time with Play or Frame,
 * because the walker gets on only while frames run. Two of them add the walker before the ground
 * or the houses have arrived, to check the waiting. Results are compared with a tolerance, since a
 * walk stops near its goal and not exactly on it.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Grid;

/// <summary>
/// A drawn string holds rows parted by spaces, one letter to a cell, and its first row has the
/// highest z. The numbers before it are the lowest x and z. So Draw(32, 6, "11111 11111 11111")
/// covers x 32 to 36 and z 6 to 8, and its top lies at height 1.5.
/// </summary>
public class WalkingTests
{
    private static readonly Template s_walker = new("island walker", root => AvatarTemplates.AddPerson(root));

    /// <summary>
    /// Walks in straight lines only, so each case shows what the ground and the solid things do to
    /// the walker without any help from the path search.
    /// </summary>
    [Fact]
    public void People_cross_bridges_rivers_stairs_beaches_and_decks_and_stop_at_cliffs_and_things()
    {
        using var world = new IslandWorld();
        // The river fills x 24 to 26 and z 0 to 11, which puts the middle of both bridges, x 25,
        // over its middle column.
        world.Draw(24, 0, string.Join(' ', Enumerable.Repeat("~~~", 12)));
        world.Put(State.BridgeIncline, "bridge", 25, 3.5f);
        world.Put(State.BridgeIncline, "bridge", 25, 9);
        // The hill is x 32 to 36 and the water beside it x 37 to 40, so the cliff can be tried
        // from the lawn at x 29 and from the water at x 38.
        world.Draw(32, 6, "11111~~~~ 11111~~~~ 11111~~~~");
        world.Put(State.BridgeIncline, "stairs", 33.5f, 4.5f, rotation: 4);
        // The row drawn first has the highest z: the sea takes z 30 to 39 and the five beach rows
        // z 25 to 29. That is why a walker at z 29 stands at height 0 and one at z 30.5 is already
        // down at -0.42.
        world.Draw(40, 25, string.Join(' ', [.. Enumerable.Repeat(new string('~', 20), 10), .. Enumerable.Repeat(new string(':', 20), 5)]));
        world.Put(State.BridgeIncline, "jetty", 50.5f, 29.5f);
        world.Put(State.BridgeIncline, "jetty", 50.5f, 31.5f);
        world.Put(State.BridgeIncline, "jetty", 44.5f, 34.5f);
        world.Put(State.BridgeIncline, "jetty", 46.5f, 34.5f);
        world.Put(State.Building, "hut", 45, 10);
        for (var z = 5; z < 15; z++) world.Put(State.Fence, "", 55, z);
        world.Load();
        // In the table below, Ends equals Toward where the way is free and falls short of it where
        // something blocks: the walk against the cliff wants x 34 but ends at 31.2, just before
        // the hill that begins with cell 32. The height in Ends tells whether the walker stands on
        // lawn, jetty, doorstep or hill, or is in the water.
        var ana = AddWalker(world, new(40, 0, 20));

        (string What, Vector3 From, Vector3 Toward, Vector3 Ends)[] walks =
        [
            ("over a bridge", new(21, 0, 3.5f), new(29, 0, 3.5f), new(29, 0, 3.5f)),
            ("through a river", new(22, 0, 6), new(27.5f, 0, 6), new(27.5f, 0, 6)),
            ("from the water against a bridge", new(25, -0.42f, 6), new(25, 0, 9), new(25, -0.42f, 7.3f)),
            ("along the outside of a railing", new(21, 0, 10.45f), new(29, 0, 10.45f), new(22.7f, 0, 10.45f)),
            ("up the stairs", new(33.5f, 0, 2), new(33.5f, 0, 7), new(33.5f, 1.5f, 7)),
            ("against a cliff", new(29, 0, 7), new(34, 0, 7), new(31.2f, 0, 7)),
            ("down from a cliff", new(34, 1.5f, 7), new(29, 0, 7), new(29, 0, 7)),
            ("from a cliff into water", new(34, 1.5f, 7), new(38, -0.42f, 7), new(38, -0.42f, 7)),
            ("from the water against a cliff", new(38, -0.42f, 7), new(34, 1.5f, 7), new(36.8f, -0.42f, 7)),
            ("down the beach into the sea", new(45, 0, 23), new(45, -0.42f, 31), new(45, -0.42f, 31)),
            ("out of the sea and up the beach", new(45, -0.42f, 31), new(45, 0, 22), new(45, 0, 22)),
            ("out on the jetty", new(50.5f, 0, 23), new(50.5f, 0, 32), new(50.5f, 0.06f, 32)),
            ("across two jetties side by side", new(44, 0.06f, 34.5f), new(47, 0, 34.5f), new(47, 0.06f, 34.5f)),
            ("from the sea onto the jetty", new(54, -0.42f, 32), new(50.5f, 0, 32), new(50.5f, 0.06f, 32)),
            ("from the shallows onto the jetty", new(54, -0.42f, 30.5f), new(50.5f, 0, 30.5f), new(50.5f, 0.06f, 30.5f)),
            ("from the beach onto the jetty", new(54, 0, 29), new(50.5f, 0, 29), new(50.5f, 0.06f, 29)),
            ("off the side of the jetty", new(50.5f, 0.06f, 32), new(51.8f, 0, 32), new(51.8f, -0.42f, 32)),
            ("against the edge of the world", new(45, -0.42f, 37), new(45, 0, 45), new(45, -0.42f, 39.2f)),
            ("against a house", new(45, 0, 5), new(45, 0, 10), new(45, 0, 8.2f)),
            ("onto a doorstep", new(44.45f, 0, 15), new(44.45f, 0, 10), new(44.45f, 0.15f, 12)),
            ("against a fence", new(52, 0, 10), new(58, 0, 10), new(54.6f, 0, 10)),
        ];
        // One walker serves all the cases, so each has to set its start anew. Assert.All runs the
        // remaining cases after a failure and reports the failures together.
        Assert.All(walks, walk =>
        {
            ana.Position = walk.From;
            // Gives the walker half a second to settle on the ground at its new place before it is
            // sent off.
            world.Play(0.5f);
            ana.MoveTo(walk.Toward);
            ana.UpdateMoveTo(walk.Toward);   // straight on, without a search for a way round
            world.Play(4);
            var off = ana.Position - walk.Ends;
            // The height has a tighter bound than the distance, because a wrong level would pass
            // within 0.6: a walker left on the lawn at 0 is 0.15 below the doorstep and fails, as
            // does one at -0.42 that should be on the jetty at 0.06.
            Assert.True(off.Length() < 0.6f && MathF.Abs(off.Y) < 0.1f, $"{walk.What}: {ana.Position}");
        });
    }

    /// <summary>
    /// Here MoveTo stands alone, so the path search has to find the bridge, the stairs, the gate or
    /// the way round.
    /// </summary>
    [Fact]
    public void A_clicked_walk_finds_its_way_round_what_stands_between()
    {
        using var world = new IslandWorld();
        // This river runs through all of z 0 to 39, so the single bridge at z 9.5 is the only dry
        // way across. The walk from (21, 15) to (29, 15) has to turn aside to it.
        world.Draw(24, 0, string.Join(' ', Enumerable.Repeat("~~~", 40)));
        world.Put(State.BridgeIncline, "bridge", 25, 9.5f);
        world.Draw(32, 6, "11111 11111 11111");
        world.Put(State.BridgeIncline, "stairs", 33.5f, 4.5f, rotation: 4);
        world.Draw(32, 20, "~~~~~ ~~~~~ ~~~~~");
        world.Put(State.Building, "hut", 45, 10);
        world.Put(State.Prop, "market_stall", 45, 25);
        world.Put(State.NaturalFeature, "apple_tree", 45, 15);
        // The fence leaves out z 12 alone, and the gate fills that gap. A walk at z 18 must
        // therefore go down to 12 and come back.
        for (var z = 0; z < 40; z++)
            if (z != 12) world.Put(State.Fence, "", 55, z);
        world.Put(State.Prop, "fence_gate", 55, 12);
        // Only the rim of the five by five square is fenced, with no gate. The goal (64, 12) is
        // its middle and cannot be reached, so the walk has to end outside, at x 61.6.
        for (var x = 62; x <= 66; x++)
            for (var z = 10; z <= 14; z++)
                if (x is 62 or 66 || z is 10 or 14) world.Put(State.Fence, "", x, z);
        world.Load();
        var ana = AddWalker(world, new(40, 0, 20));

        (string What, Vector3 From, Vector3 Toward, Vector3 Ends)[] walks =
        [
            ("over the bridge", new(21, 0, 15), new(29, 0, 15), new(29, 0, 15)),
            ("up the stairs", new(29.5f, 0, 7), new(34, 1.5f, 7), new(34, 1.5f, 7)),
            ("down the stairs", new(34, 1.5f, 7), new(34, 0, 11), new(34, 0, 11)),
            ("round a pond", new(34, 0, 17), new(34, 0, 25), new(34, 0, 25)),
            ("behind a house", new(45, 0, 14), new(45, 0, 6), new(45, 0, 6)),
            ("off the doorstep and behind the house", new(44.45f, 0.15f, 12), new(44, 0, 6), new(44, 0, 6)),
            ("behind a stall", new(45, 0, 22), new(45, 0, 28), new(45, 0, 28)),
            ("through a gate", new(52, 0, 18), new(58, 0, 18), new(58, 0, 18)),
            ("into a closed pen", new(60, 0, 12), new(64, 0, 12), new(61.6f, 0, 12)),
            ("into the water", new(34, 0, 17), new(34, -0.42f, 21), new(34, -0.42f, 21)),
        ];
        Assert.All(walks, walk =>
        {
            ana.Position = walk.From;
            world.Play(0.5f);
            ana.MoveTo(walk.Toward);
            var hasSwum = false;
            // The limit of 600 frames makes a walk that does not end fail at the distance check
            // instead of hanging the test.
            for (var frame = 0; frame < 600 && ana.IsAutoMove(); frame++)
            {
                world.Frame();
                // Gathers over the whole walk, so that even one swum frame on the way is
                // remembered at the end.
                hasSwum |= ana.IsSwimming();
            }

            var isNear = Vector3.Distance(ana.Position, walk.Ends) < 0.4f;
            // The comparison with 0 binds first: the walker must have swum exactly when the goal
            // lies below 0. That is so for the pond goal at -0.42; on the other walks a short cut
            // through water fails even if it arrives.
            Assert.True(isNear && hasSwum == walk.Toward.Y < 0, $"{walk.What}: {ana.Position}{(hasSwum ? ", swimming" : "")}");
        });

        // The hut at z 10 stands between this start at z 6 and the tree at z 15, so using a thing
        // has to search for a way just as a clicked walk does.
        ana.Position = new Vector3(45, 0, 6);
        world.Play(0.5f);
        var tree = Find.All<Selectable>().Single(thing => thing.Object.Name.Contains("apple_tree"));
        ana.InteractWith(tree, tree.Position);
        world.Play(5);
        // Being in use range is enough, because the tree itself takes up the spot that the walker
        // was sent to.
        Assert.True(tree.IsInUseRange(ana.Position), $"to a tree behind the house: {ana.Position}");
    }

    [Fact]
    public void A_walk_begins_on_the_own_side_of_the_fence_that_one_leans_on()
    {
        using var world = new IslandWorld();
        for (var z = 0; z < 40; z++)
            if (z != 4) world.Put(State.Fence, "", 30, z);
        world.Load();
        var ana = AddWalker(world, new(28, 0, 30));
        world.Play(0.5f);
        // Presses the walker straight against the fence for 60 frames, with a goal on the far
        // side. It now leans so close that a search could take the wrong side of the fence as its
        // start.
        for (var frame = 0; frame < 60; frame++)
        {
            ana.UpdateMoveTo(new(32, 0, 30));
            world.Frame();
        }

        // If the path began beyond the fence, the walker would push on against it and still be
        // near x 30 when the frames run out, not at x 36.
        ana.MoveTo(new(36, 0, 30));
        for (var frame = 0; frame < 60 * 30 && ana.IsAutoMove(); frame++) world.Frame();
        Assert.Equal(0, Vector3.Distance(new(36, 0, 30), ana.Position), 0.4f);
    }

    [Fact]
    public void A_far_goal_is_reached_round_what_sleeps_on_the_way()
    {
        using var world = new IslandWorld();
        // Three obstacles force a zigzag: this fence is open only from z 36 on, the river at x 50
        // to 52 is bridged at z 5.5, and the stairs to the plateau are at z 30.5, beyond its last
        // row at 29.
        for (var z = 0; z < 36; z++) world.Put(State.Fence, "", 35, z);
        world.Draw(50, 0, string.Join(' ', Enumerable.Repeat("~~~", 40)));
        world.Put(State.BridgeIncline, "bridge", 51, 5.5f);
        world.Draw(65, 10, string.Join(' ', Enumerable.Repeat("1111111111", 20)));
        world.Put(State.BridgeIncline, "stairs", 70.5f, 30.5f);
        world.Load();
        var ana = AddWalker(world, new(5, 0, 20));
        world.Play(0.5f);

        ana.MoveTo(new(70, 1.5f, 20));
        // Checked after each frame and not only at the end, because a swim across the river would
        // also lead to the goal.
        for (var frame = 0; frame < 60 * 60 && ana.IsAutoMove(); frame++)
        {
            world.Frame();
            Assert.False(ana.IsSwimming(), $"{ana.Position}");
        }

        Assert.Equal(0, Vector3.Distance(new(70, 1.5f, 20), ana.Position), 0.4f);
    }

    [Theory]
    [InlineData(46, 11)]
    [InlineData(44, 9)]
    public void A_click_on_a_roof_leads_to_the_nearest_place_beside_the_house(float x, float z)
    {
        // Each case names a point 2.5 above the ground and one cell off the middle of the hut on
        // both axes, where nobody can walk.
        using var world = new IslandWorld();
        world.Put(State.Building, "hut", 45, 10);
        world.Load();
        var ana = AddWalker(world, new(45, 0, 18));
        world.Play(0.5f);

        ana.MoveTo(new(x, 2.5f, z));
        for (var frame = 0; frame < 600 && ana.IsAutoMove(); frame++) world.Frame();
        // The goal is taken at height 0 and the distance measured flat, as the walker stays below
        // while the click was on the roof. The bound of 1.8 admits the near sides of the house.
        Assert.True(Vectors.FlatDistance(new(x, 0, z), ana.Position) < 1.8f, $"{ana.Position}");
    }

    [Theory]
    [InlineData(40, 2.5f, 36)]
    [InlineData(30, 1.5f, 34)]
    public void A_click_on_a_house_or_hill_that_sleeps_means_its_place(float x, float y, float z)
    {
        // The walker stands at z 2 and the things clicked on at z 33 and beyond, so that they are
        // far off when the click has to find them.
        using var world = new IslandWorld();
        world.Put(State.Building, "hut", 40, 36);
        world.Draw(28, 33, "11111 11111 11111");
        world.Load();
        var ana = AddWalker(world, new(40, 0, 2));
        world.Play(0.5f);

        // Works back from the wanted place to the pixel where the camera shows it, so the click
        // goes through the real pointer input. The camera exists only once AddWalker has made it.
        var pixel = TheCamera.GetCamera()!.ToScreen(new(x, y, z));
        InputFeed.MovePointer(new(pixel.X, pixel.Y));
        // The pointer gets a frame at its new place before the button goes down, and the press
        // gets another before the target is read.
        world.Frame();
        InputFeed.Press(Key.Mouse0);
        world.Frame();
        InputFeed.Release(Key.Mouse0);
        // Looks only at where the walk is headed and not at an arrival. Two units leave room for a
        // goal beside the house.
        Assert.Equal(0, Vector3.Distance(new(x, y, z), ana.GetAutoMoveTarget()), 2f);
    }

    [Fact]
    public void A_chest_is_set_up_only_where_one_can_get_at_it()
    {
        using var world = new IslandWorld();
        GameTemplates.Register();
        world.Draw(10, 10, "~~~ ~~~");
        world.Draw(20, 10, "111 111");
        world.Draw(30, 10, "+++ +++");
        world.Put(State.Building, "hut", 45, 10);
        world.Load();
        var ana = AddWalker(world, new(40, 0, 20));

        (string Before, Vector3 At, bool IsBuilt)[] tries =
        [
            ("lawn", new(5, 0, 5), true),
            ("paving", new(31, 0, 9.5f), true),
            ("water", new(11, 0, 9), false),
            ("a cliff", new(21, 0, 9), false),
            ("a drop", new(21, 1.5f, 11.2f), false),
            ("a house", new(45, 0, 8), false),
            ("the first chest", new(5, 0, 5), false),
        ];
        // The order counts: the chest built on the lawn in the first try stays there and is what
        // refuses the last try at the same spot.
        Assert.All(tries, one =>
        {
            ana.Position = one.At;
            world.Play(0.5f);
            var slot = ana.InventoryData.AddItem("packed_chest", 1, 0, "packed");
            // Earlier chests stay in the world, so success is one more than this count and not a
            // fixed number.
            var chests = Storage.GetAll().Count;
            ana.Inventory.BuildItem(slot);
            // Both halves must agree: a built chest has left the slot, and a refused one is still
            // in it. This catches an item lost without a chest as well as a chest that costs
            // nothing.
            Assert.Equal((one.IsBuilt, one.IsBuilt), (Storage.GetAll().Count > chests, !ana.InventoryData.HasItemIn(slot)));
            // A refused chest would otherwise remain in the bag for the next try.
            ana.InventoryData.items.Clear();
        });
    }

    [Fact]
    public void Who_has_sunk_into_a_sleeping_chunk_after_a_jump_stands_on_it()
    {
        using var world = new IslandWorld();
        world.Load();
        var ana = AddWalker(world, new(5, 0, 5));
        world.Play(1);

        // Moves the walker 50 units at once, to a place 0.7 below the surface. It has to be lifted
        // within a single frame, and where it is, not taken back to x 5.
        ana.Position = new Vector3(55, -0.7f, 5);
        world.Frame();
        Assert.Equal(0, ana.Position.Y, 0.1f);

        // Three more seconds show that it neither sinks again nor drifts once it has been lifted.
        world.Play(3);
        Assert.Equal(0, Vector3.Distance(new Vector3(55, 0, 5), ana.Position), 0.1f);
    }

    [Fact]
    public void Who_arrives_before_the_ground_waits_and_is_put_on_top_of_it()
    {
        using var world = new IslandWorld();
        // The unfinished task holds the ground back until SetResult, so the test itself decides
        // when it arrives.
        var late = new TaskCompletionSource();
        world.Serve(_ => late.Task);
        world.Draw(4, 4, "222 222 222");
        var ana = AddWalker(world, new(5, 0, 5));
        // Without ground the order to walk must have no effect: after a second x is still 5 and
        // not on its way to 15.
        ana.MoveTo(new(15, 0, 5));
        world.Play(1);
        // Ends the order, or the walker would set off for x 15 as soon as there is ground and
        // leave the hill.
        ana.StopMove();
        Assert.Equal(5, ana.Position.X, 0.2f);

        late.SetResult();
        world.Load();
        world.Play(0.5f);
        // The walker came in at height 0, and the drawn ground is two levels of 1.5 high, so 3
        // means on top and not inside.
        Assert.Equal(3, ana.Position.Y, 0.05f);
    }

    [Fact]
    public void A_newcomer_who_has_to_wait_for_the_houses_steps_aside_all_the_way()
    {
        using var world = new IslandWorld();
        var late = new TaskCompletionSource();
        // Only the things are held back here. The ground arrives by itself, which lets the test
        // tell the two waits apart.
        world.Serve(thingsWaitFor: late.Task);
        world.Add<StepAsideOnArrival>();
        var ana = AddWalker(world, new(25, 0, 15));
        SceneObject ben = null!;
        SceneObject.Compose(() => ben = s_walker.Make(ana.Position));
        // Ben can neither act nor be pushed, so a growing distance between the two can only come
        // from Ana.
        ben.Get<PlayerCharacter>()!.Enabled = false;
        ben.Get<Body>()!.IsKinematic = true;
        world.PlayUntil(() => world.Grid.HasGroundAt(ana.Position), "the ground");
        world.Play(2);
        // Two seconds on the ground without houses must not move her: a step taken now could end
        // inside a house that is still to come.
        Assert.Equal(0, Vector3.Distance(ben.Position, ana.Position), 0.4f);

        late.SetResult();
        world.Load();
        world.PlayUntil(() => Vector3.Distance(ben.Position, ana.Position) > 0.9f, "the step aside");
    }

    [Fact]
    public void Who_slips_through_the_ground_is_put_back_where_they_stood()
    {
        using var world = new IslandWorld();
        world.Load();
        var ana = AddWalker(world, new(20, 0, 20));
        world.Play(0.5f);
        // Four units down is through the ground. The walker has to return to x 20, where it last
        // stood, and not be lifted at x 22 as the one in the sleeping chunk is.
        ana.Position = new(22, -4, 20);
        world.Play(1.5f);
        Assert.Equal(0, Vector3.Distance(new(20, 0, 20), ana.Position), 0.05f);
    }

    [Fact]
    public void The_shore_wall_is_gone_only_while_something_lies_on_the_water()
    {
        using var world = new IslandWorld();
        world.Draw(40, 20, "~~~ ~~~ ~~~");
        var grid = world.Load();
        var template =
            PlacedTemplates.For(State.BridgeIncline, new() { name = "test pool", model = "lily_pad", solid = Solid.Water, size = [3, 3] });

        // With its size of three by three, the pool at (41, 21) covers the whole drawn water,
        // including the cell at x 40 that the ray tests.
        var pool = grid.Placed.Put<MapObjectControl>(template, new("", MapPlace.Of(State.BridgeIncline, new(41, 0, 21)), 0, 0));
        Assert.Equal(Layers.Water, TopLayer());

        grid.Placed.TakeOff(pool.Object);
        // The wall comes back only with the next frame after the pool is taken off.
        world.Frame();
        Assert.Equal(Layers.WaterObstacle, TopLayer());

        // Looks straight down from height 20 and gives the layer of the first thing hit, or -1 for
        // none, which matches neither expected layer.
        static int TopLayer() => Physics.Ray(new(40, 20, 21), -Vector3.UnitY, out var hit) ? hit.Layer : -1;
    }

    [Theory]
    [InlineData(0, "0000000 0~~~~~0 0~~~~~0 0~~~~~0 0000000")]
    [InlineData(1, "1111111 1wwwww1 1wwwww1 1wwwww1 1111111")]
    [InlineData(2, "2222222 2WWWWW2 2WWWWW2 2WWWWW2 2222222")]
    public void One_swims_in_water_of_every_height_and_comes_out_again(int level, string pond)
    {
        using var world = new IslandWorld();
        world.Draw(30, 10, pond);
        world.Load();
        var height = level * CubeInfoHolder.LevelHeight;
        // The surface is asked for by level, because it lies below the lawn of the same level.
        var surface = Waters.HeightOf(level);
        var ana = AddWalker(world, new(33, height, 10));
        world.Play(0.5f);

        WalkTo(new(33, surface, 12));
        var model = ana.Swimming!.swim_mesh_offset!;
        Assert.True(ana.IsSwimming());
        Assert.Equal(surface, ana.Position.Y, 0.02f);
        // Afloat, the body stands at the surface and only the model is let down into the water.
        // Ashore its offset must be exactly 0 again.
        Assert.True(model.LocalPosition.Y < -0.5f, $"The model is at {model.LocalPosition.Y}.");
        // Compares the depth that the ground reports with one measured from its mesh, so the two
        // cannot drift apart.
        Assert.Equal(surface - BedBelow(ana.Position), world.Grid.ground.GetWadingDepthAt(ana.Position), 0.02f);

        WalkTo(new(33, height, 10));
        Assert.False(ana.IsSwimming());
        Assert.Equal(0, model.LocalPosition.Y);
        Assert.Equal(height, ana.Position.Y, 0.05f);

        // Goes straight, without a search, and three seconds are ample for the two cells between
        // rim and middle.
        void WalkTo(Vector3 goal)
        {
            ana.MoveTo(goal);
            ana.UpdateMoveTo(goal);
            world.Play(3);
        }
    }

    [Fact]
    public void Where_a_round_corner_makes_the_water_shallow_one_gets_ashore_all_the_same()
    {
        using var world = new IslandWorld();
        // The land is x 33 to 35 and z 10 to 11, as the last row drawn has the lowest z. Its
        // corner is near (32.5, 11.5), and rounding it off turns the start at (32.78, 11.44) into
        // water too shallow to swim in.
        world.Draw(30, 10, "~~~~~~ ~~~~~~ ~~~000 ~~~000", isRound: true);
        world.Load();
        var lawn = new Vector3(34, 0, 10);
        var ana = AddWalker(world, lawn);
        ana.Position = new(32.78f, Coast.SeaLevel, 11.44f);
        world.Play(0.5f);
        Assert.False(ana.IsSwimming());

        ana.MoveTo(lawn);
        world.Play(3);
        Assert.Equal(0, Vector3.Distance(lawn, ana.Position), 0.4f);
    }

    [Theory]
    [InlineData(30, "There is no room for soil here")]
    [InlineData(35, "")]
    public void A_hoe_says_why_it_tills_no_lawn_and_paths_are_just_walked_on(float x, string told)
    {
        using var world = new IslandWorld();
        world.Draw(34, 9, "+++ +++ +++");
        // At x 30 the click lands at 29.7, on lawn but close to this lamp, and brings the message.
        // At x 35 it lands at 34.7 on the paving, where nothing is said.
        world.Put(State.Prop, "lamp", 30.25f, 10);
        world.Load();
        var ana = AddWalker(world, new(x, 0, 8));
        ana.EquipData.EquipItem(EquipSlot.Hand, "hoe", 1, "hoe");
        world.Play(0.5f);
        // Stays empty if no message comes, which is just what the case on the path expects.
        var said = "";
        EventBus.Listen<PlayerMessage>(ana, message => said = message.Text);

        ana.Walk.OnClickFloor(new(x - 0.3f, 0, 10));
        world.Play(2);
        Assert.Equal((told, 0), (said, Soil.GetAll().Count));
    }

    /// <summary>
    /// Takes the highest ground point within 0.8 that lies below the place, read straight from the
    /// meshes. Max throws if there is none, so it must be called above drawn ground.
    /// </summary>
    private static float BedBelow(Vector3 place) => Find.All<MeshRenderer>()
        .Where(renderer => renderer.Mesh!.Name.StartsWith("ground", StringComparison.Ordinal))
        .SelectMany(renderer => renderer.Mesh!.Points.ToArray())
        .Where(point => Vectors.FlatDistance(point, place) < 0.8f && point.Y < place.Y)
        .Max(point => point.Y);

    /// <summary>
    /// Adds the data, the game, the controls and the camera before the walker, makes it the first
    /// player and runs one frame. It works before the ground is there, so tests may call it ahead
    /// of Load.
    /// </summary>
    private static PlayerCharacter AddWalker(IslandWorld world, Vector3 at)
    {
        world.Add<TheData>();
        world.Add<TheGame>();
        ControlTemplates.Controls.Make();
        ControlTemplates.FollowCamera.Make();
        PlayerCharacter walker = null!;
        SceneObject.Compose(() => (walker = s_walker.Make(at).Get<PlayerCharacter>()!).player_id = "ana");
        PlayerCharacter.SetFirst(walker);
        world.Frame();
        return walker;
    }
}
