/*
 * Loads and changes the ground in the table map_cells. Both update requests turn their records
 * into places and looks through Check, then go through Change, which splits them into patches,
 * lets Estate exchange ownership and stores the looks. Two columns carry the state of a cell:
 * account_id is its owner, and idle_since tells when it was last used. A free cell with neither is
 * the design's and is replaced at the next planting; one with only a time keeps what a former
 * owner made of it.
 */
using System.Globalization;
using KorvelEngine.Editor;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>The ground of the island, cell by cell. <see cref="Estate"/> says who may change which.</summary>
internal static class MapCells
{
    /// <summary>
    /// Inclusive. IslandCatalogues derives the highest place for objects from it as well.
    /// </summary>
    public const int HighestLevel = 100;

    /// <summary>
    /// ReadLooks reads these by position, and Plant and SetLooks pass their values in this order. A
    /// change here must be made in all of them, and in Read, whose own columns start at 6.
    /// </summary>
    private const string Looks = "state, path_type, height, water_corner, cliff_corner, path_corner";

    public static ClientResponseLoadMapCubes Load(RequestContext context, ClientRequestLoadMapCubes request)
    {
        // The request names chunks, both ends included: with chunks of 10 cells, minX 2 and maxX 3
        // load the rows 20 to 39. The 1L makes the sum a long, so the largest int does not
        // overflow.
        var (rows, columns) = (context.Server.Island.Rows, context.Server.Island.Columns);
        var cells = context.Data.All(
            $"""
            SELECT {Looks}, map_row, map_column, account_id, can_modify
            FROM map_cells WHERE map_row BETWEEN ?1 AND ?2 AND map_column BETWEEN ?3 AND ?4
            """,
            row => Read(context.Server.Island, row),
            rows.FirstCellOf(request.minX), rows.FirstCellOf(request.maxX + 1L) - 1,
            columns.FirstCellOf(request.minY), columns.FirstCellOf(request.maxY + 1L) - 1);
        return new() { mapCubes = cells };
    }

    /// <summary>The modified count is that of the cells which now look as they were sent; the others were refused.</summary>
    public static ClientResponseUpdate Update(RequestContext context, ClientRequestUpdateMapCubes request)
    {
        var island = context.Server.Island;
        var records = RequestList.Check(request.mapCubes, most: island.Cells.Count);
        // Every record is checked before anything is stored, so a single impossible one refuses
        // the whole request. Duplicates are found by place, since 'Cube_1_2' and 'Cube_01_2' name
        // the same cell; the first one counts, and ToDictionary would throw on a second.
        var sent = records.Select(record => Check(island, record)).DistinctBy(cell => cell.Place).ToDictionary();
        var refused = Change(context, sent);
        return Updated.Count(sent.Count - refused.Count, records.Count, refused);
    }

    public static ClientResponseUpdate UpdateOne(RequestContext context, ClientRequestUpdateMapCube request)
    {
        var (place, looks) = Check(context.Server.Island, new()
        {
            uid = request.mapCubeId,
            pathType = request.pathType,
            state = request.state,
            height = request.height,
            waterCorner = request.waterCorner,
            cliffCorner = request.cliffCorner,
            pathCorner = request.pathCorner,
        });
        // With a single cell there is no partial success to count, so a refused cell becomes an
        // exception.
        return Change(context, new() { [place] = looks }).Reason is { } reason ? throw Refusal.NotYours(reason) : Updated.Count(1, 1);
    }

    /// <summary>What the player has crafted stands on these cells, which keeps their ground in use. Others' ground is left alone.</summary>
    public static ClientResponseUpdate NoteUse(RequestContext context, ClientRequestUseMapCubes request)
    {
        var named = RequestList.Check(request.mapCubes, most: context.Server.Island.FreeCells.Count).ToHashSet();
        // The context fills in the account as ?1. Starting from the player's own cells means that
        // names of others' cells, or of none, match nothing.
        var own = context.All(
            "SELECT map_row, map_column FROM map_cells WHERE account_id = ?1", row => (Row: row.GetInt32(0), Column: row.GetInt32(1)));
        var used = own.FindAll(place => named.Contains(UidOf(place)));
        foreach (var place in used) NoteIdle(context.Data, place, context.Now);
        return Updated.Count(used.Count, named.Count);
    }

