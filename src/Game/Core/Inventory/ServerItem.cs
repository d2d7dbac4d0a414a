namespace KorvelEngine;

/// <summary>A piece that the master server says a player owns, and where it belongs: on the body, among the gifts, or in the bag.</summary>
public readonly record struct ServerItem(InventoryItemData Item, EquipSlot WornAt = EquipSlot.None, bool IsGift = false);
