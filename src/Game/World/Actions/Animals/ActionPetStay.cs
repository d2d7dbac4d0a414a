/*
 * Stops a pet from following its master; it is offered to the master alone and only while the pet
 * follows, the reverse of the condition in ActionPetFollow.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Tells one's pet to wait here.</summary>
public class ActionPetStay : SAction
{
    public ActionPetStay()
    {
        title = "Stay";
        iconAction = Icons.Hand;
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Get<Pet>().IsAlive(out var pet) && pet.GetMaster() == character && pet.IsFollow();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (select.Get<Pet>().IsAlive(out var pet)) pet.StopFollow();
    }
}
