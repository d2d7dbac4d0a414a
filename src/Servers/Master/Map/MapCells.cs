using System.Globalization;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>The ground of the island, cell by cell. Whoever changes a free cell owns it; cells of others stay as they are.</summary>
internal static class MapCells
{
    private const int HighestCell = 100;

    public static ClientResponseLoadMapCubes Load(Visit visit, ClientRequestLoadMapCubes request)
    {
        var (rows, columns) = (visit.Server.Island.Rows, visit.Server.Island.Columns);
        return new(visit.Data.All(
            """
            SELECT map_row, map_column, account_id, path_type, state, height, water_corner, cliff_corner, path_corner, can_modify
            FROM map_cells WHERE map_row BETWEEN ?1 AND ?2 AND map_column BETWEEN ?3 AND ?4
            """,
            row => Read(visit.Server.Island, row),
            rows.FirstCellOf(request.minX), rows.FirstCellOf(request.maxX + 1L) - 1,
            columns.FirstCellOf(request.minY), columns.FirstCellOf(request.maxY + 1L) - 1));
    }

    public static ClientResponseUpdate Update(Visit visit, ClientRequestUpdateMapCubes request)
    {
        var cells = request.mapCubes ?? [];
        return new(cells.Count(cell => Change(visit, cell)), cells.Count);
    }

    public static ClientResponseUpdate UpdateOne(Visit visit, ClientRequestUpdateMapCube request)
    {
        var cell = new MongoMapCube(
            request.mapCubeId, request.pathType, request.state, request.height,
            request.waterCorner, request.cliffCorner, request.pathCorner, request.canModify);
        return Change(visit, cell) ? new(1, 1) : throw Refusal.NotYours("This ground belongs to another player.");
    }

    /// <summary>Stores a cell. False when it belongs to somebody else; without an owner it is part of the island's design.</summary>
    public static bool Save(DatabaseConnection data, MongoMapCube cell, string? owner)
    {
        TryReadUid(cell.uid, out var row, out var column);
        return data.Run(
            """
            INSERT INTO map_cells
                (map_row, map_column, account_id, path_type, state, height, water_corner, cliff_corner, path_corner, can_modify)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10)
            ON CONFLICT DO UPDATE SET
                account_id = ?3, path_type = ?4, state = ?5, height = ?6,
                water_corner = ?7, cliff_corner = ?8, path_corner = ?9, can_modify = ?10
            WHERE account_id IS NULL OR account_id = ?3
            """,
            row, column, owner, cell.pathType, cell.state, cell.height,
            cell.waterCorner, cell.cliffCorner, cell.pathCorner, cell.canModify) == 1;
    }

    private static bool Change(Visit visit, MongoMapCube cell)
    {
        var island = visit.Server.Island;
        if (!TryReadUid(cell.uid, out var row, out var column) || row >= island.Rows.Cells || column >= island.Columns.Cells)
            throw new Refusal($"The island has no cell '{cell.uid}'.");
        if (cell.state is < 0 or > (int)MapKind.Path || cell.height is < 0 or > HighestCell || cell.pathType < -1)
            throw new Refusal($"The cell '{cell.uid}' cannot be like this.");

        return Save(visit.Data, cell, visit.AccountId);
    }

    private static ClientResponseFindMapCube Read(Island island, SqliteDataReader cell)
    {
        var (row, column) = (cell.GetInt32(0), cell.GetInt32(1));
        return new(
            uid: $"Cube_{row}_{column}",
            ownerAccountId: cell.TextOrNull(2),
            pathType: cell.GetInt32(3),
            state: cell.GetInt32(4),
            height: cell.GetInt32(5),
            waterCorner: cell.GetBoolean(6),
            cliffCorner: cell.GetBoolean(7),
            pathCorner: cell.GetBoolean(8),
            canModify: cell.GetBoolean(9),
            chunkX: island.Rows.ChunkOfCell(row),
            chunkY: island.Columns.ChunkOfCell(column));
    }

    private static bool TryReadUid(string? uid, out int row, out int column)
    {
        row = 0;
        column = 0;
        return uid?.Split('_') is ["Cube", var first, var second]
            && int.TryParse(first, NumberStyles.None, CultureInfo.InvariantCulture, out row)
            && int.TryParse(second, NumberStyles.None, CultureInfo.InvariantCulture, out column);
    }
}

internal sealed record ClientRequestLoadMapCubes(int minX, int maxX, int minY, int maxY);

internal sealed record ClientResponseLoadMapCubes(List<ClientResponseFindMapCube> mapCubes);

internal sealed record ClientResponseFindMapCube(
    string uid, string? ownerAccountId, int pathType, int state, int height,
    bool waterCorner, bool cliffCorner, bool pathCorner, bool canModify, int chunkX, int chunkY);

internal sealed record ClientRequestUpdateMapCubes(List<MongoMapCube>? mapCubes);

internal sealed record MongoMapCube(
    string? uid, int pathType, int state, int height, bool waterCorner, bool cliffCorner, bool pathCorner, bool canModify);

internal sealed record ClientRequestUpdateMapCube(
    string? mapCubeId, int pathType, int state, int height, bool waterCorner, bool cliffCorner, bool pathCorner, bool canModify);
