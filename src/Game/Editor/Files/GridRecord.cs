/*
 * Moves the state of each grid cell to and from the hub's Record, as handlers of its save and load
 * events. Cells lie row by row, so a cell's index is its row times the column count plus its
 * column. Saving is one pass over the grid. Loading takes three steps in a fixed order: cell
 * values, reshaping of the whole grid, then fences and natural features.
 */
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Copies the grid's cells, fences and natural features into the island record, and back.</summary>
public static class GridRecord
{
    public static void OnSaveEvent(this MakeGrid grid)
    {
        InfoHolder.SetClickMode(-1);
        var record = EditorHub.Get().Record.Resize(grid.rows, grid.columns);
        record.isOwn = grid.Changes.IsOwnIsland;
        foreach (var cell in grid.cubeArray)
        {
            // With 100 columns, row 2 and column 3 give index 203.
            var index = cell.Row * grid.columns + cell.Column;
            record.cubedata[index] = new()
            {
                pathtype = cell.pathType,
                state = (int)cell.state,
                sand = cell.Cover == GroundCover.Sand,
                height = cell.height,
                watercorner = cell.waterCorner,
                cliffcorner = cell.cliffcorner,
                pathcorner = cell.pathcorner,
                canModify = cell.canModify,
            };
            if (cell.state == State.Path && cell.pathType < 0) Log.Info("error path");
            // 0 means no fence, and other values are the kind plus one: loading turns 3 into kind
            // 2.
            record.fence![index] = grid.fence[cell.Row, cell.Column];
            record.fenceState![index] = grid.fenceState[cell.Row, cell.Column];
            record.tree![index] = grid.tree[cell.Row, cell.Column];
            record.fakewater![index] = cell.isDryBed;
        }
    }

    /// <summary>On a grid that was cleared of its objects. Cells that the record lacks keep what they have.</summary>
    public static void OnLoadEvent(this MakeGrid grid)
    {
        InfoHolder.SetClickMode(-1);
        var record = EditorHub.Get().Record;
        // Leaves cells of the right count alone and adds the tables that older files lack, so the
        // indexing below meets no null.
        record.Resize(record.islandRow, record.islandColumn);
        // The index uses the record's column count, not the grid's: in a record of 50 columns, row
        // 1 and column 2 are at 52 even on a wider grid.
        var stored = grid.cubeArray.Cast<CubeInfoHolder>().Where(cell => cell.Row < record.islandRow && cell.Column < record.islandColumn)
            .Select(cell => (Cell: cell, Index: cell.Row * record.islandColumn + cell.Column))
            .Where(one => record.cubedata[one.Index] != null).ToList();

        foreach (var (cell, index) in stored) Apply(record.cubedata[index]!, cell, record.fakewater![index]);
        // Only after the loop, since Apply decides about sand by the version.
        InfoHolder.VersionSet(0);
        grid.ReshapeAll();

        foreach (var (cell, index) in stored)
        {
            if (record.fence![index] > 0) grid.PlaceFence(cell.Row, cell.Column, record.fenceState![index], record.fence[index] - 1);
            grid.PlaceTree(cell.Row, cell.Column, record.tree![index], isFromLoad: true);
        }
    }

    // The stored canModify is left aside: the loaded island is the player's own, and houses and fences lock their cells anew.
    private static void Apply(CubeData data, CubeInfoHolder cell, bool isPendingWater)
    {
        // Goes first, because the sand check at the end reads the state that this sets.
        cell.SetCover((State)data.state, data.pathtype);
        cell.height = data.height;
        cell.waterCorner = data.watercorner;
        cell.cliffcorner = data.cliffcorner;
        cell.pathcorner = data.pathcorner;

        cell.isDryBed = isPendingWater;
        if (isPendingWater) return;

        // Version 0 takes the stored sand; any other works it out from the cell's position.
        var isSand = InfoHolder.version == 0 ? data.sand : cell.mg.IsInSandBorder(cell.Row, cell.Column);
        if (isSand && cell.state == State.Ground) cell.mg.SetSand(cell.Row, cell.Column, true);
    }
}
