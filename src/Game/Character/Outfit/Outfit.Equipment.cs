using Quorrin.Engine;

namespace KorvelEngine;

// Putting on and taking off. Each change is reported before it is made, because the updater reads the entries that it reports.
public abstract partial class Outfit
{
    /// <summary>Ids of items that were put on or taken off since the last frame, and reported to the servers.</summary>
    private readonly HashSet<string> _reported = [];

    public void EquipItem(int islot) => EquipItem(InventoryData, islot);

    public void EquipItem(InventoryData inventory, int islot)
    {
        if (inventory.GetItemData(islot) is { type: ItemType.Equipment } data) EquipItemTo(inventory, islot, data.equip_slot);
    }

    public void EquipItemTo(int islot, EquipSlot eslot) => EquipItemTo(InventoryData, islot, eslot);

    /// <summary>
    /// Puts one piece on. What was worn there takes its slot, so a stack only goes onto a free place. A set and a shirt or trousers push
    /// each other off; when those find no room, nothing happens.
    /// </summary>
    public void EquipItemTo(InventoryData inventory, int islot, EquipSlot eslot)
    {
        if (inventory.type == InventoryType.Equipment || eslot <= EquipSlot.None) return;
        if (inventory.GetItem(islot) is not { quantity: > 0 } item || item.GetItem() is not { } data) return;

        var worn = EquipData.GetEquippedItemData(eslot);
        if (worn != null && (item.quantity != 1 || data.type != ItemType.Equipment || inventory.Refuses(worn))) return;
        if (!TryUnequipConflicting(data.equip_slot))
        {
            PlayerCharacterInventory.ShowBackpackFull();
            return;
        }

        if (worn == null)
        {
            ReportEquip(inventory, islot, eslot);
            Wear(eslot, item);
            inventory.RemoveItemAt(islot, 1);
            return;
        }

        Log.Info($"<color=red>About to Unequip: {EquipData.GetEquippedItem(eslot)!.uid}</color>");
        Log.Info($"<color=green>About to Equip: {item.uid}</color>");
        Exchange(inventory, islot, eslot);
    }

    private bool TryUnequipConflicting(EquipSlot incoming)
    {
        EquipSlot[] rivals = incoming switch
        {
            EquipSlot.Set => [EquipSlot.Body, EquipSlot.Pants],
            EquipSlot.Body or EquipSlot.Pants => [EquipSlot.Set],
            _ => [],
        };
        var places = new List<(EquipSlot eslot, InventoryData inventory, int islot)>();
        foreach (var rival in rivals.Where(EquipData.HasEquippedItem))
        {
            var (inventory, islot) = EmptySlotsFor(EquipData.GetEquippedItemData(rival))
                .FirstOrDefault(empty => !places.Exists(place => (place.inventory, place.islot) == empty));
            if (inventory == null) return false;

            places.Add((rival, inventory, islot));
        }

        foreach (var (eslot, inventory, islot) in places) TakeOff(inventory, eslot, islot);
        return true;
    }

    private IEnumerable<(InventoryData inventory, int islot)> EmptySlotsFor(ItemData? item)
    {
        InventoryData[] inventories = BagData is { } bag && !bag.Refuses(item) ? [InventoryData, bag] : [InventoryData];
        return inventories.SelectMany(inventory =>
            Enumerable.Range(0, inventory.size).Where(islot => !inventory.HasItemIn(islot)).Select(islot => (inventory, islot)));
    }

    public void UnequipItemTo(EquipSlot eslot, int islot) => UnequipItemTo(InventoryData, eslot, islot);

    /// <summary>
    /// Takes a piece off into a slot that has room for it, or that holds one other piece for the same place, which is then worn.
    /// </summary>
    public void UnequipItemTo(InventoryData inventory, EquipSlot eslot, int islot)
    {
        if (EquipData.GetEquippedItem(eslot) is not { } piece || piece.GetItem() is not { } worn) return;
        if (inventory.type == InventoryType.Equipment || inventory.Refuses(worn) || islot < 0) return;

        if (inventory.GetItem(islot) is not { quantity: > 0 } item || (item.StacksWith(piece) && item.quantity < worn.inventory_max))
            TakeOff(inventory, eslot, islot);
        else if (item.quantity == 1 && item.GetItem() is { type: ItemType.Equipment } data && data.equip_slot == worn.equip_slot)
            Exchange(inventory, islot, eslot);
    }

    /// <summary>What is worn there is used up; its container stays in the hand.</summary>
    public void RemoveEquipItem(EquipSlot eslot)
    {
        if (EquipData.GetEquippedItem(eslot) is not { } worn || worn.GetItem() is not { } data) return;

        EquipData.UnequipItem(eslot);
        if (data.container_data is { } container)
            EquipData.EquipItem(
                eslot, container.id, container.durability, UidOfContainer(worn), worn.itemDefinitionId,
                worn.nftConvertible, worn.nftitem_id);
    }

    protected virtual string UidOfContainer(InventoryItemData used) => used.uid;

    private void TakeOff(InventoryData inventory, EquipSlot eslot, int islot)
    {
        var worn = EquipData.GetEquippedItem(eslot)!;
        ReportUnequip(islot, eslot);
        EquipData.UnequipItem(eslot);
        Store(inventory, islot, worn);
    }

    private void Exchange(InventoryData inventory, int islot, EquipSlot eslot)
    {
        var item = inventory.GetItem(islot)!;
        var worn = EquipData.GetEquippedItem(eslot)!;
        ReportUnequip(islot, eslot);
        ReportEquip(inventory, islot, eslot);
        inventory.RemoveItemAt(islot, 1);
        Wear(eslot, item);
        Store(inventory, islot, worn);
    }

    private void Wear(EquipSlot eslot, InventoryItemData item) =>
        EquipData.EquipItem(eslot, item.item_id, item.durability, item.uid, item.itemDefinitionId, item.nftConvertible, item.nftitem_id);

    private static void Store(InventoryData inventory, int islot, InventoryItemData item) =>
        inventory.AddItemAt(item.item_id, islot, 1, item.durability, item.uid, item.itemDefinitionId, item.nftConvertible, item.nftitem_id);

    /// <summary>The item still lies in its slot.</summary>
    protected abstract void ReportEquip(InventoryData inventory, int islot, EquipSlot eslot);

    /// <summary>The item is still worn.</summary>
    protected abstract void ReportUnequip(int islot, EquipSlot eslot);

    /// <summary>
    /// Marks an item as reported to the servers. False for one that was crafted or found here: they do not know it, and would refuse it.
    /// </summary>
    protected bool TryReport(InventoryItemData item)
    {
        if (!item.IsKnownToServer()) return false;

        _reported.Add(item.item_id);
        return true;
    }
}
