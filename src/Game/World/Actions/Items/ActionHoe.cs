using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tills the ground in front of the avatar with the hoe in its hand.</summary>
public class ActionHoe : SAction
{
    public float hoe_range = 1f;

    private const float Seconds = 0.8f;
    private const float BedRadius = 0.7f;

    public ActionHoe()
    {
        title = "Till the ground";
        iconAction = Icons.Sprout;
    }

    public override bool HappensInWorld => true;

    public override bool CanDoAction(PlayerCharacter character, ItemSlot slot) => slot is EquipSlotUI && !TheGameplay.Get().isMenuScene;

    public override void DoAction(PlayerCharacter character, ItemSlot slot)
    {
        var point = character.Position + character.GetFacing() * hoe_range;
        if (ConstructionData.Get("soil") is { } soil && CraftData.CountSceneObjects(soil, point, BedRadius) == 0)
            character.TriggerProgressAction(Seconds, () => Construction.Create(soil, point));
        character.EquipData.AddItemDurability(slot.index, -1);
    }
}
