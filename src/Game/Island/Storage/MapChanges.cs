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

    // Refused for good, and the player has not heard of it, because the same save has failed with something else.
    private int _refusedObjects, _refusedCells;

    private string _refusal = "";

    // The last save has left something out that fits when the player has freed some room.
    private bool _lacksRoom;

    // Grows when the scene shows another one.
    private int _island;

    public MakeGrid Grid { get; set; } = null!;

    /// <summary>The player has replaced the shared island by a loaded or imported one. The master server never hears of that.</summary>
    public bool IsOwnIsland => _island > 0;

    /// <summary>What was painted since the last save, or did not fit then, by its uid.</summary>
    public Dictionary<string, CubeInfoHolder> Cells { get; } = [];

    public Signal<SaveResult> Saved { get; } = new();

    /// <summary>The answer to <see cref="RequestOwn"/>: its error, or null.</summary>
    public Signal<Exception?> OwnLoaded { get; } = new();

    public bool IsSaving { get; private set; }

    /// <summary>The master server still has to hear of something.</summary>
    public bool HasUnsent => !IsOwnIsland && (Cells.Count > 0 || _objects.Values.Any(known => known.IsPending));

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

    public void MarkChanged() => Revision++;

    public void RecordCell(CubeInfoHolder cell)
    {
        if (!IsOwnIsland) Cells[cell.uid] = cell;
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
    /// The scene shows an island of the player's own from now on. What was changed before is not sent, and nothing that follows.
    /// </summary>
    public void ForgetAll()
    {
        _island++;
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
        if (IsOwnIsland)
        {
            Saved.Raise(new(null, 0, 0, "") { IsOnlyFile = true });
            return;
        }

        _isSaveWanted = true;
        if (!IsSaving) StartRoutine(SaveWanted);
    }

    private async Task LoadRequested()
    {
        await Wait.NextFrame();
        var asked = _requested.ToDictionary(kind => kind.Key.ToString(), kind => kind.Value);
        _requested.Clear();

        var error = await LoadOwn(buildsMissing: true, [.. asked.Keys]);
        var loaded = _objects.Where(known => known.Value.Stored != null).ToLookup(known => known.Key.Kind.ToString());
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
            error = await Send();
        }
        IsSaving = false;

        var result = new SaveResult(error, _refusedObjects, _refusedCells, _refusal);
        if (error == null && !_lacksRoom)
        {
            _refusedObjects = 0;
            _refusedCells = 0;
            _refusal = "";
        }
        Saved.Raise(result);
    }

    /// <summary>
    /// Removals go first, since the ground and what replaces a removed object need their room; then the ground, then what stands on it.
    /// </summary>
    private async Task<Exception?> Send()
    {
        // All of it as it is now. The player goes on building, or loads another island.
        var island = _island;
        var things = _objects.Values.Where(known => known.IsPending)
            .Select(known => (Known: known, known.Shown, WasStored: known.Stored != null)).ToList();
        var changes = things.FindAll(one => one.Known.Stored != null).ConvertAll(one => DescribeChange(one.Known));
        var created = things.FindAll(one => one.Shown != null && !one.Known.CanBeChanged)
            .ConvertAll(one => (Thing: one.Shown!.Value, Record: Describe(one.Shown!.Value, one.Known)));
        var cells = Cells.Values.ToDictionary(cell => cell.uid, cell => (Cell: cell, Record: RecordOf(cell)));
        foreach (var (known, shown, _) in things)
            if (shown != null && !known.CanBeChanged) known.Sent = shown;
        if (_lacksRoom) _refusal = "";
        _lacksRoom = false;

        var (changed, changeError) = await SingletonMasterClient.UpdateMapObjects(new() { mapObjects = changes });
        if (changed == null) return changeError;

        var (painted, cellError) = await SingletonMasterClient.UpdateMapCubes(
            new() { mapCubes = [.. cells.Values.Select(one => one.Record)] });
        if (painted == null) return cellError;

        var withoutRoom = new HashSet<string>([.. changed.withoutRoom ?? [], .. painted.withoutRoom ?? []]);
        Confirm(cells, painted, withoutRoom);

        // A house would hang over the lawn while its terrace has to wait.
        var waiting = created.FindAll(one => ListCellsBelow(one.Thing).Any(withoutRoom.Contains));
        var (placed, createError) = await SingletonMasterClient.CreateMapObjects(
            new() { mapObjects = created.Except(waiting).Select(one => one.Record).ToList() });
        if (placed == null) return createError;

        withoutRoom.UnionWith([.. placed.withoutRoom ?? [], .. waiting.Select(one => one.Thing.Place.Uid)]);
        NoteRefusal(changed.refusal, changed.withoutRoom);
        NoteRefusal(painted.refusal, painted.withoutRoom);
        NoteRefusal(placed.refusal, placed.withoutRoom);
        var listError = await List(buildsMissing: false, s_kinds);
        if (listError != null || island != _island) return listError;

        foreach (var (known, shown, wasStored) in things)
        {
            // It was removed or turned on its way, or since a save that got no answer. Now the server can be told.
            if (known.IsPending && !wasStored && known.Stored != null)
            {
                _isSaveWanted = true;
                continue;
            }

            // The server has the last word. The scene goes on showing it, and whoever changes it there asks again.
            if (!known.IsPending || known.Shown != shown || withoutRoom.Contains((shown ?? known.Stored)!.Value.Place.Uid)) continue;

            known.Shown = known.Stored;
            known.Sent = null;
            _refusedObjects++;
        }
        return null;
    }

    /// <summary>A cell that did not fit has to go out again, and so has one that was painted again meanwhile.</summary>
    private void Confirm(
        Dictionary<string, (CubeInfoHolder Cell, MongoMapCube Record)> sent, ClientResponseUpdate reply, HashSet<string> withoutRoom)
    {
        _refusedCells += Math.Max(0, sent.Count - (int)reply.modifiedCount - (reply.withoutRoom?.Count ?? 0));
        foreach (var (uid, (cell, record)) in sent)
            if (!withoutRoom.Contains(uid) && LooksOf(RecordOf(cell)) == LooksOf(record)) Cells.Remove(uid);
    }

    /// <summary>Of several reasons, want of room is told: the player can do something about it.</summary>
    private void NoteRefusal(string? reason, List<string>? withoutRoom)
    {
        var isForRoom = withoutRoom is { Count: > 0 };
        if (!string.IsNullOrEmpty(reason) && (isForRoom || !_lacksRoom)) _refusal = reason;
        _lacksRoom |= isForRoom;
    }

    private IEnumerable<string> ListCellsBelow(SavedObject thing)
    {
        var size = thing.Place.Kind == State.Fence ? [1, 1] : Grid.catalogues.Of(thing.Place.Kind)[thing.SubState].size;
        return MapFootprint.Of(thing.Place.X, thing.Place.Z, thing.Rotation, size).Cells.Select(cell => $"Cube_{cell.Row}_{cell.Column}");
    }

    /// <summary>Asks the master server what it has of the player's.</summary>
    private async Task<Exception?> List(bool buildsMissing, List<string> kinds)
    {
        var island = _island;
        var (reply, error) = await SingletonMasterClient.LoadMapObjectsOfAccount(new() { itemTypes = kinds });
        if (reply == null || island != _island) return error;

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
            : Shown != null || Stored != null || Sent != null;

        // A record may leave out free slots.
        private static IEnumerable<(int Slot, int SubState, int Rotation)> ItemsOn(SavedObject? table) =>
            (table?.Items ?? []).Index().Where(item => item.Item.subState >= 0)
                .Select(item => (item.Index, item.Item.subState, item.Item.rotation));
    }
}

/// <summary>How a save went. What failed or did not fit is still among the changes; what was refused for good is not sent again.</summary>
/// <param name="Refusal">Why the server did not take everything, in its words; empty when it did.</param>
public readonly record struct SaveResult(Exception? Error, int RefusedObjects, int RefusedCells, string Refusal)
{
    /// <summary>It was an island of the player's own.</summary>
    public bool IsOnlyFile { get; init; }
}
