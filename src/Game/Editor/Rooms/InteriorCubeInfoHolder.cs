/*
 * Shows one floor cell of the open room and paints it. AddTo builds the block and displays the
 * number already stored in the room; OnHover later writes a new choice and marks the room as
 * changed. The cell keeps no copy: Flooring reads the room's cubeInfo, which is also what gets
 * saved.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Drawing;

namespace KorvelEngine.Editor;

/// <summary>A cell of a room's floor. The left button lays the chosen flooring, the right one the first of the catalogue.</summary>
public class InteriorCubeInfoHolder : CubeInfoHolder
{
    private BuildingInterior _room = null!;
    private MeshRenderer _tile = null!;

    public short Flooring => _room.cubeInfo[Row, Column];

    public static InteriorCubeInfoHolder AddTo(InteriorManager view, int row, int column)
    {
        var block = new SceneObject("Floor", view.cubeHolder) { Layer = Layers.Cells, Position = new(row, 0, column) };
        var box = block.Add<BoxCollider>();
        box.Center = -Vector3.UnitY / 2;

        var cell = block.Add<InteriorCubeInfoHolder>();
        cell.originalPos = block.Position;
        cell.SetValues(view.mg);
        cell._room = view.Room;
        cell._tile = block.Add<MeshRenderer>();
        // Has to come last, because SetFlooring uses mg, _room and _tile.
        cell.SetFlooring(cell.Flooring);
        return cell;
    }

    public void SetValues(MakeGrid grid) => mg = grid;

    /// <summary>The pointer passes it while a button is held.</summary>
    public void OnHover()
    {
        // Taking back means flooring 0. A cell that already has the wanted number returns early,
        // so holding the button over it does not mark the room again.
        var chosen = InfoHolder.IsTakingBack ? 0 : InfoHolder.GetSubState();
        if (InfoHolder.state != State.Flooring || chosen == Flooring) return;

        if (InfoHolder.IsTakingBack) SetFlooring(0);
        else SetFlooring();
        mg.AddCubeToChange(this);
        EditorHub.Get().MarkRoomChanged();
    }

    /// <summary>Lays the chosen flooring.</summary>
    public void SetFlooring() => SetFlooring(InfoHolder.GetSubState());

    public void SetFlooring(int subState)
    {
        // The number is stored before the model is looked up, so it is kept even if the entry has
        // no mesh or material; the tile then keeps its look.
        _room.cubeInfo[Row, Column] = (short)subState;
        if (mg.GetFlooringEntry()[subState].GetPart() is not { Mesh: { } mesh, Material: { } material }) return;

        _tile.Mesh = mesh;
        _tile.Material = material;
    }
}
