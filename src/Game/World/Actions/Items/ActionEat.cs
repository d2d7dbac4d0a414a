using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Eats or drinks one of a stack.</summary>
public class ActionEat : SAction
{
    public ActionEat() => (title, iconAction) = ("Eat", Icons.Food);

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) => slot.GetItem() is { type: ItemType.Consumable };
    public override void DoAction(PlayerCharacter character, ItemSlot slot) => character.Inventory.EatItem(slot.GetInventory()!, slot.index);
}
