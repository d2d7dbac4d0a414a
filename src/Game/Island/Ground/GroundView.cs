using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Draws the grid's cells, a mesh for each chunk, and its water. What has changed is made anew on other threads.</summary>
public sealed class GroundView : Script
{
    // Ranges that come one after the other are drawn together, unless that takes longer than this.
    private const float LongestBatchSeconds = 1;

    // How many cells away a change still shows: a diagonal edge bends with its next steps, the sea bed follows the coast from afar.
    private const int EdgeReach = 5, CoastReach = 10;

    // Who stands so far above the water is on a jetty or a bank.
    private const float AboveWater = 0.1f;

    // Up to so many changed cells are read one by one.
    private const int FewCells = 600;

    private static readonly (float X, float Z)[] s_aroundMiddle = [(-0.4f, -0.4f), (0.4f, -0.4f), (-0.4f, 0.4f), (0.4f, 0.4f)];

    private readonly List<CubeInfoHolder> _changedCells = [];

    private MakeGrid _grid = null!;
    private Waters _waters = null!;
    private SceneObject?[,] _chunks = null!;
    private List<RoundSolid>?[,] _corners = null!;
    private GroundMap? _map;
    private Coast? _coast;
    private bool _hasChanged, _isDrawing;
    private bool _readsAll = true;

    // In the editor the pointer has to find the boxes of the cells.
    private bool _isWalked;

    public Material Material { get; } = Material.Paint.Copy();

    /// <summary>From how many metres on chunks are drawn coarsely; null for the usual distance.</summary>
    public float? FarFrom { get; set; }

    /// <summary>Cells, by row and column, on whose lawn no grass stands, since something flat lies there.</summary>
    public Rect Mown { get; set; }

    public bool IsCovered(CubeInfoHolder cell) => Mown.Contains(new Vector2(cell.Row, cell.Column));

    /// <summary>New meshes stand.</summary>
    public Signal Drawn { get; set; } = new();

    public bool IsBusy => _hasChanged || _isDrawing;

    protected override void OnLateFrame()
    {
        if (_hasChanged && !_isDrawing) StartRoutine(DrawChanges);
    }

    public void Show(MakeGrid grid)
    {
        _grid = grid;
        _chunks = new SceneObject?[grid.cubeholdsizex, grid.cubeholdsizey];
        _corners = new List<RoundSolid>?[grid.cubeholdsizex, grid.cubeholdsizey];
        _waters = Object.Add<Waters>();
        _isWalked = !TheGameplay.Get().isMapEditorScene;
        _hasChanged = true;
    }

    public void MarkChanged(CubeInfoHolder cell)
    {
        _hasChanged = true;
        _readsAll |= _changedCells.Count >= FewCells || _grid.Streamer.RangesUnderWay > 0;
        if (!_readsAll) _changedCells.Add(cell);
    }

    public bool HasDrawn(int x, int y) => _chunks[x, y] != null;

    /// <summary>How far below its level the ground is drawn at a place, or for what floats the water.</summary>
    public float GetDepthAt(Vector3 place, bool floats)
    {
        if (_map == null || _coast == null) return 0;

        var cell = _map.At(place.X, place.Z);
        if (cell.IsWater && floats) return cell.Height * CubeInfoHolder.LevelHeight - Waters.HeightOf(cell.Height);
        return cell.IsBeach ? -_coast.GetSandHeight(place.X, place.Z) : 0;
    }

    /// <summary>
    /// How high the path is on which something stands: the lowest around its middle, which may be between two cells. Crops stand in fields,
    /// so these are 0.
    /// </summary>
    public float GetPathHeightAt(Vector3 place)
    {
        if (_map == null) return 0;

        var lowest = float.PositiveInfinity;
        foreach (var (x, z) in s_aroundMiddle)
        {
            var cover = _map.At(place.X + x, place.Z + z).Cover;
            lowest = MathF.Min(lowest, cover == GroundCover.Soil ? 0 : CoverHeights.Of(cover));
        }
        return lowest;
    }

