using System.Numerics;

namespace Quorrin.Engine;

/// <summary>A shape that bodies bump into and queries find.</summary>
public abstract class Collider : Component
{
    /// <summary>Lets everything through and reports who is inside.</summary>
    public bool IsTrigger { get; set; }
}

/// <summary>Two colliders that touch; <see cref="Other"/> is the one on the other side.</summary>
public readonly record struct Contact(Collider Other, Vector3 RelativeVelocity);
