using System.Numerics;

namespace KorvelEngine.Editor;

/// <summary>Paints something onto every cell that a drag passes and that can take it. The grid keeps, saves and loads these.</summary>
public abstract class CellPlacer : ObjectPlacer
{
    protected override bool KeepsObjects => false;
    protected override bool ShowsRefusals => false;

    /// <summary>The cell that the drag passed before this one; null where it began.</summary>
    protected CubeInfoHolder? Passed { get; private set; }

    public override void PlaceObjects()
    {
        if (!cursor.IsDragging) return;

        if (cursor.IsClicked) Passed = null;
        foreach (var cell in cursor.Stroke)
        {
            PutIfFree(cell);
            Passed = cell;
        }
    }

    protected abstract bool Fits(CubeInfoHolder cell);
    protected abstract void Put(CubeInfoHolder cell);

    protected override string? FindRefusal() => FindRefusal(cursor.Cell!);

    private void PutIfFree(CubeInfoHolder cell)
    {
        var refusal = FindRefusal(cell);
        if (refusal == ControlManager.ForeignGround) ControlManager.current.SendPlayerMessage(refusal);
        if (refusal != null) return;

        Put(cell);
        RecordPlacement();
        cursor.PlayStrokeSound("build");
    }

    private string? FindRefusal(CubeInfoHolder cell)
    {
        placementCheck.Measure(new Vector3(cell.Row, cell.SurfaceHeight, cell.Column), 0);
        return placementCheck switch
        {
            { isForeign: true } => ControlManager.ForeignGround,
            { inPath: true } => NearPaths,
            { onWater: true } => NearWater,
            _ => placementCheck.inStructure || !Fits(cell) ? NearStructure : null,
        };
    }
}
