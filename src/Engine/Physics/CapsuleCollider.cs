using System.Numerics;

namespace Quorrin.Engine;

/// <summary>An upright cylinder with round ends, like a walker.</summary>
public sealed class CapsuleCollider : Collider
{
    public float Radius { get; set => Set(ref field, value); } = 0.5f;

    /// <summary>From end to end, round ends included.</summary>
    public float Height { get; set => Set(ref field, value); } = 2f;

    private protected override ConvexShape GetForm(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        return ConvexShape.Capsule(Radius * MathF.Max(scale.X, scale.Z), Height * scale.Y);
    }
}
