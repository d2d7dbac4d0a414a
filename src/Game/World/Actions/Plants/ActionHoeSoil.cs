using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Turns the hoe on a soil that was clicked, which levels it again.</summary>
public class ActionHoeSoil : AAction
{
    public ActionHoeSoil() => title = "Level the ground";

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        character.Get<PlayerCharacterHoe>().IsAlive(out var hoe) && hoe.CanHoe();

    public override void DoAction(PlayerCharacter character, Selectable select) =>
        character.Get<PlayerCharacterHoe>()!.HoeGround(select.Position);
}
