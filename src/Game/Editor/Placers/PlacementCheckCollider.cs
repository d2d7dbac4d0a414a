using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// What lies below a preview and what is in its way. The cells are read from the grid, the things are asked of the physics.
/// </summary>
public class PlacementCheckCollider(FollowTime cursor)
{
    /// <summary>The box is that much narrower than the footprint, so that neighbours may touch.</summary>
    private const float SizeOffset = 0.5f;

    // From the surface of the sea to above a table.
    private const float Bottom = -0.4f, Top = 1.2f;

    private static readonly List<Collider> s_found = [];

    /// <summary>The level of the cells below; -1 when they differ, or when one of them is off the grid.</summary>
    public int height;

    public bool onWater, inStructure, inPath;

    /// <summary>One of the cells is not the player's.</summary>
    public bool isForeign;

    private bool _hasCells;

    protected FollowTime Cursor => cursor;

    /// <param name="foot">The middle of the footprint, on the surface.</param>
    /// <param name="size">In cells, before it is turned.</param>
    public void Measure(Vector3 foot, int rotation, float[] size)
    {
        Clear();

        // The master server asks for the same cells.
        var place = MapPlace.Of(State.Ground, foot);
        var cells = MapFootprint.Of(place.X, place.Z, rotation, size);
        for (var row = cells.FirstRow; row <= cells.LastRow; row++)
            for (var column = cells.FirstColumn; column <= cells.LastColumn; column++) Add(cursor.GetCell(row, column));
        CheckStructure(foot, rotation, new Vector2(size[0] - SizeOffset, size[1] - SizeOffset) / 2);
    }

    public void CheckStructure(Vector3 foot, int rotation, Vector2 halfSize)
    {
        Physics.OverlapBox(
            foot + Vector3.UnitY * (Top + Bottom) / 2, new(halfSize.X, (Top - Bottom) / 2, halfSize.Y),
            Angles.FromEuler(0, rotation * 45, 0), s_found, 1 << Layers.Structure | 1 << Layers.Wall);
        inStructure = s_found.Exists(static found => found.Object.Tag is not (MapObjectControl.CarpetTag or MapObjectControl.CrownTag));
    }

    protected void Clear()
    {
        height = 0;
        onWater = inPath = isForeign = _hasCells = false;
    }

    protected void Add(CubeInfoHolder? cell)
    {
        height = cell == null || _hasCells && cell.height != height ? -1 : cell.height;
        _hasCells = true;
        if (cell == null) return;

        onWater |= cell.state == State.Water;
        inPath |= cell.state == State.Path && !cell.mg.GetPathMat()[cell.pathType].canPlaceObject;
        isForeign |= cell.isForeign || !InfoHolder.isInteriorMode && !cell.mg.HasArrived(cell.Row, cell.Column);
    }
}
