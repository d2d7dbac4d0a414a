using System.Collections.Concurrent;

namespace Quorrin.Engine;

/// <summary>The way from any thread to the one that scenes, the interface and the saved game belong to.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> s_queue = new();
    private static int s_thread = Environment.CurrentManagedThreadId;

    public static Thread Thread { get; private set; } = Thread.CurrentThread;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == s_thread;

    /// <summary>At once on the main thread, else in the next frame. An error is logged and ends nothing else.</summary>
    public static void Run(Action action)
    {
        ArgumentNullException.ThrowIfNull(action);
        if (IsCurrent) Call(action);
        else s_queue.Enqueue(action);
    }

    /// <summary>After seconds of game time; never within the call, not even with 0.</summary>
    public static void Run(Action action, float seconds)
    {
        ArgumentNullException.ThrowIfNull(action);
        Waits.Add(new Waits.Entry(Waits.Kind.Scaled, seconds, null, action, default, null));
    }

    /// <summary>Throws on every other thread. It costs one comparison, so it stays in Release builds.</summary>
    internal static void Demand(string deed)
    {
        if (!IsCurrent) throw WrongThread(deed);
    }

    private static InvalidOperationException WrongThread(string deed) =>
        new($"Only the main thread may {deed}. Hand the work over with MainThread.Run, or with Run in a network component.");

    /// <summary>The thread that calls this steps the loop from now on.</summary>
    internal static void Claim()
    {
        s_thread = Environment.CurrentManagedThreadId;
        Thread = Thread.CurrentThread;
    }

    internal static void Drain()
    {
        while (s_queue.TryDequeue(out var action)) Call(action);
    }

    internal static void Clear() => s_queue.Clear();

    private static void Call(Action action)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Exception(error, action.Target as Component);
        }
    }
}
