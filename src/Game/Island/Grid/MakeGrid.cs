using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Pictures;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>The island's cells in their chunks. Rows run along x and columns along z, one metre apart.</summary>
public partial class MakeGrid : Script
{
    [Flags]
    public enum Sides { left = 1, up = 2, right = 4, down = 8, all = 15 }

    // The map picture has a margin, and these colours. Ground takes the one after the water's and one further for each level.
    private const int MapLeft = 72, MapBottom = 87;
    private const int WaterColor = 0, HighestGroundColor = 4, PathColor = 5, SandColor = 8;

    public static MakeGrid? current;

    public int rows, columns;
    public int chunksize = 8;
    public Template cube = CellTemplates.Cell;
    public SceneObject exterior = null!, interior = null!;
    public GroundView ground = null!;

    public Color[] mapColors =
        [.. "43BFC4 6CA85A 8ABF63 BBD884 E4EDB8 CDA873 86614B DD8670 FFEFC8 3A2A30".Split(' ').Select(color => Color.Parse(color))];

    /// <summary>A pixel for each cell.</summary>
    public Texture mapTex = null!;

    public int cubeholdsizex, cubeholdsizey;
    public CubeInfoHolder[,] cubeArray = new CubeInfoHolder[0, 0];
    public SceneObject[,] cubeHolderArray = new SceneObject[0, 0];
    public bool[,] sand = null!;

    /// <summary>Water of an imported map that has not been dug yet.</summary>
    public bool[,] fakewater = null!;

    /// <summary>The cells that were painted since it was last cleared.</summary>
    public readonly List<CubeInfoHolder> changedcubes = [];

    /// <summary>The cells are made in the first frame.</summary>
    public bool IsBuilt => cubeArray.Length > 0;

    public ChunkRange AllChunks => new(0, cubeholdsizex - 1, 0, cubeholdsizey - 1);

    protected override void OnCreate() => current = this;

    protected override void OnFirstFrame()
    {
        SetCenterObject(centerobject);
        centerobject.Position = new(rows / 2, 0, columns / 2);
        MakeTables();
        InitNPCServer();
        Subscribe(ControlManager.current);
        OpenFirstWindow();
    }

