using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lets the player choose a place for one seed. Seed and energy are spent when it is in the ground.</summary>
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
        if (slot.GetItem() is not { plant_data: { } plant } seeds || slot.GetInventory() is not { } inventory) return;

        var index = slot.index;
        character.Crafting.CraftPlantBuildMode(plant, 0, false, _ =>
        {
            character.SpendEnergy(energy);
            inventory.RemoveItemAt(index, 1);
        });
        if (!character.IsBuildMode()) return;

        character.Crafting.BuildOnlyIf(() => inventory.CanSpendAt(index, seeds));
        TheAudio.SFX("craft", GameSounds.Get(seeds.craft_sound));
    }
}
