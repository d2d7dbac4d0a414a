using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Moves what the camera looks at with the movement keys, as far as the island or the floor of the room reaches.</summary>
public class CameraPan : Script
{
    private const float Speed = 10;

    /// <summary>The corners, as x and z.</summary>
    public Vector2 min, max;

    protected override void OnFrame()
    {
        var way = InfoHolder.ReadPan();
        if (way == Vector3.Zero) return;

        var place = Transform.LocalPosition + way * Speed * Time.Delta;
        Transform.LocalPosition = Vector3.Clamp(place, new(min.X, place.Y, min.Y), new(max.X, place.Y, max.Y));
    }
}
