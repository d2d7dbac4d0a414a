/*
 * Makes a pet follow its master; it is offered to the master alone and only while the pet is not
 * following, the reverse of the condition in ActionPetStay.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Calls one's pet to heel.</summary>
public class ActionPetFollow : SAction
{
    public ActionPetFollow()
    {
        title = "Follow";
        iconAction = Icons.Paw;
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Get<Pet>().IsAlive(out var pet) && pet.GetMaster() == character && !pet.IsFollow();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (select.Get<Pet>().IsAlive(out var pet)) pet.Follow();
    }
}
