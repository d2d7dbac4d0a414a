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
        TakeAndFree();

        var before = CountPages();
        TakeAndFree();
        Assert.InRange(CountPages() - before, 0, BlockCount);
    }

    private static void TakeAndFree()
    {
        var blocks = new nint[BlockCount];
        foreach (ref var block in blocks.AsSpan())
        {
            block = (nint)NativeMemory.Alloc(BlockBytes);
            for (var at = 0; at < BlockBytes; at += PageBytes) ((byte*)block)[at] = 1;
        }

        foreach (var block in blocks) NativeMemory.Free((void*)block);
    }

    // That this thread has got so far.
    private static long CountPages() => long.Parse(File.ReadAllText("/proc/thread-self/stat").Split(") ")[^1].Split(' ')[7]);
}
