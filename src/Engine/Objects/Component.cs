using System.Numerics;

namespace Quorrin.Engine;

/// <summary>
/// A part of a scene object. It belongs to one object for life; one made with <c>new</c> belongs to none, gets no hooks and is never found.
/// </summary>
public abstract class Component : SceneThing
{
    private SceneObject? _object;
    private bool _enabled = true;
    private CancellationTokenSource? _end;

    internal readonly ComponentClass Class;
    internal int ClassIndex = -1;
    internal int FrameIndex = -1, StepIndex = -1, LateIndex = -1;
    internal bool IsCreated, IsOn, IsOffForGood, HasEnded, HadFirstFrame, IsWaitingForFirstFrame;
    internal List<Routine>? Routines;

    protected Component() => Class = ComponentClass.Of(GetType());

    /// <summary>The object it belongs to; null for one made with <c>new</c>.</summary>
    public SceneObject Object
    {
        get
        {
            DemandAlive();
            return _object!;
        }
        internal set => _object = value;
    }

    public Transform Transform => Object.Transform;
    public string Name => Object.Name;

    public Vector3 Position { get => Transform.Position; set => Transform.Position = value; }
    public Quaternion Rotation { get => Transform.Rotation; set => Transform.Rotation = value; }

    /// <summary>
    /// Its own switch. Off, it gets no first-frame, frame, step and late hooks; calls, events, contacts and routines go on.
    /// </summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value) return;

            _enabled = value;
            if (_object is not null && !IsDestroyed) Lifecycle.Refresh(this);
        }
    }

    /// <summary>Enabled, on an object that is active together with everything above it.</summary>
    public bool IsActiveAndEnabled => _enabled && !IsDestroyed && _object is { IsActiveInHierarchy: true };

    public T? Get<T>() where T : class => Object.Get<T>();
    public T? GetBelow<T>(bool inactiveToo = false) where T : class => Object.GetBelow<T>(inactiveToo);
    public T? GetAbove<T>(bool inactiveToo = false) where T : class => Object.GetAbove<T>(inactiveToo);

    /// <summary>Fires when this component is destroyed; for requests and other work that should end with it.</summary>
    public CancellationToken UntilDestroyed => (_end ??= new CancellationTokenSource()).Token;

    /// <summary>Removes this component at the end of the frame; its object stays.</summary>
    public void Destroy() => Lifecycle.QueueDestroy(this);

    /// <summary>Removes this component within the call, for the few who cannot wait for the end of the frame.</summary>
    public void DestroyNow() => Lifecycle.Destroy(this);

    /// <summary>
    /// Starts an async method that lives as long as this component. It runs to its first wait within the call, continues on the main
    /// thread, also while the component is disabled, and ends silently with the component or when it is stopped.
    /// </summary>
    public Routine StartRoutine(Func<Task> body) => Routine.Start(this, body);

    internal void End()
    {
        StopRoutines();
        if (_end is null) return;

        _end.Cancel();
        _end.Dispose();
    }

    /// <summary>Stops all routines of this component; what follows their present wait never runs.</summary>
    public void StopRoutines()
    {
        if (Routines == null) return;
        for (var i = Routines.Count - 1; i >= 0; i--) Routines[i].Stop();
    }

    /// <summary>Calls back after seconds of game time, unless this component has gone by then.</summary>
    public Routine Delay(float seconds, Action action) => StartRoutine(async () =>
    {
        await Wait.Seconds(seconds);
        action();
    });

    /// <summary>
    /// Calls back again and again, in game time, until it is stopped or this component has gone; one call that fails ends nothing.
    /// </summary>
    public Routine Repeat(float firstSeconds, float everySeconds, Action action) => StartRoutine(async () =>
    {
        await Wait.Seconds(firstSeconds);
        while (true)
        {
            Lifecycle.Call(this, _ => action());
            await Wait.Seconds(everySeconds);
        }
    });

    /// <summary>Counts 0, 1, 2 ..., the first after one interval, and ends like <see cref="Repeat"/>.</summary>
    public Routine CountEvery(float seconds, Action<int> tick)
    {
        var count = 0;
        return Repeat(seconds, seconds, () => tick(count++));
    }

    /// <summary>Once, when the object is first active; the whole tree it came with can be found already.</summary>
    protected internal virtual void OnCreate() { }

    /// <summary>Whenever it becomes active and enabled. What it takes here, <see cref="OnDisable"/> gives back.</summary>
    protected internal virtual void OnEnable() { }

    /// <summary>Once, before its first step, frame or late hook and after the call that made it has returned.</summary>
    protected internal virtual void OnFirstFrame() { }

    protected internal virtual void OnFrame() { }
    protected internal virtual void OnPhysicsStep() { }

    /// <summary>After all frame hooks, when animations have posed the bones.</summary>
    protected internal virtual void OnLateFrame() { }

    protected internal virtual void OnDisable() { }

    /// <summary>Once, if it was created; neighbours may be gone already. Static registries are emptied here.</summary>
    protected internal virtual void OnDestroy() { }

    protected internal virtual void OnContactBegin(Contact contact) { }
    protected internal virtual void OnContactStay(Contact contact) { }
    protected internal virtual void OnContactEnd(Contact contact) { }
    protected internal virtual void OnTriggerBegin(Collider other) { }
    protected internal virtual void OnTriggerStay(Collider other) { }
    protected internal virtual void OnTriggerEnd(Collider other) { }

    /// <summary>The window was minimised (true) or restored (false).</summary>
    protected internal virtual void OnAppPause(bool paused) { }

    protected internal virtual void OnAppFocus(bool focused) { }

    /// <summary>The program ends; the scene still stands.</summary>
    protected internal virtual void OnQuit() { }

    /// <summary>For parts of the engine that keep a copy of the object's layer.</summary>
    internal virtual void OnLayerChanged() { }

    /// <summary>The object hangs on another one, or has another place among its siblings.</summary>
    internal virtual void OnParentChanged() { }

    /// <summary>Children came, went or changed their order.</summary>
    internal virtual void OnChildrenChanged() { }

    public override string ToString() => _object is null ? GetType().Name : $"{GetType().Name} on '{_object.PlainName}'";
}

/// <summary>The base of game logic; colliders, renderers, cameras, lights and animators are components, but no scripts.</summary>
public abstract class Script : Component;
