/*
 * Plants and soils are watered along one path: CanDoAction wants energy, something dry and an
 * equipped item of the required group, DoAction repeats that check and starts a one-second bar,
 * and Finish waters and charges.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Waters a plant or a soil. Can and energy are spent at the end, so giving up costs nothing.</summary>
public class ActionWaterPlant : AAction
{
    /// <summary>One of these has to be in the hand.</summary>
    public GroupData? required_item;
    public float energy = 1f;

    public const float Seconds = 1f;

    public ActionWaterPlant() => title = "Water it";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        character.HasEnergy(energy) && IsDry(select) && character.EquipData.HasItemInGroup(required_item);

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (!CanDoAction(character, select) || character.IsDoingAction()) return;

        character.TriggerAnim(static named => named.water_anim, select.Position, Seconds + Pouring.AfterSeconds);
        character.TriggerProgressAction(Seconds, () => Finish(character, select));
    }

    /// <summary>
    /// A living plant decides alone: if it has water, the answer is no even when its object also
    /// has dry soil. Soil is asked only where no living plant is found.
    /// </summary>
    private static bool IsDry(Selectable select) =>
        select.Get<Plant>().IsAlive(out var plant) ? !plant.HasWater() : select.Get<Soil>().IsAlive(out var soil) && !soil.IsWatered();

    private void Finish(PlayerCharacter character, Selectable select)
    {
        if (select == null || character.EquipData.GetFirstItemInGroup(required_item)?.GetItem() is not { } can) return;

        if (select.Get<Plant>().IsAlive(out var plant)) plant.Water();
        if (select.Get<Soil>().IsAlive(out var soil)) soil.Water();

        character.SpendEnergy(energy);
        // A can that counts its uses loses one. With any other durability type the whole item is
        // used up and leaves its slot.
        if (can.durability_type == DurabilityType.UsageCount) character.EquipData.AddItemDurability((int)can.equip_slot, -1);
        else character.Inventory.RemoveEquipItem(can.equip_slot);
    }
}
