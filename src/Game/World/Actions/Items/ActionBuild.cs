using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Sets the building or the animal of an item down in front of the avatar.</summary>
public class ActionBuild : SAction
{
    public ActionBuild()
    {
        title = "Set up";
        iconAction = Icons.Hammer;
    }

    // There is no ground to build on in the hub.
    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) => !TheGameplay.Get().isMenuScene;

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (slot.GetItem() is { } item && (item.construction_data != null || item.character_data != null))
            character.Inventory.BuildItem(slot.GetInventory()!, slot.index);
    }
}
