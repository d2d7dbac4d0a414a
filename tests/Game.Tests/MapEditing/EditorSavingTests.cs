/*
 * Builds in the editor, saves, and compares three places that must agree: the view, the island
 * file and the shared island held by the simulated server in EditorWorld. The Meadow is that
 * server's ground and Things its objects, while Master can be told to refuse a request or to hold
 * its answer back. After such a disturbance, Meadow.Serve puts normal answers back before the next
 * save. Opening the world again stands for the next visit and shows what was really stored. The
 * later tests cover a player's own island, furnished rooms and files that can't be used.
 */
using KorvelEngine.Editor;
using Quorrin.Engine.Pictures;
using Quorrin.Game.Tests.Core;
using static Quorrin.Game.Tests.MapEditing.EditorWorld;

namespace Quorrin.Game.Tests.MapEditing;

public class EditorSavingTests
{
    [Fact]
    public void What_is_saved_comes_back_once_and_what_is_unsent_or_refused_stays_in_view()
    {
        using var world = new EditorWorld().Open();
        world.ExpectError("away");
        // Ben's two cells are the ones this test builds on without leave: the path ends on the
        // first and a fir goes on the second.
        world.Meadow.Take("ben", 100, 14);
        world.Meadow.Take("ben", 101, 20);
        world.Choose(State.Path, "earth");
        world.Drag(new(98, 14), new(100, 14));
        world.Choose(State.NaturalFeature, "fir");
        world.Click(90, 20);
        world.Click(101, 20);
        world.Choose(State.Table, "table");
        world.Click(95, 18);

        // Only the request for objects fails, which is enough for the whole save to be reported as
        // not taken.
        world.Master.Answer("/update_map_objects", 503, "away");
        world.Save();
        Assert.StartsWith("The server did not take", world.Message, StringComparison.Ordinal);
        world.Meadow.Serve();
        world.Save();
        // With the server back, the rest is saved and only what lies on Ben's cells is refused.
        Assert.Equal("Not everything is saved. This ground belongs to another player.", world.Message);

        // It stays in view and in the file, and is not sent again.
        world.Save();
        Assert.StartsWith("Everything", world.Message, StringComparison.Ordinal);
        Assert.Equal((2, State.Path), (Placed(State.NaturalFeature).Count, At(100, 14).state));

        // What has just been saved can be replaced, and a saved table can be laid.
        world.Choose(State.NaturalFeature, "palm");
        // The fir was saved a moment ago in this same visit, so it can be removed without loading
        // the player's own objects first.
        world.Click(90, 20, y: 1, Key.Delete);
        world.Click(90, 20);
        world.Choose(State.DesktopItem, "teapot");
        world.Click(95.5f, 18, y: 0.6f);
        world.Save();

        world.Open();
        // The palm has taken the fir's place, and the fir refused on Ben's cell is gone, since
        // this view comes from the server.
        Assert.Equal("palm", Assert.Single(Placed(State.NaturalFeature)).entry!.name);
        // The table lists three places, with -1 for an empty one. The teapot lies in the middle as
        // 2.
        Assert.Equal([-1, 2, -1], Assert.Single(Placed(State.Table)).Get<TableHandler>()!.ListUpdate().Select(item => item.subState));
        Assert.Equal([State.Path, State.Ground], [At(99, 14).state, At(100, 14).state]);

        world.Choose(State.NaturalFeature, "fir");
        world.Click(90, 20, y: 1, Key.Delete);
        // After reopening, a click with Delete leaves the palm standing. Things from an earlier
        // visit can be removed only once "Load my map" has brought in the player's own objects,
        // here the palm and the table.
        Assert.Single(Placed(State.NaturalFeature));
        world.Press("Load my map");
        world.PlayUntil(() => Map.loadedMapObjects.Count == 2, "the player's own objects");
        world.Click(90, 20, y: 1, Key.Delete);
        world.Save();
        Assert.Equal("Table", Assert.Single(world.Things).itemType);

        // The file brings the table back, and the next save leaves it on the shared island.
        world.Click(95, 18, y: 0.5f, Key.Delete);
        Assert.Empty(Placed(State.Table));
        Assert.True(Editor.OldLoadSetup());
        world.Save();
        Assert.Single(world.Things);
        Assert.Single(Placed(State.Table));
    }

