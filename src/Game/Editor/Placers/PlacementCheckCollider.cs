using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>
/// What lies below a preview and what is in its way. The cells are read from the grid, the things are asked of the physics.
/// </summary>
public class PlacementCheckCollider(FollowTime cursor)
{
    // From the surface of the sea to above a table.
    private const float Bottom = -0.4f, Top = 1.2f;

    private static readonly List<Collider> s_found = Statics.SceneList<Collider>();

    /// <summary>The footprint in cells, before it is turned.</summary>
    public int widthX = 1, widthY = 1;

    /// <summary>The box is that much narrower than the footprint, so that neighbours may touch.</summary>
    public float sizeOffset = 0.5f;

    /// <summary>Null for a place off the grid.</summary>
    public readonly List<CubeInfoHolder?> cubeBelow = [];

    public readonly List<SceneObject> structureList = [];

    /// <summary>The level of the cells below; -1 when they differ, or when one of them is off the grid.</summary>
    public int height;

    public bool onWater, inStructure, inPath;

    /// <summary>One of the cells is not the player's.</summary>
    public bool isForeign;

    /// <summary>Of the box, along x and z.</summary>
    public Vector2 HalfSize { get; set; } = new(0.25f);

    protected FollowTime Cursor => cursor;

    public int GetHeight() => height;
    public bool GetOnWater() => onWater;
    public bool GetInStructure() => inStructure;
    public bool GetInPath() => inPath;

    public void SetWidth(int x, int y)
    {
        widthX = x;
        widthY = y;
        SetCollider();
    }

    /// <summary>Fits the box to the footprint.</summary>
    public virtual void SetCollider() => HalfSize = new Vector2(widthX - sizeOffset, widthY - sizeOffset) / 2;

    /// <param name="foot">The middle of the footprint, on the surface.</param>
    public virtual void Measure(Vector3 foot, int rotation)
    {
        // The master server asks for the same cells.
        var place = MapPlace.Of(State.Ground, foot);
        var cells = MapFootprint.Of(place.X, place.Z, rotation, [widthX, widthY]);
        cubeBelow.Clear();
        for (var row = cells.FirstRow; row <= cells.LastRow; row++)
            for (var column = cells.FirstColumn; column <= cells.LastColumn; column++) cubeBelow.Add(cursor.GetCell(row, column));
        Check(foot, rotation);
    }

    public void CheckOnWater() => onWater = cubeBelow.Exists(static cell => cell != null && cell.state == State.Water);

    public void CheckPath() => inPath = cubeBelow.Exists(
        static cell => cell != null && cell.state == State.Path && !cell.mg.GetPathMat()[cell.pathType].canPlaceObject);

    public void CheckHeight()
    {
        height = cubeBelow.Count > 0 && cubeBelow[0].IsAlive(out var first) ? first.height : 0;
        foreach (var cell in cubeBelow)
            if (cell == null || cell.height != height) height = -1;
    }

    public void CheckStructure()
    {
        structureList.RemoveAll(static structure => structure == null);
        inStructure = structureList.Count > 0;
    }

    public void RemoveStructure(SceneObject structure)
    {
        structureList.RemoveAll(listed => listed == structure);
        CheckStructure();
    }

    /// <summary>After <see cref="cubeBelow"/> has been filled.</summary>
    protected void Check(Vector3 boxFoot, int rotation)
    {
        FindStructures(boxFoot, rotation);
        CheckOnWater();
        CheckHeight();
        CheckPath();
        CheckStructure();
        isForeign = cubeBelow.Exists(
            static cell => cell != null && (cell.isForeign || !InfoHolder.isInteriorMode && !cell.mg.HasArrived(cell.Row, cell.Column)));
    }

    private void FindStructures(Vector3 foot, int rotation)
    {
        Physics.OverlapBox(
            foot + Vector3.UnitY * (Top + Bottom) / 2, new(HalfSize.X, (Top - Bottom) / 2, HalfSize.Y),
            Angles.FromEuler(0, rotation * 45, 0), s_found, 1 << Layers.Structure | 1 << Layers.Wall);
        structureList.Clear();
        foreach (var found in s_found)
            if (found.Object.Tag is not (MapObjectControl.CarpetTag or MapObjectControl.CrownTag))
                structureList.Add(found.GetAbove<MapObjectControl>().IsAlive(out var thing) ? thing.Object : found.Object);
        s_found.Clear();
    }
}
