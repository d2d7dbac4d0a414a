namespace KorvelEngine.Editor;

/// <summary>On slopes, bridges and decks: opens the water under them.</summary>
public class BridgeInclineCollisionControl : MapObjectControl
{
    // A bridge opens every cell that it touches, and its railings keep people on it. A deck has none.
    private const float BridgeMargin = 0.5f;

    /// <summary>Island files keep this number for each slope.</summary>
    public int type;

    private List<CubeInfoHolder> _opened = [];

    protected override void OnCreate()
    {
        if (entry!.solid == Solid.Slope) return;

        _opened = FindCellsBelow(entry.solid == Solid.Arch ? BridgeMargin : 0);
        foreach (var cell in _opened) cell.CountCrossing(1);
    }

    protected override void OnDestroy()
    {
        foreach (var cell in _opened)
            if (cell != null && cell.mg != null) cell.CountCrossing(-1);
    }

    /// <summary>It joins levels, and keeps to them.</summary>
    public override bool Settle() => false;
}
