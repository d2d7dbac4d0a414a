using System.Numerics;
using KorvelEngine.Game;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

// What the editor has changed, and its way to the master server.
public partial class MakeGrid
{
    /// <summary>The player's own objects by their id. Those that were removed no longer exist here.</summary>
    public readonly Dictionary<string, MongoMapObject> loadedMapObjects = [];

    /// <summary>What was placed since the last save, by its uid.</summary>
    public Dictionary<string, MongoMapObject> newMapObjects = [];

    /// <summary>What was painted since the last save, by its uid.</summary>
    public Dictionary<string, CubeInfoHolder> modifiedMapCubes = [];

    private readonly List<Dictionary<string, MongoMapObject>> _unconfirmed = [];

    /// <summary>Sends all changes. What the server does not confirm goes out again with the next save.</summary>
    public void OnDatabaseSaveEvent()
    {
        SaveRemoved();
        SaveNew();
        SaveCells();
    }

    public void AddNewMapObject(MapPlace place, string assetId, int rotation, int subState) => newMapObjects[place.Uid] = new()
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
        chunkX = GetChunkX(place.Position.X),
        chunkY = GetChunkY(place.Position.Z),
        isExisting = true,
    };

    /// <summary>A loaded object is marked as gone; of a new one the server never hears.</summary>
    public void NoteRemoval(string? id, State kind, Vector3 position)
    {
        if (!string.IsNullOrEmpty(id))
        {
            if (loadedMapObjects.TryGetValue(id, out var loaded)) loaded.isExisting = false;
            return;
        }

        var uid = MapPlace.Of(kind, position).Uid;
        newMapObjects.Remove(uid);
        foreach (var sent in _unconfirmed) sent.Remove(uid);
    }

    private void SaveRemoved()
    {
        var removed = loadedMapObjects.Where(loaded => !loaded.Value.isExisting).ToDictionary();
        foreach (var id in removed.Keys) loadedMapObjects.Remove(id);
        SingletonMasterClient.UpdateMapObjects(
            new() { mapObjects = [.. removed.Values] }, (_, error) => KeepOnError(error, removed, loadedMapObjects));
    }

    private void SaveNew()
    {
        var sent = newMapObjects;
        newMapObjects = [];
        _unconfirmed.Add(sent);
        SingletonMasterClient.CreateMapObjects(new() { mapObjects = [.. sent.Values] }, (_, error) =>
        {
            _unconfirmed.Remove(sent);
            KeepOnError(error, sent, newMapObjects);
        });
    }

    private void SaveCells()
    {
        var sent = modifiedMapCubes;
        modifiedMapCubes = [];
        SingletonMasterClient.UpdateMapCubes(
            new() { mapCubes = [.. sent.Values.Select(RecordOf)] }, (_, error) => KeepOnError(error, sent, modifiedMapCubes));
    }

    private static void KeepOnError<T>(Exception? error, Dictionary<string, T> sent, Dictionary<string, T> unsaved)
    {
        if (error == null) return;

        foreach (var (key, change) in sent) unsaved.TryAdd(key, change);
    }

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
}
