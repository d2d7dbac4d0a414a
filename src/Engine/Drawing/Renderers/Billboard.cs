using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Turns a sign the way the main camera looks, so that it can be read, and keeps it upright.</summary>
public sealed class Billboard : Component
{
    protected internal override void OnLateFrame()
    {
        var camera = Cameras.Main;
        if (camera == null) return;

        var facing = camera.Transform.Forward with { Y = 0 };
        if (facing.LengthSquared() > 1e-6f) Rotation = Angles.Look(facing);
    }
}
