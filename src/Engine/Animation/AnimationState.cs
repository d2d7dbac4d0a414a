namespace Quorrin.Engine.Animation;

/// <summary>A movement that plays until a change leads to another one.</summary>
public sealed class AnimationState(AnimationLayer layer, string name, Motion? motion)
{
    public string Name => name;
    public int Hash { get; } = NameHash.Of(name);
    public float Speed { get; set; } = 1f;

    internal Motion? Motion => motion;
    internal List<AnimationChange> Changes { get; } = [];
    internal int SpeedParameter { get; private set; } = -1;

    /// <summary>Called with true when the state begins and with false when it ends.</summary>
    internal Action<Animator, bool>? Held { get; private set; }

    /// <summary>Changes are tried in the order in which they were added.</summary>
    public AnimationChange ChangeTo(AnimationState state)
    {
        var change = new AnimationChange(layer.Plan, state);
        Changes.Add(change);
        return change;
    }

    /// <summary>A number parameter multiplies the speed.</summary>
    public AnimationState SpeedFrom(string parameter)
    {
        SpeedParameter = layer.Plan.DemandParameter(parameter);
        return this;
    }

    /// <summary>
    /// While the state plays, a switch of a component on the figure is on: <c>attack.Holds&lt;Walker&gt;((walker, on) => walker.IsLocked =
    /// on)</c>.
    /// </summary>
    public AnimationState Holds<T>(Action<T, bool> set) where T : class
    {
        Held += (animator, on) =>
        {
            var component = animator.GetBelow<T>(inactiveToo: true) ?? animator.GetAbove<T>(inactiveToo: true);
            if (component != null) set(component, on);
        };
        return this;
    }
}
