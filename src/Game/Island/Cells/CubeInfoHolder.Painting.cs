using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

// The brush of the map editor: the cell under the pointer applies the water, cliff or path tool to itself.
public partial class CubeInfoHolder
{
    // What a drag does is decided where it begins, and kept in InfoHolder.clickmode. For cliffs that is a height, plus one of the last two.
    private const int RoundsWater = 0, Adds = 1, SharpensWater = 2, RoundsPath = 2, SharpensPath = 3;
    private const int RoundsCliff = 3, SharpensCliff = 6;

    private const int HighestRoundCliff = 3;

    private static readonly List<Collider> s_above = Statics.SceneList<Collider>();

    private bool CanTakePath => canModify || mg.GetPathMat()[InfoHolder.GetSubState()].canPlaceObject;
    private bool IsChosenPath => state == State.Path && pathType == InfoHolder.GetSubState();

    /// <summary>The left button has gone down on it.</summary>
    public virtual void OnPress()
    {
        if (isForeign) return;

        if (InfoHolder.state == State.Water && canModify)
            InfoHolder.clickmode = state != State.Water ? Adds : waterCorner ? SharpensWater : RoundsWater;
        else if (InfoHolder.state == State.Cliff && canModify)
            InfoHolder.clickmode = height + (!CheckForCliffCorner() ? 0 : cliffcorner ? SharpensCliff : RoundsCliff);
        else if (InfoHolder.state == State.Path && CanTakePath)
            InfoHolder.clickmode = !IsChosenPath || !CheckForPathCorner() ? Adds : pathcorner ? SharpensPath : RoundsPath;
    }

    /// <summary>The pointer is on it while a button is held.</summary>
    public virtual void OnHover()
    {
        if (!InfoHolder.IsTerrainTool || InfoHolder.isInteriorMode || !mg.HasCellsAround(Row, Column)) return;
        if (isForeign)
        {
            ControlManager.current.SendPlayerMessage(ControlManager.ForeignGround);
            return;
        }

        if (InfoHolder.state == State.Water && canModify) WaterPlacementHandler();
        if (InfoHolder.state == State.Cliff && canModify) CliffPlacementHandler();
        if (InfoHolder.state == State.Path && CanTakePath) PathPlacementHandler();
        WaterPathRemovalHandler();
    }

    public void WaterPlacementHandler()
    {
        if (state != State.Water)
        {
            if (InfoHolder.clickmode == Adds) AddWater();
            return;
        }

        if (!CheckForWaterCorner() || InfoHolder.clickmode != (waterCorner ? SharpensWater : RoundsWater)) return;

        waterCorner = !waterCorner;
        for (var side = 0; waterCorner && side < 4; side++)
            if (GetOwnNeighbour(side).IsAlive(out var neighbour)) neighbour.waterCorner = false;
        WaterPlacementUpdateMesh();
    }

    public void CliffPlacementHandler()
    {
        if (InfoHolder.IsTakingBack) InfoHolder.clickmode = height;

        var mode = InfoHolder.clickmode;
        var canBeRound = height is >= 1 and <= HighestRoundCliff;
        if (canBeRound && !cliffcorner && mode == height + RoundsCliff && CheckForCliffCorner()) cliffcorner = true;
        else if (canBeRound && cliffcorner && mode == height + SharpensCliff) cliffcorner = false;
        else if (mode != height || !TryChangeHeight()) return;

        for (var side = 0; side < 4; side++)
            if (GetOwnNeighbour(side).IsAlive(out var neighbour) && neighbour.state != State.Path) neighbour.cliffcorner = false;
        FinishStroke();
    }

    public void PathPlacementHandler()
    {
        if (!IsChosenPath && InfoHolder.clickmode == Adds)
        {
            var wasRaisedWater = state == State.Water && height > 0;
            SetCover(State.Path, InfoHolder.GetSubState());
            if (wasRaisedWater) WaterfallHeightHelper();
        }
        else if (IsChosenPath && InfoHolder.clickmode == (pathcorner ? SharpensPath : RoundsPath))
        {
            pathcorner = !pathcorner;
        }
        else
        {
            return;
        }
        PathUpdate();
    }

    public void WaterPathRemovalHandler()
    {
        if (!InfoHolder.IsTakingBack || state == State.Ground) return;

        SetCover(State.Ground);
        FinishStroke();
    }

    public void WaterPlacementUpdateMesh() => FinishStroke();
    public void PathUpdate() => FinishStroke();

    // A corner is where exactly two neighbours that are not opposite are of the cell's kind.
    public bool CheckForWaterCorner() => IsCorner(static (_, other) => other != null && other.state == State.Water);
    public bool CheckForCliffCorner() => height > 0 && IsCorner(static (cell, other) => cell.IsLevelWith(other));

    public bool CheckForPathCorner() =>
        IsCorner(static (cell, other) => other != null && other.state == State.Path && other.pathType == cell.pathType);

    /// <summary>None of the eight cells around is lower than <paramref name="i"/>.</summary>
    public bool CheckHeight(int i) => FindHeightsAround().Lowest >= i;

    /// <summary>None of the eight cells around is higher than <paramref name="i"/>.</summary>
    public bool CheckHeightAbove(int i) => FindHeightsAround().Highest <= i;

    private void AddWater()
    {
        var fall = CheckWaterfallPlacement();
        if (fall == RunsOff || IsBuiltOn()) return;

        SetCover(State.Water);
        if (fall > 0) AddWaterfall(fall);
        WaterPlacementUpdateMesh();
    }

    private bool TryChangeHeight()
    {
        var step = !InfoHolder.IsTakingBack ? CheckHeight(height) && height < HighestLevel ? 1 : 0
            : height > 0 && CheckHeightAbove(height) ? -1 : 0;
        if (step == 0 || IsBuiltOn()) return false;

        height += step;
        WaterfallHeightHelper();
        SetCover(State.Ground);
        return true;
    }

    /// <summary>A tree or a bench would be left in the air, or under the ground. Bridges and boats are meant to be over water.</summary>
    private bool IsBuiltOn()
    {
        Physics.OverlapBox(new(Row, SurfaceHeight + 0.3f, Column), new Vector3(0.25f), Quaternion.Identity, s_above, 1 << Layers.Structure);
        foreach (var collider in s_above)
        {
            if (collider.Object.Tag == MapObjectControl.CrownTag || !collider.GetAbove<MapObjectControl>().IsAlive(out var thing)) continue;

            var mayBeOverWater = thing.entry is { canPlaceOnWater: true } or SlopeBridgeEntry { isBridge: true };
            if (InfoHolder.state != State.Water || !mayBeOverWater) return true;
        }
        return false;
    }

    private void FinishStroke()
    {
        Reshape();
        mg.Changes.RecordCell(this);
        for (var side = 0; side < 4; side++)
        {
            if (!GetOwnNeighbour(side).IsAlive(out var neighbour)) continue;

            neighbour.Reshape();
            mg.Changes.RecordCell(neighbour);
        }
        mg.AddCubeToChange(this);
        mg.PaintMapApply();
    }

    /// <summary>A stroke leaves foreign cells as they are, even their corners: the master server would refuse the change.</summary>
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
