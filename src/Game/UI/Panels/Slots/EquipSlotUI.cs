/*
 * Has the EquipPanel above it explain this slot while the pointer is over it, on top of the usual
 * slot handling.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>The slot for one place on the body.</summary>
public class EquipSlotUI : ItemSlot
{
    public EquipSlot equip_slot;

    public override bool Handles(PointerAct act) => base.Handles(act) || act is PointerAct.Enter or PointerAct.Exit;

    public override void OnPointer(PointerEvent happened)
    {
        base.OnPointer(happened);
        if (GetParent() is not EquipPanel panel) return;

        if (happened.Act == PointerAct.Enter) panel.Explain(this);
        // A press ends the explanation too.
        if (happened.Act is PointerAct.Exit or PointerAct.Down) panel.Explain(null);
    }
}
