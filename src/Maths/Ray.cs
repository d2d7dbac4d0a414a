using System.Numerics;

namespace Quorrin.Maths;

/// <summary>A line from a point in a direction; the direction may have any length.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    /// <summary>The point at a distance in metres along the ray.</summary>
    public Vector3 At(float distance) => Origin + Direction.Normalized() * distance;
}
