namespace KorvelEngine;

/// <summary>
/// What the avatar of the menu scenes has and wears. It keeps all rules of <see cref="InventoryData"/>, is never saved, and its entries
/// know nothing of the master server but their token.
/// </summary>
public class CustomInventoryData : InventoryData
{
    public CustomInventoryData(InventoryType type, string uid) : base(type, uid) => size = 100;

    /// <summary>The one with this key, made when it is missing. Null without a key.</summary>
    public static new CustomInventoryData? Get(InventoryType type, string uid) => CustomPlayerData.GetOrNew().GetInventoryData(type, uid);
    public static new CustomInventoryData GetEquip(InventoryType type, string player_id) =>
        CustomPlayerData.GetOrNew().GetEquipInventory(type, player_id);
    public static new bool Exists(string uid) => CustomPlayerData.GetOrNew().HasInventory(uid);

    public int AddItem(string item_id, int quantity, float durability, string uid, string nft_id) =>
        base.AddItem(item_id, quantity, durability, uid, "", false, nft_id);

    public void AddItemAt(string item_id, int slot, int quantity, float durability, string uid, string nft_id) =>
        base.AddItemAt(item_id, slot, quantity, durability, uid, "", false, nft_id);

    public void EquipItem(EquipSlot equip_slot, string item_id, float durability, string uid, string nft_id) =>
        base.EquipItem(equip_slot, item_id, durability, uid, "", false, nft_id);

    private protected override InventoryItemData MakeEntry(
        string item_id, int quantity, float durability, string uid, string itemDefinitionId, bool nftConvertible, string nft_id) =>
        new CustomInventoryItemData(item_id, quantity, durability, uid, nft_id);
}
