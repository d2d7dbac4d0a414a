using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Moves the camera of a room with the movement keys, as far as the floor reaches.</summary>
public class CameraPan : Script
{
    private const float Speed = 10;

    public InteriorManager im = null!;

    /// <summary>The corners of the floor, as x and z.</summary>
    public Vector2 min = new(-0.5f), max;

    protected override void OnFrame()
    {
        var way = InfoHolder.ReadPan();
        if (way == Vector3.Zero) return;

        var place = Transform.LocalPosition + way * Speed * Time.Delta;
        max = min + im.Size;
        Transform.LocalPosition = Vector3.Clamp(place, new(min.X, 0, min.Y), new(max.X, 0, max.Y));
    }
}
