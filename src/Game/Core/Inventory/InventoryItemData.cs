namespace KorvelEngine;

/// <summary>
/// What lies in one slot. Whoever holds an entry keeps its quantity: a change puts a new entry into the slot, only wear changes it in
/// place.
/// </summary>
public class InventoryItemData : SavedRecord
{
    // The fields, their order and their types are those of the save file.
    public string item_id;
    public int quantity;
    public float durability;

    /// <summary>Of this very piece: drawn here, or given by the master server.</summary>
    public string uid;

    /// <summary>The master server's name for this kind of item; empty for what it does not know.</summary>
    public string itemDefinitionId;

    /// <summary>May be minted as a token.</summary>
    public bool nftConvertible;

    public string nftitem_id;

    public InventoryItemData(
        string item_id, int quantity, float durability, string uid, string itemDefinitionId, bool nftConvertible, string nftitem_id)
    {
        this.item_id = item_id;
        this.quantity = quantity;
        this.durability = durability;
        this.uid = uid;
        this.itemDefinitionId = itemDefinitionId;
        this.nftConvertible = nftConvertible;
        this.nftitem_id = nftitem_id;
    }

    // For the reader of save files.
    private protected InventoryItemData() : this("", 0, 0f, "", "", false, "") { }

    public ItemData? GetItem() => ItemData.Get(item_id);

    /// <summary>It belongs to the account: the next sync puts it back, wherever it was taken meanwhile.</summary>
    public bool IsKnownToServer() => !string.IsNullOrEmpty(itemDefinitionId);

    /// <summary>The master server knows each of its pieces by an id of its own, and a stack has only one.</summary>
    public bool StacksWith(InventoryItemData other) => item_id == other.item_id && !IsKnownToServer() && !other.IsKnownToServer();

    public bool GetNftConvertible() => nftConvertible;
    public string GetNftitemId() => nftitem_id;
    public void SetNftitemId(string id) => nftitem_id = id;

    internal InventoryItemData WithQuantity(int quantity)
    {
        var copy = (InventoryItemData)MemberwiseClone();
        copy.quantity = quantity;
        return copy;
    }
}