    [Fact]
    public void What_the_server_has_stands_whatever_the_ground_is_like_and_can_be_removed()
    {
        using var world = new EditorWorld();
        // The ground is shaped before the editor opens, so the objects below arrive on places
        // where they overlap, stand in water or lie under a terrace.
        world.Meadow.Shape(State.Water, 0, (90, 15), (92, 15));
        world.Meadow.Shape(State.Ground, 1, (95, 15), (97, 15));
        (State Kind, int Row, int Column)[] things =
        [
            // Oaks beside ponds, a terrace and another oak; in the water; under a terrace; two on one cell.
            (State.NaturalFeature, 91, 15), (State.NaturalFeature, 96, 16), (State.NaturalFeature, 97, 17),
            (State.NaturalFeature, 90, 15), (State.Fence, 92, 15),
            (State.NaturalFeature, 95, 15), (State.Fence, 97, 15),
            (State.NaturalFeature, 99, 20), (State.Fence, 99, 20),
        ];
        foreach (var (kind, row, column) in things) world.Meadow.Put(kind, row, column);

        world.Open();
        // What the server sends is put up without a test of whether it fits; if one were dropped,
        // the count would be below nine.
        Assert.Equal(things.Length, Map.Placed.Standing.Count);
        world.Press("Load my map");
        world.PlayUntil(() => Map.loadedMapObjects.Count == things.Length, "the player's own objects");
        // Removing changes the list of standing things, so the loop runs over a copy.
        foreach (var thing in Map.Placed.Standing.ToList()) thing.Remove();
        world.Save();
        Assert.Empty(world.Things);
    }

    [Fact]
    public void What_did_not_fit_is_sent_again_and_waits_with_what_stands_on_it()
    {
        using var world = new EditorWorld().Open();
        // Five path cells fit under the limit of eight. The four cliff cells that follow would
        // make nine.
        world.Meadow.MostCells = 8;
        world.Choose(State.Path, "earth");
        world.Drag(new(90, 14), new(94, 14));
        world.Save();
        Editor.Choose(State.Cliff);
        world.Drag(new(96, 20), new(99, 20));
        world.Choose(State.NaturalFeature, "fir");
        // This fir stands on top of the unsaved cliff, the next one on plain ground.
        world.Click(97, 20, y: CubeInfoHolder.LevelHeight);
        world.Click(90, 20);

        // The second save must give the same answer as the first: the cliff is refused again, not
        // forgotten. One object and five cells are stored, as the fir on the cliff waits for the
        // ground beneath it.
        for (var save = 0; save < 2; save++)
        {
            world.Save();
            Assert.Contains("You can have 8 cells", world.Message, StringComparison.Ordinal);
            Assert.Equal((1, 5, true), (world.Things.Count, world.Meadow.Cells.Count, Editor.HasUnsaved));
        }

        world.Choose(State.Path, "earth");
        // Clearing four path cells leaves one, and with four of cliff that makes five, so the
        // waiting cliff and its fir now go through.
        world.Drag(new(90, 14), new(93, 14), button: Key.Mouse1);
        world.Save();
        Assert.StartsWith("Everything", world.Message, StringComparison.Ordinal);
        Assert.False(Editor.HasUnsaved);

        world.Open();
        Assert.Equal((1, 1, 0, State.Path), (At(96, 20).height, At(99, 20).height, At(90, 14).height, At(94, 14).state));
        Assert.Equal([90, 97], Placed(State.NaturalFeature).Select(tree => tree.Position.X).Order());
    }

