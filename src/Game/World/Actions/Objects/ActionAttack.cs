using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Attacks a thing that a click would rather use.</summary>
public class ActionAttack : SAction
{
    public ActionAttack()
    {
        title = "Attack";
        iconAction = Icons.Sword;
    }

    public override void DoAction(PlayerCharacter character, Selectable select) => character.Attack(select.GetDestructible());
}
