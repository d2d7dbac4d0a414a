/*
 * Digging is timed: DoAction picks its target when the action starts and hands Begin a callback
 * that applies the result after 1.5 seconds. ActionDigAuto goes through Begin too, so both share
 * the busy check, animation, sound and duration.
 */
using System.Numerics;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Digs with the tool in the hand: the nearest dig spot, or else the nearest plant.</summary>
public class ActionDig : SAction
{
    public float dig_range = 2f;
    public float energy = 1f;

    private const float Seconds = 1.5f;

    public ActionDig()
    {
        title = "Dig";
        iconAction = Icons.Sprout;
    }

    public override bool HappensInWorld => true;

    /// <summary>The movement, the sound and the bar of digging.</summary>
    public static void Begin(PlayerCharacter character, Vector3 place, Action finished)
    {
        if (character.IsDoingAction()) return;

        character.TriggerAnim(static named => named.dig_anim, place);
        character.TriggerProgressAction(Seconds, finished);
        TheAudio.SFX("plant", GameSounds.Get("shovel"));
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot is EquipSlotUI && !TheGameplay.Get().isMenuScene && character.HasEnergy(energy);

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        var spot = DigSpot.GetNearest(character.Position, dig_range);
        // A dig spot in range leaves the plant null, so one dig never affects both. With neither
        // in range the character digs where it stands, and still pays energy and durability.
        var plant = spot != null ? null : Plant.GetNearest(character.Position, dig_range);
        var index = slot.index;
        var tool = slot.GetInventoryItem();

        Begin(character, spot != null ? spot.Position : plant != null ? plant.Position : character.Position, () =>
        {
            // The slot may hold something else once the bar ends. A different item id there ends
            // the dig without effect or cost.
            if (character.EquipData.GetItem(index)?.item_id != tool?.item_id) return;

            if (spot != null) spot.Dig();
            if (plant != null) plant.Kill();
            character.SpendEnergy(energy);
            character.EquipData.AddItemDurability(index, -1);
        });
    }
}
