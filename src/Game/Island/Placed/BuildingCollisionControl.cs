namespace KorvelEngine.Editor;

/// <summary>On a building: the ground under it cannot be changed while it stands.</summary>
public class BuildingCollisionControl : MapObjectControl
{
    public List<CubeInfoHolder> cubeBelow = [];

    public bool IsDiagonal => Turn % 2 == 1;

    protected override void OnFirstFrame()
    {
        cubeBelow = FindCellsBelow();
        foreach (var cell in cubeBelow) cell.canModify = false;
    }

    protected override void OnDestroy()
    {
        foreach (var cell in cubeBelow) cell.canModify = true;
    }
}
