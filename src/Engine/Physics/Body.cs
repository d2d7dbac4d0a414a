using System.Numerics;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// Makes an object fall, bump and roll, with all colliders on it and below. Between two physics steps its transform shows a pose in
/// between; queries and step hooks see the true one, and a pose that a script writes holds for both.
/// </summary>
public sealed partial class Body : Component
{
    private Vector3 _velocity, _angularVelocity;

    /// <summary>Only scripts move it; it pushes others and nothing pushes it.</summary>
    public bool IsKinematic { get; set => Set(ref field, value); }

    public bool UsesGravity { get; set => Set(ref field, value); } = true;

    /// <summary>Bumps never turn it; scripts do.</summary>
    public bool IsUpright { get; set => Set(ref field, value); }

    /// <summary>Goes on being solved while it rests. Without it, a resting body costs nothing until something touches it.</summary>
    public bool NeverSleeps { get; set => Set(ref field, value); }

    public float Mass { get; set => Set(ref field, value); } = 1f;

    /// <summary>Against each other, the smoother of two surfaces counts.</summary>
    public float Friction { get; set => Set(ref field, value); } = 0.5f;

    /// <summary>0 stays where it lands, 1 comes back as fast as it came.</summary>
    public float Bounciness { get; set => Set(ref field, value); }

    /// <summary>Moves along X and Y and turns around Z only.</summary>
    internal bool IsFlat { get; set => Set(ref field, value); }

    internal float GravityScale { get; set => Set(ref field, value); } = 1f;

    /// <summary>In metres a second.</summary>
    public Vector3 Velocity
    {
        get => _solved is null || IsKinematic ? _velocity : _solved.Velocity;
        set
        {
            DemandFinite(value);
            _velocity = value;
            if (_solved is not null && !IsKinematic) _solved.Velocity = value;
        }
    }

    /// <summary>Around each axis of the world, in radians a second.</summary>
    public Vector3 AngularVelocity
    {
        get => _solved is null || IsKinematic ? _angularVelocity : _solved.AngularVelocity;
        set
        {
            DemandFinite(value);
            _angularVelocity = value;
            if (_solved is not null && !IsKinematic) _solved.AngularVelocity = value;
        }
    }

    protected internal override void OnEnable()
    {
        Transform.Listen(this);
        _now = new Pose(Transform.Position, Transform.Rotation);
        _before = _now;
        _shown = _now;
        _solved = PhysicsWorld.World.CreateRigidBody();
        _solved.Tag = this;
        Write(_now);
        SetUp(_solved);
        _solved.Velocity = IsKinematic ? Vector3.Zero : _velocity;
        _solved.AngularVelocity = IsKinematic ? Vector3.Zero : _angularVelocity;
        PhysicsWorld.Add(this);
        NotifyColliders();
    }

    protected internal override void OnDisable()
    {
        Transform.StopListening(this);
        PhysicsWorld.Remove(this);
        while (_shapes.Count > 0) PhysicsWorld.Remove(_shapes[^1]);
        PhysicsWorld.World.Remove(_solved!);
        _solved = null;
        _velocity = Vector3.Zero;
        _angularVelocity = Vector3.Zero;
        _moves = false;
        _turns = false;
        _isOnItsWay = false;
        NotifyColliders();
    }

    /// <summary>Pushes for one physics step.</summary>
    public void AddForce(Vector3 force)
    {
        if (!IsKinematic) Velocity += force * (Time.Step / Mass);
    }

    /// <summary>Goes there within the next physics step. A kinematic body pushes away what stands in its way.</summary>
    public void MoveTo(Vector3 position)
    {
        _goal = _goal with { Position = position };
        _moves = true;
    }

    /// <summary>Turns there within the next physics step, upright or not.</summary>
    public void TurnTo(Quaternion rotation)
    {
        _goal = _goal with { Rotation = rotation };
        _turns = true;
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        if (_solved is not null) SetUp(_solved);
    }

    private void DemandFinite(Vector3 velocity)
    {
        if (!velocity.IsFinite()) throw new ArgumentException($"{this} can't move with a velocity of {velocity}.");
    }
}
