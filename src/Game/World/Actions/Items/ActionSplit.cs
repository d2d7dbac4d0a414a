/*
 * Takes half of a stack out of its slot and adds it to an empty slot of the same inventory.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Moves the smaller half of a stack into the first empty slot.</summary>
public class ActionSplit : SAction
{
    public ActionSplit()
    {
        title = "Split in half";
        iconAction = Icons.Split;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetItem() is { isNFT: false } && slot.GetInventoryItem() is { quantity: > 1 } && slot.GetInventory()!.HasEmptySlot();

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        // Past this check the entry is there, holds at least 2 pieces and has an empty slot to go
        // to.
        if (!CanDoAction(character, slot)) return;

        var inventory = slot.GetInventory()!;
        var entry = slot.GetInventoryItem()!;
        // Integer division rounds down: of 7 pieces 3 move and 4 stay.
        var half = entry.quantity / 2;
        var empty = inventory.GetFirstEmptySlot();
        inventory.RemoveItemAt(slot.index, half);
        // The new entry keeps the durability but gets its own uid, since entries are told apart by
        // it.
        inventory.AddItemAt(entry.item_id, empty, half, entry.durability, UniqueID.GenerateUniqueID());
        TheLogger.Log($"Player {character.player_id} splits items {entry.item_id} at {slot.index} to {empty}");
    }
}
