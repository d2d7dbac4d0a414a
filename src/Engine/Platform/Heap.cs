using System.Runtime.InteropServices;

namespace Quorrin.Engine;

/// <summary>Tidies memory at moments when nobody feels it.</summary>
public static unsafe class Heap
{
    private const int MmapThreshold = -3;   // the C library's number for this setting
    private const int LargeBlock = 128 << 10;
    private const long WorthCompacting = 40 << 20;

    // Only the C library of most Linux systems has them.
    private static readonly nint s_trim = Find("malloc_trim");
    private static readonly nint s_set = Find("mallopt");

    private static long s_compacted;   // bytes that were left the last time

    /// <summary>
    /// Has the allocator of graphics driver and native libraries give large blocks back as soon as they are freed. By itself it soon keeps
    /// them, and small ones settle in the gaps: in an hour on the island that was 70 MB more on average.
    /// </summary>
    public static void GiveBackLargeBlocks()
    {
        if (s_set != 0) ((delegate* unmanaged<int, int, int>)s_set)(MmapThreshold, LargeBlock);
    }

    /// <summary>
    /// Moves all that was just built into the oldest generation, which takes two collections. Left to the collector, each of them is a
    /// hitch of 10 to 40 ms in the middle of play.
    /// </summary>
    public static void Settle()
    {
        GC.Collect(1);
        GC.Collect(1);
    }

    /// <summary>
    /// Closes the gaps that play leaves between objects, and gives the system back what then is free: some 100 MB after an hour. Everything
    /// stands still for up to 0.1 s.
    /// </summary>
    public static void Compact()
    {
        if (GC.GetGCMemoryInfo().TotalCommittedBytes - s_compacted < WorthCompacting) return;

        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        s_compacted = GC.GetGCMemoryInfo().TotalCommittedBytes;
    }

    /// <summary>Gives the system back what graphics driver and native libraries have freed; their allocator would keep it.</summary>
    public static void TrimNative()
    {
        if (s_trim != 0) ((delegate* unmanaged<nuint, int>)s_trim)(0);
    }

    private static nint Find(string function) =>
        NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, function, out var found) ? found : 0;
}
