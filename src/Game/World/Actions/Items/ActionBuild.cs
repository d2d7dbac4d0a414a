using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Lets the player choose a place for the building or the animal of an item. The item is used up when it stands.</summary>
public class ActionBuild : SAction
{
    public ActionBuild()
    {
        title = "Set up";
        iconAction = Icons.Hammer;
    }

    public override bool HappensInWorld => true;

    // There is no ground to build on in the hub.
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        !TheGameplay.Get().isMenuScene && slot.GetInventory()?.CanSpendAt(slot.index) == true;

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetItem() is not { } item || slot.GetInventory() is not { } inventory) return;

        var index = slot.index;
        if (item.construction_data is { } construction) character.Crafting.CraftConstructionBuildMode(construction, false, UseUp);
        else if (item.character_data is { } animal) character.Crafting.CraftCharacterBuildMode(animal, false, UseUp);
        if (!character.IsBuildMode()) return;

        character.Crafting.BuildOnlyIf(() => inventory.CanSpendAt(index, item));
        TheAudio.SFX("craft", GameSounds.Get(item.craft_sound));

        void UseUp(Buildable built)
        {
            if (item.HasDurability() && PlayerData.LoadLast().GetConstructed(built.GetUID()) is { } saved)
                saved.durability = inventory.GetItem(index)!.durability;
            inventory.RemoveItemAt(index, 1);
        }
    }
}
