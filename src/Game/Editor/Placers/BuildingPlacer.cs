namespace KorvelEngine.Editor;

/// <summary>Places houses. In the island file each carries its room.</summary>
public class BuildingPlacer : ObjectPlacer
{
    public override void OnSaveEvent() =>
        SaveData.current.buildingdata = Describe<BuildingData>((record, building) => BuildingInterior.Of(building).WriteTo(record));

    public override void OnLoadEvent() =>
        Restore(SaveData.current.buildingdata, (record, building) => BuildingInterior.Of(building).ReadFrom(record));

    protected override MapObjectControl Put()
    {
        // It does not inherit the room of a house that once stood here.
        var building = base.Put();
        BuildingInterior.Of(building).InitializeData();
        return building;
    }
}
