/*
 * Follows the traffic between the grid and its server: ranges of cells and things that arrive
 * late, twice, damaged or not at all, changes made by others, and the saving of a player's own
 * changes. Each test scripts the replies of the IslandWorld's master, drives the grid by loading,
 * moving its centre or raising events of ControlManager, and plays on until a condition holds. It
 * then looks at the placed things, the cells or the requests in Master.Asked. Replies have to be
 * changed before the step that is meant to meet them.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using KorvelEngine.Game;

namespace Quorrin.Game.Tests.Grid;

public class StreamingTests
{
    [Fact]
    public void Objects_stand_once_in_their_chunk_also_when_their_range_comes_twice()
    {
        using var world = new IslandWorld();
        world.Put(State.Building, "hut", 5.5f, 35, rotation: 2);
        world.Put(State.Prop, "bench", 40, 20).y = 0;
        world.Put(State.NaturalFeature, "tree", 40, 20);
        world.Put(State.Fence, "", 79, 0);
        world.Load();

        // Asks for all 8 by 4 chunks a second time; nothing may stand twice afterwards.
        ControlManager.current.AutoLoadEvent(0, 7, 0, 3);
        world.Load();

        // Uids hold the kind and the place in quarter cells: the hut at 5.5 and 35 becomes 22 and
        // 140. The bench and the tree share a cell but differ in kind, so both stay.
        Assert.Equal(["Building_22_0_140", "Fence_316_0_0", "NaturalFeature_160_0_80", "Prop_160_0_80"], world.FindPlaced()
            .Select(placed => placed.Place.Uid).Order());
        var hut = world.FindPlaced().Single(placed => placed.State == State.Building);
        // The hut's z of 35 lies in chunk row 3, so its parent is named 0,3.
        Assert.Equal(("0,3", world.Things[0]._id), (hut.Object.Parent!.Name, hut._id));
        Assert.Equal(90, hut.Transform.Euler.Y, 0.01f);
    }

    [Fact]
    public void Records_that_make_no_sense_are_left_out_and_the_rest_loads()
    {
        using var world = new IslandWorld();
        // Each bad record spoils one field: an unknown state, a negative height, an unknown path
        // type, a missing uid, one whose number is too large for an int, and one beyond the 80
        // rows.
        world.Lay(40, 20).state = 7;
        world.Lay(41, 20).height = -1;
        var path = world.Lay(42, 20);
        path.state = (int)State.Path;
        path.pathType = 99;
        world.Lay(43, 20).uid = null;
        world.Lay(43, 20).uid = "Cube_99999999999_1";
        world.Lay(43, 20).uid = "Cube_400_1";
        world.Draw(44, 20, "2");
        world.Put(State.Prop, "bench", 45, 20).subState = 9999;
        world.Put(State.Fence, "", 46, 20).subState = -1;
        world.Put(State.Prop, "bench", 47, 20);
        var grid = world.Load();

        // Cells whose records were dropped remain flat lawn, and the good one of level 2 stands at
        // 3.
        Assert.Equal([0, 0, 0, 0, 3], Enumerable.Range(40, 5).Select(x => IslandWorld.HeightAt(x, 20)));
        Assert.Equal(grid.mapColors[3].ToHex(), grid.mapTex.Picture![44 + 72, 20 + 87].ToHex());
        Assert.Equal(47, Assert.Single(world.FindPlaced()).Position.X);
    }

    [Fact]
    public void A_waterfall_on_the_border_of_two_ranges_waits_for_the_second()
    {
        using var world = new IslandWorld();
        var late = new TaskCompletionSource();
        // The border between chunks 1 and 2 runs between x 19 and 20, through the middle of the
        // fall. The range that starts at chunk 0 is held back until the test releases it.
        world.Serve(range => range.MinX == 0 ? late.Task : Task.CompletedTask);
        world.Draw(18, 20, "1111 1ww1 0~~0");
        world.PlayUntil(() => Island.HasGroundAt(new(20, 0, 21)), "the first range", 60);
        Assert.False(Island.HasGroundAt(new(19, 0, 21)));

        late.SetResult();
        var grid = world.Load();

        // Both halves must end up with the same waterfall state, although they came in different
        // replies.
        Assert.All([grid.cubeArray[19, 21], grid.cubeArray[20, 21]], cell =>
            Assert.Equal((State.Water, 4), (cell.state, cell.waterfallstate)));
    }

    [Fact]
    public void What_has_come_stays_while_the_server_is_away_and_the_rest_follows_when_it_is_back()
    {
        using var world = new IslandWorld();
        world.ExpectError("away");
        KorvelEngine.TestHooks.LoadsHorizon = false;
        world.Draw(40, 20, "1");
        world.Draw(5, 20, "2");
        world.Put(State.Building, "hut", 5, 30);
        world.PlayUntil(() => world.Grid.IsBuilt && !world.Grid.IsBusy, "the first window", 60);

        world.Master.Answer("/load_map_cubes", 503, "away");
        world.Grid.centerobject.Position = new(25, 0, 20);
        // The frame lets the grid notice the move and start its request; without it, the wait
        // below could end before anything was asked.
        world.Frame();
        world.PlayUntil(() => !world.Grid.IsBusy, "the refusal", 60);
        // The cell from the first window is still there, and the new chunk has no ground after the
        // refusal.
        Assert.Equal(1.5f, IslandWorld.HeightAt(40, 20));
        Assert.False(Island.HasGroundAt(new(5, 0, 20)));

        // Serve resets all answers, so the refusal for things has to be set after it. Now the
        // cells come through while the houses still fail.
        world.Serve();
        world.Master.Answer("/load_map_objects", 503, "away");
        world.Master.Asked.Clear();
        world.PlayUntil(() => Island.HasGroundAt(new(5, 0, 20)), "the cells", 60);
        // More than one request for buildings since the clearing proves that the grid tries again
        // by itself.
        world.PlayUntil(() => world.Master.Asked.Count(asked => asked.Contains("Building")) > 1, "a second try for the houses", 60);
        Assert.Equal(3, IslandWorld.HeightAt(5, 20));

        world.Serve();
        world.PlayUntil(() => world.FindPlaced().Count == 1, "the hut", 60);
    }

    [Theory]
    [InlineData(State.Prop, "bench")]
    [InlineData(State.NaturalFeature, "tree")]
    [InlineData(State.Fence, "")]
    public void What_somebody_else_places_moves_and_removes_shows_at_once(State kind, string name)
    {
        using var world = new IslandWorld();
        var thing = world.Put(kind, name, 40, 20);
        var grid = world.Load();

        // The record at 44 is only announced, not added to the world's list, so the master does
        // not know it.
        Assert.Equal([40, 44], Hear(world.RecordOf(kind, name, 44, 20)));
        thing.x = 4 * 4;
        Assert.Equal([4, 44], Hear(thing));
        // The same message a second time must change nothing.
        Assert.Equal([4, 44], Hear(thing));
        thing.isExisting = false;
        Assert.Equal([44], Hear(thing));

        // An older reply still has it.
        ControlManager.current.AutoLoadEvent(0, 7, 0, 3);
        world.Load();
        // A new record with its own _id may take the place of the removed one. The thing at 44 has
        // outlived a reply that does not contain it.
        Assert.Equal([4, 44], Hear(world.RecordOf(kind, name, 4, 20)));
        Assert.DoesNotContain(world.FindPlaced(), placed => placed._id == thing._id);

        // Passes one change to the grid as if it had been announced, and returns the x of all
        // things after one frame, in order.
        IEnumerable<float> Hear(MongoMapObject change)
        {
            grid.Placed.OnMapObjectChanged(change);
            world.Frame();
            return world.FindPlaced().Select(placed => placed.Position.X).Order();
        }
    }

    [Fact]
    public void A_second_fence_record_on_a_cell_leaves_the_standing_fence_alone()
    {
        using var world = new IslandWorld();
        var first = world.Put(State.Fence, "", 40, 20);
        // 40.25 is stored as 161 instead of 160, so the place differs while the cell is the same.
        var second = world.Put(State.Fence, "", 40.25f, 20);
        second.subState = 2;
        var grid = world.Load();

        second.isExisting = false;
        grid.Placed.OnMapObjectChanged(second);
        world.Frame();

        var fence = Assert.Single(world.FindPlaced());
        // The removal names the second record, so the fence of the first must stay, with its own
        // subState.
        Assert.Equal((first._id, 0), (fence._id, fence.SubState));
    }

    [Fact]
    public void A_save_that_fails_is_sent_again_and_one_that_succeeds_is_not()
    {
        using var world = new IslandWorld(isShared: false);
        world.ExpectError("full");
        var grid = world.Load();
        ListOwn(("kept", 25), ("felled", 30));
        Assert.Null(world.Await(grid.Changes.LoadOwn(buildsMissing: true)));
        grid.RemoveTree("felled", 30, 0, 20);
        grid.PlaceTree(40, 20, 2, isFromLoad: false);
        grid.PlaceTree(41, 20, 2, isFromLoad: false);
        grid.RemoveTree(null, 40.999999f, 0, 20);
        grid.modifiedMapCubes["Cube_3_4"] = grid.cubeArray[3, 4];
        // From here on the server lists what it would hold after the save: the felled tree is gone
        // and the planted one has an _id.
        ListOwn(("kept", 25), ("planted", 40));

        Save(500, "full");
        // After the refusal all is still waiting: the two loaded trees, the new one at 40 and the
        // changed cell. The tree at 41 was removed before it was ever saved and leaves no trace.
        Assert.Equal(4, grid.loadedMapObjects.Count + grid.newMapObjects.Count + grid.modifiedMapCubes.Count);
        var sent = Save(200, """{"modifiedCount":1,"matchedCount":1}""");

        Assert.All(["\"_id\":\"felled\"", "NaturalFeature_160_0_80", "Cube_3_4"], change => Assert.Contains(change, sent));
        Assert.DoesNotContain("NaturalFeature_164", sent);
        // A third save has nothing left to send.
        Assert.DoesNotContain("uid", Save(200, "{}"));
        // The name planted occurs only in the later list, so the grid has read its own things
        // again after saving.
        Assert.Equal(["kept", "planted"], grid.loadedMapObjects.Keys.Order());

        void ListOwn(params (string Id, int X)[] trees) => world.Master.Answer("/load_map_objects_of_account", 200, Json.Write(
            new ClientRequestUpdateMapObjects
            {
                mapObjects = [.. trees.Select(tree => new MongoMapObject
                {
                    _id = tree.Id,
                    itemType = "NaturalFeature",
                    subState = 1,
                    x = tree.X * 4,
                    z = 80,
                    isExisting = true,
                })],
            }));

        // Gives all three saving calls the same reply and returns the requests of this one save,
        // joined together.
        string Save(int status, string reply)
        {
            foreach (var path in (string[])["/update_map_objects", "/create_map_objects", "/update_map_cubes"])
                world.Master.Answer(path, status, reply);
            world.Master.Asked.Clear();
            ControlManager.current.DatabaseSaveEvent();
            world.PlayUntil(() => !grid.Changes.IsSaving, "the save", 60);
            return string.Concat(world.Master.Asked);
        }
    }

    [Fact]
    public void Each_visit_names_the_free_ground_on_which_crafted_things_stand()
    {
        using var world = new IslandWorld();
        world.Lay(40, 20);
        world.Lay(42, 20).canModify = false;
        var game = PlayerData.NewGame("crafter");
        var scene = SceneNav.GetCurrentScene();
        // Only the bed should be named: 40.3 belongs to cell 40, which may be modified. The first
        // chest stands on a cell that may not, and the second is in another scene.
        game.AddConstruction("bed", scene, new(40.3f, 0, 20), Quaternion.Identity, 100);
        game.AddConstruction("chest", scene, new(42, 0, 20), Quaternion.Identity, 100);
        game.AddConstruction("chest", "Elsewhere", new(41, 0, 20), Quaternion.Identity, 100);
        world.Load();

        string? told = null;
        // The condition also keeps the request it finds, so it can be examined after the wait.
        world.PlayUntil(() => (told = world.Master.Asked.FirstOrDefault(call => call.Contains("/use_map_cubes"))) != null, "the word");
        Assert.EndsWith("""{"mapCubes":["Cube_40_20"]}""", told, StringComparison.Ordinal);
    }

    [Fact]
    public void The_program_of_the_strangers_finds_its_ways_once_and_only_when_the_far_end_stands()
    {
        using var world = new IslandWorld();
        world.Rules.isNPCServer = true;
        world.Put(State.Building, "hut", 75, 35);
        var hutAtBake = new List<bool>();
        // Notes at each bake whether the hut is there; without ground HeightAt gives null, which
        // counts as false.
        ControlManager.current.onNavMeshBakeEvent.Add(() => hutAtBake.Add(IslandWorld.HeightAt(75, 35) > 2));

        world.Load();
        // A little more time would reveal a second bake; the list must hold exactly one entry,
        // made with the hut in place.
        world.Play(0.1f);

        Assert.Equal([true], hutAtBake);
        Assert.DoesNotContain(world.Grid.Object.GetAllBelow<Engine.Drawing.Renderer>(), renderer => renderer.Enabled);
    }
}
