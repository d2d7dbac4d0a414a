namespace KorvelEngine;

/// <summary>Says what it takes to fish here: a rod in the hand, and for who has one, dry feet.</summary>
public class ActionTellFishing : ActionExplain
{
    public GroupData? fishing_rod;

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (character.IsSwimming() && character.EquipData.HasItemInGroup(fishing_rod))
            PlayerMessage.ShowBad(AvatarReadiness.Explain(Hindrance.Water));
        else base.DoAction(character, select);
    }
}
