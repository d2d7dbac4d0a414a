using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>On a house: its room. That is stored here while the house is closed, and never sent to the master server.</summary>
public class BuildingInterior : Script
{
    // What stands and hangs in the room while it is open.
    public readonly List<MapObjectControl> interiorObjects = [], wallDecorObjects = [];

    public InteriorObjectInfo[] interiorInfo = [];
    public WallDecorationData[] wallDecorInfo = [];

    /// <summary>The flooring of each cell.</summary>
    public short[,] cubeInfo = new short[0, 0];

    public bool IsOpen { get; set; }

    /// <summary>The file of rooms does not have it like this yet.</summary>
    public bool IsChanged { get; set; }

    /// <summary>A house that came from the master server gets the room that the island file has for it.</summary>
    public static BuildingInterior Of(MapObjectControl building)
    {
        if (building.Get<BuildingInterior>().IsAlive(out var known)) return known;

        var room = building.Object.Add<BuildingInterior>();
        room.InitializeData();
        if (EditorHub.Get().Rooms.Find(building) is { } stored) room.ReadFrom(stored);
        return room;
    }

    public void InitializeData()
    {
        var size = ((BuildingEntry)Get<MapObjectControl>()!.entry!).interiorSize;
        interiorInfo = [];
        wallDecorInfo = [];
        cubeInfo = new short[(int)size[0], (int)size[1]];
    }

    /// <summary>Among the furniture of the open room.</summary>
    public MapObjectControl? FindAt(MapPlace place, int? rotation = null)
    {
        foreach (var thing in interiorObjects)
            if (thing != null && thing.Place == place && (rotation ?? thing.Turn) == thing.Turn) return thing;
        return null;
    }

    /// <summary>Stores the open room.</summary>
    public void SaveData()
    {
        interiorObjects.RemoveAll(thing => thing == null);
        wallDecorObjects.RemoveAll(thing => thing == null);
        interiorInfo = [.. interiorObjects.Select(InteriorObjectInfo.Of)];
        wallDecorInfo = [.. wallDecorObjects.Select(Describe)];
    }

    public void WriteTo(BuildingData record)
    {
        if (IsOpen) SaveData();

        var rows = cubeInfo.GetLength(0);
        record.objectList = Array.ConvertAll(interiorInfo, info => info.ToRecord());
        record.wallDecorList = wallDecorInfo;
        record.flooringType = [.. Enumerable.Range(0, cubeInfo.Length).Select(i => cubeInfo[i % rows, i / rows])];
    }

    public void ReadFrom(BuildingData record)
    {
        InitializeData();
        interiorInfo = Array.ConvertAll(record.objectList ?? [], InteriorObjectInfo.Of);
        wallDecorInfo = record.wallDecorList ?? [];

        // The file does not say how large the room was: a floor of another size is left out.
        var rows = cubeInfo.GetLength(0);
        for (var i = 0; record.flooringType?.Length == cubeInfo.Length && i < cubeInfo.Length; i++)
            cubeInfo[i % rows, i / rows] = record.flooringType[i];
    }

    private WallDecorationData Describe(MapObjectControl decoration)
    {
        var record = ObjectData.Of<WallDecorationData>(decoration.Place, 0, decoration.SubState);
        record.itemType = decoration.State;
        record.parentIndex = interiorObjects.FindIndex(wall => wall.Object == decoration.Object.Parent);
        return record;
    }
}
