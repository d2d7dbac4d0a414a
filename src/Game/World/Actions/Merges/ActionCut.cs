/*
 * Swaps one piece for one cut_item at once; the tool in the other slot is only checked and not
 * used up.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Cuts one piece up on a tool in another slot.</summary>
public class ActionCut : MAction
{
    public ItemData? cut_item;

    public ActionCut()
    {
        title = "Cut up";
        iconAction = Icons.Split;
    }

    public override IEnumerable<IdData?> Products => [cut_item];

    /// <summary>
    /// The base check looks at the tool alone, so the piece to be cut needs IsSpendable.
    /// </summary>
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot, ItemSlot slot_other) =>
        IsSpendable(slot) && base.CanDoAction(character, slot, slot_other);

    public override void DoAction(PlayerCharacter character, ItemSlot slot, ItemSlot slot_other)
    {
        slot.GetInventory()!.RemoveItemAt(slot.index, 1);
        character.Inventory.GainItem(cut_item, 1);
        TheAudio.SFX("craft", GameSounds.Get("chop"));
    }
}
