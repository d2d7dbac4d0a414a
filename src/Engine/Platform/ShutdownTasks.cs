namespace Quorrin.Engine;

/// <summary>What quit hooks send off gets a short time to leave before the program ends.</summary>
public static class ShutdownTasks
{
    private static readonly TimeSpan s_limit = TimeSpan.FromSeconds(1);
    private static readonly List<Task> s_open = [];

    /// <summary>The program waits for this work at its end, at most a second for all of it together.</summary>
    public static void Add(Task work)
    {
        lock (s_open)
        {
            s_open.RemoveAll(static task => task.IsCompleted);
            s_open.Add(work);
        }
    }

    internal static void Wait()
    {
        Task[] open;
        lock (s_open)
        {
            open = [.. s_open];
            s_open.Clear();
        }

#pragma warning disable QRN004 // Nothing moves any more, so the main thread may stand still.
        Task.WhenAny(Task.WhenAll(open), Task.Delay(s_limit)).Wait();
#pragma warning restore QRN004
    }
}
