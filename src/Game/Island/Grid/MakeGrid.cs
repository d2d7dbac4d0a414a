using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// The island's cells in their chunks. Rows run along x and columns along z, one metre apart. To ask: <see cref="GetCellAt"/>, and
/// <see cref="IsReadyAt"/> for a place whose colliders are wanted. After a change of a cell: <see cref="CubeInfoHolder.Reshape"/>.
/// </summary>
/// <remarks>
/// It remembers the cells (<see cref="cubeArray"/>), the holders of their chunks and, in its other files, the trees and fences on them and
/// which chunks are awake. Others do the rest: <see cref="Streamer"/> asks for cells, <see cref="Placed"/> puts things up,
/// <see cref="Changes"/> saves, <see cref="ground"/> draws. What only the map editor asks of it, or remembers about it, is in GridEditing.
/// </remarks>
public partial class MakeGrid : Script
{
    [Flags]
    public enum Sides { left = 1, up = 2, right = 4, down = 8, all = 15 }

    public static MakeGrid? current;

    public int rows, columns;
    public int chunksize = 8;
    public Catalogues catalogues = Catalogues.Get();
    public SceneObject exterior = null!;
    public GroundView ground = null!;

    /// <summary>Where the first window opens; null for the middle.</summary>
    public Vector3? firstCenter;

    public int cubeholdsizex, cubeholdsizey;
    public CubeInfoHolder[,] cubeArray = new CubeInfoHolder[0, 0];
    public SceneObject[,] cubeHolderArray = new SceneObject[0, 0];

    private bool _isHeapSettled;

    /// <summary>The cell has another cover or height.</summary>
    public Signal<CubeInfoHolder> CellChanged { get; } = new();

    /// <summary>The cells are made in the first frame.</summary>
    public bool IsBuilt => cubeArray.Length > 0;

    public ChunkRange AllChunks => new(0, cubeholdsizex - 1, 0, cubeholdsizey - 1);

    protected override void OnCreate()
    {
        current = this;
        AddStorage();
    }

    protected override void OnFirstFrame()
    {
        centerobject.Position = firstCenter ?? new(rows / 2, 0, columns / 2);
        MakeTables();
        InitNPCServer();
        Subscribe(ControlManager.current);
        OpenFirstWindow();
    }