    /// <summary>How high one stands on land at a place, with its paths, round corners and sloping beaches. Null in water.</summary>
    public float? FindLandAt(float x, float z)
    {
        if (_map == null || _coast == null) return null;

        var (row, column) = ((int)MathF.Floor(x), (int)MathF.Floor(z));
        var cell = _map.At(x, z);
        var highest = Math.Max(
            Math.Max(_map[row, column].Height, _map[row + 1, column].Height),
            Math.Max(_map[row, column + 1].Height, _map[row + 1, column + 1].Height));
        for (var level = (int)highest; level >= 0; level--)
        {
            // Only its corners can be another's land.
            if (cell.IsWater && level < cell.Height) return null;

            var land = new RegionOutline<int>(_map, level, static (one, level) => one.Reaches(level)).FindLand(row, column, level);
            if (land.Contains(x - row - 0.5f, z - column - 0.5f))
                return level * CubeInfoHolder.LevelHeight + (level == cell.Height ? CoverHeights.Of(cell.Cover) : 0);
        }

        if (cell.IsWater) return null;
        return cell.IsBeach ? _coast.GetSandHeight(x, z) : 0;
    }

    /// <summary>How far the ground is drawn below the surface of the water on which somebody stands; 0 for who stands higher.</summary>
    public float GetWadingDepthAt(Vector3 feet)
    {
        if (_map == null || _coast == null) return float.PositiveInfinity;

        var level = _map.At(feet.X, feet.Z) is { IsWater: true } water ? water.Height : 0;
        if (feet.Y > Waters.HeightOf(level) + AboveWater) return 0;
        return level > 0 ? Coast.StreamDepth : MathF.Max(0, Coast.SeaLevel - _coast.GetSandHeight(feet.X, feet.Z));
    }

    private async Task DrawChanges()
    {
        _isDrawing = true;
        var latest = Time.UnscaledNow + LongestBatchSeconds;
        while (_grid.Streamer.RangesUnderWay > 0 && Time.UnscaledNow < latest) await Wait.NextFrame();

        var readsAll = _readsAll;
        _hasChanged = false;
        _readsAll = false;
        var loaded = _grid.AllChunks.Chunks.Where(chunk => !_grid.Streamer.IsOn || _grid.Streamer.IsShaped[chunk.X, chunk.Y]).ToHashSet();
        var undrawn = loaded.Where(chunk => !HasDrawn(chunk.X, chunk.Y)).ToList();
        var map = readsAll ? await ReadChunks(loaded) : ReadChangedCells(loaded);

        // All in one job: each return to the main thread would cost a stroke another frame.
        var before = _map;
        var (coast, grounds, water) = await Task.Run(() =>
        {
            var (coast, changed, wet) = Compare(before, map);
            var water = wet.IsEmpty ? null : _waters.Measure(map, coast, wet);
            var grounds = changed.Intersect(loaded).Union(undrawn).ToList().AsParallel().Select(chunk => Build(map, coast, chunk)).ToList();
            return (coast, grounds, water);
        });
        if (water != null) _waters.Show(map, await water);

        // Whoever sees that a chunk is drawn may ask for its heights.
        _map = map;
        _coast = coast;
        await Put(grounds);
        _isDrawing = false;
        Drawn.Raise();
    }

    /// <summary>What has not come yet is open sea.</summary>
    private async Task<GroundMap> ReadChunks(HashSet<(int X, int Y)> loaded)
    {
        _changedCells.Clear();
        var map = new GroundMap(_grid.rows, _grid.columns);
        var size = _grid.chunksize;
        foreach (var (x, y) in _grid.AllChunks.Chunks)
        {
            while (_grid.Budget.IsSpent) await Wait.NextFrame();

            var isLoaded = loaded.Contains((x, y));
            for (var row = x * size; row < Math.Min(map.Rows, (x + 1) * size); row++)
                for (var column = y * size; column < Math.Min(map.Columns, (y + 1) * size); column++)
                    map[row, column] = isLoaded ? Read(_grid.cubeArray[row, column]) : GroundCell.Sea;
        }
        return map;
    }

    private GroundMap ReadChangedCells(HashSet<(int X, int Y)> loaded)
    {
        var map = _map!.Copy();
        foreach (var cell in _changedCells)
            if (loaded.Contains((cell.Row / _grid.chunksize, cell.Column / _grid.chunksize))) map[cell.Row, cell.Column] = Read(cell);
        _changedCells.Clear();
        return map;
    }

