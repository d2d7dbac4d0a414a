using KorvelEngine;
using Microsoft.Data.Sqlite;

namespace Quorrin.Servers.Master;

/// <summary>What each account owns, and what of it is worn or still wrapped as a gift.</summary>
internal static class Inventory
{
    private const int LastSlot = 100_000;
    private const int MostAtOnce = 1000;

    public static ClientResponseInventoryItems Show(RequestContext context) => new() { items = List(context) };

    private static List<ClientResponseInventoryItem> List(RequestContext context) => context.All(
        "SELECT id, definition_id, nft_id, convertible, equipped, gift, slot FROM items WHERE account_id = ?1 ORDER BY slot",
        row => new ClientResponseInventoryItem
        {
            inventoryItemId = row.GetString(0),
            itemDefinitionId = row.GetString(1),
            nftItemId = row.TextOrNull(2),
            nftConvertible = row.GetBoolean(3),
            itemId = context.Server.Items.Find(row.GetString(1))?.itemId,
            equipped = row.GetBoolean(4),
            gift = row.GetBoolean(5),
            slot = row.GetInt32(6),
        });

    public static ClientResponseUpdate Update(RequestContext context, ClientRequestInventoryUpdate request)
    {
        var items = RequestList.Check(request.items, MostAtOnce);
        return Updated.Count(items.Count(item => Update(context.Server, context.Data, context.AccountId, item)), items.Count);
    }

    /// <summary>
    /// Wears, takes off, unwraps or moves one item. True when something changed. What is worn takes the slot that the item is made for,
    /// and whatever was there comes off.
    /// </summary>
    public static bool Update(MasterServer server, DatabaseConnection data, string account, ClientRequestInventoryUpdateItem request)
    {
        var (definition, equipped, gift, slot) = data.First(
            "SELECT definition_id, equipped, gift, slot FROM items WHERE id = ?1 AND account_id = ?2",
            row => (row.GetString(0), row.GetBoolean(1), row.GetBoolean(2), row.GetInt32(3)),
            request.inventoryItemId, account);
        if (definition == null) throw Refusal.NotYours("This item is not yours.");

        var wantedSlot = Math.Clamp(request.slot, 0, LastSlot);
        if (request.equipped)
        {
            wantedSlot = server.Items.Find(definition)?.equip_slot ?? throw new Refusal("This cannot be worn.");
            if (!equipped)
                foreach (var displaced in DisplacedBy((EquipSlot)wantedSlot)) TakeOff(data, account, (int)displaced, slot, server.Now);
        }

        // Nothing can be wrapped up again: a gift is one until it is taken or worn.
        var wantedGift = gift && request.gift && !request.equipped;
        if ((equipped, gift, slot) == (request.equipped, wantedGift, wantedSlot)) return false;

        data.Run(
            "UPDATE items SET equipped = ?2, gift = ?3, slot = ?4, updated_at = ?5 WHERE id = ?1",
            request.inventoryItemId, request.equipped, wantedGift, wantedSlot, server.Now);
        return true;
    }

    public static ClientResponseLazyMint Mint(RequestContext context, ClientRequestLazyMint request)
    {
        var (found, convertible, nft) = context.First(
            "SELECT convertible, nft_id FROM items WHERE account_id = ?1 AND id = ?2",
            row => (true, row.GetBoolean(0), row.TextOrNull(1)), request.inventoryItemId);
        if (!found) throw Refusal.NotYours("This item is not yours.");
        if (!convertible) throw new Refusal("This item cannot become a token.");

        // Asked again, it stays the same token: the first answer may have got lost.
        if (nft != null) return new() { nftItemId = nft };

        nft = Ids.New();
        context.Run(
            "UPDATE items SET nft_id = ?3, updated_at = ?4 WHERE account_id = ?1 AND id = ?2", request.inventoryItemId, nft, context.Now);
        return new() { nftItemId = nft };
    }

    /// <summary>Everything that players win or buy waits among their gifts.</summary>
    public static void GivePrize(RequestContext context, string definition) =>
        Give(context.Data, new(context.AccountId, definition, context.Now) { IsGift = true });

    public static void Give(DatabaseConnection data, NewItem item) => data.Run(
        """
        INSERT INTO items (id, account_id, definition_id, convertible, equipped, gift, slot, created_at, updated_at)
        VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?8)
        """,
        Ids.New(), item.Account, item.Definition, item.IsConvertible, item.IsWorn, item.IsGift, item.Slot, item.Now);

    /// <summary>An item with its owner, as region servers show it to other players. Null when the account does not own it.</summary>
    public static MongoInventoryItem? FindRecord(MasterServer server, DatabaseConnection data, string account, string item) => data.First(
        """
        SELECT i.id, i.created_at, i.updated_at, a.id, a.address, i.definition_id, i.nft_id, i.equipped, i.gift, i.slot
        FROM items i JOIN accounts a ON a.id = i.account_id WHERE i.id = ?1 AND a.id = ?2
        """,
        row => ReadRecord(server, row), item, account);

    // A set is body and pants in one.
    private static EquipSlot[] DisplacedBy(EquipSlot slot) => slot switch
    {
        EquipSlot.Set => [slot, EquipSlot.Body, EquipSlot.Pants],
        EquipSlot.Body or EquipSlot.Pants => [slot, EquipSlot.Set],
        _ => [slot],
    };

    private static void TakeOff(DatabaseConnection data, string account, int equipSlot, int freeSlot, DateTime now) => data.Run(
        "UPDATE items SET equipped = 0, slot = ?3, updated_at = ?4 WHERE account_id = ?1 AND equipped AND slot = ?2",
        account, equipSlot, freeSlot, now);

    private static MongoInventoryItem ReadRecord(MasterServer server, SqliteDataReader row) => new()
    {
        _id = row.GetString(0),
        createdAt = row.GetUtc(1),
        updatedAt = row.GetUtc(2),
        ownerAccountId = row.GetString(3),
        ownerAddress = row.GetString(4),
        itemDefinitionId = row.GetString(5),
        nftItemId = row.TextOrNull(6),
        itemId = server.Items.Find(row.GetString(5))?.itemId,
        equipped = row.GetBoolean(7),
        gift = row.GetBoolean(8),
        slot = row.GetInt32(9),
    };
}

/// <summary>Something that an account is about to own.</summary>
internal sealed record NewItem(string Account, string Definition, DateTime Now)
{
    public int Slot { get; init; }
    public bool IsWorn { get; init; }
    public bool IsGift { get; init; }
    public bool IsConvertible { get; init; }
}
