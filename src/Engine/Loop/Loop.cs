namespace Quorrin.Engine;

/// <summary>One frame after the other. The window calls it sixty times a second; tests and servers step it by hand.</summary>
public static class Loop
{
    // After a stall the world goes on from where it stood instead of catching up for seconds.
    private const int MostStepsAFrame = 8;

    private static float s_unstepped;

    /// <summary>Window events; right after them input is sampled for the whole frame.</summary>
    public static Stage Input { get; } = new();

    /// <summary>Input is sampled and nothing has moved yet: what is read here steers the physics steps of this very frame.</summary>
    public static Stage Steering { get; } = new();

    /// <summary>In frames with a physics step, before its hooks: bodies stand where the last step left them.</summary>
    public static Stage BeforeSteps { get; } = new();

    /// <summary>After the step hooks of every physics step: the solver, then contacts and triggers.</summary>
    public static Stage PhysicsStep { get; } = new();

    /// <summary>In every frame: bodies go to where they are drawn, between the last two steps.</summary>
    public static Stage AfterSteps { get; } = new();

    /// <summary>Keys, text and pointer events of widgets, then clicks on colliders.</summary>
    public static Stage Interface { get; } = new();

    /// <summary>Before the frame hooks: tweens and whatever else moves by itself.</summary>
    public static Stage Motion { get; } = new();

    /// <summary>After the frame hooks: animators pose their bones.</summary>
    public static Stage Animation { get; } = new();

    public static Stage Drawing { get; } = new();

    /// <summary>The last moment to move something that is drawn in this frame; comes without a window too.</summary>
    public static Signal BeforeDrawing { get; } = new();

    /// <summary>How far the frame lies between the last physics step (0) and the next one (1).</summary>
    public static float StepFraction => s_unstepped / Time.Step;

    /// <summary>The calling thread becomes the main thread.</summary>
    public static void Claim()
    {
        MainThread.Claim();
        SynchronizationContext.SetSynchronizationContext(new Routine.Context(null, null));
        // Messages and time-outs take a task each; a pool that grows slowly would hold them up.
        ThreadPool.GetMinThreads(out var workers, out var ports);
        ThreadPool.SetMinThreads(Math.Max(workers, 32), ports);
    }

    /// <summary>Plays one frame of the given length in seconds.</summary>
    public static void Frame(float seconds)
    {
        Time.Advance(seconds);
        Scenes.FinishLoad();
        Input.Run();
        Engine.Input.Sample();
        MainThread.Drain();
        HookLists.RunFirstFrames();
        Steering.Run();
        StepPhysics();
        AfterSteps.Run();
        Interface.Run();
        Motion.Run();
        HookLists.RunFrames();
        Waits.RunDue();
        Routine.RunAnswers();
        HookLists.RunFirstFrames();
        Animation.Run();
        HookLists.RunLateFrames();
        BeforeDrawing.Raise();
        Drawing.Run();
        Waits.RunEndOfFrame();
        Lifecycle.DestroyPending();
    }

    /// <summary>Tells every component that the window was minimised or restored.</summary>
    public static void Pause(bool paused) => CallHook(Hooks.AppPause, component => component.OnAppPause(paused));

    public static void Focus(bool focused) => CallHook(Hooks.AppFocus, component => component.OnAppFocus(focused));

    /// <summary>Runs the quit hooks, then destroys everything and makes all statics new.</summary>
    public static void End()
    {
        CallHook(Hooks.Quit, static component => component.OnQuit());
        Scenes.Clear();
        HookLists.Clear();
        Waits.Clear();
        Routine.Clear();
        MainThread.Clear();
        BeforeDrawing.Clear();
        Scenes.Loaded.Clear();
        Scenes.FirstLoaded.Clear();
        Time.Reset();
        s_unstepped = 0;
        Statics.Reset();
    }

    private static void StepPhysics()
    {
        s_unstepped += Time.Delta;
        for (var steps = 0; s_unstepped >= Time.Step - 1e-6f; steps++)
        {
            if (steps == MostStepsAFrame)
            {
                s_unstepped = 0;
                return;
            }

            if (steps == 0) BeforeSteps.Run();
            HookLists.RunSteps();
            PhysicsStep.Run();
            s_unstepped = MathF.Max(0, s_unstepped - Time.Step);
        }
    }

    private static void CallHook(Hooks hook, Action<Component> call)
    {
        foreach (var kind in ComponentClass.All.ToArray())
        {
            if ((kind.Hooks & hook) == 0) continue;
            var count = kind.Live.BeginReading();
            for (var i = 0; i < count; i++)
                if (kind.Live[i] is { IsOn: true } component) Lifecycle.Call(component, call);
            kind.Live.EndReading();
        }
    }
}
