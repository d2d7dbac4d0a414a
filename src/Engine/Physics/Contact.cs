using System.Numerics;

namespace Quorrin.Engine;

/// <summary>
/// Two colliders that touch, as one side sees it: the collider on the other side, and how fast that one came towards it, which is known
/// when a contact begins and zero later.
/// </summary>
public readonly record struct Contact(Collider Other, Vector3 RelativeVelocity);
