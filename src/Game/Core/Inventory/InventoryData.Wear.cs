namespace KorvelEngine;

// Things that wear out, and what is left of them.
public partial class InventoryData
{
    private static readonly List<int> s_wornOut = [];

    public void AddItemDurability(int slot, float value)
    {
        if (GetItem(slot) is { } entry) entry.durability += value;
    }

    /// <summary>So many game hours of wear. With none, what is used up goes all the same.</summary>
    public void UpdateAllDurability(float hours)
    {
        s_wornOut.Clear();
        foreach (var (slot, entry) in items)
        {
            if (entry.GetItem() is not { } item) continue;
            if (Wears(item)) entry.durability -= hours;
            if (entry.durability > 0f || !item.HasDurability()) continue;

            // A piece of the account would be back with the next sync, as good as new.
            if (entry.IsKnownToServer()) entry.durability = 0f;
            else s_wornOut.Add(slot);
        }

        foreach (var slot in s_wornOut) ReplaceByContainer(slot);
    }

    private bool Wears(ItemData item) =>
        item.durability_type == DurabilityType.Spoilage
        || (item.durability_type == DurabilityType.UsageTime && type == InventoryType.Equipment);

    private void ReplaceByContainer(int slot)
    {
        var worn = items[slot];
        RemoveItemAt(slot, worn.quantity);
        if (worn.GetItem()!.container_data is not { } container) return;

        AddItemAt(
            container.id, slot, worn.quantity, container.durability, UniqueID.GenerateUniqueID(), "", worn.nftConvertible, worn.nftitem_id);
    }
}
