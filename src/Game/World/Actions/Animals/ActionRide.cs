/*
 * Seats a player who has a Riding part on a living animal.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Mounts an animal.</summary>
public class ActionRide : SAction
{
    public ActionRide()
    {
        title = "Ride";
        iconAction = Icons.Paw;
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        character.Riding != null && select.Get<AnimalRide>().IsAlive(out var animal) && !animal.IsDead();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        // Readiness is asked first, so when it refuses the deed the animal is not mounted.
        if (character.Readiness.TryBegin(Deed.Ride) && character.Riding != null) character.Riding.RideAnimal(select.Get<AnimalRide>());
    }
}
