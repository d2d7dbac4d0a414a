namespace Quorrin.Engine;

/// <summary>
/// Textures, buffers and texts lie in native memory and hang on small objects. The game makes so little garbage that the collector may not
/// come for an hour, and what closed windows leave behind would pile up for as long. So this calls it when enough has.
/// </summary>
internal static class MemoryWatch
{
    private const int MillisecondsBetweenLooks = 5000;
    private const int MillisecondsToFillScene = 20000;
    private const long WorthCollecting = 40 << 20;

    // Not on the main thread: to ask the system for the memory makes garbage itself.
    private static readonly Timer s_timer = new(static _ => Look());

    private static readonly Lock s_lock = new();
    private static long s_least;   // bytes since the last collection; 0 when it has just been
    private static bool s_isSceneNew;
    private static bool s_hasCollected;

    /// <summary>Putting up an island leaves some 20 MB behind, which are collected when the player has arrived.</summary>
    public static void OnSceneLoaded()
    {
        lock (s_lock)
        {
            s_isSceneNew = true;
            s_hasCollected = false;
            s_least = 0;
        }

        s_timer.Change(MillisecondsToFillScene, MillisecondsBetweenLooks);
    }

    private static void Look()
    {
        lock (s_lock)
        {
            if (!s_hasCollected)
            {
                CollectIfWorthIt();
                return;
            }

            s_hasCollected = false;
            s_least = 0;
        }

        // The device has freed by now what the collector found.
        Heap.TrimNative();
    }

    private static void CollectIfWorthIt()
    {
        var memory = Environment.WorkingSet;
        if (s_least == 0 || memory < s_least) s_least = memory;
        if (memory - s_least < WorthCollecting && !s_isSceneNew) return;

        // In the background: frames go on meanwhile.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        s_hasCollected = true;
        s_isSceneNew = false;
    }
}
