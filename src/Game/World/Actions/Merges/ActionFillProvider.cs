/*
 * Takes one item from a provider's stock and swaps one empty container for filled_item.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Fills one container from the stock of an <see cref="ItemProvider"/>.</summary>
public class ActionFillProvider : MAction
{
    public ItemData? filled_item;

    public ActionFillProvider()
    {
        title = "Fill";
        iconAction = Icons.WaterDrop;
    }

    public override IEnumerable<IdData?> Products => [filled_item];

    /// <summary>
    /// Has is asked first, so that Get can't give null when HasItem is called on it.
    /// </summary>
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot, Selectable select) =>
        select.Object.Has<ItemProvider>() && select.Get<ItemProvider>()!.HasItem() && IsSpendable(slot);

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        var provider = select.Get<ItemProvider>();
        // Everything is checked before the stock is touched, so a wrong target costs neither stock
        // nor container.
        if (provider == null || !select.HasGroup(merge_target) || slot.GetInventory() is not { } inventory) return;

        provider.RemoveItem();
        provider.PlayTakeSound();
        // Removed before the gain, so that the last container of a stack leaves room for the full
        // one.
        inventory.RemoveItemAt(slot.index, 1);
        character.Inventory.GainItem(inventory, filled_item, 1, select.Position);
    }
}
