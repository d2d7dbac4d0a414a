namespace KorvelEngine.Editor;

/// <summary>Places benches, lamps, barrels and animals.</summary>
public class PropPlacer : ObjectPlacer
{
    public override void OnSaveEvent() => Record.propData = Describe<PropData>();
    public override void OnLoadEvent() => Restore(Record.propData);
}
