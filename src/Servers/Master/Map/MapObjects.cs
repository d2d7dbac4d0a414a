/*
 * Keeps the objects on the island as rows of map_objects and answers the requests that load,
 * place, move and remove them. Placing or moving first looks for a standing thing with the same
 * uid, then claims the ground through Estate, and only then writes the row with a change number
 * from MapNews. ChangesAfter reads rows by that number to tell region servers. Removal usually
 * keeps the row, marked as no longer existing, so that it can be told too. Ground is released
 * after the rows are written, because ReleaseGround reads from them what still stands.
 */
using KorvelEngine.Editor;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>What stands on the island. Everybody sees it, and only its owner changes it.</summary>
internal static class MapObjects
{
    /// <summary>
    /// Limits the length of one request's list; how many things an account may have is a setting of
    /// its own, counted in CountRoom.
    /// </summary>
    private const int MostAtOnce = 5000;

    /// <summary>
    /// Read takes these columns by position, from 0 for id to 13 for desktop_items, so a change of
    /// their order has to be made there as well. Callers append their own WHERE.
    /// </summary>
    private const string SelectObjects =
        """
        SELECT id, created_at, updated_at, uid, asset_id, item_type, account_id, x, y, z, rotation, sub_state, is_existing, desktop_items
        FROM map_objects
        """;

    // Region servers hear of a removal within a second; its row is of no use afterwards.
    private static readonly TimeSpan s_removalsKept = TimeSpan.FromMinutes(10);

    /// <summary>
    /// The query narrows by x alone, and IsInRange then decides by chunk in both directions.
    /// </summary>
    public static ClientResponseLoadMapObjects Load(RequestContext context, ClientRequestLoadMapObjects request)
    {
        // Both bounds are inclusive: minX 3 and maxX 3 give the one row of chunks 3. chunkY comes
        // from z, not from the height y.
        bool IsInRange(MongoMapObject thing) =>
            thing.chunkX >= request.minX && thing.chunkX <= request.maxX && thing.chunkY >= request.minY && thing.chunkY <= request.maxY;

        // The request counts in chunks and the table in positions, so the range is translated
        // before the query.
        var (from, to) = context.Server.Island.Rows.PositionsAround(request.minX, request.maxX);
        var near = context.Data.All(
            SelectObjects + " WHERE is_existing AND x BETWEEN ?1 AND ?2", row => Read(context.Server, row), from, to);
        // From here on, IsUnseen is false for what was created up to now, and Remove keeps such a
        // row as news instead of deleting it.
        context.Server.MapNews.NoteVisit();
        return Choose(near.Where(IsInRange), request.itemTypes);
    }

    /// <summary>
    /// Notes no visit, unlike Load: what its owner alone has loaded can still vanish without news.
    /// </summary>
    public static ClientResponseLoadMapObjects LoadOwn(RequestContext context, ClientRequestLoadMapObjectsOfAccount request) =>
        Choose(context.All(SelectObjects + " WHERE is_existing AND account_id = ?1", row => Read(context.Server, row)), request.itemTypes);

    /// <summary>
    /// Finds things of any owner, since looking is open to everybody.
    /// </summary>
    public static MongoMapObject Find(RequestContext context) =>
        FindBy(context, "uid", context.PathText) ?? throw Refusal.Missing("There is nothing at this place.");

    /// <summary>What the rules refuse, and what stands there already, is left out of the count.</summary>
    public static ClientResponseCreate Create(RequestContext context, ClientRequestCreateMapObjects request)
    {
        // The whole list is checked before the first insert, so a thing that fails here stops the
        // request while nothing is placed yet.
        var things = RequestList.Check(request.mapObjects, MostAtOnce).ConvertAll(context.Server.Island.Catalogues.Check);
        var estate = new Estate(context);
        // Counted once; the loop compares it with what it has created itself.
        var room = CountRoom(context);
        var created = 0;
        var refused = new RefusedParts();
        foreach (var thing in things.DistinctBy(thing => thing.Uid))
        {
            // Before its ground is claimed: an account owns none on which nothing of it stands.
            if (FindBy(context, "uid", thing.Uid) != null) continue;

            // The room is looked at first because FindObstacle claims ground on success, and a
            // thing without room must not win any. With 300 allowed and 298 standing, room is 2,
            // and the third new thing is refused.
            if ((created >= room ? TooMany(context) : FindObstacle(context, estate, thing)) is { } obstacle)
            {
                // The loop goes on after a refusal, so that the answer covers the later things
                // too.
                refused.Add(obstacle, thing.Uid);
                continue;
            }

            Insert(context, thing);
            created++;
        }

        return new() { createdCount = created, refusal = refused.Reason, withoutRoom = refused.WithoutRoom };
    }

