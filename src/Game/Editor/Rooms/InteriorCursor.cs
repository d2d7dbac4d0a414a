using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The cursor of a room. With the tool for wall decorations it follows the walls instead of the floor.</summary>
public class InteriorCursor : FollowTime
{
    public InteriorManager interior = null!;

    /// <summary>The layers of the walls that take decorations.</summary>
    public int wallDecorLayerMask = 1 << Layers.Wall;

    /// <summary>Its placers are set up. That happens when the first room is opened.</summary>
    public bool finishedInitialization;

    /// <summary>The parent of what it places.</summary>
    public SceneObject CubeHolder => interior.cubeHolder;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        finishedInitialization = true;
        ControlManager.current.onPlaceObjectInterior += OnPlaceObjectInterior;
    }

    public bool GetFinishedInitialization() => finishedInitialization;

    public override CubeInfoHolder? GetCell(int row, int column) =>
        (uint)row < interior.rows && (uint)column < interior.columns ? interior.cubeInfo[row, column] : null;

    public override float GetDepthAt(Vector3 place, bool floats) => 0;

    public void OnPlaceObjectInterior(SceneObject placedObject)
    {
        var control = placedObject.Get<MapObjectControl>()!;
        (control.State == State.WallDecoration ? interior.Room.wallDecorObjects : interior.Room.interiorObjects).Add(control);
    }

    protected override void PaintCell(CubeInfoHolder cell) => ((InteriorCubeInfoHolder)cell).OnHover();

    protected override bool Follow()
    {
        var placer = (WallDecorationPlacer)cursors[State.WallDecoration];
        placer.CurrentWall = null;
        var hangs = InfoHolder.state == State.WallDecoration && InfoHolder.isMapEditorMode;
        if (!hangs || !Physics.Ray(PointerRay, out var hit, Reach, wallDecorLayerMask)) return base.Follow();

        placer.CurrentWall = hit.Object.GetAbove<WallHandler>();
        Position = hit.Point;
        return true;
    }
}
