using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>The cursor of a room. With the tool for wall decorations it follows the walls instead of the floor.</summary>
public class InteriorCursor : FollowTime
{
    public InteriorManager interior = null!;

    /// <summary>The wall that the pointer is on, with the tool for decorations.</summary>
    public WallHandler? CurrentWall { get; private set; }

    protected override void OnCreate() => ControlManager.current.onPlaceObjectInterior += OnPlaceObjectInterior;

    public override CubeInfoHolder? GetCell(int row, int column) =>
        (uint)row < interior.rows && (uint)column < interior.columns ? interior.cubeInfo[row, column] : null;

    public override float GetDepthAt(Vector3 place, bool floats) => 0;

    public void OnPlaceObjectInterior(SceneObject placedObject)
    {
        var control = placedObject.Get<MapObjectControl>()!;
        (control.State == State.WallDecoration ? interior.Room.wallDecorObjects : interior.Room.interiorObjects).Add(control);
    }

    protected override bool Follow()
    {
        CurrentWall = null;
        var hangs = InfoHolder.state == State.WallDecoration && InfoHolder.isMapEditorMode;
        if (!hangs || !Physics.Ray(PointerRay, out var hit, Reach, 1 << Layers.Wall)) return base.Follow();

        CurrentWall = hit.Object.GetAbove<WallHandler>();
        Position = hit.Point;
        return true;
    }
}