    [Fact]
    public void What_is_removed_while_a_save_is_on_its_way_stays_removed()
    {
        using var world = new EditorWorld().Open();
        world.Choose(State.NaturalFeature, "fir");
        world.Click(90, 20);
        world.Click(95, 20);
        // The answer is held until this source completes, which keeps the save open while the test
        // goes on editing.
        var answer = new TaskCompletionSource();
        world.Master.Answer("/update_map_objects", 200, "{}", answer.Task);
        world.Press("Save");
        world.PlayUntil(() => world.Master.Asked.Any(call => call.Contains("/update_map_objects")), "the first request");
        // The fir is removed after its request has left and before the answer arrives. The save
        // must not bring it back when it finishes.
        world.Click(90, 20, y: 1, Key.Delete);
        // The meadow takes over before the held answer is released, so that the requests that
        // follow reach it.
        world.Meadow.Serve();
        answer.SetResult();
        world.PlayUntil(() => !Editor.IsSaving, "the save", 60);

        world.Open();
        Assert.Equal(95, Assert.Single(Placed(State.NaturalFeature)).Position.X);
    }

    [Fact]
    public void What_is_put_back_before_the_server_has_answered_is_there_at_the_next_visit()
    {
        using var world = new EditorWorld().Open();
        world.ExpectError("away");
        world.Choose(State.NaturalFeature, "fir");
        world.Click(90, 20);
        world.Save();

        // On its way.
        world.Click(90, 20, y: 1, Key.Delete);
        // Holding back the answer about the cells stops the save after the removal has reached the
        // server. The fir is planted again in just that gap.
        var answer = new TaskCompletionSource();
        world.Master.Answer("/update_map_cubes", 200, "{}", answer.Task);
        world.Press("Save");
        world.PlayUntil(() => world.Things.Count == 0, "the removal");
        world.Click(90, 20);
        world.Meadow.Serve();
        answer.SetResult();
        world.PlayUntil(() => !Editor.IsSaving, "the save", 60);
        // The same save also has to send the fir that was put back, or the server would be left
        // without it and nothing would be marked as unsent.
        Assert.Single(world.Things);
        Assert.False(Map.Changes.HasUnsent);

        // After a save that was cut off.
        world.Click(90, 20, y: 1, Key.Delete);
        // Here the removal gets through, but the save then breaks off. The fir planted afterwards
        // has to be sent as new, although the editor never saw that save succeed.
        world.Master.Answer("/update_map_cubes", 503, "away");
        world.Save();
        Assert.Empty(world.Things);
        world.Click(90, 20);
        world.Meadow.Serve();
        world.Save();
        Assert.Single(world.Things);
        Assert.False(Map.Changes.HasUnsent);
    }

    [Fact]
    public void What_a_save_without_an_answer_has_built_can_still_be_removed_turned_and_replaced()
    {
        using var world = new EditorWorld().Open();
        world.ExpectError("away");
        world.Choose(State.Table, "table");
        world.Click(90, 20);
        world.Click(95, 20);
        world.Choose(State.NaturalFeature, "fir");
        world.Click(92, 15);
        // The objects are built, but the request that lists the player's own fails. The save is
        // reported as not taken while all three stand on the server.
        world.Master.Answer("/load_map_objects_of_account", 503, "away");
        world.Save();
        Assert.StartsWith("The server did not take", world.Message, StringComparison.Ordinal);
        Assert.Equal(3, world.Things.Count);

        world.Meadow.Serve();
        world.Choose(State.NaturalFeature, "palm");
        // Each of the three must still be removable without a new visit, otherwise the
        // replacements would stand beside the old ones.
        world.Click(92, 15, y: 1, Key.Delete);
        world.Click(92, 15);
        world.Choose(State.Table, "table");
        world.Click(90, 20, y: 0.5f, Key.Delete);
        world.Click(95, 20, y: 0.5f, Key.Delete);
        // Two taps turn the table before it is put down again on the same cell. The angle read
        // after reopening tells the turned table from the first.
        world.Tap(Key.E);
        world.Tap(Key.E);
        world.Click(95, 20);
        world.Save();
        Assert.StartsWith("Everything", world.Message, StringComparison.Ordinal);
        Assert.False(Editor.HasUnsaved);

        world.Open();
        Assert.Equal("palm", Assert.Single(Placed(State.NaturalFeature)).entry!.name);
        Assert.Equal(270, Assert.Single(Placed(State.Table)).Transform.Euler.Y, 1f);
    }