    /// <summary>Stores a cell of the design. A free one that has an owner stays as it is.</summary>
    public static void Plant(DatabaseConnection data, (int Row, int Column) place, MapCell cell, bool isFree) => data.Run(
        $"""
        INSERT OR {(isFree ? "IGNORE" : "REPLACE")} INTO map_cells (map_row, map_column, can_modify, {Looks})
        VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9)
        """,
        place.Row, place.Column, isFree, (int)cell.State, cell.PathType, cell.Height, cell.WaterCorner, cell.CliffCorner, cell.PathCorner);

    /// <summary>Takes a cell from the account, unless the account has changed it.</summary>
    public static void Release(RequestContext context, (int Row, int Column) place)
    {
        // Compares with GetPlanted and not with Cells, because a free cell is planted without its
        // round water and path corners.
        if (Find(context, place) == context.Server.Island.GetPlanted(place))
        {
            // Clearing the time too makes the cell the design's again, so the next planting may
            // replace it. The condition on the account leaves a cell of somebody else alone.
            context.Run(
                "UPDATE map_cells SET account_id = NULL, idle_since = NULL WHERE account_id = ?1 AND map_row = ?2 AND map_column = ?3",
                place.Row, place.Column);
        }
    }

    /// <summary>Others may change it from now on. It keeps its looks, and the time tells that these are not the design's.</summary>
    public static void EndOwnership(DatabaseConnection data, (int Row, int Column) place) =>
        data.Run("UPDATE map_cells SET account_id = NULL WHERE map_row = ?1 AND map_column = ?2", place.Row, place.Column);

    /// <summary>Remembers when a cell of a player was last used; null while something stands on its patch.</summary>
    public static void NoteIdle(DatabaseConnection data, (int Row, int Column) place, DateTime? since) =>
        data.Run("UPDATE map_cells SET idle_since = ?3 WHERE map_row = ?1 AND map_column = ?2", place.Row, place.Column, since);

    private static ((int Row, int Column) Place, MapCell Looks) Check(IslandDesign island, MongoMapCube record)
    {
        // Unreadable names and places outside of the design end here, so later lookups by place
        // find a cell.
        if (ReadUid(record.uid) is not { } place || !island.Cells.ContainsKey(place)) throw new Refusal("The island has no such cell.");

        // The cast accepts any number, so the kinds that ground can have are listed below. A path
        // must also be in the catalogue.
        var state = (State)record.state;
        var isKnown = state is State.Ground or State.Water || state == State.Path && island.Catalogues.Find(state, record.pathType) != null;
        if (!isKnown || record.height is < 0 or > HighestLevel) throw new Refusal($"The cell '{record.uid}' cannot be like this.");

        // A path number sent along with lawn or water is dropped; otherwise the cell would differ
        // from its planted looks and count as changed.
        var path = state == State.Path ? record.pathType : -1;
        return (place, new(state, path, record.height, record.waterCorner, record.cliffCorner, record.pathCorner));
    }

    /// <summary>Patch by patch, each whole or not at all.</summary>
    private static RefusedParts Change(RequestContext context, Dictionary<(int Row, int Column), MapCell> sent)
    {
        var estate = new Estate(context);
        var refused = new RefusedParts();
        var changed = new List<(int Row, int Column)>();
        foreach (var (place, looks) in sent)
        {
            // A cell that already looks like this needs no permission. It is not refused either,
            // so Update counts it as done.
            if (looks == Find(context, place)) continue;

            // A cell with an obstacle of its own is left out before the patches are formed, so it
            // does not spoil the others.
            if (estate.FindObstacle(place) is { } obstacle) refused.Add(obstacle, UidOf(place));
            else changed.Add(place);
        }
        if (changed.Count == 0) return refused;

        // First what gives ground back, since that makes room for the rest.
        var built = MapObjects.ListOwnBuiltCells(context);
        // False sorts before true: a patch that takes 3 cells and returns 5 comes before one that
        // takes 5 and returns 3. Sorting needs all patches at once, so every exchange is worked
        // out before the first one is made.
        foreach (var patch in GroundPatch.Split(changed).Select(FindExchange).OrderBy(patch => patch.Taken.Count > patch.Returned.Count))
        {
            // An obstacle refuses all cells of this patch and leaves their looks as they were; the
            // other patches still get their turn.
            if (estate.Exchange(patch.Taken, patch.Returned) is { } obstacle)
            {
                foreach (var place in patch.Cells) refused.Add(obstacle, UidOf(place));
                continue;
            }
            // Must follow the exchange, as Holds decides about the time: a cell that the account
            // holds is marked as used now, one that it doesn't hold gets null.
            foreach (var place in patch.Cells) SetLooks(context.Data, place, sent[place], estate.Holds(place) ? context.Now : null);
        }
        return refused;

        // A cell without a stroke or a thing is nobody's.
        Patch FindExchange(List<(int Row, int Column)> cells)
        {
            // A cell must belong to the account if it will differ from the design or if something
            // the player built stands on it. Of these, only cells not yet held are taken; of the
            // rest, only held ones are returned. Painting a cell back to its planted looks thus
            // gives it back, unless it is built on.
            var owned = cells.ToLookup(place => sent[place] != context.Server.Island.GetPlanted(place) || built.Contains(place));
            return new(cells, [.. owned[true].Where(place => !estate.Holds(place))], [.. owned[false].Where(estate.Holds)]);
        }
    }

