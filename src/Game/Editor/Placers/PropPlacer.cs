namespace KorvelEngine.Editor;

/// <summary>Places benches, lamps, barrels and animals.</summary>
public class PropPlacer : ObjectPlacer
{
    public override void OnSaveEvent() => SaveData.current.propData = Describe<PropData>();
    public override void OnLoadEvent() => Restore(SaveData.current.propData);
}
