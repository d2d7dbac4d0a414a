namespace Quorrin.Engine.Animation;

/// <summary>Leads from one state to another as soon as all its conditions hold. Without any it waits for the end of the clip.</summary>
public sealed class AnimationChange(AnimationPlan plan, AnimationState target)
{
    private enum Test { On, Off, Above, Below }

    private readonly record struct Condition(int Parameter, Test Test, float Limit);

    private readonly List<Condition> _conditions = [];
    private float? _after;

    internal AnimationState Target => target;
    internal float Seconds { get; private set; } = 0.15f;
    internal bool MayRepeat { get; private set; }

    /// <summary>A flag is on, or a trigger was set.</summary>
    public AnimationChange When(string parameter) => Add(parameter, Test.On);

    public AnimationChange Unless(string parameter) => Add(parameter, Test.Off);
    public AnimationChange WhenAbove(string parameter, float limit) => Add(parameter, Test.Above, limit);
    public AnimationChange WhenBelow(string parameter, float limit) => Add(parameter, Test.Below, limit);

    /// <summary>Not before this part of the clip has played; 1 is its end.</summary>
    public AnimationChange After(float part)
    {
        _after = part;
        return this;
    }

    /// <summary>How long one pose flows into the other.</summary>
    public AnimationChange Taking(float seconds)
    {
        Seconds = seconds;
        return this;
    }

    /// <summary>Starts its state anew, also while it is playing.</summary>
    public AnimationChange Repeating()
    {
        MayRepeat = true;
        return this;
    }

    internal bool IsDue(AnimatorValues values, float time)
    {
        if (time < (_after ?? (_conditions.Count == 0 ? 1f : 0f))) return false;

        foreach (var condition in _conditions)
            if (!Holds(condition, values[condition.Parameter])) return false;
        return true;
    }

    /// <summary>Uses up the triggers that led here.</summary>
    internal void Take(AnimatorValues values)
    {
        foreach (var condition in _conditions) values.Take(condition.Parameter);
    }

    private AnimationChange Add(string parameter, Test test, float limit = 0)
    {
        _conditions.Add(new Condition(plan.DemandParameter(parameter), test, limit));
        return this;
    }

    private static bool Holds(in Condition condition, float value) => condition.Test switch
    {
        Test.On => value != 0,
        Test.Off => value == 0,
        Test.Above => value > condition.Limit,
        _ => value < condition.Limit,
    };
}
