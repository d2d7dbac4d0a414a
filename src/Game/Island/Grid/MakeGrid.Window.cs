using Quorrin.Engine;

namespace KorvelEngine.Editor;

// Only the chunks around one object are awake: there things collide, move and can be clicked. The others are merely seen.
public partial class MakeGrid
{
    /// <summary>How many chunks are awake on each side of the player's.</summary>
    public const int PlayerRange = 2;

    private const float ShareOfOwnChunk = 0.95f;   // the last twentieth counts to the next chunk, on the master server as well

    public SceneObject centerobject = null!;

    private readonly Queue<(int X, int Y)> _toSwitch = [];

    // How many chunks are awake on each side of the centre's.
    private int _range = PlayerRange;

    // The chunk of the centre, and the one at which the window was last shifted.
    private (int X, int Y) _current, _saved;

    internal ChunkRange AwakeChunks { get; private set; } = ChunkRange.None;

    internal DistantChunks Distant { get; } = new();

    private (int X, int Y) ChunkOfCenter => (GetChunkX(centerobject.Position.X), GetChunkY(centerobject.Position.Z));

    /// <summary>The holder of the chunk at a place of the world, or the nearest one.</summary>
    public SceneObject GetChunk(float x, float y) =>
        cubeHolderArray[Math.Clamp(ChunkOf(x), 0, cubeholdsizex - 1), Math.Clamp(ChunkOf(y), 0, cubeholdsizey - 1)];

    public int GetChunkX(float x) => Math.Clamp(ChunkOf(x), 0, cubeholdsizex);
    public int GetChunkY(float y) => Math.Clamp(ChunkOf(y), 0, cubeholdsizey);

    public void SetCenterObject(SceneObject obj) => centerobject = obj;

    /// <summary>Wakes the chunks around the centre and puts all others to sleep. Those that stay awake notice nothing.</summary>
    /// <param name="range">How many on each side. It holds until the next call.</param>
    public void RebuildWindow(int range)
    {
        _range = range;
        _current = ChunkOfCenter;
        _saved = _current;
        AwakeChunks = WindowAround(_current, range);
        foreach (var (x, y) in AllChunks.Chunks) Switch(x, y, isAwake: AwakeChunks.Contains(x, y));
        Streamer.Request(AwakeChunks);
    }

    private int ChunkOf(float place) => (int)MathF.Ceiling(place / chunksize - ShareOfOwnChunk);

    private ChunkRange WindowAround((int X, int Y) chunk, int range) => ChunkRange.Around(chunk.X, chunk.Y, range).Within(AllChunks);

    /// <summary>A step into the next chunk touches only the line ahead and the line behind.</summary>
    private void ShiftWindow()
    {
        if (centerobject == null) return;

        _current = ChunkOfCenter;
        var stepX = _current.X - _saved.X;
        var stepY = _current.Y - _saved.Y;
        if (Math.Abs(stepX) > 1 || Math.Abs(stepY) > 1)
        {
            RebuildWindow(_range);
            return;
        }

        if (stepX != 0) Step(horizontal: true, stepX);
        if (stepY != 0) Step(horizontal: false, stepY);
        _saved = _current;
    }

    /// <param name="horizontal">Along x, else along z.</param>
    /// <param name="sign">-1 or 1.</param>
    private void Step(bool horizontal, int sign)
    {
        EnableChunkInRange(horizontal, sign);
        DisableChunkInRange(horizontal, -sign);
    }

    /// <summary>Asks for the line of chunks at that edge of the window, and has it woken.</summary>
    private void EnableChunkInRange(bool horizontal, int sign)
    {
        AwakeChunks = WindowAround(_current, _range);
        var line = LineOf(AwakeChunks, horizontal, (horizontal ? _current.X : _current.Y) + _range * sign);
        Streamer.Request(line);
        foreach (var chunk in line.Chunks) _toSwitch.Enqueue(chunk);
    }

    /// <summary>Has the line put to sleep that was at that edge before the step.</summary>
    private void DisableChunkInRange(bool horizontal, int sign)
    {
        var line = LineOf(WindowAround(_saved, _range), horizontal, (horizontal ? _saved.X : _saved.Y) + _range * sign);
        foreach (var chunk in line.Chunks) _toSwitch.Enqueue(chunk);
    }

    private ChunkRange LineOf(ChunkRange window, bool horizontal, int at) =>
        (horizontal ? window with { MinX = at, MaxX = at } : window with { MinY = at, MaxY = at }).Within(AllChunks);

    /// <summary>
    /// Those lines are far from the centre, so they can take turns, with each other and with new ranges: together they would be felt.
    /// </summary>
    private void SwitchNext()
    {
        if (Budget.IsInUse)
        {
            if (_toSwitch.Count > 0) Budget.ReserveNextFrame();
            return;
        }

        if (_toSwitch.TryDequeue(out var chunk)) Switch(chunk.X, chunk.Y, isAwake: AwakeChunks.Contains(chunk.X, chunk.Y));
    }

    internal void SwitchAll(bool isAwake)
    {
        _toSwitch.Clear();
        foreach (var (x, y) in AllChunks.Chunks) Switch(x, y, isAwake);
    }

    private void Switch(int x, int y, bool isAwake)
    {
        var holder = cubeHolderArray[x, y];
        if (holder.IsActive == isAwake) return;

        holder.SetActive(isAwake);
        Distant.MarkChanged(holder);
    }
}
