using System.Runtime.CompilerServices;

namespace Quorrin.Engine;

/// <summary>Who gets a call in every frame, by the order number of its class and then by age.</summary>
internal static class HookLists
{
    private static readonly HookList<FrameHook> s_frame = new(static (c, i) => c.FrameIndex = i);
    private static readonly HookList<StepHook> s_step = new(static (c, i) => c.StepIndex = i);
    private static readonly HookList<LateHook> s_late = new(static (c, i) => c.LateIndex = i);
    private static readonly List<Component> s_waiting = Statics.List<Component>();
    private static readonly List<Component> s_ready = [];

    public static void Join(Component component)
    {
        if (component.HadFirstFrame)
        {
            JoinFrames(component);
        }
        else if (!component.IsWaitingForFirstFrame)
        {
            component.IsWaitingForFirstFrame = true;
            s_waiting.Add(component);
        }
    }

    public static void Leave(Component component)
    {
        if (component.FrameIndex >= 0) s_frame.Remove(component.FrameIndex);
        if (component.StepIndex >= 0) s_step.Remove(component.StepIndex);
        if (component.LateIndex >= 0) s_late.Remove(component.LateIndex);
    }

    /// <summary>Runs the first-frame hook of everything new, and of what comes into being meanwhile.</summary>
    public static void RunFirstFrames()
    {
        for (var rounds = 0; s_waiting.Count > 0 && rounds < 100; rounds++)
        {
            s_ready.AddRange(s_waiting);
            s_waiting.Clear();
            s_ready.Sort(HookOrder.Comparer);
            foreach (var component in s_ready) RunFirstFrame(component);
            s_ready.Clear();
        }
    }

    public static void RunFrames() => s_frame.Run();
    public static void RunSteps() => s_step.Run();
    public static void RunLateFrames() => s_late.Run();

    public static void Clear()
    {
        s_waiting.Clear();
        s_ready.Clear();
    }

    private static void RunFirstFrame(Component component)
    {
        component.IsWaitingForFirstFrame = false;
        // Whoever is off waits until it is switched on; that makes it join again.
        if (!component.IsOn || component.IsPendingDestroy || component.HadFirstFrame) return;

        component.HadFirstFrame = true;
        if ((component.Class.Hooks & Hooks.FirstFrame) != 0) Lifecycle.Call(component, static c => c.OnFirstFrame());
        if (component.IsOn) JoinFrames(component);
    }

    private static void JoinFrames(Component component)
    {
        var hooks = component.Class.Hooks;
        if ((hooks & Hooks.Frame) != 0 && component.FrameIndex < 0) s_frame.Add(component);
        if ((hooks & Hooks.PhysicsStep) != 0 && component.StepIndex < 0) s_step.Add(component);
        if ((hooks & Hooks.LateFrame) != 0 && component.LateIndex < 0) s_late.Add(component);
    }
}

/// <summary>One hook. As a struct it costs a list of thousands no more than the hook itself.</summary>
internal interface IHook
{
    void Call(Component component);
}

internal readonly struct FrameHook : IHook
{
    public void Call(Component component) => component.OnFrame();
}

internal readonly struct StepHook : IHook
{
    public void Call(Component component) => component.OnPhysicsStep();
}

internal readonly struct LateHook : IHook
{
    public void Call(Component component) => component.OnLateFrame();
}

/// <summary>By the order number of the class, then by age.</summary>
internal static class HookOrder
{
    public static readonly Comparison<Component> Comparer = Compare;

    // A new scene sorts thousands before the runtime would optimise this by itself.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static int Compare(Component a, Component b)
    {
        var order = a.Class.Order.CompareTo(b.Class.Order);
        return order != 0 ? order : a.Number.CompareTo(b.Number);
    }
}

/// <summary>The members of one hook. Who joins during a run gets its first call in the next one.</summary>
internal sealed class HookList<THook>(Action<Component, int> tellPlace) where THook : struct, IHook
{
    private readonly GapList<Component> _members = new(tellPlace);
    private Component? _last, _leaver;
    private bool _isSorted = true;
    private int _next;

    public void Add(Component member)
    {
        if (_members.Count == 0)
        {
            _last = null;
            _isSorted = true;
        }
        if (_last is not null && HookOrder.Compare(member, _last) < 0) _isSorted = false;
        else _last = member;
        _members.Add(member);
    }

    public void Remove(int index)
    {
        if (index == _next - 1) _leaver = _members[index];
        var wasLast = ReferenceEquals(_members[index], _last);
        _members.RemoveAt(index);
        if (!wasLast) return;

        // Whoever has left would keep a whole scene in memory.
        _last = null;
        for (var i = _members.Length - 1; i >= 0 && _last is null; i--) _last = _members[i];
    }

    public void Run()
    {
        if (!_isSorted)
        {
            _members.Sort(HookOrder.Comparer);
            _isSorted = true;
            _last = _members.Length > 0 ? _members[_members.Length - 1] : null;
        }

        var count = _members.BeginReading();
        _next = 0;
        while (_next < count)
        {
            try
            {
                CallRest(count);
            }
            catch (Exception error)
            {
                // Whoever failed may have left the list before.
                Log.Exception(error, _members[_next - 1] ?? _leaver);
            }
        }

        _members.EndReading();
        _next = 0;
        _leaver = null;
    }

    // One guard around all, entered anew behind a hook that failed, is much cheaper than one for each.
    private void CallRest(int count)
    {
        for (var i = _next; i < count; i++)
        {
            _next = i + 1;
            if (_members[i] is { } member) default(THook).Call(member);
        }
    }
}
