namespace Corvane.Netcode.Util;

/// <summary>Keeps returned arrays for the next user, the latest one first. Nothing is cleared in between.</summary>
public sealed class ArrayPool<T>
{
    private readonly int _maxLength;
    private readonly T[]?[] _arrays;
    private ShortLock _lock;
    private int _kept;

    /// <param name="count">How many arrays are kept at most.</param>
    /// <param name="maxLength">Longer arrays are left to the garbage collector.</param>
    public ArrayPool(int count, int maxLength)
    {
        if (count < 0) throw new ArgumentOutOfRangeException(nameof(count), $"Array pool count {count} is not positive");
        if (maxLength < 0) throw new ArgumentOutOfRangeException(nameof(maxLength), $"Array pool max length {maxLength} is not positive");

        _maxLength = maxLength;
        _arrays = new T[count][];
    }

    public T[] Rent(int minimumLength)
    {
        if (minimumLength < 0)
            throw new ArgumentOutOfRangeException(nameof(minimumLength), $"Minimum length {minimumLength} is negative");

        var array = Take();
        return array != null && array.Length >= minimumLength ? array : new T[minimumLength];
    }

    public void Return(T[]? array)
    {
        if (array == null || array.Length > _maxLength) return;

        _lock.Enter();
        if (_kept < _arrays.Length) _arrays[_kept++] = array;
        _lock.Exit();
    }

    /// <summary>An array with the first elements of the given one and room for more; the given one itself when it has the room.</summary>
    public T[] Expand(T[]? array, int copyLength, int addLength, int expandLength)
    {
        if (copyLength < 0) throw new ArgumentOutOfRangeException(nameof(copyLength), $"Copy length {copyLength} is negative");
        if (addLength < 0) throw new ArgumentOutOfRangeException(nameof(addLength), $"Add length {addLength} is negative");
        if (expandLength <= 0) throw new ArgumentOutOfRangeException(nameof(expandLength), $"Expand length {expandLength} is not positive");

        var needed = copyLength + addLength;
        if (array == null) return Rent(needed);
        if (array.Length >= needed) return array;

        var steps = ((long)needed - array.Length + expandLength - 1) / expandLength;
        var longer = new T[Math.Min(array.Length + steps * expandLength, Array.MaxLength)];
        Array.Copy(array, longer, copyLength);

        // A longer array that will be kept later takes the old one's place in the pool.
        if (longer.Length > _maxLength) Return(array);
        return longer;
    }

    /// <summary>Leaves all that is kept to the garbage collector.</summary>
    public void Clear()
    {
        while (Take() != null) { }
    }

    private T[]? Take()
    {
        T[]? array = null;
        _lock.Enter();
        if (_kept > 0)
        {
            array = _arrays[--_kept];
            _arrays[_kept] = null;
        }

        _lock.Exit();
        return array;
    }
}
