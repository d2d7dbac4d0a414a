using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Draws the grid's cells, a mesh for each chunk, and its water. What has changed is made anew on other threads.</summary>
public sealed class GroundView : Script
{
    // Ranges that come one after the other are drawn together, unless that takes longer than this.
    private const float PatienceSeconds = 1;

    // How many cells away a change still shows: edges and their shade are near, the sea bed follows the coast from afar.
    private const int EdgeReach = 3, CoastReach = 10;

    private MakeGrid _grid = null!;
    private Waters _waters = null!;
    private SceneObject?[,] _chunks = null!;
    private GroundMap? _map;
    private Coast? _coast;
    private bool _hasChanged, _isDrawing;

    public Material Material { get; } = Material.Paint.Copy();

    /// <summary>New meshes stand.</summary>
    public Signal Drawn { get; set; } = new();

    public bool IsBusy => _hasChanged || _isDrawing || _waters.IsMeasuring;

    public void Show(MakeGrid grid)
    {
        _grid = grid;
        _chunks = new SceneObject?[grid.cubeholdsizex, grid.cubeholdsizey];
        _waters = Object.Add<Waters>();
        NoteChange();
    }

    public void NoteChange()
    {
        _hasChanged = true;
        if (_isDrawing) return;

        _isDrawing = true;
        StartRoutine(DrawChanges);
    }

    public bool HasDrawn(int x, int y) => _chunks[x, y] != null;

    /// <summary>How far below its level the ground is drawn at a place, or for what floats the water.</summary>
    public float GetDepthAt(Vector3 place, bool floats)
    {
        if (_map == null || _coast == null) return 0;

        var cell = _map.At(place.X, place.Z);
        if (cell.IsWater && floats) return cell.Height * CubeInfoHolder.LevelHeight - Waters.HeightOf(cell.Height);
        return cell.IsBeach ? -Coast.GetSandHeight(_coast.GetInland(place.X, place.Z)) : 0;
    }

    private async Task DrawChanges()
    {
        while (_hasChanged)
        {
            var latest = Time.UnscaledNow + PatienceSeconds;
            await Wait.Until(() => _grid.RangesUnderWay == 0 || Time.UnscaledNow > latest);
            _hasChanged = false;

            var (map, loaded) = await ReadCells();
            var before = _map;
            var undrawn = loaded.FindAll(chunk => !HasDrawn(chunk.X, chunk.Y));
            var (coast, changed) = await Task.Run(() => Compare(before, map));
            if (coast != _coast) _waters.Show(map, coast);

            var chunks = loaded.FindAll(chunk => changed.Contains(chunk) || undrawn.Contains(chunk));
            await Put(await Task.Run(() => chunks.AsParallel().Select(chunk => Build(map, coast, chunk)).ToList()));
            _map = map;
            _coast = coast;
            Drawn.Raise();
        }
        _isDrawing = false;
    }

    /// <summary>What has not come yet is open sea.</summary>
    private async Task<(GroundMap Map, List<(int X, int Y)> Loaded)> ReadCells()
    {
        var map = new GroundMap(_grid.rows, _grid.columns);
        var loaded = new List<(int, int)>();
        var size = _grid.chunksize;
        foreach (var (x, y) in _grid.AllChunks.Chunks)
        {
            while (_grid.Budget.IsSpent) await Wait.NextFrame();

            var isLoaded = _grid.cubeHolderLoaded[x, y] || !TheGameplay.Get().isMetaverseScene;
            if (isLoaded) loaded.Add((x, y));
            for (var row = x * size; row < Math.Min(map.Rows, (x + 1) * size); row++)
                for (var column = y * size; column < Math.Min(map.Columns, (y + 1) * size); column++)
                    map[row, column] = isLoaded ? Read(_grid.cubeArray[row, column]) : GroundCell.Sea;
        }
        return (map, loaded);
    }

    private GroundCell Read(CubeInfoHolder cell)
    {
        var cover = cell.state == State.Water || _grid.GetFakeWater(cell.Row, cell.Column) ? GroundCover.Water
            : cell.state == State.Path ? _grid.GetPathMat()[cell.pathType].cover
            : _grid.GetSand(cell.Row, cell.Column) ? GroundCover.Sand
            : GroundCover.Grass;
        var isSharp = cell.Block == Block.WaterCorner || cell.Piece == PathPiece.Corner || IsSharpCliff(cell);
        return new(cover, (byte)cell.height, isSharp);
    }

    private static bool IsSharpCliff(CubeInfoHolder cell)
    {
        if (cell.height == 0 || cell.cliffcorner || cell.state != State.Ground) return false;

        return (IsLower(cell.leftcubeinfo) || IsLower(cell.rightcubeinfo)) && (IsLower(cell.upcubeinfo) || IsLower(cell.downcubeinfo));

        bool IsLower(CubeInfoHolder? other) => other != null && other.height < cell.height;
    }

    /// <summary>The chunks that look different now. The coast stays the same object as long as no water has changed.</summary>
    private (Coast Coast, HashSet<(int X, int Y)> Changed) Compare(GroundMap? before, GroundMap map)
    {
        var changed = new HashSet<(int, int)>();
        var hasWaterChanged = before == null;
        var size = _grid.chunksize;
        for (var row = 0; before != null && row < map.Rows; row++)
        {
            for (var column = 0; column < map.Columns; column++)
            {
                var old = before[row, column];
                var now = map[row, column];
                if (old == now) continue;

                var movesWater = old.IsWater || now.IsWater || old.IsBeach != now.IsBeach;
                var reach = movesWater ? CoastReach : EdgeReach;
                hasWaterChanged |= movesWater;
                for (var x = (row - reach) / size; x <= (row + reach) / size; x++)
                    for (var y = (column - reach) / size; y <= (column + reach) / size; y++) changed.Add((x, y));
            }
        }
        return (hasWaterChanged ? new Coast(map) : _coast!, changed);
    }

    private ChunkGround Build(GroundMap map, Coast coast, (int X, int Y) chunk)
    {
        var row = chunk.X * _grid.chunksize;
        var column = chunk.Y * _grid.chunksize;
        var size = _grid.chunksize;
        return new(chunk.X, chunk.Y, new GroundMesher(map, coast).Build(row, column, size), BeachSlope.Make(map, coast, row, column, size));
    }

    private async Task Put(List<ChunkGround> grounds)
    {
        foreach (var (x, y, mesh, beach) in grounds)
        {
            while (_grid.Budget.IsSpent) await Wait.NextFrame();

            if (_chunks[x, y] != null) _chunks[x, y]!.DestroyNow();
            var chunk = _chunks[x, y] = new SceneObject(mesh.Name, Object) { Layer = Layers.Floor };
            if (mesh.Indices.Length > 0) chunk.Add<MeshRenderer>(renderer =>
            {
                renderer.Mesh = mesh;
                renderer.Material = Material;
            });
            if (beach != null) chunk.Add<MeshCollider>(slope => slope.Mesh = beach);
        }
    }

    private sealed record ChunkGround(int X, int Y, Mesh Mesh, CollisionMesh? Beach);
}
