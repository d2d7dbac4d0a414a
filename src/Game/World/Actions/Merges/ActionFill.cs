/*
 * Swaps one empty container for filled_item at a thing of the merge_target group.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Fills one container at something that never runs dry.</summary>
public class ActionFill : MAction
{
    public ItemData? filled_item;

    public ActionFill()
    {
        title = "Fill";
        iconAction = Icons.WaterDrop;
    }

    public override IEnumerable<IdData?> Products => [filled_item];

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        if (!select.HasGroup(merge_target) || slot.GetInventory() is not { } inventory) return;

        // The empty one goes first: if it was the last of its stack, its slot is free for the full
        // one.
        inventory.RemoveItemAt(slot.index, 1);
        character.Inventory.GainItem(inventory, filled_item, 1, select.Position);
        TheAudio.SFX("item", GameSounds.Get("fill"));
    }
}
