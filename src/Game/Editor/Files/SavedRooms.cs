using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>
/// The rooms of the houses on the shared island. The master server never hears of them, so they have a file of their own, which an
/// imported island leaves alone.
/// </summary>
public class SavedRooms : Script
{
    private Dictionary<House, BuildingData> _rooms = [];

    // What the next save writes. Null for a new house. The room of a removed one stays: the master server may refuse the removal.
    private readonly Dictionary<House, BuildingData?> _changed = [];

    public static string Path => System.IO.Path.Combine(SavedIsland.Folder, "shared island.rooms");

    /// <summary>The file has been read, if there is one.</summary>
    public bool IsReady { get; private set; }

    protected override void OnFirstFrame()
    {
        // What was changed on the shared island and not saved is lost with it when another one takes its place.
        ControlManager.current.onResetEvent.Add(this, _changed.Clear);
        StartRoutine(Read);
    }

    /// <summary>Null for a house that was never furnished.</summary>
    public BuildingData? Find(MapObjectControl house)
    {
        var key = House.Of(house);
        return _changed.TryGetValue(key, out var changed) ? changed : _rooms.GetValueOrDefault(key);
    }

    public void Change(MapObjectControl house, BuildingData? room) => _changed[House.Of(house)] = room;

    /// <summary>Writes the changed rooms beside all others, also those that another window has saved meanwhile.</summary>
    public async Task<bool> TryWrite()
    {
        // The first save also keeps what came from older files, whose copies do not last.
        var path = Path;
        if (_changed.Count == 0 && File.Exists(path)) return true;

        var sent = _changed.ToArray();
        var known = _rooms;
        var (rooms, isWritten) = await Task.Run(() =>
        {
            var all = TryRead(path) is { } file ? Merge([file]) : new(known);
            foreach (var (house, room) in sent)
            {
                if (room == null) all.Remove(house);
                else all[house] = room;
            }
            var record = new SaveData { buildingdata = [.. all.Values] }.Resize(1, 1);
            return (all, SerializationManager.TryWrite(path, record));
        });
        if (!isWritten) return false;

        _rooms = rooms;
        foreach (var (house, room) in sent)
            if (ReferenceEquals(_changed.GetValueOrDefault(house), room)) _changed.Remove(house);
        return true;
    }

    private async Task Read()
    {
        var path = Path;
        var islandPath = SavedIsland.Path;
        _rooms = await Task.Run(() => Read(path, islandPath));
        IsReady = true;
    }

    /// <summary>
    /// Without the file, the rooms come from the island files, which kept them before. A save of an imported island may have emptied them
    /// there, so the newest file that has a room furnished counts.
    /// </summary>
    private static Dictionary<House, BuildingData> Read(string path, string islandPath)
    {
        if (TryRead(path) is { } file) return Merge([file]);

        return Merge(SavedIsland.ListCopies(System.IO.Path.GetDirectoryName(path)!).Prepend(islandPath).Select(TryRead));
    }

    private static Dictionary<House, BuildingData> Merge(IEnumerable<List<BuildingData>?> files)
    {
        var rooms = new Dictionary<House, BuildingData>();
        foreach (var room in files.SelectMany(file => file ?? []))
            if (!rooms.TryGetValue(House.Of(room), out var newer) || !newer.IsFurnished) rooms[House.Of(room)] = room;
        return rooms;
    }

    private static List<BuildingData>? TryRead(string path) =>
        File.Exists(path) ? SerializationManager.Read(() => File.OpenRead(path))?.buildingdata : null;

    private readonly record struct House(MapPlace Place, int SubState)
    {
        public static House Of(MapObjectControl house) => new(house.Place, house.SubState);
        public static House Of(BuildingData record) => new(record.ToSaved(State.Building).Place, record.subState);
    }
}
