/*
 * Turns one raw piece into cooked_item by a timed action. DoAction only starts the animation, the
 * sound and the wait; the callback makes the exchange at the end and takes the energy.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Holds one piece over a fire until it is done.</summary>
public class ActionCook : MAction
{
    public ItemData? cooked_item;

    /// <summary>Seconds.</summary>
    public float duration = 0.5f;

    public float energy = 1f;

    public ActionCook()
    {
        title = "Cook";
        iconAction = Icons.Flame;
    }

    public override IEnumerable<IdData?> Products => [cooked_item];

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot, Selectable select) =>
        character.HasEnergy(energy) && IsSpendable(slot);

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        if (character.IsDoingAction() || slot.GetInventory() is not { } inventory) return;

        // Item and index are kept for the callback, because the slot may hold something else by
        // then.
        var raw = slot.GetItem();
        var index = slot.index;
        character.TriggerAnim("Craft", select.Position);
        TheAudio.SFX("craft", GameSounds.Get("sizzle"));
        character.TriggerProgressAction(duration, () =>
        {
            // If the raw piece has left the slot during the wait, nothing is taken, gained or
            // spent.
            if (!inventory.CanSpendAt(index, raw)) return;

            inventory.RemoveItemAt(index, 1);
            character.Inventory.GainItem(cooked_item, 1);
            character.SpendEnergy(energy);
        });
    }
}
