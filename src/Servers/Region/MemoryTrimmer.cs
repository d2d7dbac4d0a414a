using System.Runtime.InteropServices;
using Corvane.Netcode.Transport;

namespace Quorrin.Servers.Region;

/// <summary>
/// Gives memory back to the system when a burst is over. Relaying allocates nothing, so no collection would come by itself for a long time,
/// and without one the runtime keeps its native memory too.
/// </summary>
internal sealed class MemoryTrimmer(Host host, Connections connections)
{
    private const long LeastWorthTrimming = 512 * 1024;
    private const long QuietBytes = 128 * 1024;   // between two ticks

    // A collection stops the relay, the longer the more players there are. It gets one part in so many of the time.
    private const int TimeShare = 200;

    private long _worthTrimming = LeastWorthTrimming;
    private long _allocated;
    private long _allocatedAtTrim;
    private long _releasedAtTrim;
    private HostTimestamp _earliest;

    /// <summary>About once a second.</summary>
    public void Tick()
    {
        var before = _allocated;
        _allocated = GC.GetTotalAllocatedBytes();
        if (_allocated - before > QuietBytes || Host.Now < _earliest) return;

        var released = connections.ReleasedBytes - _releasedAtTrim;
        if (_allocated - _allocatedAtTrim + released < _worthTrimming) return;

        if (released >= _worthTrimming) host.ClearPools();
        _releasedAtTrim += released;
        _allocatedAtTrim = _allocated;
        Trim();
    }

    private void Trim()
    {
        var paused = GC.GetTotalPauseDuration();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        _earliest = Host.Now + HostTimespan.FromTimeSpan((GC.GetTotalPauseDuration() - paused) * TimeShare);
        _worthTrimming = Math.Max(GC.GetTotalMemory(forceFullCollection: false) / 4, LeastWorthTrimming);   // rarely, in a crowd
        GC.WaitForPendingFinalizers();
        TrimNativeHeap();
    }

    // The C library of Linux keeps what was freed, in one heap for each thread that ever ran.
    private static unsafe void TrimNativeHeap()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out var trim))
            ((delegate* unmanaged<nuint, int>)trim)(0);
    }
}
