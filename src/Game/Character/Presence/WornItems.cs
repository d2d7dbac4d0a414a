using System.Text.Json;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>What an avatar wears, as it is sent to others.</summary>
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
    public static List<WornItem>? Read(string? json)
    {
        try
        {
            return Json.Read<List<WornItem?>>(json ?? "")?.OfType<WornItem>()
                .Where(entry => SlotOf(entry) != EquipSlot.None).DistinctBy(SlotOf).ToList();
        }
        catch (JsonException error)
        {
            Log.Warning($"What another player wears cannot be read: {error.Message}");
            return null;
        }
    }

    public static List<string> IdsOf(List<WornItem> worn) => worn.ConvertAll(entry => entry.item_id!);

    private static EquipSlot SlotOf(WornItem entry) => ItemData.Get(entry.item_id)?.equip_slot ?? EquipSlot.None;
}
