/*
 * Changes terrain cells as the cursor is dragged over them. FollowTime calls Press for the cell
 * where the button goes down, then Pass for each cell of the stroke, and sets the mode to -1 when
 * the button is up. Pass hands the cell to the handler of the chosen tool, which acts only if the
 * cell fits the mode, so a drag that rounds corners does not also sharpen them.
 */
namespace KorvelEngine.Editor;

/// <summary>
/// The water, cliff and path tools. What a drag does is decided by the cell where it begins, and kept in
/// <see cref="InfoHolder.clickmode"/>. For cliffs that is a height, plus one of the last two constants.
/// </summary>
public static class TerrainBrush
{
    private const int RoundsWater = 0, Adds = 1, SharpensWater = 2, RoundsPath = 2, SharpensPath = 3;
    /// <summary>
    /// Pressing a rounded corner of height 1 stores 1 + 6 = 7. The handler subtracts each cell's
    /// own height, so another cell of height 1 gives 6 again and is sharpened if it is round.
    /// </summary>
    private const int RoundsCliff = 3, SharpensCliff = 6;

    /// <summary>The left button has gone down on the cell.</summary>
    public static void Press(CubeInfoHolder cell)
    {
        if (cell.isForeign) return;

        if (InfoHolder.state == State.Water && cell.canModify)
            InfoHolder.clickmode = cell.state != State.Water ? Adds : cell.waterCorner ? SharpensWater : RoundsWater;
        else if (InfoHolder.state == State.Cliff && cell.canModify)
            InfoHolder.clickmode = cell.height + (!cell.CheckForCliffCorner() ? 0 : cell.cliffcorner ? SharpensCliff : RoundsCliff);
        else if (InfoHolder.state == State.Path && CanTakePath(cell))
            InfoHolder.clickmode = !IsChosenPath(cell) || !cell.CheckForPathCorner() ? Adds : cell.pathcorner ? SharpensPath : RoundsPath;
    }

    /// <summary>The pointer passes the cell while a button is held.</summary>
    public static void Pass(CubeInfoHolder cell)
    {
        if (!InfoHolder.IsTerrainTool || !cell.mg.HasCellsAround(cell.Row, cell.Column)) return;
        if (cell.isForeign)
        {
            ControlManager.current.SendPlayerMessage(ControlManager.ForeignGround);
            return;
        }

        var changes = cell.mg.Changes;
        // The revision shows whether a handler really changed something. Cells left as they were
        // are not reported, and a stroke without changes makes no sound.
        var before = changes.Revision;
        if (InfoHolder.state == State.Water && cell.canModify) WaterPlacementHandler(cell);
        if (InfoHolder.state == State.Cliff && cell.canModify) CliffPlacementHandler(cell);
        if (InfoHolder.state == State.Path && CanTakePath(cell)) PathPlacementHandler(cell);
        if (InfoHolder.IsTakingBack && cell.state != State.Ground) cell.BecomeLawn();
        if (changes.Revision != before) cell.mg.AddCubeToChange(cell);
    }

    private static void WaterPlacementHandler(CubeInfoHolder cell)
    {
        if (cell.state != State.Water)
        {
            if (InfoHolder.clickmode == Adds) cell.TryBecomeWater();
        }
        else if (cell.CheckForWaterCorner() && InfoHolder.clickmode == (cell.waterCorner ? SharpensWater : RoundsWater))
        {
            // Once rounded, the cell asks for the sharpening mode, so passing it again in the same
            // drag does not undo it.
            cell.SetWaterRound(!cell.waterCorner);
        }
    }

    private static void CliffPlacementHandler(CubeInfoHolder cell)
    {
        // Taking back needs no press: with the cell's own height as mode the difference is 0, and
        // each pass tries to lower it by one.
        if (InfoHolder.IsTakingBack) InfoHolder.clickmode = cell.height;

        // A cell raised from 1 to 2 gives -1 when the drag returns to it, so it is not raised
        // twice.
        var mode = InfoHolder.clickmode - cell.height;
        if (mode == 0) cell.TryChangeHeight(InfoHolder.IsTakingBack ? -1 : 1);
        else if (mode == RoundsCliff && !cell.cliffcorner && cell.CheckForCliffCorner()) cell.TrySetCliffRound(true);
        else if (mode == SharpensCliff && cell.cliffcorner) cell.TrySetCliffRound(false);
    }

    private static void PathPlacementHandler(CubeInfoHolder cell)
    {
        if (!IsChosenPath(cell))
        {
            // A path of another type also counts as not chosen, so it is replaced.
            if (InfoHolder.clickmode == Adds) cell.BecomePath(InfoHolder.GetSubState());
        }
        else if (InfoHolder.clickmode == (cell.pathcorner ? SharpensPath : RoundsPath))
        {
            cell.SetPathRound(!cell.pathcorner);
        }
    }

    private static bool CanTakePath(CubeInfoHolder cell) => cell.canModify || cell.mg.GetPathMat()[InfoHolder.GetSubState()].canPlaceObject;
    private static bool IsChosenPath(CubeInfoHolder cell) => cell.state == State.Path && cell.pathType == InfoHolder.GetSubState();
}
