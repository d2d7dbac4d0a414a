/*
 * Runs the island's grid as a living world and checks which chunks are awake, what ground people
 * stand on, and how fences, trees, grass and soil react to one another; two tests look at the
 * object catalogues instead. A typical test creates its own IslandWorld, lays out cells and
 * things, and calls Load, which waits for the whole island. The layout comes first because the
 * grid gets it from the replies of the world's master. Changes then go through the grid or through
 * Construction, with a Frame or PlayUntil where the effect needs time.
 */
using System.Numerics;
using KorvelEngine;
using KorvelEngine.Editor;
using Quorrin.Game.Tests.MapEditing;
using Quorrin.Engine.Drawing;

namespace Quorrin.Game.Tests.Grid;

public class GridTests
{
    /// <summary>
    /// A chunk is 10 cells wide, so the island has chunks 0 to 7 by 0 to 3. The window reaches two
    /// chunks to each side of the centre's chunk and is cut off at the border. The centre counts as
    /// its nearest cell: 49.4 is cell 49 in chunk 4, which gives 2 to 6, while 49.6 is cell 50 in
    /// chunk 5, which gives 3 to 7.
    /// </summary>
    [Fact]
    public void Just_the_chunks_around_the_centre_are_awake_after_steps_and_jumps()
    {
        using var world = new IslandWorld();
        var grid = world.Load();
        (float X, float Z, ChunkRange Awake)[] moves =
        [
            (49.4f, 20, new(2, 6, 0, 3)),
            (49.6f, 20, new(3, 7, 0, 3)),
            (60, 30, new(4, 7, 1, 3)),
            (50, 20, new(3, 7, 0, 3)),
            (2, 2, new(0, 2, 0, 2)),
        ];
        foreach (var (x, z, awake) in moves)
        {
            grid.centerobject.Position = new(x, 0, z);
            // There must be ground under the centre after a single frame, even after a jump; the
            // chunks get another half second to wake or fall asleep.
            world.Frame();
            Assert.Equal(0, IslandWorld.HeightAt(x, z));

            world.Play(0.5f);
            Assert.Equal(awake.Chunks, Awake(grid));
        }
    }

    [Fact]
    public void In_the_editor_the_zoom_widens_the_window_and_the_centre_stays_on_the_map()
    {
        using var world = new EditorWorld().Open();
        var grid = EditorWorld.Map;
        var rig = Find.First<CameraMove>()!;

        rig.zoom = 50;
        world.Frame();
        Assert.Equal((3, 64), (grid.zoomstage, Awake(grid).Count()));

        rig.zoom = 0;
        InputFeed.Press(Key.A);
        // Ten seconds are enough to reach the border, where the centre is held at 2. That lies in
        // chunk 0, so nothing is left of it and the window is 0 to 2 instead of five chunks wide.
        world.Play(10);
        Assert.Equal(2, grid.centerobject.Position.X, 0.001f);
        Assert.Equal(new ChunkRange(0, 2, 0, 4).Chunks, Awake(grid));
    }

