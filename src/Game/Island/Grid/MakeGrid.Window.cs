using Quorrin.Engine;

namespace KorvelEngine.Editor;

// Only the chunks around one object are awake: there things collide, move and can be clicked. The others are merely seen.
public partial class MakeGrid
{
    /// <summary>How many chunks are awake on each side of the player's.</summary>
    public const int PlayerRange = 2;

    private const float ShareOfOwnChunk = 0.95f;   // the last twentieth counts to the next chunk, on the master server as well
    private const float FarthestZoom = 80;

    // Each zoom beyond one of these wakes one more ring of chunks.
    private static readonly float[] s_zoomStages = [2.25f, 30, 45];

    public SceneObject centerobject = null!;
    public float zoom;
    public int zoomstage;

    // The chunk of the centre, and the one at which the window was last shifted.
    public int currentPosx, currentPosy;
    public int savePosx, savePosy;

    private readonly Queue<(int X, int Y)> _toSwitch = [];
    private ChunkRange _window = ChunkRange.None;

    internal DistantChunks Distant { get; } = new();

    private (int X, int Y) ChunkOfCenter => (GetChunkX(centerobject.Position.X), GetChunkY(centerobject.Position.Z));

    /// <summary>The holder of the chunk at a place of the world, or the nearest one.</summary>
    public SceneObject GetChunk(float x, float y) => GetClampedCHA(ChunkOf(x), ChunkOf(y));

    public int GetChunkX(float x) => Math.Clamp(ChunkOf(x), 0, cubeholdsizex);
    public int GetChunkY(float y) => Math.Clamp(ChunkOf(y), 0, cubeholdsizey);
    public SceneObject GetClampedCHA(int x, int y) => cubeHolderArray[clampRight(clampLeft(x)), clampUp(clampDown(y))];

    public int clampLeft(int i) => Math.Max(i, 0);
    public int clampDown(int i) => Math.Max(i, 0);
    public int clampRight(int i) => Math.Min(i, cubeholdsizex - 1);
    public int clampUp(int i) => Math.Min(i, cubeholdsizey - 1);

    public int GetCurrentMinX() => _window.MinX;
    public int GetCurrentMaxX() => _window.MaxX;
    public int GetCurrentMinY() => _window.MinY;
    public int GetCurrentMaxY() => _window.MaxY;
    public int GetZoomStage() => zoomstage;

    public void SetCenterObject(SceneObject obj) => centerobject = obj;

    public void SetZoom(float z)
    {
        zoom = z;
        ground.Material.SetNumber("_ZoomValue", z / FarthestZoom * 0.04f);
    }

    /// <summary>Wakes the chunks around the centre; the others stay as they are.</summary>
    public void EnableCurrentChunks(int range)
    {
        FindCurrentChunk();
        SaveCurrentChunk();
        _window = WindowAround((currentPosx, currentPosy), range);
        Switch(_window, isAwake: true);
        Streamer.Request(_window);
    }

    /// <summary>Wakes the chunks around the centre and puts all others to sleep. Those that stay awake notice nothing.</summary>
    public void RebuildWindow(int range)
    {
        EnableCurrentChunks(range);
        foreach (var (x, y) in AllChunks.Chunks)
            if (!_window.Contains(x, y)) Switch(x, y, isAwake: false);
    }

    /// <summary>Asks for the line of chunks that lies <paramref name="range"/> ahead of the centre, and has it woken.</summary>
    /// <param name="horizontal">Ahead is along x, else along z.</param>
    /// <param name="sign">-1 or 1.</param>
    public void EnableChunkInRange(int range, bool horizontal, int sign)
    {
        _window = WindowAround((currentPosx, currentPosy), range);
        var line = LineOf(_window, horizontal, (horizontal ? currentPosx : currentPosy) + range * sign);
        Streamer.Request(line);
        foreach (var chunk in line.Chunks) _toSwitch.Enqueue(chunk);
    }

    /// <summary>Has the line put to sleep that lay <paramref name="range"/> to that side before the step.</summary>
    public void DisableChunkInRange(int range, bool horizontal, int sign)
    {
        var before = WindowAround((savePosx, savePosy), range);
        var line = LineOf(before, horizontal, (horizontal ? savePosx : savePosy) + range * sign);
        foreach (var chunk in line.Chunks) _toSwitch.Enqueue(chunk);
    }

    public void EnableAllChunk() => SwitchAll(isAwake: true);
    public void DisableAllChunk() => SwitchAll(isAwake: false);

    /// <summary>Shows or hides the whole island, ground and distant view included, as for the time that a room is open.</summary>
    public void ShowExterior(bool isShown)
    {
        exterior.SetActive(isShown);
        ground.Object.SetActive(isShown);
        Distant.Clear();
        foreach (var holder in cubeHolderArray) Distant.MarkChanged(holder);
    }

    private int ChunkOf(float place) => (int)MathF.Ceiling(place / chunksize - ShareOfOwnChunk);

    private ChunkRange WindowAround((int X, int Y) chunk, int range) => ChunkRange.Around(chunk.X, chunk.Y, range).Within(AllChunks);

    /// <summary>Who looks from above sees further the higher the camera is.</summary>
    private void FollowCenter(bool isFromAbove)
    {
        if (isFromAbove) FollowZoom();
        ShiftWindow(isFromAbove ? zoomstage + PlayerRange : PlayerRange);
    }

    private void FollowZoom()
    {
        while (zoomstage < s_zoomStages.Length && zoom > s_zoomStages[zoomstage]) EnableCurrentChunks(++zoomstage + PlayerRange);
        while (zoomstage > 0 && zoom < s_zoomStages[zoomstage - 1]) RebuildWindow(--zoomstage + PlayerRange);
    }

    /// <summary>A step into the next chunk touches only the line ahead and the line behind.</summary>
    private void ShiftWindow(int range)
    {
        if (centerobject == null) return;

        FindCurrentChunk();
        var stepX = currentPosx - savePosx;
        var stepY = currentPosy - savePosy;
        if (Math.Abs(stepX) > 1 || Math.Abs(stepY) > 1)
        {
            RebuildWindow(range);
            return;
        }

        if (stepX != 0) Step(range, horizontal: true, stepX);
        if (stepY != 0) Step(range, horizontal: false, stepY);
        SaveCurrentChunk();
    }

    private void Step(int range, bool horizontal, int sign)
    {
        EnableChunkInRange(range, horizontal, sign);
        DisableChunkInRange(range, horizontal, -sign);
    }

    private void FindCurrentChunk() => (currentPosx, currentPosy) = ChunkOfCenter;

    private void SaveCurrentChunk()
    {
        savePosx = currentPosx;
        savePosy = currentPosy;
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

        if (_toSwitch.TryDequeue(out var chunk)) Switch(chunk.X, chunk.Y, isAwake: _window.Contains(chunk.X, chunk.Y));
    }

    private void SwitchAll(bool isAwake)
    {
        _toSwitch.Clear();
        Switch(AllChunks, isAwake);
    }

    private void Switch(ChunkRange range, bool isAwake)
    {
        foreach (var (x, y) in range.Chunks) Switch(x, y, isAwake);
    }

    private void Switch(int x, int y, bool isAwake)
    {
        var holder = cubeHolderArray[x, y];
        if (holder.IsActive == isAwake) return;

        holder.SetActive(isAwake);
        Distant.MarkChanged(holder);
    }
}
