namespace KorvelEngine;

/// <summary>What lies in one slot of a <see cref="CustomInventoryData"/>: an entry without definition id that cannot be minted.</summary>
public class CustomInventoryItemData(string id, int quantity, float durability, string uid, string nft_id)
    : InventoryItemData(id, quantity, durability, uid, "", false, nft_id);
