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

    private bool _isListing;

    // On its way, or the last one while it has left something untold.
    private MapSave? _save;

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
        if (known is { Stored: null, IsSent: false }) _objects.Remove(place);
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

        if (!IsSaving) StartRoutine(SendAll);
        else if (_save != null) _save.IsFollowed = true;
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

    private async Task SendAll()
    {
        IsSaving = true;
        await Wait.Until(() => !_isListing);
        do
        {
            _save = Pack();
            _save.Error = await Send(_save);
        }
        while (_save.IsFollowed);
        IsSaving = false;

        var result = new SaveResult(_save.Error, _save.RefusedObjects, _save.RefusedCells, _save.Refusal);
        if (!_save.LeavesUntold) _save = null;
        Saved.Raise(result);
    }

    /// <summary>All that has changed, as it is now. The player goes on building, or loads another island.</summary>
    private MapSave Pack()
    {
        var save = new MapSave(_save);
        foreach (var known in _objects.Values.Where(known => known.IsPending))
        {
            // What was sent without an answer may be there or not, so it is changed and made.
            var change = known.Stored != null ? DescribeChange(known) : null;
            var isMade = known.Shown != null && (known.IsSent || !known.CanBeChanged);
            save.Objects.Add(new(known, known.Shown, change, isMade ? Describe(known.Shown!.Value, known) : null));
            known.IsSent = true;
        }
        foreach (var cell in Cells.Values) save.Cells[cell.uid] = new(cell, RecordOf(cell));
        return save;
    }

    /// <summary>
    /// Removals go first, since the ground and what replaces a removed object need their room; then the ground, then what stands on it.
    /// </summary>
    private async Task<Exception?> Send(MapSave save)
    {
        var island = _island;
        var (changed, changeError) = await SingletonMasterClient.UpdateMapObjects(
            new() { mapObjects = [.. save.Objects.Select(sent => sent.Change).OfType<MongoMapObject>()] });
        if (changed == null) return changeError;

        save.NoteRefusal(changed.refusal, changed.withoutRoom);
        var (painted, cellError) = await SingletonMasterClient.UpdateMapCubes(
            new() { mapCubes = [.. save.Cells.Values.Select(sent => sent.Record)] });
        if (painted == null) return cellError;

        save.NoteRefusal(painted.refusal, painted.withoutRoom);
        Confirm(save, painted);

        // A house would hang over the lawn while its terrace has to wait.
        var made = save.Objects.FindAll(sent => sent.Creation != null);
        var waiting = made.FindAll(sent => ListCellsBelow(sent.Shown!.Value).Any(save.WithoutRoom.Contains));
        var (placed, createError) = await SingletonMasterClient.CreateMapObjects(
            new() { mapObjects = [.. made.Except(waiting).Select(sent => sent.Creation!)] });
        if (placed == null) return createError;

        save.NoteRefusal(placed.refusal, placed.withoutRoom);
        save.WithoutRoom.UnionWith(waiting.Select(sent => sent.Creation!.uid!));
        var listError = await List(buildsMissing: false, s_kinds);
        if (listError != null || island != _island) return listError;

        foreach (var sent in save.Objects.Where(sent => sent.Known.IsPending)) Settle(save, sent);
        return null;
    }

    /// <summary>A cell that did not fit has to go out again, and so has one that was painted again meanwhile.</summary>
    private void Confirm(MapSave save, ClientResponseUpdate reply)
    {
        save.RefusedCells += Math.Max(0, save.Cells.Count - (int)reply.modifiedCount - (reply.withoutRoom?.Count ?? 0));
        foreach (var (uid, (cell, record)) in save.Cells)
            if (!save.WithoutRoom.Contains(uid) && LooksOf(RecordOf(cell)) == LooksOf(record)) Cells.Remove(uid);
    }

    /// <summary>The server does not have it as the scene shows it.</summary>
    private static void Settle(MapSave save, MapSave.SentObject sent)
    {
        // It was removed, turned or put back on its way, or since a save that got no answer. Now the server can be told.
        var known = sent.Known;
        if (known.Shown != sent.Shown || sent.Change == null && known.Stored != null)
        {
            save.IsFollowed = true;
            return;
        }
        if (save.WithoutRoom.Contains((known.Shown ?? known.Stored)!.Value.Place.Uid)) return;

        // The server has the last word. The scene goes on showing it, and whoever changes it there asks again.
        known.Shown = known.Stored;
        save.RefusedObjects++;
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
            known.IsSent = false;
        }
        return null;
    }

    private void Register(SavedObject saved, bool buildsMissing)
    {
        if (_objects.TryGetValue(saved.Place, out var known))
        {
            known.Stored = saved;
            known.IsSent = false;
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
}
