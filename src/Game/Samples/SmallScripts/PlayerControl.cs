using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine.Samples;

/// <summary>Drives the body of its object by the arrow keys, along the axes of the world.</summary>
public class PlayerControl : Script
{
    public float movementSpeed;

    private Body rigidbodyComp = null!;
    private Vector3 movementDirection;

    protected override void OnFirstFrame() => rigidbodyComp = Get<Body>()!;

    protected override void OnPhysicsStep() => rigidbodyComp.Velocity = movementDirection * movementSpeed;

    protected override void OnFrame() => movementDirection = new Vector3(Axes.Get("Horizontal"), 0, Axes.Get("Vertical"));
}
