using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Editor;

/// <summary>Moves the camera of a room with the movement keys, as far as the floor reaches.</summary>
public class CameraPan : Script
{
    private const float Speed = 10;

    public InteriorManager im = null!;

    protected override void OnFrame()
    {
        var way = InfoHolder.ReadPan();
        if (way == Vector3.Zero) return;

        var place = Transform.LocalPosition + way * Speed * Time.Delta;
        Transform.LocalPosition = Vector3.Clamp(place, new(-0.5f, 0, -0.5f), new(im.rows - 0.5f, 0, im.columns - 0.5f));
    }
}
