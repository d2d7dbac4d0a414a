using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Quorrin.Maths;

namespace Quorrin.Engine;

/// <summary>
/// Makes an object fall, bump and roll, with all colliders on it and below. Between two physics steps its transform shows a pose in
/// between; queries and step hooks see the true one, and a pose that a script writes holds for both.
/// </summary>
public sealed class Body : Component, ITransformListener
{
    private const float IntoWall = 0.01f;

    internal bool HasMoved;

    private readonly List<ColliderShape> _shapes = [];
    private RigidBody? _solved;
    private Pose _before, _now, _shown;
    private Pose _goal;
    private bool _moves, _turns, _isOnItsWay;
    private bool _isShowing;
    private Vector3 _pivot;
    private float _slimmest;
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

    /// <summary>In metres a second.</summary>
    public Vector3 Velocity
    {
        get => _solved is null || IsKinematic ? _velocity : _solved.Velocity;
        set
        {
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
            _angularVelocity = value;
            if (_solved is not null && !IsKinematic) _solved.AngularVelocity = value;
        }
    }

    protected internal override void OnEnable()
    {
        Transform.Listen(this);
        _before = _now = _shown = new Pose(Transform.Position, Transform.Rotation);
        _solved = PhysicsWorld.World.CreateRigidBody();
        _solved.Tag = this;
        Write(_now);
        SetUp(_solved);
        _solved.Velocity = IsKinematic ? Vector3.Zero : _velocity;
        _solved.AngularVelocity = IsKinematic ? Vector3.Zero : _angularVelocity;
        PhysicsWorld.Add(this);
        TellColliders();
    }

    protected internal override void OnDisable()
    {
        Transform.StopListening(this);
        PhysicsWorld.Remove(this);
        for (var i = _shapes.Count - 1; i >= 0; i--) PhysicsWorld.Remove(_shapes[i]);
        PhysicsWorld.World.Remove(_solved!);
        _solved = null;
        (_velocity, _angularVelocity) = (Vector3.Zero, Vector3.Zero);
        (_moves, _turns, _isOnItsWay) = (false, false, false);
        TellColliders();
    }

    /// <summary>Pushes for one physics step.</summary>
    public void AddForce(Vector3 force)
    {
        if (!IsKinematic) Velocity += force * (Time.Step / Mass);
    }

    /// <summary>Goes there within the next physics step. A kinematic body pushes away what stands in its way.</summary>
    public void MoveTo(Vector3 position) => (_goal, _moves) = (_goal with { Position = position }, true);

    /// <summary>Turns there within the next physics step, upright or not.</summary>
    public void TurnTo(Quaternion rotation) => (_goal, _turns) = (_goal with { Rotation = rotation }, true);

    void ITransformListener.TransformChanged()
    {
        if (!_isShowing) PhysicsWorld.NoteMove(this);
    }

    /// <summary>A script may have written the transform; only what it really changed counts.</summary>
    internal void TakePose()
    {
        var (position, rotation) = (Transform.Position, Transform.Rotation);
        var (moved, turned) = (position != _shown.Position, rotation != _shown.Rotation);
        if (!moved && !turned) return;

        foreach (var shape in _shapes) Meetings.NoteRestless(shape);
        if (moved) _before = _now = new Pose(position, _now.Rotation);
        if (turned) _before = _now = new Pose(_now.Position, rotation);
        _shown = new Pose(position, rotation);
        Write(_now);
    }

    internal void Attach(ColliderShape shape)
    {
        _shapes.Add(shape);
        shape.Pivot = _pivot;
        _solved!.AddShape(shape, MassInertiaUpdateMode.Preserve);
        Balance();
    }

    internal void Detach(ColliderShape shape)
    {
        _shapes.Remove(shape);
        _solved!.RemoveShape(shape, MassInertiaUpdateMode.Preserve);
        Balance();
    }

    /// <summary>One of its colliders has another form or place.</summary>
    internal void Refresh()
    {
        Balance();
        Wake();
    }

    internal void Wake()
    {
        _solved!.SetActivationState(true);
        foreach (var shape in _shapes) Meetings.NoteRestless(shape);
    }

    internal void BeginStep()
    {
        if (_solved!.IsActive)
            foreach (var shape in _shapes) Meetings.NoteRestless(shape);
        if (_moves || _turns) SetOff();
        if (!IsKinematic) FlyToNextWall();
    }

