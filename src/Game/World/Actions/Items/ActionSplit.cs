using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Moves the smaller half of a stack into the first empty slot.</summary>
public class ActionSplit : SAction
{
    public ActionSplit() => (title, iconAction) = ("Split in half", Icons.Split);

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetItem() is { isNFT: false } && slot.GetInventoryItem() is { quantity: > 1 } && slot.GetInventory()!.HasEmptySlot();

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (!CanDoAction(character, slot)) return;

        var (inventory, entry) = (slot.GetInventory()!, slot.GetInventoryItem()!);
        var (half, empty) = (entry.quantity / 2, inventory.GetFirstEmptySlot());
        inventory.RemoveItemAt(slot.index, half);
        inventory.AddItemAt(entry.item_id, empty, half, entry.durability, UniqueID.GenerateUniqueID());
        TheLogger.Log($"Player {character.player_id} splits items {entry.item_id} at {slot.index} to {empty}");
    }
}
