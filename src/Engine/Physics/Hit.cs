using System.Numerics;

namespace Quorrin.Engine;

/// <summary>Where a ray or a moving shape met a collider. After a miss, all of it is zero and null.</summary>
public readonly record struct Hit
{
    public Vector3 Point { get; init; }

    /// <summary>Out of the surface that was hit.</summary>
    public Vector3 Normal { get; init; }

    /// <summary>In metres from the start, whatever the length of the direction.</summary>
    public float Distance { get; init; }

    public Collider Collider { get; init; }

    /// <summary>Where on its texture a model was hit; null for anything but a plain mesh with texture coordinates.</summary>
    public Vector2? TextureCoordinate { get; init; }

    public SceneObject Object => Collider.Object;

    public int Layer => Collider.Object.Layer;
}
