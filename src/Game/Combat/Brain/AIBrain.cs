/*
 * Runs a state machine for one fighter. The first frame enters the first state; after that, each
 * frame applies the scheduled transitions that are due, then runs the current state's actions,
 * then asks its transitions where to go. Actions and decisions read the target and the time in
 * state from here, and a decision may set the target.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat;

/// <summary>Steers a computer fighter: named states, each with actions that are performed and transitions that lead on.</summary>
[HookOrder(-60)]
public class AIBrain : Script
{
    /// <summary>The first is where it begins.</summary>
    public List<AIState> States = [];

    public bool IsBrainActive = true;

    /// <summary>Seconds between two runs of the actions, and of the decisions.</summary>
    public float ActionInterval;
    /// <summary>
    /// At 0 they run every frame in which the brain thinks.
    /// </summary>
    public float DecisionInterval;

    public SceneObject? Target;

    private readonly List<(double At, string State)> _scheduled = [];
    private Fighter _fighter = null!;

    public AIState? CurrentState { get; private set; }
    public float TimeInState { get; private set; }
    public Vector3 LastKnownTargetPosition { get; private set; }

    /// <summary>
    /// Negative infinity lets the first run pass any interval. A change of state does not reset it.
    /// </summary>
    protected double LastActionsAt { get; set; } = double.NegativeInfinity;
    protected double LastDecisionsAt { get; set; } = double.NegativeInfinity;

    protected override void OnCreate() => _fighter = GetAbove<Fighter>()!;

    protected override void OnFirstFrame() => TransitionToState(States[0].Name);

    protected sealed override void OnFrame()
    {
        // Time in state stands still too while any of these holds; scheduled transitions that fall
        // due wait.
        if (!IsBrainActive || CurrentState == null || Time.Delta <= 0 || _fighter.IsDead || !Match.RunsRules) return;

        RunScheduled();
        Think(CurrentState);
        TimeInState += Time.Delta;
        if (Target != null) LastKnownTargetPosition = Target.Position;
    }

    public AIState? FindState(string name)
    {
        foreach (var state in States)
            if (state.Name == name) return state;
        return null;
    }

    /// <summary>The present state is not entered again.</summary>
    public void TransitionToState(string name)
    {
        if (name == CurrentState?.Name) return;

        CurrentState?.Exit();
        CurrentState = FindState(name) ?? throw new InvalidOperationException($"{this} has no state '{name}'.");
        // Set before entering, so that the hooks already see the new state and a time of 0.
        TimeInState = 0;
        CurrentState.Enter();
    }

    /// <summary>Happens whatever state it is in by then.</summary>
    public void TransitionAfter(float seconds, string name) => _scheduled.Add((Time.Now + seconds, name));

    protected virtual void Think(AIState state)
    {
        if (Time.Now - LastActionsAt > ActionInterval) RunActions(state);
        if (Time.Now - LastDecisionsAt > DecisionInterval) RunDecisions(state);
    }

    protected void RunActions(AIState state)
    {
        LastActionsAt = Time.Now;
        foreach (var action in state.Actions) action.PerformAction();
    }

    /// <summary>The first transition that names another state wins.</summary>
    protected void RunDecisions(AIState state)
    {
        LastDecisionsAt = Time.Now;
        foreach (var transition in state.Transitions)
        {
            // Any name ends the search, even the present state's, which then changes nothing.
            if (transition.Choose() is not { } next) continue;

            TransitionToState(next);
            return;
        }
    }

    private void RunScheduled()
    {
        for (var i = 0; i < _scheduled.Count; i++)
        {
            var (at, state) = _scheduled[i];
            if (Time.Now < at) continue;

            // Removed before the transition, whose hooks may schedule more; stepping back keeps
            // the entry that moves up from being skipped.
            _scheduled.RemoveAt(i--);
            TransitionToState(state);
        }
    }
}