    protected override void OnLateFrame()
    {
        if (!exterior.IsActive) return;

        var gameplay = TheGameplay.Get();
        if (gameplay.isNPCServer && gameplay.isMetaverseScene) PrepareNPCServer();
        else ShiftWindow();

        SwitchNext();
        Distant.Update();
        SettleHeap();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(current, this)) current = null;
        Distant.Clear();
    }

    /// <summary>Kinds without a catalogue of objects get the natural features.</summary>
    public ObjectEntry[] GetObjectEntries(State st) => catalogues.Of(st);

    public FenceEntry GetSingleFenceEntries(int subState) => catalogues.Fence[subState];
    public PathMaterial[] GetPathMat() => catalogues.Path;

    /// <summary>Null outside the grid.</summary>
    public CubeInfoHolder? GetCell(int row, int column) => IsInside(row, column) ? cubeArray[row, column] : null;

    /// <summary>Those on which something as wide as a cell stands.</summary>
    public List<CubeInfoHolder> GetCellsBelow(Vector3 place)
    {
        var cells = MapFootprint.Of((int)MathF.Round(place.X * 4), (int)MathF.Round(place.Z * 4), 0, [1, 1]);
        return [.. cells.Cells.Select(cell => GetCell(cell.Row, cell.Column)).OfType<CubeInfoHolder>()];
    }

    /// <inheritdoc cref="GetCell"/>
    public CubeInfoHolder? GetCellAt(Vector3 place) => GetCell(GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z));

    public bool IsInside(int row, int column) => (uint)row < (uint)cubeArray.GetLength(0) && (uint)column < (uint)cubeArray.GetLength(1);

    // The loading cover is still up in the first frame in which nothing more is on its way.
    private void SettleHeap()
    {
        if (_isHeapSettled || !Streamer.IsOn || IsBusy) return;

        _isHeapSettled = true;
        Heap.Settle();
    }

    private void MakeTables()
    {
        cubeholdsizex = (rows + chunksize - 1) / chunksize;
        cubeholdsizey = (columns + chunksize - 1) / chunksize;
        cubeHolderArray = new SceneObject[cubeholdsizex, cubeholdsizey];

        cubeArray = new CubeInfoHolder[rows, columns];
        fenceArray = new SceneObject?[rows, columns];
        treeArray = new SceneObject?[rows, columns];
        fenceState = new bool[rows, columns];
        fence = new int[rows, columns];
        tree = new int[rows, columns];
    }

    private void Subscribe(ControlManager hub)
    {
        hub.onAutoLoadEvent += OnAutoLoadTree;
        hub.onAutoLoadEvent += OnAutoLoadFence;
        hub.onDatabaseSaveEvent += Changes.Save;
        ground.Drawn += Placed.AdjustHeights;

        var updater = NetcodeComponentManager.GetNetcodeComponent<NetcodeMapUpdater>();
        if (updater != null) updater.OnMapSingleUpdated += Placed.OnMapObjectChanged;
    }

    private void OpenFirstWindow()
    {
        // The master server answers while the cells are made.
        var window = TheGameplay.Get().isNPCServer ? AllChunks : WindowAround(ChunkOfCenter, _range);
        Streamer.Begin(window);

        foreach (var (x, y) in AllChunks.Chunks) MakeChunk(x, y, isAwake: window.Contains(x, y));
        foreach (var cell in cubeArray)
        {
            var (row, column) = (cell.Row, cell.Column);
            cell.SetValues(
                CubeAt(row - 1, column), CubeAt(row, column + 1), CubeAt(row + 1, column), CubeAt(row, column - 1), State.Ground, this);
        }
        MakeBorder();
        AwakeChunks = window;
        _current = ChunkOfCenter;
        _saved = _current;
        ground.Show(this);

        SceneObject? CubeAt(int row, int column) => IsInside(row, column) ? cubeArray[row, column].Object : null;
    }

    private void MakeChunk(int x, int y, bool isAwake)
    {
        var holder = new SceneObject($"{x},{y}", exterior);
        cubeHolderArray[x, y] = holder;
        holder.Position = new(chunksize * x, (x + y) % 2 * 0.25f, chunksize * y);
        holder.SetActive(isAwake);
        for (var row = x * chunksize; row < Math.Min(rows, (x + 1) * chunksize); row++)
            for (var column = y * chunksize; column < Math.Min(columns, (y + 1) * chunksize); column++) MakeCell(row, column, holder);
    }

    private void MakeCell(int row, int column, SceneObject holder)
    {
        var place = PlaceOfCell(row, column);
        var cell = CellTemplates.Cell.Make(place, CubeInfoHolder.TurnedBy(0), holder).Get<CubeInfoHolder>()!;
        cubeArray[row, column] = cell;
        cell.uid = $"Cube_{row}_{column}";
        cell.originalPos = place;
        cell.isBorder = row == 0 || row == rows - 1 || column == 0 || column == columns - 1;
    }

    /// <summary>An unseen wall, one cell outside the island.</summary>
    private void MakeBorder()
    {
        var border = new SceneObject("Border", exterior);
        for (var column = 0; column < columns; column++) AddWalls((-1, column), (rows, column));
        for (var row = 0; row < rows; row++) AddWalls((row, -1), (row, columns));

        void AddWalls(params ReadOnlySpan<(int Row, int Column)> places)
        {
            foreach (var (row, column) in places) CellTemplates.Border.Make(PlaceOfCell(row, column), CubeInfoHolder.TurnedBy(0), border);
        }
    }

    internal void DestroyIn(SceneObject?[,] table, int row, int column)
    {
        Placed.TakeOff(table[row, column]!);
        table[row, column] = null;
    }

    internal MapPlace PlaceOn(int row, int column, State kind) => MapPlace.Of(kind, new(row, cubeArray[row, column].SurfaceHeight, column));

    private static Vector3 PlaceOfCell(int row, int column) => new(row, -CubeInfoHolder.LevelHeight / 2, column);
}
