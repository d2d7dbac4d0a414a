/*
 * Collects an animal's product without using up an item, by playing an animation towards the
 * animal and leaving the collecting to a delayed action.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Takes what an animal has ready, such as wool.</summary>
public class ActionCollectProduct : AAction
{
    public ActionCollectProduct() => title = "Collect";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Get<AnimalLivestock>().IsAlive(out var animal) && animal.HasProduct();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (!select.Get<AnimalLivestock>().IsAlive(out var animal)) return;

        character.TriggerAnim("Take", animal.Position);
        character.TriggerAction(0.5f, () =>
        {
            // The animal may have vanished between the start of the animation and this moment.
            if (animal != null) animal.CollectProduct(character);
        });
    }
}
