namespace Quorrin.Engine;

/// <summary>
/// Textures, buffers and texts lie in native memory and hang on small objects. The game makes so little garbage that the collector may not
/// come for an hour, and what closed windows leave behind would pile up for as long. So this calls it when enough has.
/// </summary>
internal static class MemoryWatch
{
    private const long MillisecondsBetweenLooks = 5000;
    private const long MillisecondsToFillScene = 20000;
    private const long WorthCollecting = 40 << 20;

    private static long s_nextLook;
    private static long s_least;   // bytes since the last collection; 0 when it has just been
    private static bool s_hasCollected;

    /// <summary>Called every frame on the main thread.</summary>
    public static void OnFrame()
    {
        if (Environment.TickCount64 < s_nextLook) return;

        s_nextLook = Environment.TickCount64 + MillisecondsBetweenLooks;
        if (!s_hasCollected) CollectIfWorthIt();
        else
        {
            // The device has freed by now what the collector found.
            s_hasCollected = false;
            s_least = 0;
            Task.Run(Heap.TrimNative);
        }
    }

    /// <summary>A new scene makes what it needs, and the old one was collected just before.</summary>
    public static void OnSceneLoaded()
    {
        s_nextLook = Environment.TickCount64 + MillisecondsToFillScene;
        s_hasCollected = false;
        s_least = 0;
    }

    private static void CollectIfWorthIt()
    {
        var memory = Environment.WorkingSet;
        if (s_least == 0 || memory < s_least) s_least = memory;
        if (memory - s_least < WorthCollecting) return;

        // In the background: frames go on meanwhile.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
        s_hasCollected = true;
    }
}
