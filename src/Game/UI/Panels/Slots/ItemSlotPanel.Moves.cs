/*
 * Decides what comes of putting one slot onto another. MergeSlots runs on the panel of the clicked
 * slot, so its limit_one_item is the target's rule; it cancels, combines, runs a merge action,
 * swaps or moves one piece. The moves go by slot index, through the player's Inventory or straight
 * on the InventoryData. CombineItems and SwapItems end the selection even if nothing could be
 * moved between the two inventories, while SetOneItem keeps it after moving a piece.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

// What happens when one slot is put onto another. The panel of the second one decides.
public partial class ItemSlotPanel
{
    public void MergeSlots(ItemSlot? selected_slot, ItemSlot? clicked_slot)
    {
        if (selected_slot == null || clicked_slot == null || _currentPlayer == null) return;

        var moved = selected_slot.GetInventoryItem();
        var met = clicked_slot.GetInventoryItem();
        if (moved == null) return;

        // Both slots hold the very same entry, as when a stack is dropped back on its own slot.
        if (moved == met)
        {
            TheLogger.Log("Player tries to merge slots but same slot so cancel");
            CancelSelectionAll();
        }
        else if (moved.item_id == met?.item_id && !limit_one_item)
        {
            CombineItems(selected_slot, clicked_slot);
        }
        else if (!TryMergeAction(selected_slot, clicked_slot) && !TryMergeAction(clicked_slot, selected_slot)
            && moved.item_id != met?.item_id)
        {
            // A pot would get the whole stack in exchange.
            if (met is { quantity: >= 2 } && !limit_one_item && selected_slot.GetParent() is ItemSlotPanel { limit_one_item: true })
            {
                // The piece is taken into the player's inventory instead of being swapped. Its
                // inventory can't be null, since moved came out of it.
                _currentPlayer.Inventory.TryTakeFrom(selected_slot.GetInventory()!, selected_slot.index);
                CancelPlayerSelection();
                return;
            }

            // Five pieces from another carried inventory, put on an empty slot of a one-piece
            // panel, go to SetOneItem: 1 moves, 4 stay. A single piece is swapped in whole.
            var isSingle = moved.quantity < 2 && met is not { quantity: >= 2 };
            if (isSingle || !limit_one_item || selected_slot.GetInventory() == clicked_slot.GetInventory())
                SwapItems(selected_slot, clicked_slot);
            else SetOneItem(selected_slot, clicked_slot);
        }
    }

    /// <summary>Lays the first stack onto the second, if both together fit into one slot.</summary>
    public void CombineItems(ItemSlot first, ItemSlot second)
    {
        if (first.GetInventory() is not { } from || second.GetInventory() is not { } to || _currentPlayer == null) return;

        if (IsAccountItem(first) || IsAccountItem(second)) Toasts.ShowBad("Things of your account keep a slot each");
        else if (IsCarried(from) && IsCarried(to)) _currentPlayer.Inventory.CombineItems(from, first.index, to, second.index);
        CancelPlayerSelection();
    }

    public void SwapItems(ItemSlot first, ItemSlot second)
    {
        if (first.GetInventory() is not { } from || second.GetInventory() is not { } to || _currentPlayer == null) return;

        // Within one inventory all but Equipment swap by index; two different ones must both be
        // carried. What fits no branch, such as Storage onto Equipment, moves nothing.
        if (from == to ? from.type != InventoryType.Equipment : IsCarried(from) && IsCarried(to))
        {
            _currentPlayer.Inventory.SwapItems(from, first.index, to, second.index);
        }
        else if (from.type == InventoryType.Inventory && to.type == InventoryType.Equipment)
        {
            // The index of the second slot is not passed on, so it doesn't matter which equipment
            // slot was hit.
            _currentPlayer.Inventory.EquipItem(from, first.index);
        }
        else if (first is EquipSlotUI worn && to.type == InventoryType.Inventory)
        {
            _currentPlayer.Inventory.UnequipItemTo(to, worn.equip_slot, second.index);
        }

        CancelPlayerSelection();
    }

    /// <summary>Moves one piece of a stack into an empty slot. The rest stays selected, for the next one.</summary>
    public void SetOneItem(ItemSlot slot_select, ItemSlot slot_target)
    {
        if (slot_select.GetInventory() is not { } from || slot_target.GetInventory() is not { } to) return;
        if (slot_select.GetInventoryItem() is not { quantity: > 0 } entry || to.HasItemIn(slot_target.index)) return;

        if (entry.quantity == 1 || !IsCarried(from) || !IsCarried(to))
        {
            SwapItems(slot_select, slot_target);
        }
        else if (!to.Refuses(entry.GetItem()))
        {
            // There are at least 2 pieces here, so some remain for the next click. The moved one
            // gets an id of its own.
            from.RemoveItemAt(slot_select.index, 1);
            to.AddItemAt(entry.item_id, slot_target.index, 1, entry.durability, UniqueID.GenerateUniqueID());
        }
    }

    public void UseItem(ItemSlot slot, int quantity)
    {
        if (IsPlayerSet()) slot.GetInventory()?.RemoveItemAt(slot.index, quantity);
    }

    private bool TryMergeAction(ItemSlot slot_action, ItemSlot slot_other)
    {
        // MergeSlots has checked the player, and tries both slots as the acting one. True keeps it
        // from swapping afterwards.
        if (slot_action.GetItem()?.FindMergeAction(slot_other.GetItem()) is not { } action
            || !action.CanDoAction(_currentPlayer!, slot_action, slot_other)) return false;

        DoMergeAction(action, slot_action, slot_other);
        return true;
    }

    private void DoMergeAction(MAction action, ItemSlot slot_action, ItemSlot slot_other)
    {
        TheLogger.Log("Do merge action between two items");
        action.DoAction(_currentPlayer!, slot_action, slot_other);
        CancelPlayerSelection();
    }

    private static bool IsCarried(InventoryData inventory) =>
        inventory.type is InventoryType.Inventory or InventoryType.Storage or InventoryType.Bag;

    /// <summary>
    /// An empty slot gives false.
    /// </summary>
    private static bool IsAccountItem(ItemSlot slot) => slot.GetInventoryItem() is { } entry && entry.IsKnownToServer();
}
