/*
 * Drives the map editor with pointer and keys on the flat lawn of an EditorWorld, then compares
 * the grid, the placed things and the last player message with what each stroke or click has to
 * leave. Every test makes its own world, and its later steps build on what the earlier ones left.
 * Rows run along x and columns along z. A y is given where the target is not at lawn level,
 * because the pointer is aimed through the camera.
 */
using KorvelEngine;
using KorvelEngine.Editor;
using static Quorrin.Game.Tests.MapEditing.EditorWorld;

namespace Quorrin.Game.Tests.MapEditing;

public class EditorToolTests
{
    [Fact]
    public void Strokes_dig_raise_and_pave_without_gaps_and_leave_foreign_ground_alone()
    {
        using var world = new EditorWorld();
        // Both cells are set before Open, because the editor asks for the stored ground while it
        // loads. One lacks canModify; the other has it but belongs to another account, so either
        // reason alone has to stop a stroke.
        world.Meadow.Cells["locked"] = new() { uid = "Cube_97_22", pathType = -1 };
        world.Meadow.Cells["ben's"] = new() { uid = "Cube_98_22", pathType = -1, canModify = true, ownerAccountId = "ben" };
        world.Open();

        world.Drag(new(90, 16), new(93, 19));
        // From (90, 16) to (93, 19) the bare diagonal is 4 cells that touch only at their corners.
        // Another 3 join them edge to edge, which makes 7.
        Assert.Equal(7, Cells().Count(cell => cell.state == State.Water));
        var bend = Cells().First(cell => cell.state == State.Water && cell.CheckForWaterCorner());
        world.Click(bend.Row, bend.Column, y: -0.42f);
        Assert.Equal(Block.WaterCurve, bend.Block);

        // Paving may be laid under houses, but not on what is somebody else's.
        world.Choose(State.Path, "paving");
        world.Drag(new(94, 22), new(99, 22));
        // Rows 97 and 98 are the two foreign cells. The stroke falls apart into a run of three, 94
        // to 96, and row 99 by itself, so paving does not join across the gap.
        Assert.Equal([PathPiece.End, PathPiece.Straight, PathPiece.End, null, null, PathPiece.Lone],
            Enumerable.Range(94, 6).Select(row => At(row, 22).Piece));
        Assert.Equal(ControlManager.ForeignGround, world.Message);
        Assert.DoesNotContain("Cube_97_22", Map.modifiedMapCubes.Keys);
        // The right button takes paving back. Without 95, its neighbour 94 has nothing left to
        // join and turns from End into Lone.
        world.Click(95, 22, key: Key.Mouse1);
        Assert.Equal([PathPiece.Lone, null], [At(94, 22).Piece, At(95, 22).Piece]);

        world.Tap(Key.Digit2);
        // Three strokes side by side raise a terrace of 3 by 3 cells. A further click on its
        // corner (96, 16) cuts that corner, while one on (98, 17), in the middle of a side,
        // changes no height. Both aim at y 1.5 to meet the raised ground.
        foreach (var column in (int[])[18, 17, 16]) world.Drag(new(96, column), new(98, column));
        world.Click(96, 16, y: 1.5f);
        Assert.Equal((1, true), (At(96, 16).height, At(96, 16).cliffcorner));
        world.Click(98, 17, y: 1.5f);
        Assert.Equal(1, At(98, 17).height);

        world.Tap(Key.Digit1);
        // At the corner (98, 16) no water is expected; at (97, 16), in the middle of the side, a
        // waterfall is.
        world.Click(98, 16, y: 1.5f);
        world.Click(97, 16, y: 1.5f);
        Assert.Equal((State.Ground, 4), (At(98, 16).state, At(97, 16).waterfallstate));
        world.PlayUntil(() => Island.IsWhole, "the ground");
        Assert.NotEmpty(Find.All<FallingRibbons>());

        static IEnumerable<CubeInfoHolder> Cells() => Map.cubeArray.Cast<CubeInfoHolder>();
    }

