using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Casts a line at a fishing place.</summary>
public class ActionFish : SAction
{
    /// <summary>One of these has to be in the hand.</summary>
    public GroupData? fishing_rod;

    public ActionFish()
    {
        title = "Cast the line";
        iconAction = Icons.Waves;
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Object.Has<ItemProvider>() && select.Get<ItemProvider>()!.HasItem()
        && character.EquipData.HasItemInGroup(fishing_rod) && !character.IsSwimming();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        character.StopMove();
        character.FaceTorward(select.Position);
        character.FishItem(select.Get<ItemProvider>(), 1);
    }
}
