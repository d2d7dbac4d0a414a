/*
 * Empties a slot of the inventory into an ItemStack in the world.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Adds a whole stack to a pile of the same.</summary>
public class ActionItemStack : MAction
{
    public ActionItemStack()
    {
        title = "Put in";
        iconAction = Icons.PutDown;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        var pile = select.Get<ItemStack>();
        // The pile must be of the same item and its count below item_max: with a maximum of 20, a
        // pile of 19 accepts and one of 20 refuses.
        return pile != null && IsSpendable(slot) && pile.item == slot.GetItem() && pile.GetItemCount() < pile.item_max;
    }

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        var pile = select.Get<ItemStack>();
        // Without a pile or an entry in the slot, nothing moves.
        if (pile == null || slot.GetInventoryItem() is not { } entry) return;

        slot.GetInventory()!.RemoveItemAt(slot.index, entry.quantity);
        pile.AddItem(entry.quantity);
        TheAudio.SFX("item", GameSounds.Get("drop"));
    }
}