    [Fact]
    public void People_stand_on_the_ground_that_they_see()
    {
        // From the left: a sea with a beach and a small bay, a hill with round corners and a notch, and a river that turns.
        using var world = new IslandWorld();
        // The five drawings stack without a gap, from z 10 up to z 25. The samples below start a
        // cell further in, at 26.1 and 11.1.
        world.Draw(25, 10, string.Join(' ', Enumerable.Repeat("~~~~~~~~::::00000000000~~00000", 4)), isRound: true);
        world.Draw(25, 14, string.Join(' ', Enumerable.Repeat("~~~~~~~~:::000111111000~~00000", 3)), isRound: true);
        world.Draw(25, 17, string.Join(' ', Enumerable.Repeat("~~~~~~~~::0000111000000~~~~~~~", 2)), isRound: true);
        world.Draw(25, 19, string.Join(' ', Enumerable.Repeat("~~~~~~~~::00001110000000000000", 4)), isRound: true);
        world.Draw(25, 23, "~~~~~~~~::::000000000000000000 ~~~~~~~~~~:::::0000000000000 ~~~~~~~~~~:::::0000000000000", isRound: true);
        var grid = world.Load();
        // The meshes are copied next, so the ground has to be finished by now.
        world.PlayUntil(() => !grid.ground.IsBusy, "the ground");
        foreach (var drawn in grid.ground.Object.GetAllBelow<MeshRenderer>())
        {
            // With a copy of each drawn mesh as a collider on a layer of its own, the same ray can
            // measure what is seen or what is stood on, depending on the mask.
            var seen = new SceneObject("Seen") { Layer = Layers.Painting };
            seen.Add<MeshCollider>().Mesh = CollisionMesh.Of(drawn.Mesh!);
        }

        float? At(float x, float z, int layers) =>
            Physics.Ray(new Vector3(x, 20, z), -Vector3.UnitY, out var hit, mask: layers) ? hit.Point.Y : null;
        // Where the drawn ground lies below the sea, or nothing is drawn, one sees the water,
        // hence the larger of the two.
        float Seen(float x, float z) => MathF.Max(At(x, z, 1 << Layers.Painting) ?? -9, Coast.SeaLevel);

        const float near = 0.12f;
        for (var x = 26.1f; x < 53; x += 0.21f)
        {
            for (var z = 11.1f; z < 25; z += 0.21f)
            {
                // At the edge of a cliff either level will do, and a ramp of half a metre leads from the sand up to the lawn.
                float[] seen = [Seen(x, z), Seen(x - near, z), Seen(x + near, z), Seen(x, z - near), Seen(x, z + near)];
                // Layers.Ground is a mask already, while Water is a layer number that must be
                // shifted first.
                var stood = At(x, z, Layers.Ground | 1 << Layers.Water) ?? -9;
                // The limits come from all five samples. Beside a cliff these may be 0 and 1.5,
                // and then anything between -0.25 and 1.67 passes. Where there is nothing to stand
                // on, -9 lies below the lower limit and fails.
                Assert.True(
                    stood < seen.Max() + 0.17f && stood > seen.Min() - 0.25f,
                    $"At {x:0.00} {z:0.00} one stands on {stood:0.00} and sees {seen[0]:0.00}.");
            }
        }
    }

    [Fact]
    public void A_reset_leaves_flat_lawn_with_a_beach_on_three_sides()
    {
        using var world = new IslandWorld();
        world.Draw(30, 20, "1#~");
        world.Put(State.Fence, "", 35, 20);
        world.Put(State.Prop, "bench", 37, 20);
        world.Put(State.NaturalFeature, "fir", 39, 20);
        var grid = world.Load();

        grid.ResetWorld(truereset: true);
        world.Load();

        Assert.Empty(world.FindPlaced());
        Assert.All(grid.cubeArray.Cast<CubeInfoHolder>(), cell =>
            Assert.True(cell is { Cover: GroundCover.Grass or GroundCover.Sand, height: 0, canModify: true }));
        Assert.Equal([0, 0, 0], [IslandWorld.HeightAt(30, 20), IslandWorld.HeightAt(31, 20), IslandWorld.HeightAt(32, 20)]);
        // The western beach ends between 9 and 10. The points at x 70 and z 6 show the eastern and
        // southern beaches, and z 39 shows that the north has none.
        Assert.Equal([true, false, true, true, false], new[] { (9, 20), (10, 20), (70, 20), (40, 6), (40, 39) }.Select(at =>
            grid.GetSand(at.Item1, at.Item2)));
    }