    [Fact]
    public void A_house_is_refused_with_the_reason_and_stands_where_there_is_none()
    {
        using var world = new EditorWorld().Open();
        world.Click(88, 18);
        world.Tap(Key.Digit2);
        world.Click(102, 18);
        world.Choose(State.Path, "earth");
        world.Click(95, 25);
        world.Choose(State.NaturalFeature, "daisies");
        world.Click(101, 25);

        // The clicked cell itself is free each time: the obstacle lies one cell away, or two at
        // the cliff. So it is the surroundings of the cottage that have to be checked, not only
        // the cell under the pointer.
        world.Choose(State.Building, "cottage");
        (int X, int Z, string Why)[] refusals =
            [(89, 18, ObjectPlacer.NearWater), (100, 18, ObjectPlacer.NearCliff), (95, 24, ObjectPlacer.NearPaths),
                (101, 24, ObjectPlacer.NearStructure)];
        foreach (var (x, z, why) in refusals)
        {
            world.Click(x, z);
            Assert.Equal(why, world.Message);
        }
        Assert.Empty(Placed(State.Building));

        world.Tap(Key.E);
        world.Tap(Key.E);
        // Message keeps the last text, here a refusal from the loop, so it is emptied first. That
        // it is still empty after the second press shows that the quick repeat was dropped, not
        // refused.
        Editor.SendPlayerMessage("");
        world.Click(94, 17);
        world.Tap(Key.Mouse0);
        Assert.Equal("", world.Message);

        // Who clicks again later, or comes back, means another house.
        world.Play(0.5f);
        world.Tap(Key.Mouse0);
        Assert.Equal(ObjectPlacer.NearStructure, world.Message);
        // No pause is played here. Leaving the cell and coming back is enough for the press to
        // count as a new one.
        world.PointAt(101, 30);
        world.PointAt(94, 17);
        Editor.SendPlayerMessage("");
        world.Tap(Key.Mouse0);
        Assert.Equal(ObjectPlacer.NearStructure, world.Message);
        var house = Assert.Single(Placed(State.Building));
        // Uids count in quarters of a cell: 378 / 4 = 94.5 and 68 / 4 = 17, so the cottage stands
        // half a cell beside the clicked row.
        Assert.Equal(("Building_378_0_68", 6), (house.Place.Uid, house.Turn));
        Assert.False(At(94, 17).canModify);

        world.Click(94, 17, y: 1, Key.Delete);
        Assert.Empty(Placed(State.Building));
        Assert.True(At(94, 17).canModify);
        // The entry of the deleted house is gone from the new things, and only the daisies are
        // left: 101 * 4 = 404 and 25 * 4 = 100.
        Assert.Equal(["NaturalFeature_404_0_100"], Map.newMapObjects.Keys);
    }

    [Fact]
    public void A_double_click_across_the_border_of_two_cells_places_one_thing()
    {
        using var world = new EditorWorld().Open();
        world.Choose(State.Prop, "lamp");
        // Cells are centred on whole numbers, so 94.49 belongs to row 94 and 94.51 to row 95.
        // Comparing cells would not recognise this double click.
        world.Click(94.49f, 17);
        world.Click(94.51f, 17);
        Assert.Single(Placed(State.Prop));
        Assert.Equal("", world.Message);

        world.Play(0.5f);
        // The pointer still rests on row 95, so after the pause the same press places a second
        // lamp beside the first.
        world.Tap(Key.Mouse0);
        Assert.Equal(2, Placed(State.Prop).Count);
    }

