using System.Numerics;

namespace Quorrin.Engine;

/// <summary>A box that turns with its object.</summary>
public sealed class BoxCollider : Collider
{
    public Vector3 Size { get; set => Set(ref field, value); } = Vector3.One;

    private protected override ConvexShape GetForm(Vector3 scale) => ConvexShape.Box(Size * scale / 2f);
}
