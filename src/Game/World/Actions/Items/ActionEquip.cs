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

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetItem() is { type: ItemType.Equipment } && slot.GetInventory() is { type: not InventoryType.Gift };

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot is not EquipSlotUI worn) character.Inventory.EquipItem(slot.GetInventory()!, slot.index);
        else if (character.InventoryData.GetFirstEmptySlot() is >= 0 and var empty)
            character.Inventory.UnequipItemTo(worn.equip_slot, empty);
        else PlayerCharacterInventory.ShowBackpackFull();
    }
}
