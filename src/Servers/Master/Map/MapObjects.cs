using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>What stands on the island. Everybody sees it, and only its owner changes it.</summary>
internal static class MapObjects
{
    private const string Columns = "id, created_at, updated_at, uid, asset_id, item_type, account_id, x, y, z, rotation, sub_state, is_existing, desktop_items";
    private const int Directions = 8;

    public static ClientResponseLoadMapObjects Load(Visit visit, ClientRequestLoadMapObjects request)
    {
        var (rows, columns) = (visit.Server.Island.Rows, visit.Server.Island.Columns);
        var (from, to) = rows.PositionsAround(request.minX, request.maxX);
        var near = visit.Data.All($"SELECT {Columns} FROM map_objects WHERE is_existing AND x BETWEEN ?1 AND ?2", row => Read(visit.Server, row), from, to);
        return Choose(near, request.itemTypes, thing =>
            thing.chunkX >= request.minX && thing.chunkX <= request.maxX && thing.chunkY >= request.minY && thing.chunkY <= request.maxY);
    }

    public static ClientResponseLoadMapObjects LoadOwn(Visit visit, ClientRequestLoadMapObjectsOfAccount request)
    {
        var own = visit.Data.All($"SELECT {Columns} FROM map_objects WHERE is_existing AND account_id = ?1", row => Read(visit.Server, row), visit.AccountId);
        return Choose(own, request.itemTypes, _ => true);
    }

    public static MongoMapObject Find(Visit visit) =>
        FindByUid(visit, visit.PathText) ?? throw new Refusal("There is nothing at this place.", StatusCodes.Status404NotFound);

    public static ClientResponseCreate Create(Visit visit, ClientRequestCreateMapObjects request) =>
        new((request.mapObjects ?? []).Count(thing => Place(visit.Data, thing, visit.AccountId, visit.Now)));

    public static MongoMapObject CreateOne(Visit visit, PlacedObject thing)
    {
        Place(visit.Data, thing, visit.AccountId, visit.Now);
        var placed = FindByUid(visit, thing.Uid)!;
        return placed.ownerAccountId == visit.AccountId ? placed : throw new Refusal("Something of another player stands here.", StatusCodes.Status409Conflict);
    }

    public static ClientResponseUpdate Update(Visit visit, ClientRequestUpdateMapObjects request)
    {
        var things = request.mapObjects ?? [];
        var own = things.FindAll(thing => IsOwn(visit, "id", thing._id));
        return new(own.Count(thing => Change(visit, thing)), own.Count);
    }

    public static ClientResponseDelete Delete(Visit visit)
    {
        var uid = visit.PathText;
        if (!IsOwn(visit, "uid", uid)) return new(0);

        return new(visit.Data.Run(
            "UPDATE map_objects SET is_existing = 0, updated_at = ?2, change = ?3 WHERE uid = ?1 AND is_existing", uid, visit.Now, NextChange(visit.Data)));
    }

    /// <summary>What was placed, changed or removed after a change that the caller knows. With -1 it only tells the last one.</summary>
    public static MapChanges ChangesAfter(MasterServer server, DatabaseConnection data, long change)
    {
        var last = NextChange(data) - 1;
        return new(last, change < 0 ? [] : data.All(
            $"SELECT {Columns} FROM map_objects WHERE change > ?1 ORDER BY change", row => Read(server, row), change));
    }

    /// <summary>
    /// Puts something on the map. False when the same kind of thing stands there already: a request may come twice.
    /// What has no owner belongs to the island and keeps its id when the island is planted anew.
    /// </summary>
    public static bool Place(DatabaseConnection data, PlacedObject thing, string? owner, DateTime now)
    {
        thing.Check();
        return data.Run(
            """
            INSERT OR IGNORE INTO map_objects
                (id, uid, account_id, asset_id, item_type, x, y, z, rotation, sub_state, is_existing, desktop_items, change, created_at, updated_at)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, 1, ?11, ?12, ?13, ?13)
            """,
            owner == null ? Ids.Of("island " + thing.Uid) : Ids.New(), thing.Uid, owner, thing.assetId, thing.Kind.ToString(), thing.x, thing.y, thing.z, thing.rotation % Directions, thing.subState,
            thing.DesktopItemsJson, NextChange(data), now) == 1;
    }

