using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>What stands on the island. Everybody sees it, and only its owner changes it.</summary>
internal static class MapObjects
{
    private const string SelectObjects =
        """
        SELECT id, created_at, updated_at, uid, asset_id, item_type, account_id, x, y, z, rotation, sub_state, is_existing, desktop_items
        FROM map_objects
        """;

    public static ClientResponseLoadMapObjects Load(Visit visit, ClientRequestLoadMapObjects request)
    {
        var (from, to) = visit.Server.Island.Rows.PositionsAround(request.minX, request.maxX);
        var near = visit.Data.All(SelectObjects + " WHERE is_existing AND x BETWEEN ?1 AND ?2", row => Read(visit.Server, row), from, to);
        return new(Choose(near, request.itemTypes).FindAll(request.Holds));
    }

    public static ClientResponseLoadMapObjects LoadOwn(Visit visit, ClientRequestLoadMapObjectsOfAccount request)
    {
        var own = visit.All(SelectObjects + " WHERE is_existing AND account_id = ?1", row => Read(visit.Server, row));
        return new(Choose(own, request.itemTypes));
    }

    public static MongoMapObject Find(Visit visit) =>
        FindByUid(visit, visit.PathText) ?? throw Refusal.Missing("There is nothing at this place.");

    public static ClientResponseCreate Create(Visit visit, ClientRequestCreateMapObjects request) =>
        new((request.mapObjects ?? []).Count(thing => Place(visit.Data, thing, visit.AccountId, visit.Now)));

    public static MongoMapObject CreateOne(Visit visit, PlacedObject thing)
    {
        Place(visit.Data, thing, visit.AccountId, visit.Now);
        var placed = FindByUid(visit, thing.Uid)!;
        return placed.ownerAccountId == visit.AccountId ? placed : throw Refusal.Taken("Something of another player stands here.");
    }

    public static ClientResponseUpdate Update(Visit visit, ClientRequestUpdateMapObjects request)
    {
        var own = (request.mapObjects ?? []).FindAll(thing => thing._id != null && IsOwn(visit, "id", thing._id));
        return new(own.Sum(thing => thing.isExisting ? Move(visit, thing) : Remove(visit, thing._id!)), own.Count);
    }

    public static ClientResponseDelete Delete(Visit visit)
    {
        if (!IsOwn(visit, "uid", visit.PathText)) return new(0);

        return new(Remove(visit, FindByUid(visit, visit.PathText)!._id));
    }

    /// <summary>What was placed, changed or removed after a change that the caller knows. With -1 it only tells the last one.</summary>
    public static MapChanges ChangesAfter(MasterServer server, DatabaseConnection data, long change) => new(
        change: NextChange(data) - 1,
        mapObjects: change < 0 ? [] : data.All(SelectObjects + " WHERE change > ?1 ORDER BY change", row => Read(server, row), change));

    /// <summary>
    /// Puts something on the map. False when the same kind of thing stands there already: a request may come twice.
    /// What has no owner belongs to the island and keeps its id when the island is planted anew.
    /// </summary>
    public static bool Place(DatabaseConnection data, PlacedObject thing, string? owner, DateTime now)
    {
        thing.Check();
        return data.Run(
            """
            INSERT OR IGNORE INTO map_objects (
                id, uid, account_id, asset_id, item_type, x, y, z, rotation, sub_state, is_existing,
                desktop_items, change, created_at, updated_at)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, 1, ?11, ?12, ?13, ?13)
            """,
            owner == null ? Ids.Of("island " + thing.Uid) : Ids.New(), thing.Uid, owner, thing.assetId, thing.Kind.ToString(),
            thing.x, thing.y, thing.z, thing.Direction, thing.subState, thing.DesktopItems, NextChange(data), now) == 1;
    }

