using Quorrin.Engine.Storage;

namespace KorvelEngine;

public enum InventoryType { None = 0, Inventory = 5, Equipment = 10, Storage = 15, Bag = 20, Gift = 25 }

/// <summary>A collection of items in numbered slots: a bag, a chest, what somebody wears.</summary>
public partial class InventoryData : SavedRecord
{
    /// <summary>So many of a player's first slots are also in the bar over the world, each with a number key.</summary>
    public const int BarSlots = 10;

    private const int MaxWithoutDefinition = 999;

    // The fields, their order and their types are those of the save file.
    public SlotMap<int, InventoryItemData> items = [];
    public InventoryType type;
    public string uid;

    /// <summary>Where the search for an empty slot ends. Equipment uses slots beyond it.</summary>
    public int size = 999;

    public InventoryData(InventoryType type, string uid)
    {
        this.type = type;
        this.uid = uid;
    }

    // For the reader of save files.
    private protected InventoryData() : this(InventoryType.None, "") { }

    /// <summary>The one with this key in the current game, made when it is missing. Null without a key.</summary>
    public static InventoryData? Get(InventoryType type, string uid) => PlayerData.LoadLast().GetInventoryData(type, uid);
    public static InventoryData GetEquip(InventoryType type, string player_id) => PlayerData.LoadLast().GetEquipInventory(type, player_id);
    public static InventoryData GetGift(InventoryType type, string player_id) => PlayerData.LoadLast().GetGiftInventory(type, player_id);
    public static bool Exists(string uid) => PlayerData.LoadLast().HasInventory(uid);

    /// <summary>Gives a loaded inventory the map that its file left empty.</summary>
    public void FixData()
    {
        items ??= [];
        foreach (var slot in items.Keys)
            if (items[slot] == null) items.Remove(slot);
    }

    public InventoryItemData? GetItem(int slot) => items.TryGetValue(slot, out var entry) ? entry : null;
    public ItemData? GetItemData(int slot) => GetItem(slot)?.GetItem();
    public bool HasItemIn(int slot) => GetItem(slot) is { quantity: > 0 };
    public bool IsItemIn(string item_id, int slot) => HasItemIn(slot) && GetItem(slot)!.item_id == item_id;

    public int CountItem(string item_id)
    {
        var count = 0;
        foreach (var (_, entry) in items)
            if (entry.item_id == item_id) count += entry.quantity;

        return count;
    }

    public bool HasItem(string item_id, int quantity = 1) => CountItem(item_id) >= quantity;

    public int CountItemInGroup(GroupData? group)
    {
        var count = 0;
        foreach (var (_, entry) in items)
            if (entry.GetItem() is { } item && item.HasGroup(group)) count += entry.quantity;

        return count;
    }

    public bool HasItemInGroup(GroupData? group, int quantity = 1) => CountItemInGroup(group) >= quantity;

    public InventoryItemData? GetFirstItemInGroup(GroupData? group)
    {
        foreach (var (_, entry) in items)
            if (entry.quantity > 0 && entry.GetItem() is { } item && item.HasGroup(group)) return entry;

        return null;
    }

    /// <summary>The lowest one, or -1.</summary>
    public int GetFirstEmptySlot()
    {
        for (var slot = 0; slot < size; slot++)
            if (!HasItemIn(slot)) return slot;

        return -1;
    }

    /// <summary>
    /// The lowest empty one from a slot on, also beyond the size. What lies there is not shown; it waits for <see cref="MoveUpWaiting"/>.
    /// </summary>
    public int GetSpareSlot(int from = 0)
    {
        while (items.ContainsKey(from)) from++;
        return from;
    }

    /// <summary>Brings what lies beyond the size into the slots that have become free.</summary>
    public void MoveUpWaiting()
    {
        foreach (var slot in items.Keys.Where(slot => slot >= size).Order().ToList())
            if (GetFirstEmptySlot() is >= 0 and var empty) SwapItemSlots(slot, empty);
    }

    public bool HasEmptySlot() => GetFirstEmptySlot() >= 0;

    /// <summary>
    /// The first stack of an item that holds at most so many, else the first empty slot, else -1.
    /// Nothing is laid onto a piece of the account.
    /// </summary>
    public int GetFirstItemSlot(string item_id, int slot_max)
    {
        foreach (var (slot, entry) in items)
            if (entry.item_id == item_id && entry.quantity <= slot_max && !entry.IsKnownToServer()) return slot;

        return GetFirstEmptySlot();
    }

