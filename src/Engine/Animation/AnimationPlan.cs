namespace Quorrin.Engine.Animation;

/// <summary>The numbers are those that are sent.</summary>
public enum ParameterKind : byte { Number = 1, Whole = 3, Flag = 4, Trigger = 9 }

/// <summary>A value that the game sets and that decides which state plays.</summary>
public sealed record AnimationParameter(string Name, ParameterKind Kind, float Start = 0)
{
    public int Hash { get; } = NameHash.Of(Name);
}

/// <summary>
/// Which movements a figure has and what leads from one to the other. Written once and shared by all figures of its kind:
/// <code>
/// var plan = new AnimationPlan().Flag("Move").Trigger("Jump");
/// var body = plan.AddLayer("Body");
/// var idle = body.Add("Idle", idleClip);
/// var walk = body.Add("Walk", walkClip);
/// idle.ChangeTo(walk).When("Move");
/// walk.ChangeTo(idle).Unless("Move");
/// </code>
/// </summary>
public sealed class AnimationPlan
{
    private readonly List<AnimationParameter> _parameters = [];
    private readonly List<AnimationLayer> _layers = [];
    private readonly List<string> _bones = [];
    private readonly HashSet<string> _unknown = [];

    public IReadOnlyList<AnimationParameter> Parameters => _parameters;
    public IReadOnlyList<AnimationLayer> Layers => _layers;

    /// <summary>Every bone that some clip moves.</summary>
    internal IReadOnlyList<string> Bones => _bones;

    public AnimationPlan Flag(string name) => Add(new AnimationParameter(name, ParameterKind.Flag));
    public AnimationPlan Number(string name, float start = 0) => Add(new AnimationParameter(name, ParameterKind.Number, start));
    public AnimationPlan Whole(string name) => Add(new AnimationParameter(name, ParameterKind.Whole));

    /// <summary>Stays set until a change takes it or somebody resets it.</summary>
    public AnimationPlan Trigger(string name) => Add(new AnimationParameter(name, ParameterKind.Trigger));

    /// <summary>Later layers cover earlier ones. The first state added to a layer is where it begins.</summary>
    /// <param name="name">What the layer moves, for people.</param>
    /// <param name="onlyBelow">Bones that it moves, with everything below them; none for the whole figure.</param>
    public AnimationLayer AddLayer(string name, params string[] onlyBelow)
    {
        var layer = new AnimationLayer(this, name, onlyBelow);
        _layers.Add(layer);
        return layer;
    }

    internal int FindParameter(int hash)
    {
        for (var i = 0; i < _parameters.Count; i++)
            if (_parameters[i].Hash == hash) return i;
        return -1;
    }

    /// <summary>The place of a parameter that the plan itself relies on.</summary>
    internal int DemandParameter(string name)
    {
        var index = FindParameter(NameHash.Of(name));
        return index >= 0
            ? index
            : throw new ArgumentException($"The plan has no parameter '{name}'; add it before the first change that asks for it.");
    }

    /// <summary>True once for each name, so that a wrong name in a frame hook does not fill the log.</summary>
    internal bool IsNewUnknown(string name) => _unknown.Add(name);

    internal int IndexOfBone(string name)
    {
        var index = _bones.IndexOf(name);
        if (index >= 0) return index;

        _bones.Add(name);
        return _bones.Count - 1;
    }

    private AnimationPlan Add(AnimationParameter parameter)
    {
        if (FindParameter(parameter.Hash) >= 0) throw new ArgumentException($"The plan has a parameter '{parameter.Name}' already.");

        _parameters.Add(parameter);
        return this;
    }
}
