using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Editor;

/// <summary>Hangs pictures and the like on the face of a wall, low or high.</summary>
public class WallDecorationPlacer : InteriorPlacer
{
    // Measured from the wall, in the quarters in which it is stored. The models reach back from there to the wall's face.
    private const float BeforeWall = -0.25f, MaxAside = 0.25f;

    private Vector3 _onWall;

    /// <summary>The wall that the pointer is on.</summary>
    public WallHandler? CurrentWall { get; set; }

    protected override bool ShowsRefusals => false;

    private InteriorCursor Room => (InteriorCursor)cursor;

    public override void RotateObject() { }

    /// <summary>Turns the preview so that it looks away from its wall.</summary>
    public void SetPreview(Vector3 normal) => Rotation = Angles.Look(normal);

    protected override void UpdateSelected() => selected.Transform.LocalScale = new(0.001f);

    protected override void Aim()
    {
        if (!CurrentWall.IsAlive(out var wall))
        {
            Position = cursor.Position + Vector3.UnitY / 2;
            SetPreview(-Vector3.UnitZ);
            return;
        }

        var height = (cursor.Position.Y < 1 ? 0.5f : 1.5f) - wall.Position.Y;
        var aside = Math.Clamp(MathF.Round(wall.Transform.ToLocalPoint(cursor.Position).Z * 4) / 4, -MaxAside, MaxAside);
        _onWall = new(BeforeWall, height, aside);
        Position = wall.Transform.ToWorldPoint(_onWall);
        SetPreview(wall.Transform.Right);
    }

    protected override string? FindRefusal() => !CurrentWall.IsAlive(out var wall) || wall.Mode != 0 ? "Hang it on a plain wall."
        : wall.HasRoomAt(Position) ? null
        : NearStructure;

    protected override MapObjectControl Put()
    {
        var decoration = Room.interior.Hang(CurrentWall!, MapPlace.Of(state, _onWall), subState);
        ControlManager.current.PlaceObjectInterior(decoration.Object);
        RecordPlacement();
        return decoration;
    }
}
