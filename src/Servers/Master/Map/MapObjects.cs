using KorvelEngine.Editor;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>What stands on the island. Everybody sees it, and only its owner changes it.</summary>
internal static class MapObjects
{
    private const int MostAtOnce = 5000;

    // A region server asks four times a second and tells all its players.
    private const int MostTold = 25;

    private const string SelectObjects =
        """
        SELECT id, created_at, updated_at, uid, asset_id, item_type, account_id, x, y, z, rotation, sub_state, is_existing, desktop_items
        FROM map_objects
        """;

    // Region servers hear of a removal within a second; its row is of no use afterwards.
    private static readonly TimeSpan s_removalsKept = TimeSpan.FromMinutes(10);

    public static ClientResponseLoadMapObjects Load(Visit visit, ClientRequestLoadMapObjects request)
    {
        bool IsInRange(MongoMapObject thing) =>
            thing.chunkX >= request.minX && thing.chunkX <= request.maxX && thing.chunkY >= request.minY && thing.chunkY <= request.maxY;

        var (from, to) = visit.Server.Island.Rows.PositionsAround(request.minX, request.maxX);
        var near = visit.Data.All(SelectObjects + " WHERE is_existing AND x BETWEEN ?1 AND ?2", row => Read(visit.Server, row), from, to);
        return Choose(near.Where(IsInRange), request.itemTypes);
    }

    public static ClientResponseLoadMapObjects LoadOwn(Visit visit, ClientRequestLoadMapObjectsOfAccount request) =>
        Choose(visit.All(SelectObjects + " WHERE is_existing AND account_id = ?1", row => Read(visit.Server, row)), request.itemTypes);

    public static MongoMapObject Find(Visit visit) =>
        FindBy(visit, "uid", visit.PathText) ?? throw Refusal.Missing("There is nothing at this place.");

    /// <summary>What the rules refuse, and what stands there already, is left out of the count.</summary>
    public static ClientResponseCreate Create(Visit visit, ClientRequestCreateMapObjects request)
    {
        var things = RequestList.Check(request.mapObjects, MostAtOnce).ConvertAll(visit.Server.Island.Catalogues.Check);
        var estate = new Estate(visit);
        var room = CountRoom(visit);
        var created = 0;
        foreach (var thing in things.DistinctBy(thing => thing.Uid))
            if (created < room && FindObstacle(visit, estate, thing) == null && Insert(visit.Data, thing, visit.AccountId, visit.Now))
                created++;

        return new() { createdCount = created };
    }

    public static MongoMapObject CreateOne(Visit visit, ClientRequestCreateMapObject request)
    {
        var thing = visit.Server.Island.Catalogues.Check(new()
        {
            assetId = request.assetId,
            itemType = request.itemType,
            x = request.x,
            y = request.y,
            z = request.z,
            rotation = request.rotation,
            subState = request.subState,
            tableDesktopItems = request.tableDesktopItems,
        });

        // A request may come twice.
        if (FindBy(visit, "uid", thing.Uid) is { } standing)
            return standing.ownerAccountId == visit.AccountId ? standing : throw Refusal.Taken("Something of another player stands here.");

        if (CountRoom(visit) <= 0) throw Refusal.NotYours($"You can place {visit.Server.Settings.MostObjects} objects, and no more.");
        if (FindObstacle(visit, new(visit), thing) is { } obstacle) throw Refusal.NotYours(obstacle);

        Insert(visit.Data, thing, visit.AccountId, visit.Now);
        return FindBy(visit, "uid", thing.Uid)!;
    }

    public static ClientResponseUpdate Update(Visit visit, ClientRequestUpdateMapObjects request)
    {
        var estate = new Estate(visit);
        var left = new HashSet<(int Row, int Column)>();
        var modified = 0;
        var matched = 0;
        foreach (var change in RequestList.Check(request.mapObjects, MostAtOnce).DistinctBy(change => change._id))
        {
            if (FindOwn(visit, "id", change._id) is not { } stored) continue;

            matched++;
            if ((change.isExisting ? Move(visit, estate, stored, change) : Remove(visit, stored)) == 0) continue;

            modified++;
            left.UnionWith(ListCellsBelow(visit, stored));
        }
        ReleaseGround(visit, left);
        return Updated.Count(modified, matched);
    }

