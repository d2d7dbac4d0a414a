using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// What stands on the cells. It comes by kind and range from the master server, and one by one from the region servers when somebody
/// changes it.
/// </summary>
public sealed class PlacedObjects : Script
{
    private readonly Dictionary<State, ObjectKeeper> _keepers = [];
    private readonly Dictionary<MapPlace, MapObjectControl> _standing = [];
    private readonly Dictionary<string, (MapPlace Place, MapObjectControl? Control)> _loadedById = [];

    // The latest change of each object since the scene began, null for what is gone. Replies to earlier requests do not replace it.
    private readonly Dictionary<string, SavedObject?> _changes = [];

    private readonly List<ChunkRange> _objectLoads = [];
    private readonly Dictionary<ChunkRange, Dictionary<State, string>> _requested = [];
    private Task _models = Task.CompletedTask;

    public MakeGrid Grid { get; set; } = null!;

    /// <summary>Everything that was loaded or placed in this scene, so that what two ranges bring stands once.</summary>
    public HashSet<MapPlace> Places { get; } = [];

    /// <summary>All that stands on the island, in sleeping chunks too.</summary>
    public Dictionary<MapPlace, MapObjectControl>.ValueCollection Standing => _standing.Values;

    public bool IsLoading => _objectLoads.Count > 0;

    public bool IsLoadingChunk(int x, int y)
    {
        foreach (var range in _objectLoads)
            if (range.Contains(x, y)) return true;
        return false;
    }

    public MapObjectControl? FindAt(MapPlace place) => _standing.GetValueOrDefault(place);

    public void AddKeeper(ObjectKeeper keeper) => _keepers[keeper.state] = keeper;
    public void PrepareModels() => _models = Island.Prepare();

    /// <summary>Drops what is still on its way, and forgets what was loaded but could not be put up.</summary>
    public void StopLoading()
    {
        StopRoutines();
        _objectLoads.Clear();
        _requested.Clear();
        Places.IntersectWith(_standing.Keys);
    }

    /// <summary>Asks for the objects of one kind in a range until they come, and puts up those that are not there yet.</summary>
    /// <param name="logName">What the log calls them.</param>
    public void Load(State kind, ChunkRange range, string logName)
    {
        // All kinds of a range share one request: eight of them cost a frame several milliseconds.
        if (_requested.TryGetValue(range, out var kinds))
        {
            kinds[kind] = logName;
            return;
        }

        _requested[range] = new() { [kind] = logName };
        StartRoutine(() => LoadRange(range));
    }

    /// <summary>Somebody has placed, moved or removed an object. Hearing the same twice does no harm.</summary>
    public void OnMapObjectChanged(MongoMapObject record)
    {
        if (record._id is not { Length: > 0 } id || !Enum.TryParse<State>(record.itemType, ignoreCase: true, out var kind)) return;

        SavedObject? now = record.isExisting ? SavedObject.Of(kind, record) : null;
        if (_changes.TryGetValue(id, out var known) && known == now) return;

        _changes[id] = now;
        TakeAway(id);
        if (now is not { } saved) return;

        StartRoutine(async () =>
        {
            var cell = Grid.GetCellAt(saved.Place.Position);
            if (cell != null && !Grid.HasArrived(cell.Row, cell.Column))
                await Wait.Until(() => Grid.HasArrived(cell.Row, cell.Column));
            if (_changes[id] == saved) Rebuild(saved);
        });
    }

    /// <summary>A copy of a template in its chunk, set up before any of its hooks runs.</summary>
    public T Put<T>(Template template, SavedObject saved) where T : MapObjectControl
    {
        // What fills a cell stands on its ground, also where that has changed since.
        var (row, column) = saved.Place.Cell;
        var place = saved.Place.Kind is State.Fence or State.NaturalFeature ? Grid.TopOf(row, column) : saved.Place.Position;
        var holder = Grid.GetChunk(place.X, place.Z);
        T control = null!;
        SceneObject.Compose(() =>
        {
            control = template.Make(place, parent: holder).Get<T>()!;
            control.SetUp(Grid, saved);
        });
        Places.Add(saved.Place);
        _standing[saved.Place] = control;
        CountOnCells(control, 1);
        Grid.Distant.MarkChanged(holder);
        return control;
    }

    /// <summary>Takes a placed object off the island, also out of the distant view.</summary>
    public void TakeOff(SceneObject placed)
    {
        if (placed == null) return;

        var control = placed.Get<MapObjectControl>()!;
        Places.Remove(control.Place);
        if (_standing.Remove(control.Place)) CountOnCells(control, -1);
        _loadedById.Remove(control._id);
        Grid.Distant.MarkChanged(placed.Parent!);
        placed.Destroy();
    }

