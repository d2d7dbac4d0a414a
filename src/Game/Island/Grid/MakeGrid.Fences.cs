using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

// Fences: one to a cell, joined with those of their kind on the same level.
public partial class MakeGrid
{
    private static readonly (int X, int Z)[] s_sides = [(-1, 0), (0, 1), (1, 0), (0, -1)];

    // The rotation in the record of a fence that runs along z. With any other it runs along x.
    internal const int AlongZ = 2;

    /// <summary>The place in the catalogue plus one; 0 for none.</summary>
    public int[,] fence = null!;

    /// <summary>The fence runs along x. That counts where it has one neighbour or none.</summary>
    public bool[,] fenceState = null!;

    public SceneObject?[,] fenceArray = null!;
    public Template fencePrefab = PlacedTemplates.Fence;

    /// <summary>Puts up a fence and joins its neighbours to it.</summary>
    public void PlaceFence(int x, int y, bool isHorizontal, int subState)
    {
        if (!IsInside(x, y)) return;

        CalculateFenceShape(x, y, isCurrent: true, isHorizontal, subState, cubeArray[x, y].Object);
        ShapeFencesAround(x, y);
    }

    public void RemoveFence(string? _id, float x, float y, float z)
    {
        Changes.RecordRemoval(_id, State.Fence, new(x, y, z));
        var (row, column) = MapPlace.Of(State.Fence, new(x, y, z)).Cell;
        ClearFence(row, column);
    }

    /// <param name="isCurrent">The cell gets a fence as the other arguments say. Otherwise one that is there is shaped anew.</param>
    private void CalculateFenceShape(int x, int y, bool isCurrent, bool isHorizontal, int subState, SceneObject? cubeBelow)
    {
        if (!IsInside(x, y) || fence[x, y] == 0 && !isCurrent) return;

        if (cubeBelow != null) cubeBelow.Get<CubeInfoHolder>()!.canModify = false;
        if (isCurrent)
        {
            fence[x, y] = subState + 1;
            fenceState[x, y] = isHorizontal;
        }
        if (fenceArray[x, y] == null)
            fenceArray[x, y] = Placed.Put<RemoveFence>(fencePrefab, new("", PlaceOn(x, y, State.Fence), 0, subState)).Object;

        var control = fenceArray[x, y]!.Get<RemoveFence>()!;
        var (piece, yaw) = ChooseFencePiece(FindFenceSides(x, y), fenceState[x, y]);
        control.SubState = fence[x, y] - 1;
        control.Show(GetSingleFenceEntries(control.SubState), piece, yaw);
        Distant.MarkChanged(control.Object.Parent!);
    }

    /// <summary>A fence of this model stands at that place.</summary>
    public bool HasFenceAt(Vector3 place, string model) => GetCellAt(place).IsAlive(out var cell)
        && fence[cell.Row, cell.Column] > 0 && GetSingleFenceEntries(fence[cell.Row, cell.Column] - 1).ModelName == model
        && MathF.Abs(cell.SurfaceHeight - place.Y) < CubeInfoHolder.LevelHeight / 2;

    /// <summary>What a player has crafted beside them has changed.</summary>
    public void ShapeFencesAround(Vector3 place)
    {
        if (IsBuilt) ShapeFencesAround(GroundMap.CellOf(place.X), GroundMap.CellOf(place.Z));
    }

    private void OnAutoLoadFence(ChunkRange range) => Placed.Load(State.Fence, range, "FENCES");

    /// <summary>Unturned, a straight piece runs along x, a corner goes right and down, and a tee lacks its left arm.</summary>
    private static (FencePiece Piece, int Yaw) ChooseFencePiece(Sides sides, bool isHorizontal)
    {
        var (joint, degrees) = SideShape.Of(sides);
        return joint switch
        {
            Joint.Lone => (FencePiece.Straight, isHorizontal ? 0 : 90),
            Joint.End when isHorizontal == (degrees % 180 == 0) => (FencePiece.Straight, degrees % 180),
            Joint.End => (FencePiece.Tee, degrees - 180),
            Joint.Straight => (FencePiece.Straight, degrees),
            Joint.Corner => (FencePiece.Corner, degrees - 180),
            Joint.Tee => (FencePiece.Tee, degrees - 90),
            _ => (FencePiece.Cross, 0),
        };
    }

    private Sides FindFenceSides(int x, int y)
    {
        var model = GetSingleFenceEntries(fence[x, y] - 1).ModelName;
        var sides = 0;
        for (var side = 0; side < s_sides.Length; side++)
        {
            var (row, column) = (x + s_sides[side].X, y + s_sides[side].Z);
            var isOfKind = IsInside(row, column) && fence[row, column] == fence[x, y];
            if (isOfKind && cubeArray[row, column].height == cubeArray[x, y].height
                || BuiltFences.GoesOn(TopOf(x, y), new(s_sides[side].X, 0, s_sides[side].Z), model)) sides |= 1 << side;
        }
        return (Sides)sides;
    }

    internal MapObjectControl? LoadFence(SavedObject saved)
    {
        var (row, column) = saved.Place.Cell;
        if (!IsInside(row, column) || fenceArray[row, column] != null) return null;

        var control = Placed.Put<RemoveFence>(fencePrefab, saved with { Rotation = 0 });
        fenceArray[row, column] = control.Object;
        PlaceFence(row, column, isHorizontal: saved.Rotation != AlongZ, saved.SubState);
        return control;
    }

    internal void ClearFence(int row, int column)
    {
        if (fenceArray[row, column].IsAlive(out var standing)) standing.Get<RemoveFence>()!.CubeBelow.canModify = true;
        DestroyIn(fenceArray, row, column);
        fence[row, column] = 0;
        ShapeFencesAround(row, column);
    }

    private void ShapeFencesAround(int row, int column)
    {
        foreach (var (x, z) in s_sides)
        {
            CalculateFenceShape(row + x, column + z, isCurrent: false, isHorizontal: true, 0, null);
            if (IsInside(row, column)) BuiltFences.ReshapeAt(TopOf(row, column) + new Vector3(x, 0, z));
        }
    }

    internal Vector3 TopOf(int row, int column) => new(row, cubeArray[row, column].SurfaceHeight, column);
}
