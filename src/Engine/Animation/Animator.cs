namespace Quorrin.Engine.Animation;

/// <summary>A state as the network sees it.</summary>
public readonly record struct StateReading(int Hash, float Time);

/// <summary>
/// Moves the bones below its object by an <see cref="AnimationPlan"/>. Parameters can be set at any time, also while it is off;
/// switching it off freezes the pose.
/// </summary>
public sealed class Animator : Component
{
    /// <summary>How long the old pose flows into a state that was ordered with <see cref="Play(string, int, float?)"/>.</summary>
    internal const float PlaySeconds = 0.1f;

    private static readonly List<Animator> s_active = Statics.List<Animator>();

    private AnimatorValues? _values;
    private LayerPlayer[] _layers = [];
    private Skeleton? _skeleton;

    static Animator() => Loop.Animation.Add(MoveAll);

    public AnimationPlan? Plan
    {
        get;
        set
        {
            field = value;
            Rebind();
        }
    }

    public float Speed { get; set; } = 1f;

    /// <summary>A clip has come to one of its marks; handlers get its name.</summary>
    public Signal<string> Marked { get; } = new();

    public int LayerCount => _layers.Length;
    public int ParameterCount => Plan?.Parameters.Count ?? 0;

    public void Set(string name, bool value) => Set(name, value ? 1f : 0f);
    public void Set(string name, int value) => Set(name, (float)value);

    /// <summary>An unknown name does nothing, with one warning.</summary>
    public void Set(string name, float value)
    {
        var index = Find(name);
        if (index >= 0) _values![index] = value;
    }

    /// <summary>By the hash of its name, as the network sends it; an unknown one does nothing.</summary>
    public void Set(int hash, float value)
    {
        var index = Plan?.FindParameter(hash) ?? -1;
        if (index >= 0) _values![index] = value;
    }

    /// <summary>Stays set until a change takes it. A flag goes on for one change in the same way.</summary>
    public void SetTrigger(string name)
    {
        var index = Find(name);
        if (index >= 0) _values!.SetTrigger(index);
    }

    public void SetTrigger(int hash)
    {
        var index = Plan?.FindParameter(hash) ?? -1;
        if (index >= 0) _values!.SetTrigger(index);
    }

    public void ResetTrigger(string name) => Set(name, 0f);

    public float Get(string name)
    {
        var index = Find(name);
        return index < 0 ? 0 : _values![index];
    }

    /// <summary>For flags and triggers.</summary>
    public bool IsSet(string name) => Get(name) != 0;

    public bool Play(string state, int layer = 0, float? time = null) => Play(NameHash.Of(state), layer, time);

    /// <summary>
    /// Starts a state at a part of its motion, from 0 to 1. Without one, a state that is playing goes on and one that has finished starts
    /// again. False when there is no such state.
    /// </summary>
    public bool Play(int hash, int layer = 0, float? time = null) => layer < _layers.Length && _layers[layer].TryPlay(hash, time);

    /// <summary>Back to the beginning: first states, first values, bones at rest.</summary>
    public void Rebind()
    {
        if (_skeleton != null) _skeleton.Rest();
        _skeleton = null;
        _values = Plan == null ? null : new AnimatorValues(Plan);
        _layers = Plan == null ? [] : [.. Plan.Layers.Select(layer => new LayerPlayer(layer, this, _values!))];
    }

    /// <summary>The state of a layer, or during a change the one that is left.</summary>
    public StateReading GetState(int layer)
    {
        var player = _layers[layer];
        return player.Last is { } last ? new(last.Hash, player.LastTime) : new(player.State.Hash, player.Time);
    }

    /// <summary>Where a change leads, or the state itself when there is none.</summary>
    public StateReading GetNextState(int layer) => new(_layers[layer].State.Hash, _layers[layer].Time);

    /// <summary>The clip of <see cref="GetNextState"/>, in a blend the one that counts most; null for a state without movement.</summary>
    public Clip? GetNextClip(int layer) => _layers[layer].State.Motion?.FindMainClip(_values!);

    public bool IsChanging(int layer) => _layers[layer].Last != null;

    /// <summary>Parameters by their place in the plan.</summary>
    public (AnimationParameter Parameter, float Value) GetParameter(int index) => (Plan!.Parameters[index], _values![index]);

    /// <summary>Moves on by hand, for figures that stand outside of the game's time.</summary>
    public void Move(float seconds)
    {
        if (Plan == null) return;

        foreach (var layer in _layers) layer.Move(seconds * Speed);
        _skeleton ??= new Skeleton(Plan, Transform);
        _skeleton.Pose(_layers);
    }

    /// <summary>While this runs, the figure stands as it did at its beginning. For a picture of somebody who never keeps still.</summary>
    public void RunAtRest(Action action)
    {
        if (Plan == null) return;

        var values = new AnimatorValues(Plan);
        _skeleton ??= new Skeleton(Plan, Transform);
        _skeleton.Pose([.. Plan.Layers.Select(layer => new LayerPlayer(layer, this, values))]);
        action();
        _skeleton.Pose(_layers);
    }

    protected internal override void OnEnable() => s_active.Add(this);

    protected internal override void OnDisable() => s_active.Remove(this);

    // Marks may switch animators on and off while this runs.
    private static void MoveAll()
    {
        for (var i = s_active.Count - 1; i >= 0; i--)
            if (i < s_active.Count) s_active[i].Move(Time.Delta);
    }

    private int Find(string name)
    {
        if (Plan == null) return -1;

        var index = Plan.FindParameter(NameHash.Of(name));
        if (index < 0 && Plan.IsNewUnknown(name)) Log.Warning($"The animation has no parameter '{name}'.", this);
        return index;
    }
}
