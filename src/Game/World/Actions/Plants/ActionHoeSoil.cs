using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Levels a soil again with the hoe. It has to be chosen: who walks over their field with the hoe in the hand keeps it.</summary>
public class ActionHoeSoil : SAction
{
    public ActionHoeSoil()
    {
        title = "Level it";
        iconAction = Icons.Undo;
    }

    public override bool UndoesWork => true;

    public override bool CanDoAction(PlayerCharacter character, Selectable select) =>
        character.Get<PlayerCharacterHoe>().IsAlive(out var hoe) && hoe.CanHoe();

    public override void DoAction(PlayerCharacter character, Selectable select) =>
        character.Get<PlayerCharacterHoe>()!.HoeGround(select.Position);
}