    [Fact]
    public void An_island_of_ones_own_changes_nothing_on_the_shared_one()
    {
        using var world = new EditorWorld().Open();
        world.Choose(State.Building, "cottage");
        world.Click(95, 18);
        world.Save();
        // Loading the file turns the view into the player's own island. From here on, saves go to
        // the file and leave the server alone.
        Assert.True(Editor.OldLoadSetup());
        world.Play(0.5f);
        world.Click(95, 18, y: 1, Key.Delete);
        world.Choose(State.Path, "earth");
        world.Click(95, 18);
        world.Save();
        Assert.Equal("Your own island is saved in its file.", world.Message);
        Assert.False(Editor.HasUnsaved);
        // The cottage removed here is still on the server, and the path laid here never reached
        // it.
        Assert.Equal((1, 0), (world.Things.Count, world.Meadow.Cells.Count));

        world.Press("Shared island");
        world.PlayUntil(() => Placed(State.Building).Count == 1, "the shared island", 60);
        Assert.Equal(State.Ground, At(95, 18).state);
    }

    [Fact]
    public void An_island_of_ones_own_outlasts_the_next_one_and_many_saves_of_the_shared_one()
    {
        using var world = new EditorWorld().Open();
        // The clock is moved by hand, so the saves lie an hour apart without waiting.
        var clock = new Clock();
        Time.Device = clock;
        world.Save();
        // A plain island is kept under another name, as a start for both islands below.
        var lawn = Path.Combine(SavedIsland.Folder, "lawn.island");
        File.Copy(SavedIsland.Path, lawn);
        world.Choose(State.Path, "earth");
        // The first round lays a path at column 14, the second at 15. Loading the lawn again
        // replaces the first island, which must live on as a copy.
        for (var column = 14; column < 16; column++)
        {
            clock.Now += TimeSpan.FromHours(1);
            Assert.True(Editor.LoadFile(lawn));
            world.Play(0.5f);
            Editor.Choose(State.Path);
            world.Click(90, column);
            world.Save();
        }

        // Twelve more copies crowd the folder before the shared island is saved. The two islands
        // made above must still be the first two listed.
        for (var copy = 0; copy < 12; copy++) File.Copy(SavedIsland.Path, Path.Combine(SavedIsland.Folder, $"earlier 2999 {copy}.island"));
        clock.Now += TimeSpan.FromHours(1);
        world.Open().Save();
        var own = SavedIsland.ListCopies(SavedIsland.Folder).Take(2).ToList();
        Assert.True(Editor.LoadFile(own[0]));
        // The newest comes first: own[0] has its path at column 15 and own[1] at 14.
        Assert.Equal([State.Ground, State.Path], [At(90, 14).state, At(90, 15).state]);
        Assert.True(Editor.LoadFile(own[1]));
        Assert.Equal([State.Path, State.Ground], [At(90, 14).state, At(90, 15).state]);
    }

