/*
 * Floods the island design cell by cell from its start and checks what the flood reaches: the
 * seven diamonds, and enough free ground for a meadow. Both tests share one design, read once from
 * the content folder beside the test assembly, and each floods it afresh.
 */
using KorvelEngine.Editor;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Tests;

/// <summary>Guards whoever redraws the island against cutting a part of it off.</summary>
public class StartingIslandTests
{
    private static readonly IslandDesign s_island = IslandDesignFile.Read(Path.Combine(AppContext.BaseDirectory, "content"));

    [Fact]
    public void One_can_walk_from_the_start_to_all_seven_diamonds()
    {
        var reached = WalkEverywhere();

        var diamonds = s_island.Objects.Where(thing => thing.AssetId == "Diamond").Select(CellOf).ToList();
        // Counted first, because Assert.All passes on an empty list.
        Assert.Equal(7, diamonds.Count);
        Assert.All(diamonds, cell => Assert.True(reached.Contains(cell), $"No way leads to the diamond at {cell}."));
    }

    [Fact]
    public void One_can_walk_to_a_free_meadow_while_the_village_and_its_river_are_locked()
    {
        var meadow = WalkEverywhere()
            .Where(cell => s_island.FreeCells.Contains(cell) && s_island.Cells[cell].State == State.Ground).ToList();

        // Counts cells only, so 1200 of them pass in whatever shape they lie.
        Assert.True(meadow.Count >= 40 * 30, $"The meadow has {meadow.Count} cells.");
        Assert.Contains((2, 2), s_island.FreeCells);
        Assert.DoesNotContain(((int)s_island.Start.X, (int)s_island.Start.Z), s_island.FreeCells);
        Assert.DoesNotContain((54, 45), s_island.FreeCells);
    }

    private static HashSet<(int X, int Z)> WalkEverywhere()
    {
        var cells = s_island.Cells;
        var fences = s_island.Objects.Where(thing => thing.Kind == State.Fence).Select(CellOf).ToHashSet();
        var crossings = s_island.Objects.Where(thing => thing.Kind == State.BridgeIncline).ToList();
        (int X, int Z) start = ((int)s_island.Start.X, (int)s_island.Start.Z);
        HashSet<(int X, int Z)> reached = [start];
        // Add is false for a cell already reached, so none is queued twice and the loop ends.
        for (var open = new Queue<(int X, int Z)>([start]); open.TryDequeue(out var at);)
            foreach (var next in ((int X, int Z)[])[(at.X + 1, at.Z), (at.X - 1, at.Z), (at.X, at.Z + 1), (at.X, at.Z - 1)])
                if (CanStep(at, next) && reached.Add(next)) open.Enqueue(next);
        return reached;

        bool CanStep((int X, int Z) from, (int X, int Z) to)
        {
            if (!cells.TryGetValue(to, out var cell) || fences.Contains(to)) return false;
            // Asked before water and height, so an incline at X 40 opens columns 9 to 11 whatever
            // lies there; a fence still blocks.
            if (crossings.Exists(thing => Math.Abs(thing.X / 4f - to.X) <= 1.5f && Math.Abs(thing.Z / 4f - to.Z) <= 1.5f)) return true;
            return cell.State != State.Water && cell.Height == cells[from].Height;
        }
    }

    /// <summary>
    /// Objects are placed in quarters of a cell, and this rounds to the nearest: X 6 to 9 give cell
    /// 2, 10 gives 3.
    /// </summary>
    private static (int X, int Z) CellOf(PlacedObject thing) => ((thing.X + 2) / 4, (thing.Z + 2) / 4);
}
