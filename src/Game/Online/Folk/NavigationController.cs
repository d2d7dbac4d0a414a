using System.Numerics;
using KorvelEngine.ChatSystem;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Takes its object to a destination with a <see cref="WalkingAgent"/>, and tells the animation while it moves.</summary>
public abstract class NavigationController : Script
{
    /// <summary>On the flat; so near counts as there.</summary>
    public float stopDistance = 1.5f;

    /// <summary>Degrees a second.</summary>
    public float rotationSpeed = 10;

    public float movementSpeed = 20;
    public bool reachedDestination;

    // A way that ends before its destination is given up after this time, which also keeps a halt between two ways unseen.
    private const float GiveUpSeconds = 1;

    // They stop before people who hug.
    private const float RespectfulDistance = 1;

    private WalkingAgent? _agent;
    private Animator? _animator;
    private Vector3? _destination;
    private float _standingSeconds = GiveUpSeconds;

    /// <summary>The flag of the animation.</summary>
    protected abstract string MovingFlag { get; }

    protected override void OnFirstFrame()
    {
        _animator = GetBelow<Animator>();
        _agent = Object.Add<WalkingAgent>();
        _agent.Speed = movementSpeed;
        _agent.TurnSpeed = rotationSpeed;
        if (_destination is { } place) _agent.Destination = place;
    }

    protected override void OnFrame()
    {
        if (_destination is not { } place) return;

        // The way goes on afterwards, so this is no arrival.
        var isHeldUp = PlayerActionSystemListener.IsAnyBusyAt(Position + Transform.Forward * RespectfulDistance, RespectfulDistance);
        _agent!.Enabled = !isHeldUp;
        if (isHeldUp)
        {
            if (_animator != null) _animator.Set(MovingFlag, false);
            return;
        }

        _standingSeconds = _agent.Velocity == Vector3.Zero ? _standingSeconds + Time.Delta : 0;
        reachedDestination = Vectors.FlatDistance(Position, place) < stopDistance || _standingSeconds > GiveUpSeconds;
        if (_animator != null) _animator.Set(MovingFlag, _standingSeconds < GiveUpSeconds / 4);
    }

    public void SetDestination(Vector3 place)
    {
        _destination = place;
        reachedDestination = false;
        _standingSeconds = 0;
        if (_agent != null) _agent.Destination = place;
    }
}

/// <summary>Somebody on foot.</summary>
public class ServerNPCController : NavigationController
{
    protected override string MovingFlag => "Walking";
}

/// <summary>Somebody on wheels.</summary>
public class TrafficController : NavigationController
{
    protected override string MovingFlag => "Move";
}
