using System.Numerics;
using System.Text.RegularExpressions;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

// The cells come from the master server: first those around the centre, then the rest, since one sees to the far shore.
public partial class MakeGrid
{
    private const float RetrySeconds = 3;
    private const float ArrivalSeconds = 3;
    private const int HighestLevel = 100;

    private enum Progress { Unasked, Asked, Failed, Arrived }

    /// <summary>Off, only chunks that have been awake are asked for.</summary>
    public bool loadsHorizon = true;

    public bool[,] cubeHolderLoaded = new bool[0, 0];
    public bool isFullyLoaded;

    private Progress[,] _progress = new Progress[0, 0];
    private Routine? _retry;
    private Task _models = Task.CompletedTask;

    public FrameBudget Budget { get; } = new();

    /// <summary>How many ranges of cells are on their way.</summary>
    public int RangesUnderWay { get; private set; }

    /// <summary>All cells and objects have come and are drawn.</summary>
    public bool IsWhole => IsBuilt && (!IsStreamed || IsFullyLoaded()) && !IsBusy;

    public bool IsBusy => RangesUnderWay > 0 || _objectLoads.Count > 0 || ground.IsBusy;

    private static bool IsStreamed => TheGameplay.Get().isMetaverseScene;

    public bool IsFullyLoaded()
    {
        if (isFullyLoaded || !IsBuilt) return isFullyLoaded;

        foreach (var isLoaded in cubeHolderLoaded)
            if (!isLoaded) return false;
        return isFullyLoaded = true;
    }

    /// <summary>The cell is what the master server says. Where nothing is streamed, every cell is.</summary>
    public bool HasArrived(int row, int column) => _progress[row / chunksize, column / chunksize] == Progress.Arrived || !IsStreamed;

    public bool HasCellsAround(int row, int column)
    {
        for (var i = row - 1; i <= row + 1; i++)
            for (var j = column - 1; j <= column + 1; j++)
                if (IsInside(i, j) && !HasArrived(i, j)) return false;
        return true;
    }

    /// <summary>The ground at the place has come and is drawn. Outside the grid, that of the nearest chunk.</summary>
    public bool HasGroundAt(Vector3 place) =>
        IsBuilt && ground.HasDrawn(Math.Clamp(ChunkOf(place.X), 0, cubeholdsizex - 1), Math.Clamp(ChunkOf(place.Z), 0, cubeholdsizey - 1));

    /// <summary>Asks for the cells of these chunks, unless all of them are here.</summary>
    public void ApplyLoadData(int minX, int maxX, int minY, int maxY)
    {
        var range = new ChunkRange(minX, maxX, minY, maxY);
        var missing = range.Within(AllChunks).Chunks.Where(chunk => !cubeHolderLoaded[chunk.X, chunk.Y]).ToList();
        if (missing.TrueForAll(chunk => _progress[chunk.X, chunk.Y] is Progress.Asked or Progress.Arrived)) return;

        Mark(missing, Progress.Asked);
        StartRoutine(() => LoadRange(range, missing));
    }

    private void BeginStreaming(ChunkRange window)
    {
        Budget.HurryUntil = Time.UnscaledNow + ArrivalSeconds;
        ApplyLoadData(window.MinX, window.MaxX, window.MinY, window.MaxY);
        if (loadsHorizon) AskFor(Progress.Unasked);
        _models = Island.Prepare();
    }

    private void AskFor(Progress chunks)
    {
        foreach (var range in AllChunks.Cover((x, y) => _progress[x, y] == chunks))
            ApplyLoadData(range.MinX, range.MaxX, range.MinY, range.MaxY);
    }

    private void Mark(List<(int X, int Y)> chunks, Progress progress)
    {
        foreach (var (x, y) in chunks)
            if (_progress[x, y] != Progress.Arrived) _progress[x, y] = progress;
    }