    [Fact]
    public void A_furnished_room_outlasts_leaving_it_a_restart_and_two_file_loads()
    {
        using var world = new EditorWorld().Open();
        world.Choose(State.Building, "cottage");
        world.Click(95, 18);
        Enter();
        Assert.False(Map.ground.Object.IsActive);
        // Entering the house puts the wall tool in hand. The drag covers cells 2 to 4 and the
        // click adds cell 5, four walls in all.
        world.Drag(new(2, 5), new(4, 5));
        world.Click(5, 5);
        // In mode 1 a click on a wall that already stands turns it into a window instead of adding
        // a fifth wall.
        InfoHolder.wallMode = 1;
        world.Click(5, 5);
        world.Choose(State.WallDecoration, "wall_clock");
        world.Click(3, 5.38f, y: 1.5f);
        world.Choose(State.Flooring, "floor_checks");
        world.Click(6, 1);
        world.Choose(State.Table, "table");
        world.Click(3, 2);
        world.Choose(State.DesktopItem, "cup");
        world.Click(3.5f, 2, y: 0.6f);
        var room = Describe();
        Assert.Equal("4 walls, 1 window, 1 clock, 1 cup, floor 2", room);

        world.Press("Go outside");
        Enter();
        Assert.Equal(room, Describe());
        world.Save();
        // The server learns of the house only; its furniture is kept in files on this machine.
        Assert.Equal("Building", Assert.Single(world.Things).itemType);

        // This visit never opens the room, and must not empty it in the file.
        world.Open().Save();
        // Both loads have to succeed, and the second starts from what the first has put up.
        Assert.True(Editor.OldLoadSetup() && Editor.OldLoadSetup());
        world.Play(0.1f);
        Assert.Single(Placed(State.Building));
        Enter();
        Assert.Equal(room, Describe());

        // Older versions had it only in the island file, of which a copy may be all that is left.
        File.Delete(SavedRooms.Path);
        File.Move(SavedIsland.Path, Path.Combine(SavedIsland.Folder, "earlier 2026-01-01 10.00.00.island"), overwrite: true);
        world.Open();
        Enter();
        Assert.Equal(room, Describe());

        void Enter()
        {
            Editor.Choose(State.Interior);
            world.Click(95, 18, y: 1);
            world.Play(0.1f);
        }

        // Sums up the room as one line, so that each way back into it can be compared with the
        // first look. The clock counts only if it hangs near x 3, at height 1.5 and beyond z 5,
        // that is, on the wall where it was clicked.
        static string Describe() =>
            $"{Placed(State.Wall).Count} walls, {Find.All<WallHandler>().Count(wall => wall.Mode == 1)} window, "
            + $"{Placed(State.WallDecoration).Count(clock => clock.Position is { X: > 2.9f and < 3.1f, Y: 1.5f, Z: > 5 })} clock, "
            + $"{Placed(State.DesktopItem).Count} cup, floor {Find.First<InteriorManager>()!.cubeInfo[6, 1].Flooring}";
    }

