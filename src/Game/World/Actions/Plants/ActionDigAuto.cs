/*
 * A clicked dig spot is opened with the timing of ActionDig.Begin, whose callback digs, takes
 * energy and wears the tool by one only at the end.
 */
namespace KorvelEngine;

/// <summary>Opens the dig spot that was clicked.</summary>
public class ActionDigAuto : AAction
{
    /// <summary>One of these has to be in the hand.</summary>
    public GroupData? required_item;
    public float energy = 1f;

    public ActionDigAuto() => title = "Dig";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        character.EquipData.HasItemInGroup(required_item) && character.HasEnergy(energy);

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var spot = select.Get<DigSpot>();
        if (spot == null) return;

        ActionDig.Begin(character, spot.Position, () =>
        {
            // The spot or the tool may be gone by the time the bar ends, and then nothing is dug
            // or spent.
            if (spot == null || character.EquipData.GetFirstItemInGroup(required_item)?.GetItem() is not { } shovel) return;

            spot.Dig();
            character.SpendEnergy(energy);
            character.EquipData.AddItemDurability((int)shovel.equip_slot, -1);
        });
    }
}