    public static ClientResponseDelete Delete(Visit visit)
    {
        if (FindOwn(visit, "uid", visit.PathText) is not { } stored) return new();

        var deleted = Remove(visit, stored);
        ReleaseGround(visit, [.. ListCellsBelow(visit, stored)]);
        return new() { deletedCount = deleted };
    }

    /// <summary>
    /// What was placed, changed or removed after a change that the caller knows. With -1 it only tells the last one. A great many come in
    /// portions; what changes again meanwhile is told once.
    /// </summary>
    public static MapChanges ChangesAfter(MasterServer server, DatabaseConnection data, long change)
    {
        var newest = NextChange(data) - 1;
        if (change < 0) return new(newest, []);

        var end = data.Number("SELECT change FROM map_objects WHERE change > ?1 ORDER BY change LIMIT 1 OFFSET ?2", change, MostTold - 1);
        if (end == 0) end = newest;
        return new(end, data.All(
            SelectObjects + " WHERE change > ?1 AND change <= ?2 ORDER BY change", row => Read(server, row), change, end));
    }

    /// <summary>
    /// Puts something on the map. False when the same kind of thing stands there already.
    /// What has no owner belongs to the island and keeps its id when the island is planted anew.
    /// </summary>
    public static bool Insert(DatabaseConnection data, PlacedObject thing, string? owner, DateTime now) => data.Run(
        """
        INSERT OR IGNORE INTO map_objects (
            id, uid, account_id, asset_id, item_type, x, y, z, rotation, sub_state, is_existing,
            desktop_items, change, created_at, updated_at)
        VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, 1, ?11, ?12, ?13, ?13)
        """,
        owner == null ? Ids.Of("island " + thing.Uid) : Ids.New(), thing.Uid, owner, thing.AssetId, thing.Kind.ToString(),
        thing.X, thing.Y, thing.Z, thing.Rotation, thing.Entry.Index, thing.DesktopItems, NextChange(data), now) == 1;

    private static long CountRoom(Visit visit) =>
        visit.Server.Settings.MostObjects - visit.Number("SELECT count(*) FROM map_objects WHERE account_id = ?1 AND is_existing");

    /// <summary>Why the player cannot have it there. With null, the ground under it is the player's from now on.</summary>
    private static string? FindObstacle(Visit visit, Estate estate, PlacedObject thing)
    {
        if (!thing.Entry.IsPlaceable) return "Players cannot place this.";
        if (!visit.Server.Island.Holds(thing.Footprint)) return "This place is outside of the island.";

        return estate.TryClaim(thing.Footprint.Cells) ? null : estate.Reason;
    }

    /// <summary>Moves or turns something, or lays its table anew. What it is stays.</summary>
    private static int Move(Visit visit, Estate estate, MongoMapObject stored, MongoMapObject change)
    {
        change.assetId = stored.assetId;
        change.itemType = stored.itemType;
        change.subState = stored.subState;
        var thing = visit.Server.Island.Catalogues.Check(change);
        if (FindObstacle(visit, estate, thing) != null) return 0;

        return visit.Data.Run(
            """
            UPDATE OR IGNORE map_objects SET uid = ?2, x = ?3, y = ?4, z = ?5, rotation = ?6, desktop_items = ?7, updated_at = ?8, change = ?9
            WHERE id = ?1
            """,
            stored._id, thing.Uid, thing.X, thing.Y, thing.Z, thing.Rotation, thing.DesktopItems, visit.Now, NextChange(visit.Data));
    }

