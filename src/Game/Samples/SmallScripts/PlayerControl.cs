using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Samples;

/// <summary>Drives the body of its object by the arrow keys, along the axes of the world.</summary>
public class PlayerControl : Script
{
    public float movementSpeed;

    private Body _rigidbodyComp = null!;
    private Vector3 _movementDirection;

    protected override void OnFirstFrame() => _rigidbodyComp = Get<Body>()!;

    protected override void OnPhysicsStep() => _rigidbodyComp.Velocity = _movementDirection * movementSpeed;

    protected override void OnFrame() => _movementDirection = new Vector3(Axes.Get("Horizontal"), 0, Axes.Get("Vertical"));
}
