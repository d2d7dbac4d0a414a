/*
 * Advances the yaw each frame, then sets its object at a fixed distance from the target and turns
 * it to face that target.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine.Samples;

/// <summary>Circles a target and looks at it.</summary>
public class CameraOrbit : Script
{
    public Transform target = null!;
    public float xRot, yRot;
    public float distance = 5;

    /// <summary>Degrees a second.</summary>
    public float sensitivity = 10;

    protected override void OnFrame()
    {
        yRot += sensitivity * Time.Delta;
        // Both angles only turn the offset, so its length stays the distance.
        Position = target.Position + Vector3.Transform(Vector3.UnitZ * distance, Angles.FromEuler(xRot, yRot, 0));
        Transform.LookAt(target.Position);
    }
}
