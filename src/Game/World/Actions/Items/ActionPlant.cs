using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lets the player choose beds for seeds, one after the other, or a place for one tree. Each is paid at its end.</summary>
public class ActionPlant : SAction
{
    public float energy = 2f;

    public ActionPlant()
    {
        title = "Sow";
        iconAction = Icons.Sprout;
    }

    public override bool HappensInWorld => true;

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) => slot.GetItem() is { plant_data: not null }
        && slot.GetInventory()!.CanSpendAt(slot.index) && !TheGameplay.Get().isMenuScene && character.HasEnergy(energy);

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetItem() is not { plant_data: not null } seeds || slot.GetInventory() is not { } inventory) return;

        ChooseSpot(character, inventory, slot.index, seeds);
        if (character.IsBuildMode()) TheAudio.SFX("craft", GameSounds.Get(seeds.craft_sound));
    }

    private void ChooseSpot(PlayerCharacter character, InventoryData inventory, int index, ItemData seeds)
    {
        character.Crafting.CraftPlantBuildMode(seeds.plant_data!, 0, false, _ =>
        {
            character.SpendEnergy(energy);
            inventory.RemoveItemAt(index, 1);
            SowOn(character, inventory, index, seeds);
        });
        character.Crafting.BuildOnlyIf(() => inventory.CanSpendAt(index, seeds));
    }

    // Who has tilled several beds sows them all.
    private void SowOn(PlayerCharacter character, InventoryData inventory, int index, ItemData seeds)
    {
        // Trees grow on any lawn, so the clicks of somebody who walks on would all plant one.
        if (seeds.plant_data!.is_tree) return;

        if (!inventory.CanSpendAt(index, seeds)) index = inventory.GetFirstItemSlot(seeds.id, int.MaxValue);
        if (!inventory.CanSpendAt(index, seeds)) PlayerMessage.Show("That was the last seed");
        else if (!character.HasEnergy(energy)) PlayerMessage.ShowBad("You are too tired. Rest a moment.");
        else
        {
            ChooseSpot(character, inventory, index, seeds);
            character.Crafting.GoOn();
        }
    }
}
