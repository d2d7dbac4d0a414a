namespace KorvelEngine.Editor;

/// <summary>Places what lies flat on the ground.</summary>
public class DecalPlacer : ObjectPlacer
{
    public override void OnSaveEvent() => Record.decalData = Describe<DecalData>();
    public override void OnLoadEvent() => Restore(Record.decalData);
}