    /// <summary>Moves or turns something. What it is stays: the game does not keep the name of its template.</summary>
    private static int Move(Visit visit, PlacedObject thing) => visit.Data.Run(
        """
        UPDATE OR IGNORE map_objects SET
            uid = item_type || '_' || ?2 || '_' || ?3 || '_' || ?4, x = ?2, y = ?3, z = ?4, rotation = ?5,
            desktop_items = ?6, updated_at = ?7, change = ?8
        WHERE id = ?1
        """,
        thing._id, thing.x, thing.y, thing.z, thing.Direction, thing.DesktopItems, visit.Now, NextChange(visit.Data));

    private static int Remove(Visit visit, string id) => visit.Data.Run(
        "UPDATE map_objects SET is_existing = 0, updated_at = ?2, change = ?3 WHERE id = ?1", id, visit.Now, NextChange(visit.Data));

    /// <summary>False when nothing (any more) is there; says no when it belongs to somebody else.</summary>
    private static bool IsOwn(Visit visit, string column, string value)
    {
        var (found, owner) = visit.Data.First(
            $"SELECT account_id FROM map_objects WHERE {column} = ?1 AND is_existing", row => (true, row.TextOrNull(0)), value);
        if (found && owner != visit.AccountId) throw Refusal.NotYours("This belongs to another player.");

        return found;
    }

    private static MongoMapObject? FindByUid(Visit visit, string uid) =>
        visit.Data.First(SelectObjects + " WHERE uid = ?1 AND is_existing", row => Read(visit.Server, row), uid);

    private static List<MongoMapObject> Choose(List<MongoMapObject> things, List<string>? kinds)
    {
        var wanted = new HashSet<string>(kinds ?? [], StringComparer.OrdinalIgnoreCase);
        return things.FindAll(thing => wanted.Contains(thing.itemType));
    }

    private static long NextChange(DatabaseConnection data) => data.Number("SELECT max(change) FROM map_objects") + 1;

    private static MongoMapObject Read(MasterServer server, SqliteDataReader row) => new(
        _id: row.GetString(0),
        createdAt: row.GetUtc(1),
        updatedAt: row.GetUtc(2),
        uid: row.GetString(3),
        assetId: row.GetString(4),
        itemType: row.GetString(5),
        ownerAccountId: row.TextOrNull(6),
        x: row.GetInt32(7),
        y: row.GetInt32(8),
        z: row.GetInt32(9),
        rotation: row.GetInt32(10),
        subState: row.GetInt32(11),
        chunkX: server.Island.Rows.ChunkOfPosition(row.GetInt32(7)),
        chunkY: server.Island.Columns.ChunkOfPosition(row.GetInt32(9)),
        isExisting: row.GetBoolean(12),
        tableDesktopItems: row.TextOrNull(13) is { } json ? JsonSerializer.Deserialize<List<TableDesktopItem>>(json) : null);
}

internal sealed record MongoMapObject(
    string _id, DateTime createdAt, DateTime updatedAt, string uid, string assetId, string itemType, string? ownerAccountId,
    int x, int y, int z, int rotation, int subState, int chunkX, int chunkY, bool isExisting, List<TableDesktopItem>? tableDesktopItems);

internal sealed record ClientRequestLoadMapObjects(List<string>? itemTypes, int minX, int maxX, int minY, int maxY)
{
    public bool Holds(MongoMapObject thing) =>
        thing.chunkX >= minX && thing.chunkX <= maxX && thing.chunkY >= minY && thing.chunkY <= maxY;
}

internal sealed record ClientRequestLoadMapObjectsOfAccount(List<string>? itemTypes);

internal sealed record ClientResponseLoadMapObjects(List<MongoMapObject> mapObjects);

internal sealed record ClientRequestCreateMapObjects(List<PlacedObject>? mapObjects);

internal sealed record ClientRequestUpdateMapObjects(List<PlacedObject>? mapObjects);

internal sealed record MapChanges(long change, List<MongoMapObject> mapObjects);
