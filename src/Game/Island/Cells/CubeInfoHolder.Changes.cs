using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

// What can become of a cell, and the rules for it. Each change is noted for the master server, with the neighbours that it reshapes.
public partial class CubeInfoHolder
{
    private const int HighestRoundCliff = 3;

    private static readonly List<Collider> s_above = Statics.SceneList<Collider>();

    /// <summary>Water lies here, or falls over one side. False where it would run off, or where something stands.</summary>
    public bool TryBecomeWater()
    {
        var fall = CheckWaterfallPlacement();
        if (fall == RunsOff || IsBuiltOn(isForWater: true)) return false;

        SetCover(State.Water);
        if (fall > 0) AddWaterfall(fall);
        FinishChange();
        return true;
    }

    public void BecomePath(int path)
    {
        var wasRaisedWater = state == State.Water && height > 0;
        SetCover(State.Path, path);
        if (wasRaisedWater) WaterfallHeightHelper();
        FinishChange();
    }

    public void BecomeLawn()
    {
        SetCover(State.Ground);
        FinishChange();
    }

    /// <summary>A level up or down. False where that would make a cliff of two levels, or where something stands.</summary>
    /// <param name="step">1 or -1.</param>
    public bool TryChangeHeight(int step)
    {
        var mayChange = step > 0 ? CheckHeight(height) && height < HighestLevel : height > 0 && CheckHeightAbove(height);
        if (!mayChange || IsBuiltOn(isForWater: false)) return false;

        height += step;
        WaterfallHeightHelper();
        SetCover(State.Ground);
        SharpenCliffsAround();
        FinishChange();
        return true;
    }

    /// <summary>Two round corners beside each other would not meet, so its neighbours lose theirs.</summary>
    public void SetWaterRound(bool isRound)
    {
        waterCorner = isRound;
        for (var side = 0; isRound && side < 4; side++)
            if (GetOwnNeighbour(side).IsAlive(out var neighbour)) neighbour.waterCorner = false;
        FinishChange();
    }

    /// <summary>False for cliffs that are too high or too low for it.</summary>
    public bool TrySetCliffRound(bool isRound)
    {
        if (height is < 1 or > HighestRoundCliff) return false;

        cliffcorner = isRound;
        SharpenCliffsAround();
        FinishChange();
        return true;
    }

    public void SetPathRound(bool isRound)
    {
        pathcorner = isRound;
        FinishChange();
    }

    // A corner is where exactly two neighbours that are not opposite are of the cell's kind.
    public bool CheckForWaterCorner() => IsCorner(static (_, other) => other != null && other.state == State.Water);
    public bool CheckForCliffCorner() => height > 0 && IsCorner(static (cell, other) => cell.IsLevelWith(other));

    public bool CheckForPathCorner() =>
        IsCorner(static (cell, other) => other != null && other.state == State.Path && other.pathType == cell.pathType);

    /// <summary>None of the eight cells around is lower than <paramref name="i"/>.</summary>
    public bool CheckHeight(int i) => FindHeightsAround().Lowest >= i;

    /// <summary>None of the eight cells around is higher than <paramref name="i"/>.</summary>
    public bool CheckHeightAbove(int i) => FindHeightsAround().Highest <= i;

    private void SharpenCliffsAround()
    {
        for (var side = 0; side < 4; side++)
            if (GetOwnNeighbour(side).IsAlive(out var neighbour) && neighbour.state != State.Path) neighbour.cliffcorner = false;
    }

    /// <summary>A tree or a bench would be left in the air, or under the ground. Bridges and boats are meant to be over water.</summary>
    private bool IsBuiltOn(bool isForWater)
    {
        Physics.OverlapBox(new(Row, SurfaceHeight + 0.3f, Column), new Vector3(0.25f), Quaternion.Identity, s_above, 1 << Layers.Structure);
        foreach (var collider in s_above)
        {
            if (collider.Object.Tag == MapObjectControl.CrownTag || !collider.GetAbove<MapObjectControl>().IsAlive(out var thing)) continue;

            var mayBeOverWater = thing.entry is { canPlaceOnWater: true } or SlopeBridgeEntry { isBridge: true };
            if (!isForWater || !mayBeOverWater) return true;
        }
        return false;
    }

    private void FinishChange()
    {
        Reshape();
        mg.Changes.RecordCell(this);
        for (var side = 0; side < 4; side++)
        {
            if (!GetOwnNeighbour(side).IsAlive(out var neighbour)) continue;

            neighbour.Reshape();
            mg.Changes.RecordCell(neighbour);
        }
    }

    /// <summary>A change leaves foreign cells as they are, even their corners: the master server would refuse it.</summary>
    private CubeInfoHolder? GetOwnNeighbour(int side) => GetCubeInfo(side).IsAlive(out var other) && !other.isForeign ? other : null;

    private bool IsCorner(Func<CubeInfoHolder, CubeInfoHolder?, bool> joins) => SideShape.Of(FindSides(joins)).Joint == Joint.Corner;

    private (int Lowest, int Highest) FindHeightsAround()
    {
        var lowest = int.MaxValue;
        var highest = int.MinValue;
        foreach (var (x, z) in s_around)
        {
            if (!mg.GetCell(Row + x, Column + z).IsAlive(out var other)) continue;

            lowest = Math.Min(lowest, other.height);
            highest = Math.Max(highest, other.height);
        }
        return (lowest, highest);
    }
}