    /// <summary>Removes, moves or turns something. What it is stays: the game does not keep the name of its template.</summary>
    private static bool Change(Visit visit, PlacedObject thing)
    {
        if (!thing.isExisting)
            return visit.Data.Run("UPDATE map_objects SET is_existing = 0, updated_at = ?2, change = ?3 WHERE id = ?1", thing._id, visit.Now, NextChange(visit.Data)) == 1;

        return visit.Data.Run(
            """
            UPDATE OR IGNORE map_objects SET
                uid = item_type || '_' || ?2 || '_' || ?3 || '_' || ?4, x = ?2, y = ?3, z = ?4, rotation = ?5, desktop_items = ?6, updated_at = ?7, change = ?8
            WHERE id = ?1
            """,
            thing._id, thing.x, thing.y, thing.z, thing.rotation % Directions, thing.DesktopItemsJson, visit.Now, NextChange(visit.Data)) == 1;
    }

    /// <summary>False when nothing (any more) is there; says no when it belongs to somebody else.</summary>
    private static bool IsOwn(Visit visit, string column, string? value)
    {
        var (found, owner) = visit.Data.First(
            $"SELECT account_id FROM map_objects WHERE {column} = ?1 AND is_existing", row => (true, row.TextOrNull(0)), value);
        if (found && owner != visit.AccountId) throw new Refusal("This belongs to another player.", StatusCodes.Status403Forbidden);

        return found;
    }

    private static MongoMapObject? FindByUid(Visit visit, string uid) =>
        visit.Data.First($"SELECT {Columns} FROM map_objects WHERE uid = ?1 AND is_existing", row => Read(visit.Server, row), uid);

    private static ClientResponseLoadMapObjects Choose(List<MongoMapObject> things, List<string>? kinds, Predicate<MongoMapObject> isWanted)
    {
        var wantedKinds = new HashSet<string>(kinds ?? [], StringComparer.OrdinalIgnoreCase);
        return new(things.FindAll(thing => wantedKinds.Contains(thing.itemType) && isWanted(thing)));
    }

    private static long NextChange(DatabaseConnection data) => data.Number("SELECT max(change) FROM map_objects") + 1;

    private static MongoMapObject Read(MasterServer server, SqliteDataReader row)
    {
        var (x, z) = (row.GetInt32(7), row.GetInt32(9));
        return new(
            _id: row.GetString(0), createdAt: row.GetUtc(1), updatedAt: row.GetUtc(2), uid: row.GetString(3), assetId: row.GetString(4), itemType: row.GetString(5),
            ownerAccountId: row.TextOrNull(6), x: x, y: row.GetInt32(8), z: z, rotation: row.GetInt32(10), subState: row.GetInt32(11),
            chunkX: server.Island.Rows.ChunkOfPosition(x), chunkY: server.Island.Columns.ChunkOfPosition(z), isExisting: row.GetBoolean(12),
            tableDesktopItems: row.TextOrNull(13) is { } json ? JsonSerializer.Deserialize<List<TableDesktopItem>>(json) : null);
    }
}

/// <summary>Something that a player wants to place or change. Its id on the map, its chunk and its owner are found out here, not taken from the request.</summary>
internal sealed record PlacedObject(
    string? _id, string? assetId, string? itemType, int x, int y, int z, int rotation, int subState, bool isExisting, List<TableDesktopItem>? tableDesktopItems)
{
    private const int LongestName = 100;

    public MapKind Kind => Enum.TryParse<MapKind>(itemType, ignoreCase: true, out var kind) && Enum.IsDefined(kind)
        ? kind
        : throw new Refusal($"Nothing of the kind '{itemType}' can stand on the island.");

    public string Uid => $"{Kind}_{x}_{y}_{z}";

    public string? DesktopItemsJson => tableDesktopItems is { Count: > 0 } ? JsonSerializer.Serialize(tableDesktopItems) : null;

    public void Check()
    {
        if (assetId is not { Length: > 0 and <= LongestName } || rotation < 0 || subState < 0) throw new Refusal($"'{Uid}' cannot be placed like this.");
    }
}

internal sealed record TableDesktopItem(string? itemType, int subState, int rotation);

internal sealed record MongoMapObject(
    string _id, DateTime createdAt, DateTime updatedAt, string uid, string assetId, string itemType, string? ownerAccountId,
    int x, int y, int z, int rotation, int subState, int chunkX, int chunkY, bool isExisting, List<TableDesktopItem>? tableDesktopItems);

internal sealed record ClientRequestLoadMapObjects(List<string>? itemTypes, int minX, int maxX, int minY, int maxY);

internal sealed record ClientRequestLoadMapObjectsOfAccount(List<string>? itemTypes);

internal sealed record ClientResponseLoadMapObjects(List<MongoMapObject> mapObjects);

internal sealed record ClientRequestCreateMapObjects(List<PlacedObject>? mapObjects);

internal sealed record ClientRequestUpdateMapObjects(List<PlacedObject>? mapObjects);

internal sealed record MapChanges(long change, List<MongoMapObject> mapObjects);