    private GroundCell Read(CubeInfoHolder cell)
    {
        var isSharp = cell.Block == Block.WaterCorner || cell.Piece == PathPiece.Corner || IsSharpCliff(cell);
        return new(cell.Cover, (byte)cell.height, isSharp, cell.IsWild, cell.IsMown || IsCovered(cell));
    }

    private static bool IsSharpCliff(CubeInfoHolder cell)
    {
        if (cell.height == 0 || cell.cliffcorner || cell.state != State.Ground) return false;

        return (IsLower(cell.leftcubeinfo) || IsLower(cell.rightcubeinfo)) && (IsLower(cell.upcubeinfo) || IsLower(cell.downcubeinfo));

        bool IsLower(CubeInfoHolder? other) => other != null && other.height < cell.height;
    }

    /// <summary>The chunks that look different now, and the cells between which water has changed.</summary>
    private (Coast Coast, HashSet<(int X, int Y)> Changed, CellArea Wet) Compare(GroundMap? before, GroundMap map)
    {
        if (before == null) return (new Coast(map), [], new(0, map.Rows - 1, 0, map.Columns - 1));

        var cells = new List<(int Row, int Column)>();
        var wet = CellArea.None;
        for (var row = 0; row < map.Rows; row++)
        {
            for (var column = 0; column < map.Columns; column++)
            {
                var old = before[row, column];
                var now = map[row, column];
                if (old == now) continue;

                cells.Add((row, column));
                if (old.IsWater || now.IsWater || old.IsBeach != now.IsBeach) wet = wet.With(row, column);
            }
        }

        var coast = wet.IsEmpty ? _coast! : new Coast(map, _coast);
        var reach = coast.HasSeaOf(_coast!) ? EdgeReach : CoastReach;
        var size = _grid.chunksize;
        var changed = new HashSet<(int, int)>();
        foreach (var (row, column) in cells)
            for (var x = (row - reach) / size; x <= (row + reach) / size; x++)
                for (var y = (column - reach) / size; y <= (column + reach) / size; y++) changed.Add((x, y));
        return (coast, changed, wet);
    }

    private ChunkGround Build(GroundMap map, Coast coast, (int X, int Y) chunk)
    {
        var row = chunk.X * _grid.chunksize;
        var column = chunk.Y * _grid.chunksize;
        var size = _grid.chunksize;
        var mesh = new GroundMesher(map, coast).Build(row, column, size);
        var beach = new BeachSlope(map, coast).Make(row, column, size);
        return new(chunk.X, chunk.Y, mesh, beach, _isWalked ? RoundSolids.Find(map, row, column, size) : []);
    }

    private async Task Put(List<ChunkGround> grounds)
    {
        foreach (var (x, y, mesh, beach, corners) in grounds)
        {
            while (_grid.Budget.IsSpent) await Wait.NextFrame();

            if (FarFrom is { } farFrom) mesh.FarFrom = farFrom;
            if (_chunks[x, y] != null) _chunks[x, y]!.DestroyNow();
            var chunk = new SceneObject(mesh.Name, Object) { Layer = Layers.Floor };
            _chunks[x, y] = chunk;
            if (mesh.Indices.Length > 0) chunk.Add<MeshRenderer>(renderer =>
            {
                renderer.Mesh = mesh;
                renderer.Material = Material;
            });
            if (beach != null) chunk.Add<MeshCollider>(slope => slope.Mesh = beach);
            RoundCorners(x, y, chunk, corners);
        }
    }

    private void RoundCorners(int x, int y, SceneObject chunk, List<RoundSolid> corners)
    {
        foreach (var corner in _corners[x, y] ?? []) _grid.cubeArray[corner.Row, corner.Column].SetRound(corner.Kind, false);
        foreach (var corner in corners) _grid.cubeArray[corner.Row, corner.Column].SetRound(corner.Kind, true);
        _corners[x, y] = corners;
        foreach (var corner in corners)
        {
            var layer = corner.Kind == RoundKind.Path ? Layers.PathPieces : Layers.Cells;
            var solid = new SceneObject("Corner", chunk) { Layer = layer, Position = corner.Place };
            solid.Add<MeshCollider>(collider =>
            {
                collider.Mesh = corner.Shape;
                collider.IsConvex = true;
            });
        }
    }

    private sealed record ChunkGround(int X, int Y, Mesh Mesh, CollisionMesh? Beach, List<RoundSolid> Corners);
}
