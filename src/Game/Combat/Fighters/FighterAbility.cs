using Quorrin.Engine;

namespace Combat;

/// <summary>One thing that a fighter can do. Its fighter calls it in every frame, in the order in which the abilities were added.</summary>
public abstract class FighterAbility : Script
{
    public bool IsPermitted = true;
    public FeedbackList? StartFeedback;
    public FeedbackList? StopFeedback;

    public Fighter Fighter { get; private set; } = null!;

    protected bool IsNormal => Fighter.Condition.Current == FighterCondition.Normal;

    protected sealed override void OnCreate()
    {
        Fighter = GetAbove<Fighter>()!;
        Initialize();
    }

    /// <summary>Only called for a fighter that has an input.</summary>
    public virtual void HandleInput() { }

    public virtual void ProcessAbility() { }

    /// <summary>The fighter died or starts anew.</summary>
    public virtual void ResetAbility() { }

    protected virtual void Initialize() { }
}
