using System.Collections.Concurrent;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>The canvas after each of the last strokes and fills, oldest first. Undo never passes the first entry.</summary>
public sealed class UndoHistory
{
    public const int Capacity = 30;

    private readonly List<Picture> _entries = [];

    // A snapshot is 16 MB; one that has left the history takes the next.
    private readonly ConcurrentStack<Picture> _pool = [];

    /// <summary>How many entries undo leaves: 1, and 2 once the history has overflowed.</summary>
    private int _countConstraint = 1;

    public int Count => _entries.Count;

    /// <summary>Null while there is none.</summary>
    public Picture? Last => _entries.LastOrDefault();

    /// <summary>Keeps a copy.</summary>
    public void Add(Picture canvas)
    {
        if (_entries.Count == Capacity)
        {
            Drop(0);
            _countConstraint = 2;
        }

        var snapshot = _pool.TryPop(out var unused) ? unused : new Picture(canvas.Width, canvas.Height);
        canvas.Pixels.CopyTo(snapshot.Pixels);
        _entries.Add(snapshot);

        // The page faults of fresh memory take several times as long as the copy, so another thread takes them for the next one.
        if (_entries.Count < Capacity && _pool.IsEmpty) Task.Run(() => _pool.Push(new Picture(canvas.Width, canvas.Height, Color.White)));
    }

    /// <summary>Drops the last entry and gives the one before it; null at the floor.</summary>
    public Picture? StepBack()
    {
        if (_entries.Count <= _countConstraint) return null;

        Drop(_entries.Count - 1);
        return _entries[^1];
    }

    private void Drop(int index)
    {
        _pool.Push(_entries[index]);
        _entries.RemoveAt(index);
    }
}