    [Fact]
    public void Fences_join_oaks_keep_apart_and_the_ruler_counts_both_ends()
    {
        using var world = new EditorWorld().Open();
        world.Choose(State.Fence, "fence");
        world.Drag(new(90, 20), new(92, 20));
        // This stroke begins next to the end of the first one. Cell (92, 20) then has one
        // neighbour along the row axis and one along the column axis, which makes it the corner.
        world.Drag(new(92, 19), new(92, 18));
        Assert.Equal(FencePiece.Corner, Map.fenceArray[92, 20]!.Get<RemoveFence>()!.Piece);

        world.Choose(State.NaturalFeature, "oak");
        world.Drag(new(92, 20), new(98, 20));
        // Row 92 is taken by the fence. From 93 on, each oak keeps the next cell empty, so 94, 96
        // and 98 are passed over.
        Assert.Equal([93, 95, 97], Placed(State.NaturalFeature).Select(oak => oak.Place.Cell.Row).Order());

        // Their crowns are in nobody's way.
        world.Choose(State.Fence, "rope_fence");
        world.Drag(new(93, 21), new(97, 21));
        Assert.Equal(5, Enumerable.Range(93, 5).Count(row => Map.GetFenceType(row, 21) > 0));

        // A fence runs the way of the drag and has straight ends, also after a restart.
        world.Choose(State.Fence, "fence");
        world.Drag(new(88, 16), new(88, 18));
        world.Save();
        // Loads the scene anew, so the pieces checked below are rebuilt from what the server was
        // sent.
        world.Open();
        Assert.All([16, 18], column => Assert.Equal(FencePiece.Straight, Map.fenceArray[88, column]!.Get<RemoveFence>()!.Piece));

        world.Tap(Key.Digit7);
        // Rows 98 to 95 are 98 - 95 + 1 = 4 and columns 16 to 15 are 2, although the second point
        // lies lower than the first. Pointing elsewhere after the second click must not change the
        // measure.
        world.Click(98, 16);
        world.Click(95, 15);
        world.PointAt(90, 22);
        Assert.Equal("4 x 2", Find.First<Ruler>()!.Text);
    }

    [Fact]
    public void A_bridge_needs_both_ends_on_land_and_carries_the_walker_across()
    {
        using var world = new EditorWorld().Open();
        // Digs a channel three rows wide. A bridge set on its middle row, 95, reaches land on both
        // sides; one set on row 93 does not.
        foreach (var row in (int[])[94, 95, 96]) world.Drag(new(row, 23), new(row, 14));
        world.Choose(State.BridgeIncline, "bridge");
        world.Click(93, 18);
        Assert.Equal(SlopeInclinePlacer.EndsInWater, world.Message);
        world.Click(95, 18, y: -0.42f);

        // Other tools meet it too, though its deck is switched off for them.
        world.Choose(State.Prop, "lily_pad");
        world.Click(95, 18, y: -0.42f);
        Assert.Equal(ObjectPlacer.NearStructure, world.Message);

        // A walk may begin on a street, where nothing can be built.
        world.Choose(State.Path, "earth");
        world.Click(91, 18);
        world.Choose(State.NaturalFeature, "oak");
        world.Click(100, 18);

        world.Press("Walk around");
        world.Click(91, 18);
        var walker = PlayerCharacter.GetFirst()!;
        // At z 18.5 the walker follows the deck and passes clear of the oak at z 18.
        walker.Position = new(91, 0, 18.5f);
        InputFeed.Press(Key.D);
        world.PlayUntil(() => walker.Position.X > 95, "the middle of the bridge");
        Assert.InRange(walker.Position.Y, 0.3f, 0.7f);
        world.PlayUntil(() => walker.Position.X > 98.5f, "the far bank");
        // With the key still held, the walker is put in line with the oak at (100, 18). Half a
        // second later it has to be standing in front of the trunk, not past it.
        walker.Position = new(98.5f, 0, 18);
        world.Play(0.5f);
        Assert.InRange(walker.Position.X, 99.2f, 99.8f);
        InputFeed.Release(Key.D);

        Assert.True(TheAudio.Get()!.DoesChannelExist("steps"));

        world.Press("Back to building");
        Assert.True(PlayerCharacter.GetFirst() == null);
        world.Click(95, 18.5f, y: 0.5f, Key.Delete);
        Assert.Empty(Placed(State.BridgeIncline));
    }
}
