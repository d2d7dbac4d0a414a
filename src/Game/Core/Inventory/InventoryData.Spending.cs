namespace KorvelEngine;

// A piece of the account would be back with the next sync, so it is never sold, sown, eaten, burnt or paid with.
public partial class InventoryData
{
    public bool CanSpendAt(int slot) => GetItem(slot) is { quantity: > 0 } entry && !entry.IsKnownToServer();

    /// <summary>For the end of a timed action, when the slot may hold something else.</summary>
    public bool CanSpendAt(int slot, ItemData? item) => CanSpendAt(slot) && GetItemData(slot) == item;

    public int CountSpendable(Predicate<ItemData> counts)
    {
        var count = 0;
        foreach (var (_, entry) in items)
            if (!entry.IsKnownToServer() && entry.GetItem() is { } item && counts(item)) count += entry.quantity;

        return count;
    }

    public ItemData? FindSpendableInGroup(GroupData? group)
    {
        foreach (var (slot, entry) in items)
            if (CanSpendAt(slot) && entry.GetItem() is { } item && item.HasGroup(group)) return item;

        return null;
    }

    /// <summary>Removes from the first stacks on, and answers how many that were.</summary>
    public int Spend(ItemData item, int quantity)
    {
        var spent = 0;
        foreach (var (slot, entry) in items)
        {
            if (spent >= quantity || !CanSpendAt(slot, item)) continue;

            var taken = Math.Min(quantity - spent, entry.quantity);
            RemoveItemAt(slot, taken);
            spent += taken;
        }

        return spent;
    }
}
