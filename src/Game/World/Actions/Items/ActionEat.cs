using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Eats or drinks one of a stack.</summary>
public class ActionEat : SAction
{
    public ActionEat()
    {
        title = "Eat";
        iconAction = Icons.Food;
    }

    // Nobody has needs in the hub, so food would only vanish there.
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetItem() is { type: ItemType.Consumable } && slot.GetInventory()!.CanSpendAt(slot.index) && !TheGameplay.Get().isMenuScene;

    public override void DoAction(PlayerCharacter character, ItemSlot slot) =>
        character.Inventory.EatItem(slot.GetInventory()!, slot.index);
}
