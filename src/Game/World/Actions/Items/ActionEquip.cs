/*
 * Equips an item from an inventory slot, or puts a worn one away, depending on the kind of slot it
 * is used on.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Puts something on, or takes it off when it is worn.</summary>
public class ActionEquip : SAction
{
    public ActionEquip()
    {
        title = "Equip";
        iconAction = Icons.Hanger;
    }

    public override string GetTitle(ItemSlot slot) => slot is EquipSlotUI ? Languages.Translate("Take off") : localizedTitle;

    /// <summary>
    /// Equipment that still lies in a gift inventory can't be put on from there.
    /// </summary>
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetItem() is { type: ItemType.Equipment } && slot.GetInventory() is { type: not InventoryType.Gift };

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot is EquipSlotUI worn) character.Inventory.PutAway(worn.equip_slot);
        else character.Inventory.EquipItem(slot.GetInventory()!, slot.index);
    }
}
