using System.Diagnostics;
using Quorrin.Engine.Drawing;

namespace Quorrin.Engine;

/// <summary>Counts what a long run could pile up. Handlers are only tracked while the <see cref="Witness"/> listens.</summary>
internal static class Census
{
    private static List<WeakReference>? s_handlers;

    public static void Start() => s_handlers = [];

    public static void NoteHandler(object entry)
    {
        if (s_handlers == null) return;

        lock (s_handlers) s_handlers.Add(new WeakReference(entry));
    }

    /// <summary>After a full collection, so that only what somebody still holds is counted.</summary>
    public static Dictionary<string, long> Take()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        using var process = Process.GetCurrentProcess();
        lock (s_handlers!)
        {
            s_handlers.RemoveAll(handler => !handler.IsAlive);
            return new()
            {
                ["managed memory in KB"] = GC.GetTotalMemory(forceFullCollection: false) >> 10,
                ["resident memory in KB"] = process.WorkingSet64 >> 10,
                ["GPU objects"] = GpuObject.Count,
                ["threads"] = process.Threads.Count,
                ["event handlers"] = s_handlers.Count,
            };
        }
    }
}
