using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

// What stands on the cells comes by kind and range from the master server, and one by one from the region servers when somebody changes it.
public partial class MakeGrid
{
    /// <summary>Everything that was loaded into this scene, so that what two ranges bring stands once.</summary>
    public readonly HashSet<MapPlace> objectPositionList = [];

    private readonly Dictionary<State, ObjectPlacer> _placers = [];
    private readonly Dictionary<string, (MapPlace Place, MapObjectControl? Control)> _loadedById = [];

    // The last word on what has changed during this stay, null for what is gone. A reply that was under way meanwhile is older.
    private readonly Dictionary<string, SavedObject?> _changes = [];

    private readonly List<ChunkRange> _objectLoads = [];

    /// <summary>A bridge or stairs may still be on their way to this place.</summary>
    public bool AwaitsObjectsAt(Vector3 place)
    {
        foreach (var range in _objectLoads)
            if (range.Contains(ChunkOf(place.X), ChunkOf(place.Z))) return true;

        return false;
    }

    public void AddPlacer(ObjectPlacer placer) => _placers[placer.state] = placer;

    /// <summary>Asks for the objects of one kind in a range until they come, and puts up those that are not there yet.</summary>
    /// <param name="logName">What the log calls them.</param>
    public void LoadObjects(State kind, ChunkRange range, string logName) => StartRoutine(async () =>
    {
        _objectLoads.Add(range);
        while (Budget.IsSpent) await Wait.NextFrame();

        var records = await AskForObjects(kind, range);
        Log.Info($"{logName} LOADED: {records.Count}");
        await _models;

        foreach (var saved in records.Where(record => record != null).Select(record => SavedObject.Of(kind, record)))
        {
            while (Budget.IsSpent) await Wait.NextFrame();
            if (!_changes.ContainsKey(saved.Id)) Rebuild(saved);
        }
        _objectLoads.Remove(range);
        if (TheGameplay.Get().isNPCServer && NPCServerIsLoaded.ContainsKey(kind)) NPCServerIsLoaded[kind] = true;
    });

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
            var cell = GetCellAt(saved.Place.Position);
            if (cell != null && !HasArrived(cell.Row, cell.Column)) await Wait.Until(() => HasArrived(cell.Row, cell.Column));
            if (_changes[id] == saved) Rebuild(saved);
        });
    }

    /// <summary>A copy of a template in its chunk, set up before any of its hooks runs.</summary>
    public T Put<T>(Template template, SavedObject saved) where T : MapObjectControl
    {
        var place = saved.Place.Position;
        var holder = GetChunk(place.X, place.Z);
        T control = null!;
        SceneObject.Compose(() =>
        {
            control = template.Make(place, parent: holder).Get<T>()!;
            control.SetUp(this, saved);
        });
        _distant.NoteChange(holder);
        return control;
    }

    internal void NoteLookChange(SceneObject placed) => _distant.NoteChange(placed.Parent!);

    /// <summary>Takes a placed object off the island, also out of the distant view.</summary>
    public void DestroyPlaced(SceneObject placed)
    {
        if (placed == null) return;

        var control = placed.Get<MapObjectControl>()!;
        objectPositionList.Remove(control.Place);
        _loadedById.Remove(control._id);
        _distant.NoteChange(placed.Parent!);
        placed.Destroy();
    }

    private static async Task<List<ClientResponseFindMapObject>> AskForObjects(State kind, ChunkRange range)
    {
        while (true)
        {
            var answer = await SingletonMasterClient.LoadMapObjects(
                new() { itemTypes = [kind.ToString()], minX = range.MinX, maxX = range.MaxX, minY = range.MinY, maxY = range.MaxY });
            if (answer.Result is { } reply) return reply.mapObjects ?? [];

            await Wait.UnscaledSeconds(RetrySeconds);
        }
    }

    private void Rebuild(SavedObject saved)
    {
        if (!objectPositionList.Add(saved.Place) || !IsListed(saved)) return;

        try
        {
            var control = saved.Place.Kind switch
            {
                State.NaturalFeature => LoadTree(saved),
                State.Fence => LoadFence(saved),
                var kind => _placers.TryGetValue(kind, out var placer) ? placer.Rebuild(saved) : null,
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
        if (index < 0 || index >= (kind == State.Fence ? catalogues.Fence.Length : GetObjectEntries(kind).Length))
        {
            Log.Warning($"{saved.Place.Uid} is left out: the catalogue has no entry {index}.");
            return false;
        }
        if (kind == State.Fence || GetObjectEntries(kind)[index].CanBeMade()) return true;

        EditorDebugMessage.MissingPrefabError(GetObjectEntries(kind)[index].name, saved.Place.X, saved.Place.Z);
        return false;
    }

    private void TakeAway(string id)
    {
        if (!_loadedById.Remove(id, out var loaded)) return;

        objectPositionList.Remove(loaded.Place);
        if (loaded.Control == null) return;

        var (row, column) = CellOf(loaded.Place);
        if (loaded.Place.Kind == State.NaturalFeature) ClearTree(row, column);
        else if (loaded.Place.Kind == State.Fence) ClearFence(row, column);
        else ControlManager.current.ObjectRemove(loaded.Place.Kind, loaded.Control.SubState, loaded.Control.Object);
    }

    /// <summary>The height of beaches is known only when the ground has been drawn.</summary>
    private void SettleObjects()
    {
        foreach (var (_, control) in _loadedById.Values)
            if (control != null && control.Settle()) _distant.NoteChange(control.Object.Parent!);
    }

    private void DestroyIn(SceneObject?[,] table, int row, int column)
    {
        DestroyPlaced(table[row, column]!);
        table[row, column] = null;
    }

    private static (int Row, int Column) CellOf(MapPlace place) => (place.X / 4, place.Z / 4);

    private MapPlace PlaceOn(int row, int column, State kind) => MapPlace.Of(kind, new(row, cubeArray[row, column].SurfaceHeight, column));
}
