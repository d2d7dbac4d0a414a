namespace KorvelEngine.Editor;

/// <summary>Places boats and what is parked.</summary>
public class VehiclePlacer : ObjectPlacer
{
    public override void OnSaveEvent() => Record.vehicleData = Describe<VehicleData>();
    public override void OnLoadEvent() => Restore(Record.vehicleData);
}