    /// <summary>A bag never goes into a bag.</summary>
    public bool Refuses(ItemData? item) => type == InventoryType.Bag && item?.IsBag() == true;

    /// <summary>Whether <see cref="AddItem"/> would find a slot.</summary>
    public bool CanTakeItem(string item_id, int quantity, bool isAccountPiece = false) =>
        (isAccountPiece ? GetFirstEmptySlot() : FindSlotFor(item_id, quantity)) >= 0;

    /// <summary>
    /// Adds a stack where all of it fits; stacks are never split, and a piece of the account lies alone. Returns its slot, or -1.
    /// </summary>
    public int AddItem(
        string item_id, int quantity, float durability, string uid, string itemDefinitionId = "", bool nftConvertible = false,
        string nft_id = "")
    {
        if (quantity <= 0 || string.IsNullOrEmpty(item_id)) return -1;

        var slot = string.IsNullOrEmpty(itemDefinitionId) ? FindSlotFor(item_id, quantity) : GetFirstEmptySlot();
        AddItemAt(item_id, slot, quantity, durability, uid, itemDefinitionId, nftConvertible, nft_id);
        return slot;
    }

    private int FindSlotFor(string item_id, int quantity) =>
        GetFirstItemSlot(item_id, (ItemData.Get(item_id)?.inventory_max ?? MaxWithoutDefinition) - quantity);

    /// <summary>
    /// Adds to a slot that is empty or holds the same item, without regard to limits. The arriving stack's ids win, durability is the mean.
    /// </summary>
    public void AddItemAt(
        string item_id, int slot, int quantity, float durability, string uid, string itemDefinitionId = "", bool nftConvertible = false,
        string nft_id = "")
    {
        if (quantity <= 0 || slot < 0 || string.IsNullOrEmpty(item_id)) return;

        if (GetItem(slot) is { } present)
        {
            if (present.item_id == item_id)
            {
                var sum = present.quantity + quantity;
                durability = (quantity * durability + present.durability * present.quantity) / sum;
                quantity = sum;
            }
            else if (present.quantity > 0) return;
        }

        items[slot] = MakeEntry(item_id, quantity, durability, uid, itemDefinitionId, nftConvertible, nft_id);
    }

    /// <summary>Removes from the first stacks on; as much as there is when there is less.</summary>
    public void RemoveItem(string item_id, int quantity)
    {
        if (string.IsNullOrEmpty(item_id)) return;

        foreach (var (slot, entry) in items)
        {
            if (quantity <= 0) return;
            if (entry.item_id != item_id || entry.quantity <= 0) continue;

            var taken = Math.Min(quantity, entry.quantity);
            RemoveItemAt(slot, taken);
            quantity -= taken;
        }
    }

    public void RemoveItemAt(int slot, int quantity)
    {
        if (quantity < 0 || !HasItemIn(slot)) return;

        var entry = items[slot];
        if (entry.quantity <= quantity) items.Remove(slot);
        else items[slot] = entry.WithQuantity(entry.quantity - quantity);
    }

    public void SwapItemSlots(int slot1, int slot2) => Swap(this, slot1, this, slot2);

    internal static void Swap(InventoryData inventory1, int slot1, InventoryData inventory2, int slot2)
    {
        var entry1 = inventory1.GetItem(slot1);
        var entry2 = inventory2.GetItem(slot2);
        if (entry2 != null) inventory1.items[slot1] = entry2;
        if (entry1 != null) inventory2.items[slot2] = entry1;
        if (entry2 == null) inventory1.items.Remove(slot1);
        if (entry1 == null) inventory2.items.Remove(slot2);
    }

    internal override SavedRecord Copy()
    {
        var copy = (InventoryData)MemberwiseClone();
        copy.items = items.Copy(static entry => (InventoryItemData)entry.Copy());
        return copy;
    }

    private protected virtual InventoryItemData MakeEntry(
        string item_id, int quantity, float durability, string uid, string itemDefinitionId, bool nftConvertible, string nft_id) =>
        new(item_id, quantity, durability, uid, itemDefinitionId, nftConvertible, nft_id);
}
