/*
 * Keeps entries in a list of places, with a dictionary from key to place and a stack of the places
 * that removal freed. Walking follows the list and skips free places, so the order comes from the
 * additions and removals alone, not from hash codes. The three collections must change together:
 * each taken place has one key in the dictionary, and each other place stands once on the stack.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Quorrin.Engine.Storage;

/// <summary>
/// A map with a fixed order: entries stand in places, removing one frees its place, and the next new key takes the place freed last.
/// </summary>
public sealed class SlotMap<TKey, TValue> : IDictionary<TKey, TValue> where TKey : notnull
{
    /// <summary>
    /// The flag is needed because an entry with default key and value, such as 0 and 0, may be a
    /// real one.
    /// </summary>
    private readonly List<(bool isTaken, KeyValuePair<TKey, TValue> entry)> _places = [];
    private readonly Dictionary<TKey, int> _placeOf = [];
    private readonly Stack<int> _free = [];

    public int Count => _placeOf.Count;
    public bool IsReadOnly => false;

    /// <summary>A new value for a known key stays in its place.</summary>
    public TValue this[TKey key]
    {
        get => _places[_placeOf[key]].entry.Value;
        set
        {
            if (_placeOf.TryGetValue(key, out var place)) _places[place] = (true, new(key, value));
            else Add(key, value);
        }
    }

    public ICollection<TKey> Keys => [.. this.Select(entry => entry.Key)];
    public ICollection<TValue> Values => [.. this.Select(entry => entry.Value)];

    public bool ContainsKey(TKey key) => _placeOf.ContainsKey(key);
    public bool Contains(KeyValuePair<TKey, TValue> entry) =>
        _placeOf.TryGetValue(entry.Key, out var place) && _places[place].entry.Equals(entry);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        var isKnown = _placeOf.TryGetValue(key, out var place);
        value = isKnown ? _places[place].entry.Value : default;
        return isKnown;
    }

    public void Add(TKey key, TValue value)
    {
        // A known key throws here, before the stack or the places change. When a, b and c stand at
        // 0, 1 and 2 and first a, then c is removed, the next new keys take 2, then 0, then 3.
        _placeOf.Add(key, _free.TryPeek(out var place) ? place : _places.Count);
        if (_free.TryPop(out _)) _places[place] = (true, new(key, value));
        else _places.Add((true, new(key, value)));
    }

    public void Add(KeyValuePair<TKey, TValue> entry) => Add(entry.Key, entry.Value);

    public bool Remove(TKey key)
    {
        if (!_placeOf.Remove(key, out var place)) return false;

        // The place stays in the list, so the others keep their numbers; clearing it also lets go
        // of the key and the value.
        _places[place] = default;
        _free.Push(place);
        return true;
    }

    public bool Remove(KeyValuePair<TKey, TValue> entry) => Contains(entry) && Remove(entry.Key);

    public void Clear()
    {
        _places.Clear();
        _placeOf.Clear();
        _free.Clear();
    }

    /// <summary>A new map with the same keys in the same order.</summary>
    public SlotMap<TKey, TValue> Copy(Func<TValue, TValue> copyValue)
    {
        var copy = new SlotMap<TKey, TValue>();
        copy._places.Capacity = Count;
        copy._placeOf.EnsureCapacity(Count);
        // Adding closes the gaps: the copy has no free places, so its next new key goes to the
        // end.
        foreach (var (key, value) in this) copy.Add(key, copyValue(value));
        return copy;
    }

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex)
    {
        foreach (var entry in this) array[arrayIndex++] = entry;
    }

    /// <summary>Walking makes no garbage, and entries may change or go meanwhile.</summary>
    public Enumerator GetEnumerator() => new(this);

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <inheritdoc cref="SlotMap{TKey, TValue}.GetEnumerator"/>
    public struct Enumerator(SlotMap<TKey, TValue> map) : IEnumerator<KeyValuePair<TKey, TValue>>
    {
        private int _place = -1;

        public readonly KeyValuePair<TKey, TValue> Current => map._places[_place].entry;
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            // The count is read anew at each step. An entry added meanwhile is met only if its
            // place lies ahead, and a removed one is skipped.
            while (++_place < map._places.Count)
                if (map._places[_place].isTaken) return true;

            return false;
        }

        public void Reset() => _place = -1;
        public readonly void Dispose() { }
    }
}
