namespace Quorrin.Engine;

/// <summary>
/// The handlers of an event. One that fails is logged and the next one runs; adding and removing during a raise is safe; a handler that
/// belongs to a component ends with it.
/// </summary>
public abstract class SignalBase<THandler> where THandler : Delegate
{
    // One for all: a scene has ten thousands of signals, and it is held only to exchange an array.
    private static readonly Lock s_lock = new();

    private Entry[] _entries = [];

    /// <summary>Does anybody listen?</summary>
    public bool HasListeners
    {
        get
        {
            foreach (var entry in _entries)
                if (!entry.HasEnded) return true;
            return false;
        }
    }

    /// <summary>The same handler may be added twice; then it is called twice.</summary>
    public void Add(THandler handler) => Add(handler.Target as Component, handler);

    /// <summary>The handler ends with its owner. Lambdas need this form, since nobody can see whom they belong to.</summary>
    public void Add(Component? owner, THandler handler)
    {
        ArgumentNullException.ThrowIfNull(handler);
        var added = new Entry(owner, handler);
        Census.NoteHandler(added);
        lock (s_lock) _entries = _entries.Length == 0 ? [added] : [.. _entries.Where(static e => !e.HasEnded), added];
    }

    /// <summary>Removes the handler that was added last; harmless when there is none.</summary>
    public void Remove(THandler handler)
    {
        lock (s_lock)
        {
            var index = Array.FindLastIndex(_entries, entry => handler.Equals(entry.Handler) && !entry.IsRemoved);
            if (index < 0) return;

            _entries[index].IsRemoved = true;
            _entries = [.. _entries[..index], .. _entries[(index + 1)..]];
        }
    }

    public void Clear()
    {
        lock (s_lock)
        {
            foreach (var entry in _entries) entry.IsRemoved = true;
            _entries = [];
        }
    }

    private protected Entry[] Entries => _entries;

    private protected sealed class Entry(Component? owner, THandler handler) : Subscription(owner)
    {
        /// <summary>Null some time after the end.</summary>
        public THandler? Handler { get; private set; } = handler;

        protected override void DropHandler() => Handler = null;
    }
}

/// <inheritdoc/>
public sealed class Signal : SignalBase<Action>
{
    public void Raise()
    {
        foreach (var entry in Entries)
        {
            if (entry.HasEnded) continue;
            try
            {
                entry.Handler?.Invoke();
            }
            catch (Exception error)
            {
                entry.Failed(error);
            }
        }
    }

    public static Signal operator +(Signal signal, Action handler)
    {
        signal.Add(handler);
        return signal;
    }

    public static Signal operator -(Signal signal, Action handler)
    {
        signal.Remove(handler);
        return signal;
    }
}

/// <inheritdoc/>
public sealed class Signal<T> : SignalBase<Action<T>>
{
    public void Raise(T value)
    {
        foreach (var entry in Entries)
        {
            if (entry.HasEnded) continue;
            try
            {
                entry.Handler?.Invoke(value);
            }
            catch (Exception error)
            {
                entry.Failed(error);
            }
        }
    }

    public static Signal<T> operator +(Signal<T> signal, Action<T> handler)
    {
        signal.Add(handler);
        return signal;
    }

    public static Signal<T> operator -(Signal<T> signal, Action<T> handler)
    {
        signal.Remove(handler);
        return signal;
    }
}

/// <inheritdoc/>
public sealed class Signal<T1, T2> : SignalBase<Action<T1, T2>>
{
    public void Raise(T1 first, T2 second)
    {
        foreach (var entry in Entries)
        {
            if (entry.HasEnded) continue;
            try
            {
                entry.Handler?.Invoke(first, second);
            }
            catch (Exception error)
            {
                entry.Failed(error);
            }
        }
    }

    public static Signal<T1, T2> operator +(Signal<T1, T2> signal, Action<T1, T2> handler)
    {
        signal.Add(handler);
        return signal;
    }

    public static Signal<T1, T2> operator -(Signal<T1, T2> signal, Action<T1, T2> handler)
    {
        signal.Remove(handler);
        return signal;
    }
}
