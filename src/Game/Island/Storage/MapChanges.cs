using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// What the player has changed, and its way to the master server. Of each of the player's objects it knows what the scene shows and what
/// the server has. Where the two differ, a save has something to send.
/// </summary>
public sealed class MapChanges : Script
{
    private static readonly List<string> s_kinds =
        [.. Island.KindsOutside.Concat([State.Fence, State.NaturalFeature]).Select(kind => kind.ToString())];

    private readonly Dictionary<MapPlace, OwnObject> _objects = [];

    // The kinds that were asked for in this frame, and what the log calls them.
    private readonly Dictionary<State, string> _requested = [];

    private bool _isSaveWanted, _isListing;

    // Those that the player has not heard of, because the same save has failed with something else.
    private int _refusedObjects, _refusedCells;

    public MakeGrid Grid { get; set; } = null!;

    /// <summary>What was painted since the last save, by its uid.</summary>
    public Dictionary<string, CubeInfoHolder> Cells { get; } = [];

    public Signal<SaveResult> Saved { get; } = new();

    /// <summary>The answer to <see cref="RequestOwn"/>: its error, or null.</summary>
    public Signal<Exception?> OwnLoaded { get; } = new();

    public bool IsSaving { get; private set; }

    /// <summary>The master server still has to hear of something.</summary>
    public bool HasUnsent => Cells.Count > 0 || _objects.Values.Any(known => known.IsPending);

    /// <summary>Grows with every change, also with those that the master server does not keep.</summary>
    public int Revision { get; private set; }

    /// <summary>Copies of what the master server has, by id. Those that were removed here no longer exist.</summary>
    public Dictionary<string, MongoMapObject> ListLoaded() => _objects.Values.Where(known => known.Stored != null)
        .ToDictionary(known => known.Stored!.Value.Id, known => Describe(known.Shown ?? known.Stored!.Value, known));

    /// <summary>What the master server does not have yet, by its uid.</summary>
    public Dictionary<string, MongoMapObject> ListNew() => _objects.Values.Where(known => known is { Stored: null, Shown: not null })
        .ToDictionary(known => known.Shown!.Value.Place.Uid, known => Describe(known.Shown!.Value, known));

    /// <summary>The player has placed it, or the master server has listed it as theirs.</summary>
    public bool IsOwn(MapPlace place) => _objects.ContainsKey(place);

    /// <summary>It also stands on the shared island.</summary>
    public bool IsStored(MapPlace place) => _objects.TryGetValue(place, out var known) && known.Stored != null;

    public void MarkChanged() => Revision++;

    public void RecordCell(CubeInfoHolder cell)
    {
        Cells[cell.uid] = cell;
        MarkChanged();
    }

    public void RecordPlaced(MapPlace place, string assetId, int rotation, int subState)
    {
        if (!_objects.TryGetValue(place, out var known))
        {
            known = new();
            _objects[place] = known;
        }
        known.Shown = new SavedObject("", place, rotation, subState);
        known.AssetId = assetId;
        MarkChanged();
    }

    /// <param name="id">Empty for what was placed here.</param>
    public void RecordRemoval(string? id, State kind, Vector3 position)
    {
        MarkChanged();
        var place = MapPlace.Of(kind, position);
        if (!_objects.TryGetValue(place, out var known) || !string.IsNullOrEmpty(id) && known.Stored?.Id != id) return;

        known.Shown = null;
        if (known is { Stored: null, Sent: null }) _objects.Remove(place);
    }

    public void RecordTable(MapObjectControl table, List<TableDesktopItem> items)
    {
        MarkChanged();
        if (_objects.TryGetValue(table.Place, out var known) && known.Shown is { } shown) known.Shown = shown with { Items = items };
    }

