using Quorrin.Engine;

namespace KorvelEngine.Game;

/// <summary>
/// Copies the master server's list of a player's items into the saved game. Await it in a routine of the screen that asks.
/// </summary>
public static class ServerInventory
{
    private static int s_giftsTaken;

    /// <summary>Null when all went well; after a failure nothing has changed.</summary>
    public static async Task<Exception?> Sync(string player_id)
    {
        var worn = WornBy(player_id);
        var giftsTaken = s_giftsTaken;
        if ((await SingletonMasterClient.InventoryDefinitions()).Exception is { } failure) return failure;

        var (reply, error) = await SingletonMasterClient.InventoryItems();
        // If clothes or gifts have changed since the request was sent, this list is out of date.
        var isUpToDate = worn.SetEquals(WornBy(player_id)) && giftsTaken == s_giftsTaken;
        if (reply?.items is { } items && isUpToDate) Reload(player_id, items);
        return error;
    }

    /// <summary>Takes as many gifts as the backpack has room for. After a failure nothing has changed.</summary>
    /// <returns>How many stay among the gifts.</returns>
    public static async Task<(int Left, Exception? Error)> TakeAllGifts(string player_id)
    {
        var worn = WornBy(player_id);
        var (reply, error) = await SingletonMasterClient.InventoryItems();
        if (reply?.items is not { } items) return (0, error);

        var all = items.FindAll(item => item.gift);
        var bag = InventoryData.Get(InventoryType.Inventory, player_id)!;
        var gifts = all.Take(Math.Max(0, bag.size - bag.items.Count)).ToList();
        var update = new ClientRequestInventoryUpdate
        {
            items = gifts.ConvertAll(gift =>
                new ClientRequestInventoryUpdateItem
                {
                    inventoryItemId = gift.inventoryItemId,
                    equipped = gift.equipped,
                    slot = gift.slot,
                }),
        };
        if ((await SingletonMasterClient.InventoryUpdate(update)).Exception is { } failure) return (0, failure);

        s_giftsTaken++;
        var left = all.Count - gifts.Count;
        if (!worn.SetEquals(WornBy(player_id))) return (left, await Sync(player_id));

        foreach (var gift in gifts) gift.gift = false;
        Reload(player_id, items);
        return (left, null);
    }

    private static HashSet<string> WornBy(string player_id) =>
        [.. InventoryData.GetEquip(InventoryType.Equipment, player_id).items.Values.Select(item => item.uid)];

    private static void Reload(string player_id, List<ClientResponseInventoryItem> items)
    {
        Log.Info($"{(TheGameplay.Get().isMenuScene ? "Menu" : "EquipmentPanel")} getting player_id = {player_id}");
        PlayerData.LoadLast().TakeOverServerItems(player_id, [.. items.OrderBy(item => item.slot).Select(Describe).OfType<ServerItem>()]);
    }

    private static ServerItem? Describe(ClientResponseInventoryItem item)
    {
        if (SingletonMasterClient.GetDefinition(item) is not { assetId: { } id } definition || ItemData.Get(id) == null)
        {
            Log.Warning($"Item {item.inventoryItemId} is left out: this game does not know its definition {item.itemDefinitionId}.");
            return null;
        }

        var entry = new InventoryItemData(
            id, 1, definition.durability ?? 1, item.inventoryItemId ?? "", item.itemDefinitionId!, item.nftConvertible,
            item.nftItemId ?? "");
        var place = item.equipped ? (EquipSlot)(definition.equip_slot ?? 0) : EquipSlot.None;
        return new ServerItem(entry, Enum.IsDefined(place) ? place : EquipSlot.None, item.gift);
    }
}
