namespace KorvelEngine.Editor;

/// <summary>Paints trees, bushes, rocks and flowers.</summary>
public class TreePlacer : CellPlacer
{
    /// <summary>That of the first entry of the catalogue. With 0 nothing is chosen.</summary>
    public const int FirstSubState = 1;

    // Each one gets a turn of its own from its place.
    public override void RotateObject() { }

    protected override ObjectEntry? FindChoice()
    {
        subState = InfoHolder.GetSubState();
        return mg.catalogues.NaturalFeature.ElementAtOrDefault(subState - FirstSubState) is { placeable: true } entry ? entry : null;
    }

    protected override bool Fits(CubeInfoHolder cell) =>
        mg.CanPlant(cell.Row, cell.Column, subState) && mg.HasRoomForCrown(cell.Row, cell.Column, subState);
    protected override void Put(CubeInfoHolder cell) => mg.PlaceTree(cell.Row, cell.Column, subState, isFromLoad: false);
}
