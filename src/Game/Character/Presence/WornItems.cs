using System.Text.Json;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What an avatar wears, as others are told.</summary>
public static class WornItems
{
    public static WornItem Of(InventoryItemData entry) => new()
    {
        item_id = entry.item_id,
        quantity = entry.quantity,
        durability = entry.durability,
        uid = entry.uid,
        itemDefinitionId = entry.itemDefinitionId,
    };

    /// <summary>Only what this game knows as wearable, and one piece for each slot. Null for what is no list.</summary>
    public static List<string>? ReadIds(string? json)
    {
        try
        {
            return Json.Read<List<WornItem?>>(json ?? "")?.Select(entry => ItemData.Get(entry?.item_id)).OfType<ItemData>()
                .Where(item => item.equip_slot != EquipSlot.None).DistinctBy(item => item.equip_slot).Select(item => item.id).ToList();
        }
        catch (JsonException error)
        {
            Log.Warning($"What another player wears cannot be read: {error.Message}");
            return null;
        }
    }
}
