using KorvelEngine.Editor;
using Quorrin.Servers.Master;

namespace Quorrin.Servers.Tests;

/// <summary>Guards whoever redraws the island against cutting a part of it off.</summary>
public class StartingIslandTests
{
    private static readonly Island Island = IslandFile.Read(Path.Combine(AppContext.BaseDirectory, "content"));

    [Fact]
    public void One_can_walk_from_the_start_to_all_seven_diamonds()
    {
        var reached = WalkEverywhere();

        var diamonds = Island.Objects.Where(thing => thing.AssetId == "Diamond").Select(CellOf).ToList();
        Assert.Equal(7, diamonds.Count);
        Assert.All(diamonds, cell => Assert.True(reached.Contains(cell), $"No way leads to the diamond at {cell}."));
    }

    [Fact]
    public void One_can_walk_to_a_free_meadow_while_the_village_and_its_river_are_locked()
    {
        var meadow = WalkEverywhere().Where(cell => Island.FreeCells.Contains(cell) && Island.Cells[cell].State == State.Ground).ToList();

        Assert.True(meadow.Count >= 40 * 30, $"The meadow has {meadow.Count} cells.");
        Assert.Contains((2, 2), Island.FreeCells);
        Assert.DoesNotContain(((int)Island.Start.X, (int)Island.Start.Z), Island.FreeCells);
        Assert.DoesNotContain((54, 45), Island.FreeCells);
    }

    private static HashSet<(int X, int Z)> WalkEverywhere()
    {
        var cells = Island.Cells;
        var fences = Island.Objects.Where(thing => thing.Kind == State.Fence).Select(CellOf).ToHashSet();
        var crossings = Island.Objects.Where(thing => thing.Kind == State.BridgeIncline).ToList();
        (int X, int Z) start = ((int)Island.Start.X, (int)Island.Start.Z);
        HashSet<(int X, int Z)> reached = [start];
        for (var open = new Queue<(int X, int Z)>([start]); open.TryDequeue(out var at);)
            foreach (var next in ((int X, int Z)[])[(at.X + 1, at.Z), (at.X - 1, at.Z), (at.X, at.Z + 1), (at.X, at.Z - 1)])
                if (CanStep(at, next) && reached.Add(next)) open.Enqueue(next);
        return reached;

        bool CanStep((int X, int Z) from, (int X, int Z) to)
        {
            if (!cells.TryGetValue(to, out var cell) || fences.Contains(to)) return false;
            if (crossings.Exists(thing => Math.Abs(thing.X / 4f - to.X) <= 1.5f && Math.Abs(thing.Z / 4f - to.Z) <= 1.5f)) return true;
            return cell.State != State.Water && cell.Height == cells[from].Height;
        }
    }

    private static (int X, int Z) CellOf(PlacedObject thing) => ((thing.X + 2) / 4, (thing.Z + 2) / 4);
}