    [Fact]
    public void Fences_reach_out_to_their_neighbours_and_let_go_when_one_is_removed()
    {
        using var world = new IslandWorld(isShared: false);
        var grid = world.Load();
        (int X, int Z)[] sides = [(-1, 0), (0, 1), (1, 0), (0, -1)];
        for (var mask = 1; mask < 16; mask++)
        {
            // Crosses lie four cells apart, so their outer fences do not touch. Mask 13 goes to x
            // 22 + 5 * 4 = 42 and z 10 + 1 * 4 = 14.
            var (x, z) = (22 + mask % 8 * 4, 10 + mask / 8 * 4);
            // Bits 0 to 3 stand for west, north, east and south, in the order of sides; mask 5
            // joins west and east.
            var joined = sides.Where((_, side) => (mask & 1 << side) != 0).ToList();
            grid.PlaceFence(x, z, isHorizontal: true, 0);
            // All four neighbours are built, but those with another subState must not be joined.
            foreach (var side in sides) grid.PlaceFence(x + side.X, z + side.Z, true, subState: joined.Contains(side) ? 0 : 1);

            // An end goes on along its own line.
            var expected = joined.Count == 1 ? sides.Where(side => side.Z == 0 || side == joined[0]) : joined;
            // With mask 2 only the north is joined, yet arms to the west and east are expected
            // too, since the fence was placed horizontally. Both sequences keep the order of
            // sides, so they can be compared directly.
            Assert.Equal(expected, sides.Where(side => HasArm(grid.fenceArray[x, z]!, side)));
        }

        // Mask 15 stands at (50, 14) with four arms; taking away its western neighbour must cost
        // it just that arm.
        grid.RemoveFence(null, 49, 0, 14);
        Assert.Equal(sides[1..], sides.Where(side => HasArm(grid.fenceArray[50, 14]!, side)));

        static bool HasArm(SceneObject fence, (int X, int Z) side) =>
            fence.GetBelow<MeshRenderer>()!.Bounds.Contains(fence.Position + new Vector3(side.X * 0.4f, 0.3f, side.Z * 0.4f));
    }

    [Fact]
    public void Loaded_fences_keep_their_direction_and_join_those_that_a_player_builds()
    {
        using var world = new IslandWorld();
        world.Add<TheData>();
        world.Put(State.Fence, "", 30, 20, rotation: 2);
        world.Put(State.Fence, "", 30, 21, rotation: 2);
        var grid = world.Load();
        // Rotation 2 is a quarter turn, so these two fences run along z.
        Assert.Equal(FencePiece.Straight, PieceAt(30, 20));

        Build(31, 20);
        Build(30, 22);
        Assert.Equal([FencePiece.Corner, FencePiece.Straight], [PieceAt(30, 20), PieceAt(30, 21)]);
        // This fence was created without any rotation and still runs north, in line with the one
        // at 21.
        Assert.True(RunsNorth(30, 22));

        grid.RemoveFence(null, 30, 0, 21);
        // Left with its eastern neighbour alone, the loaded fence goes on along its own line,
        // north and south, which makes a tee. The built one has lost its neighbour and no longer
        // runs north.
        Assert.Equal((FencePiece.Tee, false), (PieceAt(30, 20), RunsNorth(30, 22)));

        void Build(int x, int z)
        {
            Construction.Create(ConstructionData.Get("fence")!, new(x, 0, z), Quaternion.Identity);
            world.Frame();
        }

        FencePiece PieceAt(int x, int z) => grid.fenceArray[x, z]!.Get<RemoveFence>()!.Piece;
        static bool RunsNorth(int x, int z) => Physics.OverlapsSphere(new(x, 0.4f, z + 0.35f), 0.05f, 1 << Layers.Structure);
    }

    [Fact]
    public void The_first_kind_of_tree_wants_room_and_others_only_a_free_dry_cell()
    {
        using var world = new IslandWorld();
        world.Draw(30, 20, "~0001");
        world.Put(State.Fence, "", 40, 20);
        world.Put(State.NaturalFeature, "oak", 45, 20);
        var grid = world.Load();

        (int X, int Z, int Val, bool Grows)[] cases =
        [
            (31, 21, 1, false), (33, 19, 1, false), (46, 21, 1, false), (47, 21, 1, true),
            (31, 21, 2, true), (30, 20, 2, false), (40, 20, 2, false), (45, 20, 2, false),
        ];
        foreach (var (x, z, val, grows) in cases)
        {
            grid.PlaceTree(x, z, val, isFromLoad: false);
            // A tree that was accepted is listed under its place in quarter cells: (47, 21)
            // becomes NaturalFeature_188_0_84. The cell stands on both sides so that a failure
            // names it.
            Assert.Equal((x, z, grows), (x, z, grid.newMapObjects.ContainsKey($"NaturalFeature_{x * 4}_0_{z * 4}")));
        }
    }

