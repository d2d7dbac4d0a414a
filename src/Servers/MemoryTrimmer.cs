using System.Runtime.InteropServices;
using Corvane.Netcode.Transport;

namespace Quorrin.Servers;

/// <summary>
/// Gives memory back to the system when a burst is over. A quiet server allocates next to nothing, so no collection would come by itself
/// for a long time, and without one the runtime keeps its native memory too.
/// </summary>
/// <param name="leastWorthTrimming">Bytes that have to be allocated or released in between.</param>
/// <param name="countReleased">Native memory that was released so far, if that is known.</param>
/// <param name="clearPools">Empties what the server keeps for later use.</param>
internal sealed class MemoryTrimmer(long leastWorthTrimming, Func<long>? countReleased = null, Action? clearPools = null)
{
    private const long QuietBytes = 128 * 1024;   // between two ticks

    // A collection stops the relay, the longer the more players there are. It gets one part in so many of the time.
    private const int TimeShare = 200;

    // The runtime lets go of large pooled arrays at a collection that comes a minute after another one.
    private static readonly HostTimespan s_untilSecond = HostTimespan.FromSeconds(65);

    private long _worthTrimming;
    private long _allocated;
    private long _allocatedAtTrim;
    private long _releasedAtTrim;
    private HostTimestamp _earliest;
    private HostTimestamp? _second;

    /// <summary>About once a second.</summary>
    public void Tick()
    {
        var before = _allocated;
        _allocated = GC.GetTotalAllocatedBytes();
        if (_allocated - before > QuietBytes || Host.Now < _earliest) return;

        var released = (countReleased?.Invoke() ?? 0) - _releasedAtTrim;
        var worth = Math.Max(_worthTrimming, leastWorthTrimming);
        var isWorthIt = _allocated - _allocatedAtTrim + released >= worth;
        var isSecondDue = _second is { } due && Host.Now >= due;
        if (!isWorthIt && !isSecondDue) return;

        if (released >= worth) clearPools?.Invoke();
        _releasedAtTrim += released;
        _allocatedAtTrim = _allocated;
        _second = isWorthIt ? Host.Now + s_untilSecond : null;
        Trim();
    }

    private void Trim()
    {
        var paused = GC.GetTotalPauseDuration();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        _earliest = Host.Now + HostTimespan.FromTimeSpan((GC.GetTotalPauseDuration() - paused) * TimeShare);
        _worthTrimming = GC.GetTotalMemory(forceFullCollection: false) / 4;   // rarely, in a crowd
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
