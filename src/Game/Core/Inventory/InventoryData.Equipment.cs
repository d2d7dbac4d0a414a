namespace KorvelEngine;

// What is worn lies under the number of its place on the body.
public partial class InventoryData
{
    /// <summary>Replaces what was worn there; putting that back is up to the caller.</summary>
    public void EquipItem(
        EquipSlot equip_slot, string item_id, float durability, string uid, string itemDefinitionId = "", bool nftConvertible = false,
        string nft_id = "") => items[(int)equip_slot] = MakeEntry(item_id, 1, durability, uid, itemDefinitionId, nftConvertible, nft_id);

    public void UnequipItem(EquipSlot equip_slot) => items.Remove((int)equip_slot);

    public InventoryItemData? GetEquippedItem(EquipSlot equip_slot) => GetItem((int)equip_slot);
    public bool HasEquippedItem(EquipSlot equip_slot) => items.ContainsKey((int)equip_slot);
    public ItemData? GetEquippedItemData(EquipSlot equip_slot) => GetItemData((int)equip_slot);

    public InventoryItemData? GetEquippedWeapon() => GetEquippedItem(GetEquippedWeaponSlot());
    public ItemData? GetEquippedWeaponData() => GetEquippedWeapon()?.GetItem();

    public EquipSlot GetEquippedWeaponSlot()
    {
        foreach (var (slot, entry) in items)
            if (entry.GetItem() is { } item && item.IsWeapon()) return (EquipSlot)slot;

        return EquipSlot.None;
    }
}
