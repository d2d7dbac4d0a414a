using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>Paints fences, which run the way of the drag.</summary>
public class FencePlacer : CellPlacer
{
    /// <summary>The next fences run along x. That counts where they have one neighbour or none.</summary>
    public bool turn = true;

    private CubeInfoHolder? _first;

    protected override bool HasChoice => subState < mg.GetFenceEntries().Length;

    public override void RotateObject()
    {
        if (Input.IsPressed(Key.Q) || Input.IsPressed(Key.E)) turn = !turn;
        rotation = turn ? 0 : 2;
    }

    protected override ObjectEntry? FindChoice()
    {
        subState = InfoHolder.GetSubState();
        return null;
    }

    protected override Model? FindPreviewModel() => HasChoice ? GameModels.Get(mg.GetSingleFenceEntries(subState).name) : null;

    protected override bool Fits(CubeInfoHolder cell) => mg.GetFenceType(cell.Row, cell.Column) == 0 && mg.tree[cell.Row, cell.Column] == 0;

    protected override void Put(CubeInfoHolder cell)
    {
        if (Passed == null) _first = cell;
        else if (Passed != cell) FollowDrag(cell);
        PlaceFence(cell);
    }

    // Only the second cell tells the way, and the first one's end would stay across it.
    private void FollowDrag(CubeInfoHolder cell)
    {
        turn = cell.Row != Passed!.Row;
        if (Passed == _first) PlaceFence(_first);
        _first = null;
    }

    private void PlaceFence(CubeInfoHolder cell)
    {
        mg.PlaceFence(cell.Row, cell.Column, turn, subState);
        mg.AddNewFence(cell.Row, cell.Column);
    }
}
