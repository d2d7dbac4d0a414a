namespace Combat;

/// <summary>One state of a brain.</summary>
public class AIState(string name)
{
    public AIAction[] Actions = [];
    public AITransition[] Transitions = [];

    /// <summary>A limited state runs its actions on entry and then every <see cref="TimeLimit"/> seconds.</summary>
    public bool ShouldBeLimited;
    public float TimeLimit;
    public bool isSkill;

    public Action? Entered;

    public string Name => name;

    public void Enter()
    {
        foreach (var action in Actions) action.OnEnterState();
        foreach (var transition in Transitions) transition.Decision.OnEnterState();
        Entered?.Invoke();
    }

    public void Exit()
    {
        foreach (var action in Actions) action.OnExitState();
        foreach (var transition in Transitions) transition.Decision.OnExitState();
    }
}

/// <summary>Asks a decision where to go; a missing name means to stay.</summary>
public class AITransition(AIDecision decision, string? trueState, string? falseState = null)
{
    /// <summary>The decision is only asked while this holds.</summary>
    public Func<bool>? OnlyIf;

    public AIDecision Decision => decision;

    public string? Choose() => OnlyIf != null && !OnlyIf() ? null : decision.Decide() ? trueState : falseState;
}
