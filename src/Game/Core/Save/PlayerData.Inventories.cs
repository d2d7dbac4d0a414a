using Quorrin.Engine;

namespace KorvelEngine;

// Who owns what. A player's main inventory has the player's id as its key.
public partial class PlayerData
{
    public string GetPlayerUID(string player_id) => "player_" + player_id;
    public string GetPlayerEquipUID(string player_id) => "player_equip_" + player_id;
    public string GetPlayerGiftUID(string player_id) => "player_gift_" + player_id;

    /// <summary>The inventory with this key, whatever its type, made when it is missing. Null without a key.</summary>
    public InventoryData? GetInventoryData(InventoryType type, string inventory_uid)
    {
        if (string.IsNullOrEmpty(inventory_uid))
        {
            Log.Info($"<color=red>Type = {type}. Uid = {inventory_uid}</color>");
            return null;
        }

        if (!inventories.TryGetValue(inventory_uid, out var inventory))
        {
            inventory = new(type, inventory_uid);
            inventories[inventory_uid] = inventory;
        }

        return inventory;
    }

    public InventoryData GetInventory(InventoryType type, string player_id) => GetInventoryData(type, GetPlayerUID(player_id))!;
    public InventoryData GetEquipInventory(InventoryType type, string player_id) => GetInventoryData(type, GetPlayerEquipUID(player_id))!;
    public InventoryData GetGiftInventory(InventoryType type, string player_id) => GetInventoryData(type, GetPlayerGiftUID(player_id))!;

    public bool HasInventory(string inventory_uid) => !string.IsNullOrEmpty(inventory_uid) && inventories.ContainsKey(inventory_uid);
    public bool HasEquipInventory(string player_id) => HasInventory(GetPlayerEquipUID(player_id));

    /// <summary>Exchanges two entries. A bag never goes into a bag.</summary>
    public void SwapInventoryItems(InventoryData inventory1, int slot1, InventoryData inventory2, int slot2)
    {
        if (inventory2.Refuses(inventory1.GetItemData(slot1)) || inventory1.Refuses(inventory2.GetItemData(slot2))) return;

        InventoryData.Swap(inventory1, slot1, inventory2, slot2);
    }

    /// <summary>Lays one stack onto another of the same item, without regard to limits.</summary>
    public void CombineInventoryItems(InventoryData inventory1, int slot1, InventoryData inventory2, int slot2)
    {
        if (inventory1.GetItem(slot1) is not { } moved || inventory2.GetItem(slot2)?.StacksWith(moved) != true) return;
        if (moved.GetItem() is not { isNFT: false }) return;

        inventory1.RemoveItemAt(slot1, moved.quantity);
        inventory2.AddItemAt(moved.item_id, slot2, moved.quantity, moved.durability, moved.uid);
    }

    /// <summary>
    /// Replaces what the master server knows of a player's things by its present list. It knows neither what was gathered, grown or crafted
    /// here, nor how the player keeps the bag, nor how worn a piece is: all that stays.
    /// New pieces take the free slots in the order of the list.
    /// </summary>
    public void TakeOverServerItems(string player_id, IReadOnlyList<ServerItem> owned)
    {
        var bag = GetInventoryData(InventoryType.Inventory, player_id)!;
        var worn = GetEquipInventory(InventoryType.Equipment, player_id);
        var gifts = GetGiftInventory(InventoryType.Gift, player_id);
        var before = FindServerItems([bag, worn, gifts], takeOut: true);

        // The account's own bags have just been taken out, and what is in them still lies there.
        var openable = inventories.Values.Where(one => CanBeOpened(one) || owned.Any(entry => entry.Item.uid == one.uid));
        var putAway = FindServerItems(openable, takeOut: false);
        var homeless = new List<InventoryItemData>();

        foreach (var (item, wornAt, isGift) in owned)
        {
            if (!before.TryGetValue(item.uid, out var was) && putAway.TryGetValue(item.uid, out was))
            {
                // It stays in its chest or bag, unless it was put on after this game was last saved.
                if (wornAt == EquipSlot.None) continue;
                was.Inventory.items.Remove(was.Slot);
            }

            if (was.Item != null) item.durability = was.Item.durability;

            if (wornAt != EquipSlot.None)
            {
                if (worn.GetItem((int)wornAt) is { } displaced) homeless.Add(displaced);
                worn.items[(int)wornAt] = item;
            }
            else if (isGift) gifts.items[gifts.GetSpareSlot()] = item;
            else if (was.Inventory == bag) bag.items[was.Slot] = item;
            else homeless.Add(item);
        }

        bag.MoveUpWaiting();
        foreach (var item in homeless) bag.items[SlotForNewItem(bag, item)] = item;
        gifts.size = gifts.items.Count;
    }

    /// <summary>It is that of a chest that still stands, or of a bag that lies somewhere.</summary>
    private bool CanBeOpened(InventoryData inventory) => inventory.type switch
    {
        InventoryType.Storage => !IsObjectRemoved(inventory.uid),
        InventoryType.Bag => dropped_items.ContainsKey(inventory.uid)
            || inventories.Values.Any(other => other.items.Values.Any(item => item.uid == inventory.uid)),
        _ => false,
    };

    /// <summary>Where each of them lies, by its uid.</summary>
    private static Dictionary<string, (InventoryData Inventory, int Slot, InventoryItemData Item)> FindServerItems(
        IEnumerable<InventoryData> among, bool takeOut)
    {
        var found = new Dictionary<string, (InventoryData, int, InventoryItemData)>();
        foreach (var inventory in among)
        {
            foreach (var (slot, item) in inventory.items.Where(entry => entry.Value.IsKnownToServer()).ToList())
            {
                found[item.uid] = (inventory, slot, item);
                if (takeOut) inventory.items.Remove(slot);
            }
        }

        return found;
    }

    // A wardrobe must not fill the item bar: that is for tools, seeds and for what is picked up.
    private static int SlotForNewItem(InventoryData bag, InventoryItemData item)
    {
        var isForBar = !item.IsKnownToServer() || item.GetItem() is not { type: ItemType.Equipment, equip_slot: not EquipSlot.Hand };
        var behindBar = bag.GetSpareSlot(InventoryData.BarSlots);
        return isForBar || behindBar >= bag.size ? bag.GetSpareSlot() : behindBar;
    }
}
