using System.Runtime.InteropServices;

namespace Quorrin.Engine;

/// <summary>Tidies memory at moments when nobody feels it.</summary>
public static unsafe class Heap
{
    // Only the C library of most Linux systems has it.
    private static readonly nint s_trim =
        NativeLibrary.TryLoad("libc.so.6", out var library) && NativeLibrary.TryGetExport(library, "malloc_trim", out var trim) ? trim : 0;

    /// <summary>
    /// Moves all that was just built into the oldest generation, which takes two collections. Left to the collector, each of them is a
    /// hitch of 10 to 40 ms in the middle of play.
    /// </summary>
    public static void Settle()
    {
        GC.Collect(1);
        GC.Collect(1);
    }

    /// <summary>Gives the system back what graphics driver and native libraries have freed; their allocator would keep it.</summary>
    public static void TrimNative()
    {
        if (s_trim != 0) ((delegate* unmanaged<nuint, int>)s_trim)(0);
    }
}
