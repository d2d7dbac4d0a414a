/*
 * Starts the take animation toward the diamond, then leaves the report to a callback handed over
 * with the half-second duration.
 */
using Quorrin.Engine.Interface;

namespace KorvelEngine;

/// <summary>Bends down for a diamond of the hunt and reports it.</summary>
public class ActionClaimDiamond : SAction
{
    private const float TakeSeconds = 0.5f;

    public ActionClaimDiamond()
    {
        title = "Take";
        iconAction = Icons.Hand;
    }

    public override void DoAction(PlayerCharacter character, Selectable select)
    {
        var diamond = select.Get<Diamond>();
        if (diamond == null) return;

        character.TriggerAnim("Take", diamond.Position);
        character.TriggerAction(TakeSeconds, () =>
        {
            // Checked again because the diamond may have gone while the action was running.
            if (diamond != null) diamond.UpdateProgress();
        });
    }
}
