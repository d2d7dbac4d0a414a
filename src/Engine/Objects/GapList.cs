namespace Quorrin.Engine;

/// <summary>
/// A list that keeps its order while members come and go: whoever leaves a gap behind, and the gaps close when half of the list is empty.
/// Members are told their place, so that leaving needs no search.
/// </summary>
internal sealed class GapList<T>(Action<T, int> tellPlace) where T : class
{
    private T?[] _items = new T?[8];
    private int _gaps;
    private int _readers;

    public int Length { get; private set; }
    public int Count => Length - _gaps;

    /// <summary>Null where somebody has left.</summary>
    public T? this[int index] => _items[index];

    public void Add(T item)
    {
        if (Length == _items.Length)
        {
            if (_gaps > Length / 2 && _readers == 0) CloseGaps();
            else Array.Resize(ref _items, Length * 2);
        }

        tellPlace(item, Length);
        _items[Length++] = item;
    }

    public void RemoveAt(int index)
    {
        tellPlace(_items[index]!, -1);
        _items[index] = null;
        _gaps++;
        if (_gaps == Length && _readers == 0) Clear();
    }

    /// <summary>Until <see cref="EndReading"/> places stay as they are; new members join behind.</summary>
    public int BeginReading()
    {
        if (_readers == 0 && _gaps > 16 && _gaps > Length / 2) CloseGaps();
        _readers++;
        return Length;
    }

    public void EndReading() => _readers--;

    public void Sort(Comparison<T> comparison)
    {
        CloseGaps();
        _items.AsSpan(0, Length).Sort<T?>(comparison!);
        for (var i = 0; i < Length; i++) tellPlace(_items[i]!, i);
    }

    private void CloseGaps()
    {
        var count = 0;
        for (var i = 0; i < Length; i++)
        {
            var item = _items[i];
            if (item == null) continue;

            if (i != count)
            {
                _items[count] = item;
                tellPlace(item, count);
            }

            count++;
        }

        Array.Clear(_items, count, Length - count);
        Length = count;
        _gaps = 0;
    }

    private void Clear()
    {
        Length = 0;
        _gaps = 0;
    }
}
