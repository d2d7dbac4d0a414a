using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tills the ground in front of the avatar with the hoe in its hand.</summary>
public class ActionHoe : SAction
{
    public float hoe_range = 1f;

    public ActionHoe()
    {
        title = "Till the ground";
        iconAction = Icons.Sprout;
    }

    public override bool HappensInWorld => true;

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) => slot is EquipSlotUI && !TheGameplay.Get().isMenuScene;

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        if (character.Get<PlayerCharacterHoe>().IsAlive(out var hoe)) hoe.HoeAhead(hoe_range);
    }
}
