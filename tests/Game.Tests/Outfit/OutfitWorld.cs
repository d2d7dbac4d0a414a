using KorvelEngine;
using Quorrin.Game.Tests.Avatar;

namespace Quorrin.Game.Tests.Outfit;

/// <summary>Ana on her meadow, with short ways to fill her pockets and to look at them.</summary>
internal sealed class OutfitWorld(Action<TheGameplay>? rules = null) : AvatarWorld(rules)
{
    public PlayerCharacterInventory Pockets => Player.Inventory;

    public static ItemData Def(string id) => ItemData.Get(id)!;

    /// <summary>Like "0:stone*2 3:hoodie", by slot.</summary>
    public static string Describe(InventoryData? inventory) =>
        inventory == null ? "" : string.Join(' ', inventory.items.OrderBy(entry => entry.Key)
        .Select(entry => $"{entry.Key}:{entry.Value.item_id}{(entry.Value.quantity > 1 ? $"*{entry.Value.quantity}" : "")}"));

    /// <summary>Fills slots from a text as <see cref="Describe"/> writes it. The master server knows each piece.</summary>
    public static void Fill(InventoryData inventory, string items, bool ofAccount = true)
    {
        foreach (var parts in items.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(item => item.Split(':', '*')))
            inventory.AddItemAt(
                parts[1], int.Parse(parts[0]), parts.Length > 2 ? int.Parse(parts[2]) : 1, 7, $"{parts[1]}-uid",
                ofAccount ? $"{parts[1]}-def" : "");
    }

    /// <summary>Puts things straight onto her body, and plays until they are seen.</summary>
    public void Wear(params string[] ids)
    {
        foreach (var id in ids) Player.EquipData.EquipItem(Def(id).equip_slot, id, 7, $"{id}-uid", $"{id}-def");
        Frame();
    }

    public void TakeOff(EquipSlot slot)
    {
        Pockets.UnequipItem(slot);
        Frame();
    }
}