    /// <summary>
    /// Only updates, so the row must have been planted before. The 1 stands for can_modify.
    /// </summary>
    private static void SetLooks(DatabaseConnection data, (int Row, int Column) place, MapCell cell, DateTime? usedAt) => data.Run(
        $"""
        UPDATE map_cells SET ({Looks}, can_modify, idle_since) = (?3, ?4, ?5, ?6, ?7, ?8, 1, ?9) WHERE map_row = ?1 AND map_column = ?2
        """,
        place.Row, place.Column, (int)cell.State, cell.PathType, cell.Height, cell.WaterCorner, cell.CliffCorner, cell.PathCorner, usedAt);

    /// <summary>
    /// Only free cells can differ from the design, so locked ones are answered from memory without
    /// a query.
    /// </summary>
    private static MapCell Find(RequestContext context, (int Row, int Column) place) => context.Server.Island.FreeCells.Contains(place)
        ? context.Data.First($"SELECT {Looks} FROM map_cells WHERE map_row = ?1 AND map_column = ?2", ReadLooks, place.Row, place.Column)
        : context.Server.Island.Cells[place];

    private static MapCell ReadLooks(SqliteDataReader cell) =>
        new((State)cell.GetInt32(0), cell.GetInt32(1), cell.GetInt32(2), cell.GetBoolean(3), cell.GetBoolean(4), cell.GetBoolean(5));

    /// <summary>
    /// The positions from 6 on follow the column list in Load. The chunks are not stored but worked
    /// out from the place.
    /// </summary>
    private static ClientResponseFindMapCube Read(IslandDesign island, SqliteDataReader cell)
    {
        var looks = ReadLooks(cell);
        var (row, column) = (cell.GetInt32(6), cell.GetInt32(7));
        return new()
        {
            uid = UidOf((row, column)),
            ownerAccountId = cell.TextOrNull(8),
            pathType = looks.PathType,
            state = (int)looks.State,
            height = looks.Height,
            waterCorner = looks.WaterCorner,
            cliffCorner = looks.CliffCorner,
            pathCorner = looks.PathCorner,
            canModify = cell.GetBoolean(9),
            chunkX = island.Rows.ChunkOfCell(row),
            chunkY = island.Columns.ChunkOfCell(column),
        };
    }

    private static string UidOf((int Row, int Column) place) => $"Cube_{place.Row}_{place.Column}";

    /// <summary>
    /// The reverse of UidOf: 'Cube_12_7' gives (12, 7). NumberStyles.None refuses signs and blanks,
    /// so 'Cube_-1_7' gives null, as does a number too large for an int.
    /// </summary>
    private static (int Row, int Column)? ReadUid(string? uid) =>
        uid is { Length: <= 32 } && uid.Split('_') is ["Cube", var first, var second]
        && int.TryParse(first, NumberStyles.None, CultureInfo.InvariantCulture, out var row)
        && int.TryParse(second, NumberStyles.None, CultureInfo.InvariantCulture, out var column)
            ? (row, column)
            : null;

    /// <summary>Cells of one request that hang together, and what the account takes and gives back with them.</summary>
    private sealed record Patch(
        List<(int Row, int Column)> Cells, List<(int Row, int Column)> Taken, List<(int Row, int Column)> Returned);
}
