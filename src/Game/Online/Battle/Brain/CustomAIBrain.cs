/*
 * Runs a state's actions at most once per action interval and then asks its decisions, unless the
 * skill action still has execution time left.
 */
using Combat;
using Combat.Addons;
using Quorrin.Engine;

/// <summary>A brain that holds limited states to their pace, and decides nothing while a skill runs.</summary>
public class CustomAIBrain : AIBrain
{
    public CharacterUseWeaponSkill CharacterUseWeaponSkill = null!;
    public CustomAIUseWeaponSkill AIUseWeaponSKill = null!;

    private AIState? _previousState;

    protected override void Think(AIState state)
    {
        var elapsed = Time.Now - LastActionsAt;
        // With a limit of 0.4, the same state acts again only after more than 0.4 seconds; a new
        // state need not wait that long.
        var isHeldBack = state.ShouldBeLimited && elapsed <= state.TimeLimit && state == _previousState;
        if (elapsed > ActionInterval && !isHeldBack)
        {
            if (!state.ShouldBeLimited || !state.isSkill) DecisionInterval = 0;
            RunActions(state);
            _previousState = state;
        }

        if (IsBrainActive && Time.Now - LastDecisionsAt > DecisionInterval && AIUseWeaponSKill.timeExecute <= 0) RunDecisions(state);
    }
}
