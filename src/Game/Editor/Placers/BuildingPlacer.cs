using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Places houses. In the island file each carries its room.</summary>
public class BuildingPlacer : ObjectPlacer
{
    private static SavedRooms Rooms => EditorHub.Get().Rooms;

    public override void OnSaveEvent() => Record.buildingdata = Describe<BuildingData>((record, building) =>
    {
        var room = BuildingInterior.Of(building);
        room.WriteTo(record);
        if (room.IsChanged) Rooms.Change(building, record);
        room.IsChanged = false;
    });

    public override void OnLoadEvent() =>
        Restore(Record.buildingdata, (record, building) => BuildingInterior.Of(building).ReadFrom(record));

    /// <summary>On an island of the player's own, a house may go that does not stand on the shared one.</summary>
    public override void OnObjectRemove(State kind, int subState, SceneObject removed)
    {
        var house = removed.Get<MapObjectControl>()!;
        if (kind == state && (mg.Streamer.IsOn || mg.Changes.IsStored(house.Place))) Rooms.Change(house, null);
        base.OnObjectRemove(kind, subState, removed);
    }

    protected override MapObjectControl Put()
    {
        // It does not inherit the room of a house that once stood here.
        var building = base.Put();
        if (mg.Streamer.IsOn) Rooms.Change(building, null);
        BuildingInterior.Of(building).InitializeData();
        return building;
    }
}
