using System.Text.RegularExpressions;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// Fetches the cells from the master server: first those around the centre, then the rest, since one sees to the far shore.
/// </summary>
public sealed partial class CellStreamer : Script
{
    internal const float RetrySeconds = 3;

    private const float ArrivalSeconds = 3;

    private enum Progress { Unasked, Asked, Failed, Arrived }

    private Progress[,] _progress = new Progress[0, 0];
    private Routine? _retry;
    private Task<string?> _account = Task.FromResult<string?>(null);
    private bool _hasEverything;

    public MakeGrid Grid { get; set; } = null!;

    /// <summary>The cells are those of the shared island. False in scenes without it, and after the player has replaced it.</summary>
    public bool IsOn { get; private set; }

    /// <summary>For each chunk: its cells have come and have their shapes.</summary>
    public bool[,] IsShaped { get; private set; } = new bool[0, 0];

    /// <summary>The player's account, in the map editor and once the master server has sent it.</summary>
    public string? Account { get; private set; }

    /// <summary>How many ranges of cells are on their way.</summary>
    public int RangesUnderWay { get; private set; }

    public bool HasEverything()
    {
        if (_hasEverything) return true;

        foreach (var isShaped in IsShaped)
            if (!isShaped) return false;
        return _hasEverything = true;
    }

    public bool HasArrived(int row, int column) => !IsOn || _progress[row / Grid.chunksize, column / Grid.chunksize] == Progress.Arrived;

    public void Begin(ChunkRange window)
    {
        IsShaped = new bool[Grid.cubeholdsizex, Grid.cubeholdsizey];
        _progress = new Progress[Grid.cubeholdsizex, Grid.cubeholdsizey];
        IsOn = TheGameplay.Get().isMetaverseScene || TheGameplay.Get().isMapEditorScene;
        if (!IsOn) return;

        if (TheGameplay.Get().isMapEditorScene) StartRoutine(() => _account = FetchAccount());
        Grid.Budget.HurryUntil = Time.UnscaledNow + ArrivalSeconds;
        Request(window);
        if (TestHooks.LoadsHorizon) RequestAll(Progress.Unasked);
        Grid.Placed.PrepareModels();
    }

    /// <summary>For good: what is still on its way is dropped.</summary>
    public void Stop()
    {
        StopRoutines();
        IsOn = false;
        RangesUnderWay = 0;
    }

    /// <summary>Asks for the cells of these chunks, unless all of them are here.</summary>
    public void Request(ChunkRange range)
    {
        if (!IsOn || HasEverything()) return;

        var missing = range.Within(Grid.AllChunks).Chunks.Where(chunk => !IsShaped[chunk.X, chunk.Y]).ToList();
        if (missing.TrueForAll(chunk => _progress[chunk.X, chunk.Y] is Progress.Asked or Progress.Arrived)) return;

        Mark(missing, Progress.Asked);
        StartRoutine(() => LoadRange(range, missing));
    }

    private async Task<string?> FetchAccount()
    {
        while (true)
        {
            if ((await SingletonMasterClient.Account()).Result is { } account) return Account = account.id;

            await Wait.UnscaledSeconds(RetrySeconds);
        }
    }

    private void RequestAll(Progress chunks)
    {
        foreach (var range in Grid.AllChunks.Cover((x, y) => _progress[x, y] == chunks)) Request(range);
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
            await ApplyCells(reply.mapCubes ?? [], await _account);
            Mark(missing, Progress.Arrived);
            await ShapeChunks(missing);
            ControlManager.current.AutoLoadEvent(range.MinX, range.MaxX, range.MinY, range.MaxY);
        }
        else
        {
            Mark(missing, Progress.Failed);
            if (_retry is not { IsRunning: true }) _retry = StartRoutine(RetryFailed);
        }
        RangesUnderWay--;
    }

    private async Task RetryFailed()
    {
        await Wait.UnscaledSeconds(RetrySeconds);
        RequestAll(Progress.Failed);
    }

    private async Task ApplyCells(List<ClientResponseFindMapCube> records, string? account)
    {
        foreach (var record in records)
        {
            while (Grid.Budget.IsSpent) await Wait.NextFrame();

            // Cells that are here already have their shapes and waterfalls, and maybe changes that are not saved yet.
            var cell = record == null ? null : FindCell(record.uid);
            if (cell == null || HasArrived(cell.Row, cell.Column)) continue;

            if (IsSound(record!)) Apply(record!, cell, account);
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
            if (row != null) return Grid.GetCell(row.Value, number);
            row = number;
        }
        return null;
    }

    private bool IsSound(ClientResponseFindMapCube record) => Grid.catalogues.IsCell((State)record.state, record.pathType, record.height);

    private void Apply(ClientResponseFindMapCube record, CubeInfoHolder cell, string? account)
    {
        cell.SetCover((State)record.state, record.pathType);
        cell.height = record.height;
        cell.canModify = record.canModify;
        cell.isMeadow = record.canModify;
        cell.isForeign = !record.canModify || record.ownerAccountId is { Length: > 0 } owner && owner != account;
        cell.waterCorner = record.waterCorner;
        cell.cliffcorner = record.cliffCorner;
        cell.pathcorner = record.pathCorner;
        cell.StandAtHeight();
        Grid.CellChanged.Raise(cell);
    }

    /// <summary>With the ring of cells around each, whose shapes have to meet the new ones.</summary>
    private async Task ShapeChunks(List<(int X, int Y)> chunks)
    {
        var isNew = chunks.ToHashSet();
        var chunksize = Grid.chunksize;
        foreach (var (x, y) in chunks)
        {
            for (var row = x * chunksize - 1; row <= (x + 1) * chunksize; row++)
            {
                while (Grid.Budget.IsSpent) await Wait.NextFrame();

                for (var column = y * chunksize - 1; column <= (y + 1) * chunksize; column++)
                {
                    var chunk = (row / chunksize, column / chunksize);
                    if (Grid.IsInside(row, column) && HasArrived(row, column) && (chunk == (x, y) || !isNew.Contains(chunk)))
                        Shape(Grid.cubeArray[row, column]);
                }
            }
            IsShaped[x, y] = true;
        }
    }

    private void Shape(CubeInfoHolder cell)
    {
        // Beside cells that are still to come, a corner may not look like one yet and would lose its roundness.
        var keepsCorner = cell.waterCorner && !Grid.HasCellsAround(cell.Row, cell.Column);
        cell.CalculateMesh(true);
        if (cell.state == State.Path) cell.CalculatePath();
        cell.waterCorner |= keepsCorner;
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number();
}
