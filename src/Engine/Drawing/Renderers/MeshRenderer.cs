/*
 * Hands its mesh to the base renderer through Shape; without a mesh its bounds shrink to its
 * position.
 */
using Quorrin.Maths;

namespace Quorrin.Engine.Drawing;

/// <summary>Shows a stiff mesh.</summary>
public sealed class MeshRenderer : Renderer
{
    public Mesh? Mesh { get; set => Change(ref field, value); }

    public override Bounds Bounds => Mesh == null ? new Bounds(Position, Position) : Mesh.Bounds.Transformed(Transform.WorldMatrix);

    private protected override Mesh? Shape => Mesh;
}
