/*
 * Checks how a cell of the grid derives its block, piece of path, rotation and waterfall from its
 * neighbours. Cases are drawings of three rows of three, whose middle character is the cell under
 * test. ForEach draws them all into one IslandWorld, loads the grid once and hands each middle
 * cell to the check with its index, by which the check finds the expected values.
 */
using KorvelEngine.Editor;
using Quorrin.Maths;

namespace Quorrin.Game.Tests.Grid;

public class CellShapeTests
{
    /// <summary>
    /// What counts is how many sides have water and where. A "~" without any is a pond, with one an
    /// end, with two a straight or a corner, with three a side and with four open; a round corner
    /// becomes a curve. Ground beside water turns from Flat to Plain.
    /// </summary>
    [Fact]
    public void A_cell_takes_its_block_and_its_turn_from_its_neighbours()
    {
        (string Drawing, bool IsRound, Block Block, int Yaw)[] cases =
        [
            ("000 000 000", false, Block.Flat, 0),
            ("000 ~00 000", false, Block.Plain, 0),
            ("000 0~0 000", false, Block.WaterPond, 0),
            ("0~0 0~0 000", false, Block.WaterEnd, 90),
            ("000 0~0 0~0", false, Block.WaterEnd, 270),
            ("000 ~~~ 000", false, Block.WaterStraight, 0),
            ("0~0 0~0 0~0", false, Block.WaterStraight, 90),
            ("000 0~~ 0~0", false, Block.WaterCorner, 180),
            ("000 ~~0 0~0", true, Block.WaterCurve, 270),
            ("0~0 0~~ 0~0", false, Block.WaterSide, 90),
            ("0~0 ~~~ 000", false, Block.WaterSide, 0),
            ("0~0 ~~~ 0~0", true, Block.WaterOpen, 0),
        ];
        ForEach(cases.Select(one => (one.Drawing, one.IsRound)), (i, cell) =>
        {
            // The drawing stands on both sides so that a failure names its case.
            Assert.Equal((cases[i].Drawing, cases[i].Block), (cases[i].Drawing, cell.Block));
            // Angles are compared because different Euler values can describe the same rotation.
            Assert.True(Angles.Between(cell.Rotation, Angles.FromEuler(-90, cases[i].Yaw, 180)) < 0.5f, cases[i].Drawing);
        });
    }

    [Fact]
    public void A_round_cliff_turns_to_the_two_neighbours_on_its_level() => ForEach([("010 011 000", true)], (_, cell) =>
    {
        Assert.Equal(Block.CliffCurve, cell.Block);
        Assert.True(Angles.Between(cell.Rotation, Angles.FromEuler(-90, 90, 0)) < 0.5f);
    });

    /// <summary>
    /// In the first case "#" joins neither "a" nor "+" and stays alone, while in the last "+" joins
    /// four of its own.
    /// </summary>
    [Fact]
    public void A_path_joins_only_its_own_kind_on_its_own_level()
    {
        (string Drawing, bool IsRound, PathPiece Piece, int Yaw)[] cases =
        [
            ("0a0 +#0 000", false, PathPiece.Lone, 0),
            ("000 0## 000", false, PathPiece.End, 180),
            ("0#0 0#0 0#0", false, PathPiece.Straight, 90),
            ("0#0 0## 000", false, PathPiece.Corner, 90),
            ("000 ##0 0#0", true, PathPiece.Curve, 270),
            ("000 ### 0#0", false, PathPiece.Tee, 180),
            ("0+0 +++ 0+0", false, PathPiece.Cross, 0),
        ];
        ForEach(cases.Select(one => (one.Drawing, one.IsRound)), (i, cell) =>
        {
            Assert.Equal(cases[i].Piece, cell.Piece);
            Assert.True(Angles.Between(cell.pathChild!.Rotation, Angles.FromEuler(-90, cases[i].Yaw, 180)) < 0.5f, cases[i].Drawing);
            // Crossings lie on a layer of their own; the other pieces share one.
            Assert.Equal(cases[i].Piece == PathPiece.Cross ? Layers.PathPieces : Layers.Paths, cell.pathChild.Layer);
        });
    }

    /// <summary>
    /// Fall numbers the single open side: 1 left, 2 the first row, 3 right, 4 the last row. A
    /// closed rim gives 0 and keeps the water. Two open sides, or a low corner without an open side
    /// beside it, turn the cell into ground.
    /// </summary>
    [Fact]
    public void Raised_water_stays_in_a_basin_or_falls_over_one_side()
    {
        (string Drawing, State State, int Fall)[] cases =
        [
            ("222 2W2 222", State.Water, 0),
            ("011 0w1 011", State.Water, 1),
            ("101 1w1 111", State.Water, 2),
            ("111 1w0 110", State.Water, 3),
            ("111 1w1 000", State.Water, 4),
            ("011 1w1 111", State.Ground, 0),
            ("111 0w0 111", State.Ground, 0),
        ];
        ForEach(cases.Select(one => (one.Drawing, false)), (i, cell) =>
            Assert.Equal((cases[i], cases[i].Fall > 0), ((cases[i].Drawing, cell.state, cell.waterfallstate), cell.waterfall != null)));
    }

    /// <summary>
    /// The rim cell is changed, yet the pond is checked: the helper called on a neighbour has to
    /// update the water beside it, for the fall as well as for the draining.
    /// </summary>
    [Fact]
    public void Lowering_the_rim_of_a_pond_makes_a_waterfall_and_a_second_gap_drains_it() => ForEach([("111 1w1 111", false)], (_, pond) =>
    {
        Lower(pond.leftcubeinfo!);
        Assert.Equal((State.Water, 1), (pond.state, pond.waterfallstate));

        Lower(pond.upcubeinfo!);
        Assert.Equal((State.Ground, 0), (pond.state, pond.waterfallstate));
        Assert.True(pond.waterfall == null);

        static void Lower(CubeInfoHolder rim)
        {
            // The height comes first, because the helper works from the heights it finds.
            rim.height = 0;
            rim.WaterfallHeightHelper();
        }
    });

    /// <summary>Lays drawings of three by three side by side, and shows the middle cell of each.</summary>
    [Fact]
    public void Water_gets_no_piece_of_path() => ForEach([("#~# #~# ###", false)], (_, water) =>
    {
        // Asks for a path outright, with "#" on three sides, and the water must still get none.
        water.CalculatePath();
        Assert.Equal((Block.WaterEnd, null), (water.Block, water.Piece));
    });

    /// <summary>
    /// The drawings are enumerated more than once, so the sequence must yield the same each time.
    /// The world is disposed on return, so cells are to be used within the check.
    /// </summary>
    private static void ForEach(IEnumerable<(string Drawing, bool IsRound)> drawings, Action<int, CubeInfoHolder> check)
    {
        using var world = new IslandWorld();
        // Drawings start 5 columns apart and are 3 wide, which leaves two columns between them so
        // that they do not become neighbours. The second starts at (6, 8), so its middle is (7,
        // 9), as read below.
        foreach (var (i, (drawing, isRound)) in drawings.Index()) world.Draw(1 + i * 5, 8, drawing, isRound);
        var grid = world.Load();
        for (var i = 0; i < drawings.Count(); i++) check(i, grid.cubeArray[2 + i * 5, 9]);
    }
}
