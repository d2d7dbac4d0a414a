/*
 * Trades one container from the player's stack for an animal's product, in a delayed action that
 * checks its conditions again before it takes anything.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Fills an empty container with what an animal has ready, such as milk.</summary>
public class ActionCollectProductFill : MAction
{
    public ActionCollectProductFill()
    {
        title = "Collect";
        iconAction = Icons.WaterDrop;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot, Selectable select) =>
        base.CanDoAction(character, slot, select) && select.Get<AnimalLivestock>().IsAlive(out var animal) && animal.HasProduct();

    public override void DoAction(PlayerCharacter character, ItemSlot slot, Selectable select)
    {
        if (!CanDoAction(character, slot, select) || slot.GetInventory() is not { } inventory) return;

        var animal = select.Get<AnimalLivestock>()!;
        // Place and entry are noted now, because the slot may show something else when the action
        // runs. If the entry there has changed, or the product is gone, no container is used up.
        var index = slot.index;
        var container = inventory.GetItem(index);
        character.TriggerAnim("Take", animal.Position);
        character.TriggerAction(0.5f, () =>
        {
            if (animal == null || !animal.HasProduct() || inventory.GetItem(index) != container) return;

            inventory.RemoveItemAt(index, 1);
            animal.CollectProduct(character);
        });
    }
}
