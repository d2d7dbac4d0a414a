using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>What the editor has changed, and its way to the master server. A change is kept until the server is known to have it.</summary>
public sealed class MapChanges : Script
{
    private static readonly List<string> s_kinds =
        [.. Island.KindsOutside.Concat([State.Fence, State.NaturalFeature]).Select(kind => kind.ToString())];

    // Creations that have gone out, by uid. The server may have them even when no answer came.
    private readonly Dictionary<string, MongoMapObject> _sent = [];

    // The ids of loaded tables that were laid anew.
    private readonly HashSet<string> _relaid = [];

    // The kinds that were asked for in this frame, and what the log calls them.
    private readonly Dictionary<State, string> _requested = [];

    private bool _isSaveWanted;

    public MakeGrid Grid { get; set; } = null!;

    /// <summary>The player's own objects by their id. Those that were removed no longer exist here.</summary>
    public Dictionary<string, MongoMapObject> Loaded { get; } = [];

    /// <summary>What was placed since the last save, by its uid.</summary>
    public Dictionary<string, MongoMapObject> New { get; } = [];

    /// <summary>What was painted since the last save, by its uid.</summary>
    public Dictionary<string, CubeInfoHolder> Cells { get; } = [];

    public Signal<SaveResult> Saved { get; } = new();

    /// <summary>The answer to <see cref="RequestOwn"/>: its error, or null.</summary>
    public Signal<Exception?> OwnLoaded { get; } = new();

    public bool IsSaving { get; private set; }
    public bool HasUnsaved => New.Count + Cells.Count + _relaid.Count > 0 || Loaded.Values.Any(loaded => !loaded.isExisting);

    public void RecordPlaced(MapPlace place, string assetId, int rotation, int subState) => New[place.Uid] = new()
    {
        uid = place.Uid,
        createdAt = Time.Local,
        updatedAt = Time.Local,
        assetId = assetId,
        itemType = place.Kind.ToString(),
        x = place.X,
        y = place.Y,
        z = place.Z,
        rotation = rotation,
        subState = subState,
        chunkX = Grid.GetChunkX(place.Position.X),
        chunkY = Grid.GetChunkY(place.Position.Z),
        isExisting = true,
    };

    /// <summary>A loaded object is marked as gone; a new one is dropped and never sent.</summary>
    public void RecordRemoval(string? id, State kind, Vector3 position)
    {
        if (string.IsNullOrEmpty(id)) New.Remove(MapPlace.Of(kind, position).Uid);
        else if (Loaded.TryGetValue(id, out var loaded)) loaded.isExisting = false;
    }

    public void RecordTable(MapObjectControl table, List<TableDesktopItem> items)
    {
        if (New.TryGetValue(table.Place.Uid, out var pending)) pending.tableDesktopItems = items;
        if (!Loaded.TryGetValue(table._id, out var loaded)) return;

        loaded.tableDesktopItems = items;
        _relaid.Add(table._id);
    }

    /// <summary>
    /// The scene shows another island from now on. What was changed before is not sent, not even removals: a loaded file may show that
    /// tree again.
    /// </summary>
    public void ForgetAll()
    {
        New.Clear();
        Cells.Clear();
        Loaded.Clear();
        _relaid.Clear();
        _sent.Clear();
    }

    /// <summary>Loads the player's own objects of a kind. All kinds that are asked for in one frame share a request.</summary>
    public void RequestOwn(State kind, string logName)
    {
        var isFirst = _requested.Count == 0;
        _requested[kind] = logName;
        if (isFirst) StartRoutine(LoadRequested);
    }

    /// <summary>Learns which objects are the player's own, so that they can be removed. Returns the error, if there is one.</summary>
    /// <param name="buildsMissing">Also puts up those that do not stand in the scene.</param>
    /// <param name="kinds">Null for all.</param>
    public async Task<Exception?> LoadOwn(bool buildsMissing, List<string>? kinds = null)
    {
        var (reply, error) = await SingletonMasterClient.LoadMapObjectsOfAccount(new() { itemTypes = kinds ?? s_kinds });
        if (reply == null) return error;

        foreach (var record in reply.mapObjects ?? [])
            if (record is { _id.Length: > 0 } && Enum.TryParse<State>(record.itemType, ignoreCase: true, out var kind))
                RegisterOwn(SavedObject.Of(kind, record), record.ownerAccountId, buildsMissing);
        _sent.Clear();
        return null;
    }

    /// <summary>Sends all changes, and raises <see cref="Saved"/>. A call during a save sends once more after it.</summary>
    public void Save()
    {
        _isSaveWanted = true;
        if (!IsSaving) StartRoutine(SaveWanted);
    }

    private async Task LoadRequested()
    {
        await Wait.NextFrame();
        var asked = _requested.ToDictionary(kind => kind.Key.ToString(), kind => kind.Value);
        _requested.Clear();

        var error = await LoadOwn(buildsMissing: true, [.. asked.Keys]);
        foreach (var (kind, logName) in asked)
            if (error == null) Log.Info($"{logName} LOADED: {Loaded.Values.Count(record => record.itemType == kind)}");
        OwnLoaded.Raise(error);
    }

    private async Task SaveWanted()
    {
        IsSaving = true;
        SaveResult result = default;
        while (_isSaveWanted)
        {
            _isSaveWanted = false;
            var sendingCells = SaveCells();
            var objects = await SaveObjects();
            var cells = await sendingCells;
            result = new(objects.Error ?? cells.Error, objects.Refused, cells.Refused);
        }
        IsSaving = false;
        Saved.Raise(result);
    }