    [Fact]
    public void Damaged_files_and_wrong_pictures_change_nothing_and_the_sample_makes_an_island()
    {
        using var world = new EditorWorld();
        // Cell 90, 24 is foreign on the shared island. It shows below that failed files leave the
        // ground alone, and that a new island is free of such marks.
        world.Meadow.Cells["locked"] = new() { uid = "Cube_90_24", pathType = -1 };
        world.Open().Choose(State.NaturalFeature, "fir");
        world.Click(95, 18);

        // Nothing has been saved yet, so there is no file to load.
        Assert.False(Editor.OldLoadSetup());
        Assert.StartsWith("could not find file at ", world.Message, StringComparison.Ordinal);
        // In turn: no bytes, a sound file cut after 90 bytes, a row count that disagrees with the
        // arrays, an unknown tree, a path cell with nothing but its state, and an unknown prop.
        byte[][] damaged =
        [
            [], Spoil(_ => { })[..90], Spoil(file => file.islandRow = 3), Spoil(file => file.tree![0] = 9999),
            Spoil(file => file.cubedata[0] = new() { state = (int)State.Path }), Spoil(file => file.propData = [new() { subState = 9999 }]),
        ];
        Assert.All(damaged, bytes => Assert.Equal((false, "could not open file"), (Editor.LoadWebGL(bytes), world.Message)));

        var sample = Assets.Get<Texture>(ImageLoadManager.Sample)!.ToPng();
        (string Path, byte[]? Bytes, string Why)[] wrong =
        [
            ("a.png", PictureFile.ToPng(new(1280, 721)), ImageLoadManager.WrongSize), ("a.png", [1, 2, 3], ImageLoadManager.WrongSize),
            ("a.gif", sample, "File must be a jpg, jpeg, png, or jfif"), ("a.png", null, "Could not find file at a.png"),
        ];
        // The ending is judged by the name, so the sample is refused as a gif although its bytes
        // are good. Bytes that are no picture get the same answer as a wrong size, and null bytes
        // mean that the file was not found.
        Assert.All(wrong, file => Assert.Equal((null, file.Why), (ImageLoadManager.Read(file.Path, file.Bytes), world.Message)));
        // The fir planted at the start is still there, so none of the failures had cleared the
        // island before finding the fault.
        Assert.Equal((1, true), (Map.newMapObjects.Count, At(90, 24).isForeign));

        // Whoever gives up the file window goes on with the tool in their hand.
        Editor.ReadMapWebGL(null);
        Assert.Equal(State.NaturalFeature, InfoHolder.state);

        Editor.ReadMapWebGL(ImageLoadManager.Read("a.png", sample));
        world.PlayUntil(() => Map.HasPendingWater() && Island.IsWhole, "the new island", 60);
        // A good picture replaces the island, and the fir that was not yet saved goes with it.
        Assert.Equal((0, 0), (Placed(State.NaturalFeature).Count, Map.newMapObjects.Count));
        // The river bed at 53, 49 is still plain ground at this point; it turns to water only when
        // "Make water" is pressed.
        Assert.Equal((0, false, 2, State.Ground), (At(90, 24).pathType, At(90, 24).isForeign, At(89, 68).height, At(53, 49).state));
        Assert.True(At(7, 50).IsBeach);

        // Saved and loaded, the bed still waits for its water.
        Assert.True(Editor.HasUnsaved);
        world.Save();
        Assert.True(Editor.OldLoadSetup());
        world.PlayUntil(() => Island.IsWhole, "the loaded island", 60);
        world.Press("Make water");
        Assert.Equal(State.Water, At(53, 49).state);

        // Starts from a small island of two by two cells and applies one change, so a refusal can
        // be put down to that change.
        static byte[] Spoil(Action<SaveData> change)
        {
            var file = new SaveData().Resize(2, 2);
            change(file);
            return SerializationManager.ObjectToByteArray(file)!;
        }
    }

    /// <summary>Islands carry the names of types and fields. This file was written by version 0.1.0 and is never written again.</summary>
    [Fact]
    public void An_island_file_of_the_first_version_is_still_read()
    {
        // The file is read from beside the test program and compared by content, value for value.
        var file = Path.Combine(AppContext.BaseDirectory, "old-files", "0.1.0.island");
        Assert.Equivalent(IslandWithEveryRecord(), SerializationManager.Read(() => File.OpenRead(file)));
    }

    /// <summary>
    /// Spells out what the stored file contains, with values other than the defaults in each kind
    /// of record, so that a field that is no longer read shows up. The values have to match that
    /// file and can't be changed on their own.
    /// </summary>
    private static SaveData IslandWithEveryRecord() => new()
    {
        islandRow = 1,
        islandColumn = 2,
        isOwn = true,
        cubedata = [new() { state = (int)State.Path, pathtype = 1, pathcorner = true, canModify = true }, null],
        fence = [0, 1],
        fenceState = [false, true],
        tree = [2, 0],
        fakewater = [true, false],
        inclinedata = [new() { x = 1, y = 2, z = 3, rotation = 2, subState = 1, type = 1 }],
        bridgedata = [new() { x = 4, subState = 1 }],
        vehicleData = [new() { x = 5, subState = 1 }],
        propData = [new() { x = 6, y = -3, subState = 1 }],
        interiorData = [new() { x = 7, itemType = State.Chair, subState = 1 }],
        tableData = [new() { x = 8, subState = 1, desktopItems = new[,] { { (int)State.DesktopItem, 1, 2 }, { -1, -1, 0 } } }],
        decalData = [new() { x = 9, subState = 1 }],
        buildingdata =
        [
            new()
            {
                x = 10,
                widthX = 3,
                widthY = 4,
                id = 1,
                objectList = [new() { x = 1, itemType = State.Wall, subState = 1 }],
                wallDecorList = [new() { y = 4, subState = 1, parentIndex = 0 }],
                flooringType = [1, 0],
            },
        ],
    };
}