    /// <summary>
    /// Does for one thing what Create does for a list, but throws a refusal instead of collecting
    /// it, and answers a repeated request of the same owner with what already stands.
    /// </summary>
    public static MongoMapObject CreateOne(RequestContext context, ClientRequestCreateMapObject request)
    {
        var thing = context.Server.Island.Catalogues.Check(new()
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
        if (FindBy(context, "uid", thing.Uid) is { } standing)
            return standing.ownerAccountId == context.AccountId
                ? standing
                : throw Refusal.Taken("Something of another player stands here.");

        // Comes before FindObstacle, which would already claim the ground.
        if (CountRoom(context) <= 0) throw Refusal.NotYours(TooMany(context).Text);
        if (FindObstacle(context, new(context), thing) is { } obstacle) throw Refusal.NotYours(obstacle.Text);

        Insert(context, thing);
        // Read back from the table, so that the answer has the new id, the times and the chunks.
        return FindBy(context, "uid", thing.Uid)!;
    }

    public static ClientResponseUpdate Update(RequestContext context, ClientRequestUpdateMapObjects request)
    {
        var estate = new Estate(context);
        // Gathers the cells of the old places during the loop; they are released together at the
        // end.
        var left = new HashSet<(int Row, int Column)>();
        var modified = 0;
        var matched = 0;
        var refused = new RefusedParts();
        foreach (var change in RequestList.Check(request.mapObjects, MostAtOnce).DistinctBy(change => change._id))
        {
            // Something already gone is skipped and not counted as matched. Something of another
            // player makes FindOwn throw, which ends the whole request.
            if (FindOwn(context, "id", change._id) is not { } stored) continue;

            matched++;
            if (!change.isExisting) Remove(context, stored);
            else if (Move(context, estate, stored, change) is { } obstacle)
            {
                // Names the uid of the old place, where the thing still stands.
                refused.Add(obstacle, stored.uid!);
                continue;
            }

            modified++;
            // Neither Remove nor Move alters stored, so it still has the old place here.
            left.UnionWith(ListCellsBelow(context.Server.Island, stored));
        }
        // Waits for the last change, since a later thing in the list may have moved onto cells
        // that an earlier one left; those stay with the account.
        ReleaseGround(context, left);
        return Updated.Count(modified, matched, refused);
    }

    public static ClientResponseDelete Delete(RequestContext context)
    {
        // Deleting what is already gone is no error, so a repeated request gets an empty answer.
        if (FindOwn(context, "uid", context.PathText) is not { } stored) return new();

        Remove(context, stored);
        // Has to follow Remove, or the thing itself would still count as standing on its cells.
        ReleaseGround(context, [.. ListCellsBelow(context.Server.Island, stored)]);
        return new() { deletedCount = 1 };
    }

    /// <inheritdoc cref="MapNews.TellAsync"/>
    public static MapNewsPortion ChangesAfter(MasterServer server, DatabaseConnection data, long change)
    {
        // A region server that has just started gets only the number from which to ask on.
        if (change < 0) return new(server.MapNews.LastTold(data), []);

        // Accounts may share a number, so a portion is cut by number and not by count. After 10,
        // with changes 11, 12, 13, 14, 15 and 15, the fifth is 15, and all six are told. Removed
        // things are among them, with isExisting false.
        var end = server.MapNews.FindEndOfPortion(data, change);
        return new(end, data.All(
            SelectObjects + " WHERE change > ?1 AND change <= ?2 ORDER BY change", row => Read(server, row), change, end));
    }

    /// <summary>
    /// What something has left is free for everybody, except below other things of the account and where it has changed the ground.
    /// </summary>
    public static void ReleaseGround(RequestContext context, HashSet<(int Row, int Column)> left)
    {
        // Spares reading everything the account has.
        if (left.Count == 0) return;

        // Takes the cells out of the caller's own set.
        left.ExceptWith(ListOwnBuiltCells(context));
        foreach (var place in left) MapCells.Release(context, place);
    }

    /// <summary>The cells on which something of the player stands.</summary>
    public static HashSet<(int Row, int Column)> ListOwnBuiltCells(RequestContext context) =>
        [.. context.All(SelectObjects + " WHERE is_existing AND account_id = ?1", row => Read(context.Server, row))
            .SelectMany(thing => ListCellsBelow(context.Server.Island, thing))];

    /// <summary>The cells on which something of a player stands, by account.</summary>
    public static ILookup<string, (int Row, int Column)> ListBuiltCells(MasterServer server, DatabaseConnection data) =>
        data.All(SelectObjects + " WHERE is_existing AND account_id IS NOT NULL", row => Read(server, row))
            .SelectMany(thing => ListCellsBelow(server.Island, thing).Select(place => (thing.ownerAccountId, place)))
            .ToLookup(cell => cell.ownerAccountId!, cell => cell.place);

    /// <summary>
    /// Something of the island's own. It keeps its id when the island is planted anew, and no region server has to be told.
    /// </summary>
    public static void Plant(DatabaseConnection data, PlacedObject thing, DateTime now) =>
        Insert(data, thing, Ids.Of("island " + thing.Uid), owner: null, change: 0, now);

    /// <summary>Puts something of the player on the map, where nothing of its kind stands.</summary>
    private static void Insert(RequestContext context, PlacedObject thing) => Insert(
        context.Data, thing, Ids.New(), context.AccountId, context.Server.MapNews.Number(context.Data, context.AccountId), context.Now);

    /// <summary>
    /// OR IGNORE passes over a row that would break a uniqueness rule of the table. Both times get
    /// the same value, and IsUnseen takes their equality as the sign that nothing has changed
    /// since.
    /// </summary>
    private static void Insert(
        DatabaseConnection data, PlacedObject thing, string id, string? owner, long change, DateTime now) => data.Run(
        """
        INSERT OR IGNORE INTO map_objects (
            id, uid, account_id, asset_id, item_type, x, y, z, rotation, sub_state, is_existing,
            desktop_items, change, created_at, updated_at)
        VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, 1, ?11, ?12, ?13, ?13)
        """,
        id, thing.Uid, owner, thing.AssetId, thing.Kind.ToString(),
        thing.X, thing.Y, thing.Z, thing.Rotation, thing.Entry.Index, thing.DesktopItems, change, now);

    /// <summary>
    /// Falls below zero when the setting is lowered under what an account already has, so callers
    /// must not test for exactly zero. Removed things take no room.
    /// </summary>
    private static long CountRoom(RequestContext context) =>
        context.Server.Settings.MostObjects - context.Number("SELECT count(*) FROM map_objects WHERE account_id = ?1 AND is_existing");

    private static RefusalReason TooMany(RequestContext context) => new RefusalReason(
        $"You can have {context.Server.Settings.MostObjects} things on the island. Remove some to place others.", IsWantOfRoom: true);

    /// <summary>Why the player cannot have it there. With null, the ground under it is the player's from now on.</summary>
    private static RefusalReason? FindObstacle(RequestContext context, Estate estate, PlacedObject thing)
    {
        // Both checks come before the claim, which hands over ground when it succeeds.
        if (!thing.Entry.IsPlaceable) return new RefusalReason("Players cannot place this.");
        if (!context.Server.Island.Holds(thing.Footprint)) return new RefusalReason("This place is outside of the island.");

        return estate.Claim(thing.Footprint.Cells);
    }

    /// <summary>Moves or turns something, or lays its table anew. What it is stays. Returns why not, or null when it is done.</summary>
    private static RefusalReason? Move(RequestContext context, Estate estate, MongoMapObject stored, MongoMapObject change)
    {
        // Kind, asset and variant are taken from the stored row before the check, so whatever the
        // request says of them has no effect.
        change.assetId = stored.assetId;
        change.itemType = stored.itemType;
        change.subState = stored.subState;
        var thing = context.Server.Island.Catalogues.Check(change);
        // The uid has no rotation in it, so something that is only turned finds itself here;
        // comparing the ids lets it pass.
        if (FindBy(context, "uid", thing.Uid) is { } standing && standing._id != stored._id)
            return new RefusalReason("Something stands there already.");
        if (FindObstacle(context, estate, thing) is { } obstacle) return obstacle;

        // created_at stays as it was, so the thing no longer passes for unseen, and its later
        // removal will be told.
        context.Data.Run(
            """
            UPDATE map_objects SET uid = ?2, x = ?3, y = ?4, z = ?5, rotation = ?6, desktop_items = ?7, updated_at = ?8, change = ?9
            WHERE id = ?1
            """,
            stored._id, thing.Uid, thing.X, thing.Y, thing.Z, thing.Rotation, thing.DesktopItems, context.Now,
            context.Server.MapNews.Number(context.Data, context.AccountId));
        return null;
    }

    private static void Remove(RequestContext context, MongoMapObject stored)
    {
        // What nobody else can know of is deleted at once, without a change number and without
        // news for region servers.
        if (context.Server.MapNews.IsUnseen(context.Data, stored))
        {
            context.Data.Run("DELETE FROM map_objects WHERE id = ?1", stored._id);
            return;
        }

        // The row stays with a new number, by which ChangesAfter finds the removal.
        context.Data.Run(
            "UPDATE map_objects SET is_existing = 0, updated_at = ?2, change = ?3 WHERE id = ?1",
            stored._id, context.Now, context.Server.MapNews.Number(context.Data, context.AccountId));
        // Clears old removals of all accounts; the one just marked has a fresh updated_at and
        // stays.
        context.Data.Run("DELETE FROM map_objects WHERE NOT is_existing AND updated_at < ?1", context.Now - s_removalsKept);
    }

    /// <summary>
    /// Gives no cells for a kind or variant that the catalogues do not know, and leaves out cells
    /// that are not the island's. Height plays no part.
    /// </summary>
    private static IEnumerable<(int Row, int Column)> ListCellsBelow(IslandDesign island, MongoMapObject thing) =>
        Enum.TryParse<State>(thing.itemType, out var kind) && island.Catalogues.Find(kind, thing.subState) is { } entry
            ? MapFootprint.Of(thing.x, thing.z, thing.rotation, entry.Size).Cells.Where(island.Cells.ContainsKey)
            : [];

    /// <summary>Null when nothing (any more) is there; says no when it belongs to somebody else.</summary>
    private static MongoMapObject? FindOwn(RequestContext context, string column, string? value)
    {
        var found = FindBy(context, column, value);
        // The island's own things have no owner, so they are refused like those of another player.
        return found == null || found.ownerAccountId == context.AccountId
            ? found
            : throw Refusal.NotYours("This belongs to another player.");
    }

    /// <summary>
    /// The column becomes part of the SQL text, so it has to be a fixed name from the code, as "id"
    /// and "uid" are; only the value is a parameter. Removed things are not found.
    /// </summary>
    private static MongoMapObject? FindBy(RequestContext context, string column, string? value) =>
        context.Data.First($"{SelectObjects} WHERE {column} = ?1 AND is_existing", row => Read(context.Server, row), value);

    private static ClientResponseLoadMapObjects Choose(IEnumerable<MongoMapObject> things, List<string>? kinds)
    {
        // Without kinds, null or empty, nothing is chosen rather than everything. Case does not
        // matter.
        var wanted = new HashSet<string?>(kinds ?? [], StringComparer.OrdinalIgnoreCase);
        return new() { mapObjects = [.. things.Where(thing => wanted.Contains(thing.itemType)).Select(Shorten)] };
    }

    /// <summary>
    /// The chunks are not stored but worked out from x and z on each reading. Only the owner and
    /// the desktop items may be null.
    /// </summary>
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

    /// <summary>
    /// Leaves out the two times. A new field of MongoMapObject reaches the loading game only when
    /// it is copied here too.
    /// </summary>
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

/// <summary>
/// The number is the last one that the list covers, and the region server asks on from it.
/// </summary>
internal sealed record MapNewsPortion(long change, List<MongoMapObject> mapObjects);