    private void CountOnCells(MapObjectControl thing, int change)
    {
        var cells = MapFootprint.Of(thing.Place.X, thing.Place.Z, thing.Turn, [thing.Size.X, thing.Size.Y]);
        var isFlat = thing.State == State.Decal || thing.entry is { clearsGrass: true };
        foreach (var (row, column) in cells.Cells)
            if (Grid.GetCell(row, column).IsAlive(out var cell)) cell.CountThings(change, isFlat);
    }

    private async Task LoadRange(ChunkRange range)
    {
        _objectLoads.Add(range);
        await Wait.NextFrame();
        while (Grid.Budget.IsSpent) await Wait.NextFrame();

        _requested.Remove(range, out var kinds);
        var records = await FetchObjects([.. kinds!.Keys.Select(kind => kind.ToString())], range);
        await _models;

        var byKind = records.Where(record => record != null).ToLookup(record => record.itemType ?? "", StringComparer.OrdinalIgnoreCase);
        foreach (var (kind, logName) in kinds)
        {
            Log.Info($"{logName} LOADED: {byKind[kind.ToString()].Count()}");
            foreach (var saved in byKind[kind.ToString()].Select(record => SavedObject.Of(kind, record)))
            {
                while (Grid.Budget.IsSpent) await Wait.NextFrame();
                if (!_changes.ContainsKey(saved.Id)) Rebuild(saved);
            }
            if (TheGameplay.Get().isNPCServer && Grid.NPCServerIsLoaded.ContainsKey(kind)) Grid.NPCServerIsLoaded[kind] = true;
        }
        _objectLoads.Remove(range);
    }

    private static async Task<List<ClientResponseFindMapObject>> FetchObjects(List<string> kinds, ChunkRange range)
    {
        while (true)
        {
            var answer = await SingletonMasterClient.LoadMapObjects(
                new() { itemTypes = kinds, minX = range.MinX, maxX = range.MaxX, minY = range.MinY, maxY = range.MaxY });
            if (answer.Result is { } reply) return reply.mapObjects ?? [];

            await Wait.UnscaledSeconds(CellStreamer.RetrySeconds);
        }
    }

    /// <summary>Puts it up, unless something of its kind is there already.</summary>
    public void Rebuild(SavedObject saved)
    {
        if (!Places.Add(saved.Place) || !IsListed(saved)) return;

        try
        {
            var control = saved.Place.Kind switch
            {
                State.NaturalFeature => Grid.PutTree(saved),
                State.Fence => Grid.LoadFence(saved),
                var kind => _keepers.TryGetValue(kind, out var keeper) ? keeper.Rebuild(saved) : null,
            };
            if (saved.Id != "") _loadedById[saved.Id] = (saved.Place, control);
        }
        catch (Exception error)
        {
            Log.Exception(error, this);
        }
    }

    private bool IsListed(SavedObject saved)
    {
        var kind = saved.Place.Kind;
        var index = saved.SubState;
        if (index < 0 || index >= (kind == State.Fence ? Grid.catalogues.Fence.Length : Grid.GetObjectEntries(kind).Length))
        {
            Log.Warning($"{saved.Place.Uid} is left out: the catalogue has no entry {index}.");
            return false;
        }
        if (kind == State.Fence || Grid.GetObjectEntries(kind)[index].CanBeMade()) return true;

        EditorDebugMessage.MissingPrefabError(Grid.GetObjectEntries(kind)[index].name, saved.Place.X, saved.Place.Z);
        return false;
    }

    private void TakeAway(string id)
    {
        if (!_loadedById.Remove(id, out var loaded)) return;

        Places.Remove(loaded.Place);
        if (loaded.Control == null) return;

        var (row, column) = loaded.Place.Cell;
        if (loaded.Place.Kind == State.NaturalFeature) Grid.ClearTree(row, column);
        else if (loaded.Place.Kind == State.Fence) Grid.ClearFence(row, column);
        else ControlManager.current.ObjectRemove(loaded.Place.Kind, loaded.Control.SubState, loaded.Control.Object);
    }

    /// <summary>The height of beaches is known only when the ground has been drawn.</summary>
    public void AdjustHeights()
    {
        foreach (var control in _standing.Values)
            if (control != null && control.AdjustHeight()) Grid.Distant.MarkChanged(control.Object.Parent!);
    }
}
