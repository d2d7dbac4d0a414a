/*
 * Picking has two stages: DoAction turns away a busy character or a full backpack, then a
 * half-second action ends in a callback that spends energy and lets the plant hand over its fruit.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Picks the fruit of a plant.</summary>
public class ActionHarvest : AAction
{
    public float energy = 1f;

    private const float Seconds = 0.5f;

    public ActionHarvest() => title = "Harvest";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Get<Plant>().IsAlive(out var plant) && plant.HasFruit() && character.HasEnergy(energy);

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var plant = select.Get<Plant>();
        if (plant == null || character.IsDoingAction()) return;

        // Room for one fruit is checked before the animation, so a full backpack costs neither
        // time nor energy.
        if (!character.Inventory.CanTakeItem(plant.fruit, 1))
        {
            PlayerCharacterInventory.ShowBackpackFull();
            return;
        }

        character.TriggerAnim(static named => named.take_anim, plant.Position);
        character.TriggerAction(Seconds, () =>
        {
            if (plant == null) return;

            character.SpendEnergy(energy);
            plant.Harvest(character);
        });
    }
}
