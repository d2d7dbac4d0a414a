using System.Runtime.InteropServices;

namespace Quorrin.Engine.Tests;

public unsafe class HeapTests
{
    private const int BlockCount = 200;
    private const int BlockBytes = 64 << 10;
    private const int PageBytes = 4 << 10;

    [Fact]
    public void Memory_that_each_picture_takes_and_frees_comes_from_the_system_only_once()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems do not say how many pages they handed out.");
        Heap.KeepSmallBlocks();

        // Another thread may give memory back just now, and the blocks may lie across the end of a heap, whose successor goes when it is
        // empty. So there are three tries, each in a new place.
        var pages = long.MaxValue;
        var kept = new List<nint[]>();
        for (var i = 0; i < 3; i++)
        {
            Free(Take());
            var before = CountPages();
            Free(Take());
            pages = Math.Min(pages, CountPages() - before);
            kept.Add(Take());
        }

        kept.ForEach(Free);
        Assert.InRange(pages, 0, BlockCount);
    }

    private static nint[] Take()
    {
        var blocks = new nint[BlockCount];
        foreach (ref var block in blocks.AsSpan())
        {
            block = (nint)NativeMemory.Alloc(BlockBytes);
            for (var at = 0; at < BlockBytes; at += PageBytes) ((byte*)block)[at] = 1;
        }

        return blocks;
    }

    private static void Free(nint[] blocks)
    {
        foreach (var block in blocks) NativeMemory.Free((void*)block);
    }

    // That this thread has got so far.
    private static long CountPages() => long.Parse(File.ReadAllText("/proc/thread-self/stat").Split(") ")[^1].Split(' ')[7]);
}