    /// <summary>
    /// The scene shows another island from now on. What was changed before is not sent, not even removals: a loaded file may show that
    /// tree again.
    /// </summary>
    public void ForgetAll()
    {
        Cells.Clear();
        _objects.Clear();
        MarkChanged();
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
        // A list from before a save would bring back what that save removes.
        await Wait.Until(() => !IsSaving && !_isListing);
        _isListing = true;
        var error = await List(buildsMissing, kinds ?? s_kinds);
        _isListing = false;
        return error;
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
        var loaded = _objects.Keys.Where(IsStored).ToLookup(place => place.Kind.ToString());
        foreach (var (kind, logName) in asked)
            if (error == null) Log.Info($"{logName} LOADED: {loaded[kind].Count()}");
        OwnLoaded.Raise(error);
    }

    private async Task SaveWanted()
    {
        IsSaving = true;
        await Wait.Until(() => !_isListing);
        Exception? error = null;
        while (_isSaveWanted)
        {
            _isSaveWanted = false;
            var sendingCells = SaveCells();
            var objectError = await SaveObjects();
            error = await sendingCells ?? objectError;
        }
        IsSaving = false;

        var result = new SaveResult(error, _refusedObjects, _refusedCells);
        if (error == null)
        {
            _refusedObjects = 0;
            _refusedCells = 0;
        }
        Saved.Raise(result);
    }

    /// <summary>Creations wait for the removals: what replaces a removed object would find its place taken.</summary>
    private async Task<Exception?> SaveObjects()
    {
        var sent = _objects.Values.Where(known => known.IsPending).Select(known => (Known: known, known.Shown)).ToList();
        var changed = sent.FindAll(one => one.Known.Stored != null);
        var created = sent.FindAll(one => one.Shown != null && !one.Known.CanBeChanged);
        var error = (await SingletonMasterClient.UpdateMapObjects(
            new() { mapObjects = changed.ConvertAll(one => DescribeChange(one.Known)) })).Exception;
        if (error != null) return error;

        foreach (var (known, shown) in created) known.Sent = shown;
        error = (await SingletonMasterClient.CreateMapObjects(
            new() { mapObjects = created.ConvertAll(one => Describe(one.Shown!.Value, one.Known)) })).Exception;
        error ??= await List(buildsMissing: false, s_kinds);
        if (error != null) return error;

        // The server has the last word. The scene goes on showing it, and whoever changes it there asks again.
        var refused = sent.FindAll(one => one.Known.IsPending && one.Known.Shown == one.Shown);
        foreach (var (known, _) in refused) known.Shown = known.Stored;
        _refusedObjects += refused.Count;
        return null;
    }

    private async Task<Exception?> SaveCells()
    {
        var sent = Cells.Values.ToDictionary(cell => cell.uid, cell => (Cell: cell, Record: RecordOf(cell)));
        var (reply, error) = await SingletonMasterClient.UpdateMapCubes(new() { mapCubes = [.. sent.Values.Select(one => one.Record)] });
        if (reply == null) return error;

        if (reply.modifiedCount < sent.Count)
        {
            // The count does not tell which ones.
            var all = Grid.AllChunks;
            var stored = await SingletonMasterClient.LoadMapCubes(new() { maxX = all.MaxX, maxY = all.MaxY });
            if (stored.Result == null) return stored.Exception;

            _refusedCells += (stored.Result.mapCubes ?? []).Count(record => record?.uid != null
                && sent.TryGetValue(record.uid, out var one) && LooksOf(one.Record) != LooksOf(record));
        }

        // A cell that was painted again meanwhile has to go out again.
        foreach (var (cell, record) in sent.Values)
            if (LooksOf(RecordOf(cell)) == LooksOf(record)) Cells.Remove(cell.uid);
        return null;
    }

