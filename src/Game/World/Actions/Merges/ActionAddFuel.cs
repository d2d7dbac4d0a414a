/*
 * Feeds a Firepit with the amount that the fire itself sets, whichever item is burnt.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lays one piece on a fire.</summary>
public class ActionAddFuel : MAction
{
    public ActionAddFuel()
    {
        title = "Put on the fire";
        iconAction = Icons.Plus;
    }

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        var fire = select.Get<Firepit>();
        // Checked before the fuel is added, so that a piece that can't be spent feeds nothing.
        if (fire == null || !IsSpendable(slot)) return;

        fire.AddFuel(fire.wood_add_fuel);
        slot.GetInventory()!.RemoveItemAt(slot.index, 1);
        TheAudio.SFX("furnace", GameSounds.Get("fire"));
    }
}