    /// <summary>Creations wait for the removals: what replaces a removed object would find its place taken.</summary>
    private async Task<(Exception? Error, int Refused)> SaveObjects()
    {
        var updates = await SaveUpdates();
        if (updates.Error != null) return updates;

        var created = New.Values.ToList();
        foreach (var record in created) _sent[record.uid!] = record;
        var error = (await SingletonMasterClient.CreateMapObjects(new() { mapObjects = created })).Exception;
        error ??= await LoadOwn(buildsMissing: false);
        return (error, error != null ? 0 : updates.Refused + created.Count(New.ContainsValue));
    }

    private async Task<(Exception? Error, int Refused)> SaveUpdates()
    {
        var sent = Loaded.Values.Where(loaded => !loaded.isExisting || _relaid.Contains(loaded._id!)).ToList();
        var removed = sent.FindAll(record => !record.isExisting);
        var relaid = _relaid.ToList();
        _relaid.Clear();

        var (reply, error) = await SingletonMasterClient.UpdateMapObjects(new() { mapObjects = sent });

        // What the server no longer has is not matched, and needs no second try.
        var refused = reply == null ? 0 : (int)(reply.matchedCount - reply.modifiedCount);
        if (reply == null || refused > 0) _relaid.UnionWith(relaid);
        else removed.ForEach(record => Loaded.Remove(record._id!));
        return (error, refused);
    }

    private async Task<(Exception? Error, int Refused)> SaveCells()
    {
        var sent = Cells.Values.ToDictionary(cell => cell.uid, cell => (Cell: cell, Record: RecordOf(cell)));
        var (reply, error) = await SingletonMasterClient.UpdateMapCubes(new() { mapCubes = [.. sent.Values.Select(one => one.Record)] });
        if (reply == null) return (error, 0);

        var refused = 0;
        if (reply.modifiedCount < sent.Count)
        {
            // The count does not tell which ones.
            var all = Grid.AllChunks;
            var stored = await SingletonMasterClient.LoadMapCubes(new() { maxX = all.MaxX, maxY = all.MaxY });
            if (stored.Result == null) return (stored.Exception, 0);

            foreach (var record in stored.Result.mapCubes ?? [])
            {
                if (record?.uid == null || !sent.TryGetValue(record.uid, out var one) || LooksOf(one.Record) == LooksOf(record)) continue;

                sent.Remove(record.uid);
                refused++;
            }
        }

        // A cell that was painted again meanwhile has to go out again.
        foreach (var (cell, record) in sent.Values)
            if (LooksOf(RecordOf(cell)) == LooksOf(record)) Cells.Remove(cell.uid);
        return (null, refused);
    }

    private void RegisterOwn(SavedObject saved, string? owner, bool buildsMissing)
    {
        if (Loaded.ContainsKey(saved.Id)) return;

        var uid = saved.Place.Uid;
        if (_sent.TryGetValue(uid, out var sent) && New.GetValueOrDefault(uid) != sent)
        {
            // It was removed or replaced while it was on its way.
            Mirror(saved, owner).isExisting = false;
            _isSaveWanted |= IsSaving;
            return;
        }

        if (buildsMissing) Grid.Placed.Rebuild(saved);
        if (!Grid.Placed.FindAt(saved.Place).IsAlive(out var control) || control.SubState != saved.SubState) return;

        New.Remove(uid);
        control._id = saved.Id;
        Mirror(saved, owner);
        if (control.Get<TableHandler>().IsAlive(out var table) && !table.Shows(saved.Items)) RecordTable(control, table.ListUpdate());
    }

    private MongoMapObject Mirror(SavedObject saved, string? owner) => Loaded[saved.Id] = new()
    {
        _id = saved.Id,
        uid = saved.Place.Uid,
        assetId = saved.Place.Kind.ToString(),
        itemType = saved.Place.Kind.ToString(),
        ownerAccountId = owner,
        x = saved.Place.X,
        y = saved.Place.Y,
        z = saved.Place.Z,
        rotation = saved.Rotation,
        subState = saved.SubState,
        chunkX = Grid.GetChunkX(saved.Place.Position.X),
        chunkY = Grid.GetChunkY(saved.Place.Position.Z),
        isExisting = true,
        tableDesktopItems = saved.Items,
    };

    private static MongoMapCube RecordOf(CubeInfoHolder cell) => new()
    {
        uid = cell.uid,
        pathType = cell.pathType,
        state = (int)cell.state,
        height = cell.height,
        waterCorner = cell.waterCorner,
        cliffCorner = cell.cliffcorner,
        pathCorner = cell.pathcorner,
        canModify = cell.canModify,
    };

    private static (int, int, int, bool, bool, bool) LooksOf(MongoMapCube cell) =>
        (cell.state, cell.pathType, cell.height, cell.waterCorner, cell.cliffCorner, cell.pathCorner);

    private static (int, int, int, bool, bool, bool) LooksOf(ClientResponseFindMapCube cell) =>
        (cell.state, cell.pathType, cell.height, cell.waterCorner, cell.cliffCorner, cell.pathCorner);
}

/// <summary>How a save went. What failed or was refused is still among the changes.</summary>
public readonly record struct SaveResult(Exception? Error, int RefusedObjects, int RefusedCells);
