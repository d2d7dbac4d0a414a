using System.Runtime.InteropServices;

namespace Quorrin.Engine;

/// <summary>Tidies memory at moments when nobody feels it.</summary>
public static unsafe class Heap
{
    // The C library's numbers for its settings.
    private const int TrimThreshold = -1;
    private const int MmapThreshold = -3;

    private const int LargeBlock = 128 << 10;
    private const int MostKept = 256 << 20;
    private const long WorthCompacting = 40 << 20;

    // Only the C library of most Linux systems has them.
    private static readonly nint s_trim = Find("malloc_trim");
    private static readonly nint s_set = Find("mallopt");

    private static long s_compacted;   // bytes that were left the last time

    /// <summary>
    /// Tells the allocator of graphics driver and native libraries what to keep when it is freed. Small blocks, since software drawing
    /// takes and frees megabytes of them in each pass: from the system they cost half of the time. Not large ones: small ones would settle
    /// in the gaps, which in an hour on the island were 70 MB more on average. What the environment says holds over it.
    /// </summary>
    public static void KeepSmallBlocks()
    {
        Set(TrimThreshold, MostKept, "MALLOC_TRIM_THRESHOLD_");
        Set(MmapThreshold, LargeBlock, "MALLOC_MMAP_THRESHOLD_");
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

    private static void Set(int setting, int bytes, string variable)
    {
        if (s_set != 0 && Environment.GetEnvironmentVariable(variable) == null) ((delegate* unmanaged<int, int, int>)s_set)(setting, bytes);
    }

    private static nint Find(string function) =>
        NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, function, out var found) ? found : 0;
}
