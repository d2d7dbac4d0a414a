namespace Quorrin.Engine;

/// <summary>One handler's place in a signal.</summary>
internal abstract class Subscription
{
    private const int FewOwned = 1024;

    // Weak, since most signals go before or with their listeners.
    private static readonly List<WeakReference<Subscription>> s_owned = [];
    private static int s_sweepAt = FewOwned;

    public volatile bool IsRemoved;
    private Component? _owner;

    protected Subscription(Component? owner)
    {
        _owner = owner;
        if (owner is null) return;

        lock (s_owned)
        {
            if (s_owned.Count >= s_sweepAt) ReleaseEnded();
            s_owned.Add(new(this));
        }
    }

    public bool HasEnded => _owner is { IsDestroyed: true } || IsRemoved;

    /// <summary>A signal that outlives a scene would keep all of it in memory through a single handler.</summary>
    public static void ReleaseEnded()
    {
        lock (s_owned)
        {
            s_owned.RemoveAll(static weak => !weak.TryGetTarget(out var one) || one.TryRelease());
            s_sweepAt = Math.Max(FewOwned, 2 * s_owned.Count);
        }
    }

    public void Failed(Exception error) => Log.Exception(error, _owner);

    protected abstract void DropHandler();

    private bool TryRelease()
    {
        if (!HasEnded) return false;

        IsRemoved = true;
        _owner = null;
        DropHandler();
        return true;
    }
}