    [Fact]
    public void Grass_makes_way_for_what_lies_on_a_lawn_and_is_back_when_that_is_gone()
    {
        using var world = new IslandWorld();
        world.Add<TheData>();
        world.Put(State.Decal, "picnic_blanket", 30, 20);
        world.Put(State.NaturalFeature, "oak", 35, 20);
        var grid = world.Load();
        var soil = Construction.Create(ConstructionData.Get("soil")!, new(40, 0, 20));
        // The blanket and the soil clear the grass, the oak does not.
        Assert.Equal([true, false, true], AreMown());

        soil.Kill();
        grid.Placed.TakeOff(grid.Placed.Standing.First(thing => thing.State == State.Decal).Object);
        world.PlayUntil(() => !AreMown().Contains(true), "grass everywhere");

        bool[] AreMown() => [.. new[] { 30, 35, 40 }.Select(x => grid.GetCell(x, 20)!.IsMown)];
    }

    [Fact]
    public void Only_lawn_can_be_tilled_and_not_that_of_the_pitch()
    {
        using var world = new IslandWorld();
        world.Draw(30, 20, "00+:~0");
        var grid = world.Load();
        // Cells are centred on whole numbers, so this rectangle covers cell 31 and leaves 30 free.
        grid.ground.Mown = new(30.5f, 19, 1, 2);
        Assert.Equal([true, false, false, false, false, true], Enumerable.Range(30, 6).Select(x => Farmland.CanTill(new(x, 0, 20))));
    }

    [Fact]
    public void Flowers_make_way_for_soil_and_are_back_when_it_is_levelled()
    {
        using var world = new IslandWorld();
        world.Add<TheData>();
        world.Put(State.NaturalFeature, "daisies", 40, 20);
        world.Put(State.NaturalFeature, "oak", 40, 21);
        var grid = world.Load();
        var soil = Construction.Create(ConstructionData.Get("soil")!, new(40, 0, 20));

        world.PlayUntil(() => !AreShown()[0], "room for the soil");
        Assert.Equal([false, true], AreShown());

        soil.Kill();
        world.Frame();
        Assert.Equal([true, true], AreShown());

        // The flowers stay in treeArray while soil covers them; only their look is switched off,
        // which is why they can return.
        bool[] AreShown() => [.. new[] { 20, 21 }.Select(z => grid.treeArray[40, z]!.Get<MapObjectControl>()!.look.IsActive)];
    }

    [Fact]
    public void Every_entry_of_the_catalogues_can_be_made()
    {
        using var world = new IslandWorld();

        // Collecting the names makes a failure list each entry that cannot be made.
        Assert.Empty(Catalogues.Get().ListObjects().Where(listed => !listed.Entry.CanBeMade()).Select(listed => listed.Entry.name));
    }

    [Fact]
    public void Every_size_covers_the_foot_of_its_model_and_no_cell_beside_the_model()
    {
        using var world = new IslandWorld();

        // Doorsteps and eaves may reach out, everything else by a quarter of a cell. Natural features always take one cell.
        var wrong = Catalogues.Get().ListObjects().Where(listed => listed.Kind != State.NaturalFeature).Select(listed => listed.Entry)
            .Where(entry => !Fits(entry, axis: 0) || !Fits(entry, axis: 1));
        Assert.Empty(wrong.Select(entry => entry.name));

        // Reach is measured from the model's origin to its farther side and doubled. With a foot
        // of 1.2 and a whole of 1.4, sizes from 1.9 to 3 fit. The foot counts points between 0.3
        // and 1.2 high, which leaves out doorsteps below and eaves above. A model without points
        // makes Max throw.
        static bool Fits(ObjectEntry entry, int axis)
        {
            var points = entry.FindModel()!.Nodes.Where(node => !node.IsSpare).SelectMany(node => node.Mesh?.Points ?? []).ToList();
            var whole = points.Max(point => MathF.Abs(point[axis * 2]));
            var foot = points.Max(point => point.Y is > 0.3f and < 1.2f ? MathF.Abs(point[axis * 2]) : 0);
            return entry.size[axis] >= 2 * (foot - 0.25f) && entry.size[axis] <= MathF.Ceiling(2 * whole);
        }
    }

    /// <summary>
    /// Follows the order of AllChunks, since the callers compare sequences and not sets.
    /// </summary>
    private static IEnumerable<(int, int)> Awake(MakeGrid grid) =>
        grid.AllChunks.Chunks.Where(chunk => grid.cubeHolderArray[chunk.X, chunk.Y].IsActive);
}
