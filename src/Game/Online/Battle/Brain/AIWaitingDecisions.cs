using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>True until a time has been counted down by asking. Entering a state starts the time anew if it has run out.</summary>
public class AIDecisionIsOnCooldown : AIDecision
{
    /// <summary>In seconds.</summary>
    public float CooldownTime = 3;
    public float cooldownTimeCounter;

    public override bool Decide() => IsOnCooldown();

    public bool IsOnCooldown() => (cooldownTimeCounter -= Time.Delta) > 0;

    public override void OnEnterState()
    {
        base.OnEnterState();
        if (cooldownTimeCounter <= 0) cooldownTimeCounter = CooldownTime;
    }
}

/// <summary>True when somebody has marked the job as finished.</summary>
public class AIDecisionUntilJobDone : AIDecision
{
    public bool shouldResetOnExit;
    public bool isJobFinished;

    public override bool Decide() => isJobFinished;

    public override void OnExitState()
    {
        base.OnExitState();
        if (shouldResetOnExit) isJobFinished = false;
    }
}

/// <summary>True while no state that uses it is the current one.</summary>
public class CustomAIDecisionUntilJobDone : AIDecisionUntilJobDone
{
    public override bool Decide() => !IsInProgress;
}

/// <summary>A transition that carries further state names. The brain does not read them.</summary>
public class AITransitionMultipleStateChoice(AIDecision decision, string? trueState, string? falseState = null)
    : AITransition(decision, trueState, falseState)
{
    public List<string> StateNames = [];
}
