namespace Quorrin.Engine.Animation;

/// <summary>One of several state machines that move the same figure: the whole body, or only the arm that waves.</summary>
public sealed class AnimationLayer
{
    private readonly List<AnimationState> _states = [];

    public string Name { get; }
    public IReadOnlyList<AnimationState> States => _states;

    internal AnimationPlan Plan { get; }
    internal string[] OnlyBelow { get; }
    internal List<AnimationChange> FromAny { get; } = [];

    internal AnimationLayer(AnimationPlan plan, string name, string[] onlyBelow)
    {
        Plan = plan;
        Name = name;
        OnlyBelow = onlyBelow;
    }

    public AnimationState Add(string name, Clip clip) => Add(name, new ClipMotion(clip));

    /// <summary>A state without a motion leaves the figure to the layers below.</summary>
    public AnimationState Add(string name, Motion? motion = null)
    {
        var state = new AnimationState(this, name, motion);
        if (Find(state.Hash) != null) throw new ArgumentException($"Layer '{Name}' has a state '{name}' already.");

        motion?.Join(Plan);
        _states.Add(state);
        return state;
    }

    /// <summary>A change that can happen in any state but the one it leads to.</summary>
    public AnimationChange ChangeFromAnyTo(AnimationState state)
    {
        var change = new AnimationChange(Plan, state);
        FromAny.Add(change);
        return change;
    }

    internal AnimationState? Find(int hash)
    {
        foreach (var state in _states)
            if (state.Hash == hash) return state;
        return null;
    }
}
