namespace Corvane.Netcode.Util;

/// <summary>Keeps returned objects for the next user, the latest one first.</summary>
public sealed class ObjectPool<T> where T : class
{
    private readonly T?[] _objects;
    private ShortLock _lock;
    private int _kept;

    public ObjectPool(int count)
    {
        if (count < 0) throw new ArgumentOutOfRangeException(nameof(count), $"Object pool count {count} is not positive");
        _objects = new T[count];
    }

    /// <summary>Null when the pool is empty; the caller then makes a new one.</summary>
    public T? Rent()
    {
        T? taken = null;
        _lock.Enter();
        if (_kept > 0)
        {
            taken = _objects[--_kept];
            _objects[_kept] = null;
        }

        _lock.Exit();
        return taken;
    }

    /// <summary>Leaves all that is kept to the garbage collector.</summary>
    public void Clear()
    {
        while (Rent() != null) { }
    }

    public void Return(T? returned)
    {
        if (returned == null) return;

        _lock.Enter();
        if (_kept < _objects.Length) _objects[_kept++] = returned;
        _lock.Exit();
    }
}
