namespace KorvelEngine.Editor;

/// <summary>Places boats and what is parked.</summary>
public class VehiclePlacer : ObjectPlacer
{
    public override void OnSaveEvent() => SaveData.current.vehicleData = Describe<VehicleData>();
    public override void OnLoadEvent() => Restore(SaveData.current.vehicleData);
}