    private static int Remove(Visit visit, MongoMapObject stored)
    {
        var removed = visit.Data.Run(
            "UPDATE map_objects SET is_existing = 0, updated_at = ?2, change = ?3 WHERE id = ?1",
            stored._id, visit.Now, NextChange(visit.Data));
        visit.Data.Run("DELETE FROM map_objects WHERE NOT is_existing AND updated_at < ?1", visit.Now - s_removalsKept);
        return removed;
    }

    /// <summary>
    /// What something has left is free for everybody, except below other things of the account and where it has changed the ground.
    /// </summary>
    private static void ReleaseGround(Visit visit, HashSet<(int Row, int Column)> left)
    {
        if (left.Count == 0) return;

        foreach (var standing in visit.All(SelectObjects + " WHERE is_existing AND account_id = ?1", row => Read(visit.Server, row)))
            left.ExceptWith(ListCellsBelow(visit, standing));
        foreach (var place in left) MapCells.Release(visit, place);
    }

    private static IEnumerable<(int Row, int Column)> ListCellsBelow(Visit visit, MongoMapObject thing) =>
        Enum.TryParse<State>(thing.itemType, out var kind) && visit.Server.Island.Catalogues.Find(kind, thing.subState) is { } entry
            ? MapFootprint.Of(thing.x, thing.z, thing.rotation, entry.Size).Cells.Where(visit.Server.Island.Cells.ContainsKey)
            : [];

    /// <summary>Null when nothing (any more) is there; says no when it belongs to somebody else.</summary>
    private static MongoMapObject? FindOwn(Visit visit, string column, string? value)
    {
        var found = FindBy(visit, column, value);
        return found == null || found.ownerAccountId == visit.AccountId ? found : throw Refusal.NotYours("This belongs to another player.");
    }

    private static MongoMapObject? FindBy(Visit visit, string column, string? value) =>
        visit.Data.First($"{SelectObjects} WHERE {column} = ?1 AND is_existing", row => Read(visit.Server, row), value);

    private static ClientResponseLoadMapObjects Choose(IEnumerable<MongoMapObject> things, List<string>? kinds)
    {
        var wanted = new HashSet<string?>(kinds ?? [], StringComparer.OrdinalIgnoreCase);
        return new() { mapObjects = [.. things.Where(thing => wanted.Contains(thing.itemType)).Select(Shorten)] };
    }

    private static long NextChange(DatabaseConnection data) => data.Number("SELECT max(change) FROM map_objects") + 1;

    private static MongoMapObject Read(MasterServer server, SqliteDataReader row) => new()
    {
        _id = row.GetString(0),
        createdAt = row.GetUtc(1),
        updatedAt = row.GetUtc(2),
        uid = row.GetString(3),
        assetId = row.GetString(4),
        itemType = row.GetString(5),
        ownerAccountId = row.TextOrNull(6),
        x = row.GetInt32(7),
        y = row.GetInt32(8),
        z = row.GetInt32(9),
        rotation = row.GetInt32(10),
        subState = row.GetInt32(11),
        chunkX = server.Island.Rows.ChunkOfPosition(row.GetInt32(7)),
        chunkY = server.Island.Columns.ChunkOfPosition(row.GetInt32(9)),
        isExisting = row.GetBoolean(12),
        tableDesktopItems = row.TextOrNull(13) is { } json ? ProtocolJson.Read<List<TableDesktopItem>>(json) : null,
    };

    private static ClientResponseFindMapObject Shorten(MongoMapObject thing) => new()
    {
        _id = thing._id,
        uid = thing.uid,
        assetId = thing.assetId,
        itemType = thing.itemType,
        ownerAccountId = thing.ownerAccountId,
        x = thing.x,
        y = thing.y,
        z = thing.z,
        rotation = thing.rotation,
        subState = thing.subState,
        chunkX = thing.chunkX,
        chunkY = thing.chunkY,
        isExisting = thing.isExisting,
        tableDesktopItems = thing.tableDesktopItems,
    };
}

internal sealed record MapChanges(long change, List<MongoMapObject> mapObjects);
