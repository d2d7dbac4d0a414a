/*
 * Gives a pet without a master to the player who uses it.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Makes a stray one's own.</summary>
public class ActionPetTame : SAction
{
    public ActionPetTame()
    {
        title = "Tame";
        iconAction = Icons.Heart;
    }

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        select.Get<Pet>().IsAlive(out var pet) && !pet.HasMaster();

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        if (!select.Get<Pet>().IsAlive(out var pet)) return;

        // The animation only accompanies the taming, which takes effect at once and does not wait
        // for it.
        character.TriggerAnim("Take", pet.Position);
        pet.TamePet(character);
    }
}
