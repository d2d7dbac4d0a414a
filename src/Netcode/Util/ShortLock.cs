namespace Corvane.Netcode.Util;

/// <summary>
/// A lock for a handful of instructions that call nobody. It costs a third of a monitor, which counts where every
/// message takes several. It must not be taken twice by one thread, nor copied.
/// </summary>
internal struct ShortLock
{
    private int _taken;

    public void Enter()
    {
        if (Interlocked.CompareExchange(ref _taken, 1, 0) != 0) Wait();
    }

    public void Exit() => Volatile.Write(ref _taken, 0);

    private void Wait()
    {
        var wait = new SpinWait();
        do wait.SpinOnce();
        while (Volatile.Read(ref _taken) != 0 || Interlocked.CompareExchange(ref _taken, 1, 0) != 0);
    }
}