    private void SetOff()
    {
        _goal = new Pose(_moves ? _goal.Position : _now.Position, _turns ? _goal.Rotation : _now.Rotation);
        (_moves, _turns) = (false, false);
        if (!IsKinematic)
        {
            Write(_goal);
            return;
        }

        _isOnItsWay = true;
        _solved!.Velocity = (_goal.Position - _now.Position) / Time.Step;
        _solved.AngularVelocity = Pose.TurnBetween(_now.Rotation, _goal.Rotation, Time.Step);
    }

    // In one step, a fast body would jump over a thin wall. It goes as far as the wall, where the solver finds it.
    private void FlyToNextWall()
    {
        Vector3 way = _solved!.Velocity * Time.Step;
        var length = way.Length();
        if (length < _slimmest) return;

        var nearest = length;
        foreach (var shape in _shapes)
        {
            var wanted = new Wanted(PhysicsLayers.MaskFor(shape.Layer), triggersToo: false, except: this);
            var flight = new NearestOnWay(shape.Solid.Form, shape.Position, shape.Rotation, way / length, nearest, wanted);
            if (!shape.IsTrigger && flight.Find(out var hit)) nearest = hit.Distance;
        }

        if (nearest < length) _solved.Position += (JVector)(way / length * (nearest + IntoWall));
    }

    internal void EndStep()
    {
        _before = _now;
        if (_isOnItsWay) Arrive();
        else if (!IsKinematic) _now = Read();
        Show(_now);
    }

    /// <summary>For the step hooks.</summary>
    internal void ShowOwnPose() => Show(_now);

    /// <summary>For the frame hooks and the picture.</summary>
    internal void ShowDrawnPose(float part) => Show(_before == _now ? _now : Pose.Between(_before, _now, part));

    private void Arrive()
    {
        _isOnItsWay = false;
        _now = _goal;
        _solved!.Velocity = Vector3.Zero;
        _solved.AngularVelocity = Vector3.Zero;
        Write(_now);
    }

    private void Show(Pose pose)
    {
        if (pose == _shown) return;

        _isShowing = true;
        Transform.SetPose(pose.Position, pose.Rotation);
        _shown = new Pose(Transform.Position, Transform.Rotation);
        _isShowing = false;
    }

    // The solver turns a body around its centre of mass, the scene around the object's own place.
    private Pose Read()
    {
        Quaternion rotation = _solved!.Orientation;
        return new Pose((Vector3)_solved.Position - Vector3.Transform(_pivot, rotation), rotation);
    }

    private void Write(Pose pose)
    {
        _solved!.Orientation = pose.Rotation;
        _solved.Position = pose.Position + Vector3.Transform(_pivot, pose.Rotation);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;

        field = value;
        if (_solved is not null) SetUp(_solved);
    }

    private void SetUp(RigidBody solved)
    {
        solved.MotionType = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        solved.AffectedByGravity = UsesGravity;
        solved.AllowedMotion = IsUpright && !IsKinematic ? MotionAxes.Linear : MotionAxes.All;
        solved.Damping = (0f, 0.001f);
        solved.DeactivationTime = NeverSleeps ? TimeSpan.MaxValue : TimeSpan.FromSeconds(1);
        Balance();
    }

    // All solid colliders together count as one box of even weight.
    private void Balance()
    {
        var box = Bounds.Empty;
        _slimmest = float.PositiveInfinity;
        foreach (var shape in _shapes)
        {
            if (shape.IsTrigger) continue;
            var own = shape.Solid.Bounds;
            _slimmest = MathF.Min(_slimmest, MathF.Min(own.Extents.X, MathF.Min(own.Extents.Y, own.Extents.Z)));
            if (!IsKinematic && !IsUpright) box = box.With(own);
        }

        var size = box.IsEmpty ? Vector3.One : box.Size;
        var square = size * size * (Mass / 12f);
        _solved!.SetMassInertia(JSymmetricMatrix.CreateScale(square.Y + square.Z, square.X + square.Z, square.X + square.Y), Mass);
        MovePivot(box.IsEmpty ? Vector3.Zero : box.Center);
    }

    private void MovePivot(Vector3 pivot)
    {
        if (pivot == _pivot) return;

        _pivot = pivot;
        foreach (var shape in _shapes) shape.Pivot = pivot;
        Write(_now);
    }

    private void TellColliders()
    {
        foreach (var collider in Object.GetAllBelow<Collider>()) collider.Changed();
    }
}