    protected override void OnLateFrame()
    {
        var gameplay = TheGameplay.Get();
        if (gameplay.isNPCServer && gameplay.isMetaverseScene) PrepareNPCServer();
        else if (InfoHolder.isMapEditorMode) FollowEditor();
        else ShiftWindow(PlayerRange);

        SwitchNext();
        _distant.Update();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(current, this)) current = null;
        _distant.Clear();
        _prefabBundle?.Dispose();
        mapTex?.Dispose();
    }

    public int GetRows() => rows;
    public int GetColumns() => columns;
    public int GetWidth() => rows;
    public int GetHeight() => columns;

    /// <summary>Null outside the grid.</summary>
    public CubeInfoHolder? GetCell(int row, int column) => IsInside(row, column) ? cubeArray[row, column] : null;

    /// <inheritdoc cref="GetCell"/>
    public CubeInfoHolder? GetCellAt(Vector3 place) => GetCell(GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z));

    public bool GetSand(int x, int y) => sand[x, y];
    public void SetSand(int x, int y, bool b) => sand[x, y] = b;
    public bool GetFakeWater(int x, int y) => fakewater[x, y];

    public void AddCubeToChange(CubeInfoHolder cell) => changedcubes.Add(cell);
    public void ClearCubes() => changedcubes.Clear();

    public void PaintMap(int i, int j, int val) => mapTex.Picture![i + MapLeft, j + MapBottom] = mapColors[val];

    public void PaintMap(CubeInfoHolder cell) => PaintMap(cell.Row, cell.Column, cell.state switch
    {
        State.Water => WaterColor,
        _ when cell.IsBeach => SandColor,
        State.Path => PathColor,
        _ => Math.Min(cell.height + 1, HighestGroundColor),
    });

    public void PaintMapApply() => mapTex.Apply();

    /// <summary>Makes every cell flat lawn again. Trees stay.</summary>
    /// <param name="truereset">With a beach on three sides.</param>
    public void ResetWorld(bool truereset)
    {
        ControlManager.current.PreLoadEvent();
        ControlManager.current.ResetEvent();
        foreach (var cell in cubeArray) ResetCell(cell, isSand: truereset && (cell.Row < 10 || cell.Column < 7 || cell.Row > rows - 11));
        foreach (var cell in cubeArray) cell.CalculateMesh(false);
        PaintMapApply();
    }

    private void ResetCell(CubeInfoHolder cell, bool isSand)
    {
        var (row, column) = (cell.Row, cell.Column);
        DestroyIn(fenceArray, row, column);
        fence[row, column] = 0;
        tree[row, column] = 0;
        fakewater[row, column] = false;
        sand[row, column] = isSand;

        cell.SetWaterfallState(0);
        cell.RemovePath();
        cell.state = State.Ground;
        cell.height = 0;
        cell.pathType = -1;
        cell.canModify = true;
        cell.waterCorner = cell.cliffcorner = cell.pathcorner = false;
        cell.StandAtHeight();
        PaintMap(cell);
    }

    private bool IsInside(int row, int column) => (uint)row < (uint)cubeArray.GetLength(0) && (uint)column < (uint)cubeArray.GetLength(1);

    private void MakeTables()
    {
        cubeholdsizex = (rows + chunksize - 1) / chunksize;
        cubeholdsizey = (columns + chunksize - 1) / chunksize;
        cubeHolderArray = new SceneObject[cubeholdsizex, cubeholdsizey];
        cubeHolderLoaded = new bool[cubeholdsizex, cubeholdsizey];
        _progress = new Progress[cubeholdsizex, cubeholdsizey];

        cubeArray = new CubeInfoHolder[rows, columns];
        fenceArray = new SceneObject?[rows, columns];
        treeArray = new SceneObject?[rows, columns];
        sand = new bool[rows, columns];
        fakewater = new bool[rows, columns];
        fenceState = new bool[rows, columns];
        fence = new int[rows, columns];
        tree = new int[rows, columns];
        mapTex = new(new Picture(rows + MapLeft, columns + MapBottom, mapColors[WaterColor])) { Name = "Map", IsSmooth = false };
    }

    private void Subscribe(ControlManager hub)
    {
        hub.onAutoLoadEvent += OnAutoLoadTree;
        hub.onAutoLoadEvent += OnAutoLoadFence;
        hub.onDatabaseSaveEvent += OnDatabaseSaveEvent;
        ground.Drawn += SettleObjects;

        var updater = NetcodeComponentManager.GetNetcodeComponent<NetcodeMapUpdater>();
        if (updater != null) updater.OnMapSingleUpdated += OnMapObjectChanged;
    }

    private void OpenFirstWindow()
    {
        // The master server answers while the cells are made.
        var window = TheGameplay.Get().isNPCServer ? AllChunks : WindowAround(ChunkOfCenter, zoomstage + PlayerRange);
        if (IsStreamed) BeginStreaming(window);

        foreach (var (x, y) in AllChunks.Chunks) MakeChunk(x, y, isAwake: window.Contains(x, y));
        foreach (var cell in cubeArray)
        {
            var (row, column) = (cell.Row, cell.Column);
            cell.SetValues(
                CubeAt(row - 1, column), CubeAt(row, column + 1), CubeAt(row + 1, column), CubeAt(row, column - 1), State.Ground, this);
            PaintMap(row, column, WaterColor + 1);
        }
        PaintMapApply();
        MakeBorder();
        _window = window;
        _savedChunk = ChunkOfCenter;
        ground.Show(this);

        SceneObject? CubeAt(int row, int column) => IsInside(row, column) ? cubeArray[row, column].Object : null;
    }

    private void MakeChunk(int x, int y, bool isAwake)
    {
        var holder = cubeHolderArray[x, y] = new SceneObject($"{x},{y}", exterior);
        holder.Position = new(chunksize * x, (x + y) % 2 * 0.25f, chunksize * y);
        holder.SetActive(isAwake);
        for (var row = x * chunksize; row < Math.Min(rows, (x + 1) * chunksize); row++)
            for (var column = y * chunksize; column < Math.Min(columns, (y + 1) * chunksize); column++) MakeCell(row, column, holder);
    }

    private void MakeCell(int row, int column, SceneObject holder)
    {
        var place = PlaceOfCell(row, column);
        var cell = cubeArray[row, column] = cube.Make(place, CubeInfoHolder.TurnedBy(0), holder).Get<CubeInfoHolder>()!;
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

    private static Vector3 PlaceOfCell(int row, int column) => new(row, -CubeInfoHolder.LevelHeight / 2, column);
}