    /// <summary>Asks the master server what it has of the player's.</summary>
    private async Task<Exception?> List(bool buildsMissing, List<string> kinds)
    {
        var (reply, error) = await SingletonMasterClient.LoadMapObjectsOfAccount(new() { itemTypes = kinds });
        if (reply == null) return error;

        var listed = new HashSet<MapPlace>();
        foreach (var record in reply.mapObjects ?? [])
        {
            if (record is not { _id.Length: > 0 } || !Enum.TryParse<State>(record.itemType, ignoreCase: true, out var kind)) continue;

            var saved = SavedObject.Of(kind, record);
            listed.Add(saved.Place);
            Register(saved, buildsMissing);
        }

        foreach (var (place, known) in _objects.ToList())
        {
            if (listed.Contains(place) || !kinds.Contains(place.Kind.ToString())) continue;

            // Removed by the last save, or from another computer.
            if (known.Shown == null || !known.IsPending) _objects.Remove(place);
            known.Stored = null;
            known.Sent = null;
        }
        return null;
    }

    private void Register(SavedObject saved, bool buildsMissing)
    {
        if (_objects.TryGetValue(saved.Place, out var known))
        {
            // Something else of the player's stands there, unseen since another island was loaded.
            if (known.Stored == null && (known.Sent ?? known.Shown)?.SubState != saved.SubState) return;

            // It was removed while it was on its way.
            _isSaveWanted |= IsSaving && known is { Stored: null, Shown: null };
            known.Stored = saved;
            known.Sent = null;
            return;
        }

        if (buildsMissing) Grid.Placed.Rebuild(saved);
        if (!Grid.Placed.FindAt(saved.Place).IsAlive(out var control) || control.SubState != saved.SubState) return;

        control._id = saved.Id;
        _objects[saved.Place] = new() { Shown = saved, Stored = saved, AssetId = saved.Place.Kind.ToString() };
    }

    /// <summary>What is replaced by another kind has to go first.</summary>
    private MongoMapObject DescribeChange(OwnObject known)
    {
        var record = Describe(known.CanBeChanged ? known.Shown!.Value : known.Stored!.Value, known);
        record.isExisting = known.CanBeChanged;
        return record;
    }

    private MongoMapObject Describe(SavedObject saved, OwnObject known) => new()
    {
        _id = known.Stored?.Id,
        uid = saved.Place.Uid,
        createdAt = Time.Local,
        updatedAt = Time.Local,
        assetId = known.AssetId,
        itemType = saved.Place.Kind.ToString(),
        x = saved.Place.X,
        y = saved.Place.Y,
        z = saved.Place.Z,
        rotation = saved.Rotation,
        subState = saved.SubState,
        chunkX = Grid.GetChunkX(saved.Place.Position.X),
        chunkY = Grid.GetChunkY(saved.Place.Position.Z),
        isExisting = known.Shown != null,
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

    /// <summary>One of the player's objects.</summary>
    private sealed class OwnObject
    {
        /// <summary>As it stands in the scene; null when it was removed there.</summary>
        public SavedObject? Shown;

        /// <summary>As the master server is known to have it.</summary>
        public SavedObject? Stored;

        /// <summary>Its creation has gone out. The server may have it even when no answer came.</summary>
        public SavedObject? Sent;

        public string AssetId = "";

        /// <summary>The server turns things and lays tables, but it does not make one thing another.</summary>
        public bool CanBeChanged => Shown != null && Shown?.SubState == Stored?.SubState;

        public bool IsPending => CanBeChanged
            ? Shown!.Value.Rotation != Stored!.Value.Rotation || !ItemsOn(Shown).SequenceEqual(ItemsOn(Stored))
            : Shown != null || Stored != null;

        // A record may leave out free slots.
        private static IEnumerable<(int Slot, int SubState, int Rotation)> ItemsOn(SavedObject? table) =>
            (table?.Items ?? []).Index().Where(item => item.Item.subState >= 0)
                .Select(item => (item.Index, item.Item.subState, item.Item.rotation));
    }
}

/// <summary>How a save went. What failed is still among the changes; what was refused is not sent again.</summary>
public readonly record struct SaveResult(Exception? Error, int RefusedObjects, int RefusedCells);
