using System.Collections.Concurrent;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace Quorrin.ItemMaker;

/// <summary>What the canvas looked like before a step.</summary>
/// <param name="Tint">Of the model's material.</param>
/// <param name="Step">The number of the step that had led there.</param>
public readonly record struct CanvasState(Picture Picture, Color Tint, int Step);

/// <summary>The canvas before each of the last steps: strokes, fills, imports and new starts.</summary>
public sealed class UndoHistory
{
    public const int Capacity = 30;

    private readonly List<CanvasState> _states = [];

    // A snapshot is 16 MB; one that has left the history takes the next.
    private readonly ConcurrentStack<Picture> _pool = [];

    public int Count => _states.Count;

    public void Add(CanvasState before)
    {
        if (_states.Count == Capacity)
        {
            Reuse(_states[0].Picture);
            _states.RemoveAt(0);
        }

        _states.Add(before);
    }

    /// <summary>Takes out the state before the last step; null when none is left.</summary>
    public CanvasState? TakeLast()
    {
        if (_states.Count == 0) return null;

        var last = _states[^1];
        _states.RemoveAt(_states.Count - 1);
        return last;
    }

    public Picture Copy(Picture canvas)
    {
        var copy = _pool.TryPop(out var unused) ? unused : new Picture(canvas.Width, canvas.Height);
        canvas.Pixels.CopyTo(copy.Pixels);
        PrepareNext();
        return copy;
    }

    /// <summary>For a picture that nothing shows any more.</summary>
    public void Reuse(Picture picture)
    {
        if (picture is { Width: LiveryCreator.CanvasSide, Height: LiveryCreator.CanvasSide }) _pool.Push(picture);
    }

    // The page faults of fresh memory take several times as long as the copy, so another thread takes them.
    public void PrepareNext()
    {
        if (_states.Count < Capacity && _pool.IsEmpty)
            Task.Run(() => _pool.Push(new Picture(LiveryCreator.CanvasSide, LiveryCreator.CanvasSide, Color.White)));
    }
}
