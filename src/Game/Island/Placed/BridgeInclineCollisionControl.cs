using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>On slopes, bridges and decks: opens the water under them.</summary>
public class BridgeInclineCollisionControl : MapObjectControl, IToolFollower
{
    // A bridge opens every cell that it touches, and its railings keep people on it. A deck has none.
    private const float BridgeMargin = 0.5f;

    /// <summary>Island files keep this number for each slope.</summary>
    public int type;

    /// <summary>What people walk on.</summary>
    public MeshCollider? mc;

    /// <summary>In the editor: triggers around the whole piece.</summary>
    public BoxCollider[] colliders = [];

    /// <summary>In the editor: a low plate on its cells, which stands in for it while other things are placed.</summary>
    public SceneObject? tilecollision;

    private List<CubeInfoHolder> _opened = [];

    protected override void OnCreate()
    {
        if (entry!.solid == Solid.Slope) return;

        _opened = FindCellsBelow(entry.solid == Solid.Arch ? BridgeMargin : 0);
        foreach (var cell in _opened) cell.CountCrossing(1);
    }

    protected override void OnEnable() => this.StartFollowing();
    protected override void OnDisable() => this.StopFollowing();

    protected override void OnDestroy()
    {
        foreach (var cell in _opened)
            if (cell != null && cell.mg != null) cell.CountCrossing(-1);
    }

    public void FollowTool(BuildingTool? tool)
    {
        var isOwnTool = tool is { Kind: State.BridgeIncline };
        var hasBoxes = isOwnTool || tool is { IsForTerrain: true };
        foreach (var box in colliders) box.Enabled = hasBoxes;
        if (mc != null) mc.Enabled = tool == null || isOwnTool;
        if (tilecollision != null) tilecollision.SetActive(tool != null && !hasBoxes);
    }

    /// <summary>It joins levels, and keeps to them.</summary>
    public override bool AdjustHeight() => false;
}
