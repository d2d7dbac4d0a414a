using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Samples;

/// <summary>Turns a picture that says "wait".</summary>
public class Spinner : Script
{
    public Widget Progress = null!;

    /// <summary>Degrees a second, anticlockwise.</summary>
    public float RotationSpeed = 100;

    protected override void OnFrame() => Progress.Transform.Rotate(new Vector3(0, 0, RotationSpeed * Time.Delta));
}
