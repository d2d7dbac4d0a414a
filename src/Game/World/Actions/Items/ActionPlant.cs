using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Puts one seed into the ground in front of the avatar.</summary>
public class ActionPlant : SAction
{
    public float energy = 2f;

    public ActionPlant()
    {
        title = "Sow";
        iconAction = Icons.Sprout;
    }

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) =>
        slot.GetItem() is { plant_data: not null } && !TheGameplay.Get().isMenuScene
        && (!character.Get<PlayerCharacterAttribute>().IsAlive(out var needs)
            || needs.GetAttributeValue(AttributeType.Energy) >= energy);

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (!CanDoAction(character, slot)) return;

        var seeds = slot.GetInventoryItem();
        character.Inventory.BuildItem(slot.GetInventory()!, slot.index);
        if (slot.GetInventoryItem() == seeds) return;

        if (character.Get<PlayerCharacterAttribute>().IsAlive(out var needs)) needs.AddAttribute(AttributeType.Energy, -energy);
    }
}