    private async Task LoadRange(ChunkRange range, List<(int X, int Y)> missing)
    {
        RangesUnderWay++;
        var answer =
            await SingletonMasterClient.LoadMapCubes(new() { minX = range.MinX, maxX = range.MaxX, minY = range.MinY, maxY = range.MaxY });
        if (answer.Result is { } reply)
        {
            await ApplyCells(reply.mapCubes ?? []);
            Mark(missing, Progress.Arrived);
            await ShapeChunks(missing);
            if (IsStreamed) ControlManager.current.AutoLoadEvent(range.MinX, range.MaxX, range.MinY, range.MaxY);
            PaintMapApply();
        }
        else
        {
            Mark(missing, Progress.Failed);
            if (_retry is not { IsRunning: true }) _retry = StartRoutine(AskAgain);
        }
        RangesUnderWay--;
    }

    private async Task AskAgain()
    {
        await Wait.UnscaledSeconds(RetrySeconds);
        AskFor(Progress.Failed);
    }

    private async Task ApplyCells(List<ClientResponseFindMapCube> records)
    {
        foreach (var record in records)
        {
            while (Budget.IsSpent) await Wait.NextFrame();

            // Cells that are here already have their shapes and waterfalls, and maybe changes that are not saved yet.
            var cell = record == null ? null : FindCell(record.uid);
            if (cell == null || _progress[cell.Row / chunksize, cell.Column / chunksize] == Progress.Arrived) continue;

            if (IsSound(record!)) Apply(record!, cell);
            else Log.Warning($"The cell {record!.uid} is left out: state {record.state}, height {record.height}, path {record.pathType}.");
        }
    }

    /// <summary>The first two numbers in the name are its row and column.</summary>
    private CubeInfoHolder? FindCell(string? uid)
    {
        int? row = null;
        foreach (var digits in Number().EnumerateMatches(uid))
        {
            if (!int.TryParse(uid.AsSpan(digits.Index, digits.Length), out var number)) return null;
            if (row != null) return GetCell(row.Value, number);
            row = number;
        }
        return null;
    }

    private bool IsSound(ClientResponseFindMapCube record) => record.height is >= 0 and <= HighestLevel && (State)record.state switch
    {
        State.Ground or State.Water => true,
        State.Path => record.pathType >= 0 && record.pathType < catalogues.Path.Length,
        _ => false,
    };

    private void Apply(ClientResponseFindMapCube record, CubeInfoHolder cell)
    {
        cell.SetWaterfallState(0);
        cell.state = (State)record.state;
        cell.height = record.height;
        cell.pathType = record.pathType;
        cell.canModify = record.canModify;
        cell.waterCorner = record.waterCorner;
        cell.cliffcorner = record.cliffCorner;
        cell.pathcorner = record.pathCorner;
        sand[cell.Row, cell.Column] = cell.state == State.Path && catalogues.Path[cell.pathType].cover == GroundCover.Sand;
        fakewater[cell.Row, cell.Column] = false;
        cell.StandAtHeight();
        PaintMap(cell);
    }

    /// <summary>With the ring of cells around each, whose shapes have to meet the new ones.</summary>
    private async Task ShapeChunks(List<(int X, int Y)> chunks)
    {
        var isNew = chunks.ToHashSet();
        foreach (var (x, y) in chunks)
        {
            for (var row = x * chunksize - 1; row <= (x + 1) * chunksize; row++)
            {
                while (Budget.IsSpent) await Wait.NextFrame();

                for (var column = y * chunksize - 1; column <= (y + 1) * chunksize; column++)
                {
                    var chunk = (row / chunksize, column / chunksize);
                    if (IsInside(row, column) && HasArrived(row, column) && (chunk == (x, y) || !isNew.Contains(chunk)))
                        Shape(cubeArray[row, column]);
                }
            }
            cubeHolderLoaded[x, y] = true;
        }
    }

    private void Shape(CubeInfoHolder cell)
    {
        // Beside cells that are still to come, a corner may not look like one yet and would lose its roundness.
        var keepsCorner = cell.waterCorner && !HasCellsAround(cell.Row, cell.Column);
        cell.CalculateMesh(true);
        if (cell.state == State.Path) cell.CalculatePath();
        cell.waterCorner |= keepsCorner;
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number();
}
