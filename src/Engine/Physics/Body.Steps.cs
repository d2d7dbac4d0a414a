/*
 * Carries poses between a body's transform and its solver body. A script's write to the transform
 * is noted through the listener and taken over in TakePose, while a goal waits for BeginStep.
 * BeginStep belongs before the solver's step and EndStep after it; EndStep stores the new pose
 * beside the previous one, and ShowDrawnPose blends the two. Poses held here are the object's own,
 * and only Read and Write convert to the solver's centre of mass through the pivot.
 */
using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Quorrin.Maths;

namespace Quorrin.Engine;

// How a body keeps step with the solver: what scripts wrote goes there, and what the solver found comes back.
public sealed partial class Body : ITransformListener
{
    private const float IntoWall = 0.01f;

    internal bool HasMoved;

    private readonly List<ColliderShape> _shapes = [];
    private RigidBody? _solved;
    private Pose _before, _now;     // after the last two steps
    private Pose _shown;            // what the transform says now
    /// <summary>
    /// Only the halves flagged by _moves and _turns count; SetOff fills the other from _now.
    /// </summary>
    private Pose _goal;
    private bool _moves, _turns, _isOnItsWay;
    private bool _isShowing;
    private Vector3 _pivot;
    /// <summary>
    /// Smallest extent among the solid shapes. It is infinite without any, which turns
    /// FlyToNextWall off.
    /// </summary>
    private float _slimmest;

    private bool HasOwnGravity => UsesGravity && GravityScale != 1f;

    // Scripts may turn an upright body, and so may the steps of a kinematic one.
    private MotionAxes AllowedMotion =>
        (IsFlat ? MotionAxes.PlaneXY : MotionAxes.All) & (IsUpright && !IsKinematic ? MotionAxes.Linear : MotionAxes.All);

    void ITransformListener.TransformChanged()
    {
        if (!_isShowing) PhysicsWorld.NoteMove(this);
    }

    /// <summary>A script may have written the transform; only what it really changed counts.</summary>
    internal void TakePose()
    {
        HasMoved = false;
        if (!IsOn) return;

        var position = Transform.Position;
        var rotation = Transform.Rotation;
        var moved = position != _shown.Position;
        var turned = rotation != _shown.Rotation;
        if (!moved && !turned) return;

        if (!position.IsFinite() || !rotation.IsFinite())
        {
            Log.Error($"{this} was sent to {position} and stays where it is.", this);
            // The bad pose must count as shown first, or Show could find _now already shown and
            // leave the transform as it is.
            _shown = new Pose(position, rotation);
            Show(_now);
            return;
        }

        foreach (var shape in _shapes) ContactPairs.NoteRestless(shape);
        // The transform may show a blend of two steps, so an unchanged half comes from _now. If x
        // went from 0 to 1 and 0.5 is shown, a script that only turns the body leaves x at 1.
        _now = new Pose(moved ? position : _now.Position, turned ? rotation : _now.Rotation);
        // With both poses equal, drawing doesn't blend across the jump.
        _before = _now;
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
        ForgetContacts();
    }

    internal void ForgetContacts()
    {
        _solved!.ClearContactCache();
        Wake();
    }

    internal void NoteListener()
    {
        foreach (var shape in _shapes) shape.FindListeners();
        Wake();
    }

    internal void BeginStep()
    {
        if (_solved!.IsActive)
            foreach (var shape in _shapes) ContactPairs.NoteRestless(shape);
        // Comes before the flight test, because a dynamic body is put at its goal here and must be
        // swept from there.
        if (_moves || _turns) SetOff();
        if (IsKinematic) return;

        // Without waking, or this force in each step would keep the body from falling asleep.
        if (HasOwnGravity) _solved.AddForce(PhysicsWorld.World.Gravity * (GravityScale * Mass), wakeup: false);
        FlyToNextWall();
    }

    private void SetOff()
    {
        _goal = new Pose(_moves ? _goal.Position : _now.Position, _turns ? _goal.Rotation : _now.Rotation);
        _moves = false;
        _turns = false;
        if (!IsKinematic)
        {
            // _now stays as it was; EndStep reads the new pose back, so the picture glides there.
            Write(_goal);
            return;
        }

        _isOnItsWay = true;
        // Speed that covers the way in exactly one step: 0.5 in a step of 0.02 gives 25.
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
        // Each hit shortens the search for the next shape, so the nearest wall of all shapes wins.
        // With a way of 2 and hits at 1.5 and 1.2, the body advances 1.21.
        foreach (var shape in _shapes)
        {
            var wanted = new Wanted(PhysicsLayers.MaskFor(shape.Layer), triggersToo: false, except: this);
            var flight = new NearestOnWay(shape.Solid.ConvexShape, shape.Position, shape.Rotation, way / length, nearest, wanted);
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
        // Otherwise a kinematic body would coast past its goal in the next step.
        _solved!.Velocity = Vector3.Zero;
        _solved.AngularVelocity = Vector3.Zero;
        Write(_now);
    }

    private void Show(Pose pose)
    {
        if (pose == _shown) return;

        _isShowing = true;
        Transform.SetPose(pose.Position, pose.Rotation);
        // Read back, because a parent's matrix rounds the pose and TakePose compares exactly.
        // Reading also freshens the transform, which tells its listeners nothing while stale.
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

    private void SetUp(RigidBody solved)
    {
        solved.MotionType = IsKinematic ? MotionType.Kinematic : MotionType.Dynamic;
        // Gravity comes from the solver at scale 1 and from BeginStep at other scales, never from
        // both.
        solved.AffectedByGravity = UsesGravity && !HasOwnGravity;
        solved.AllowedMotion = AllowedMotion;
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
            // Kinematic and upright bodies keep the box empty, so their pivot is zero and they
            // turn around the object's own place.
            if (!IsKinematic && !IsUpright) box = box.With(own);
        }

        var size = box.IsEmpty ? Vector3.One : box.Size;
        // Inertia of a solid box: mass 12 and size (1, 2, 3) make square (1, 4, 9) and the
        // diagonal (13, 10, 5).
        var square = size * size * (Mass / 12f);
        _solved!.SetMassInertia(JSymmetricMatrix.CreateScale(square.Y + square.Z, square.X + square.Z, square.X + square.Y), Mass);
        MovePivot(box.IsEmpty ? Vector3.Zero : box.Center);
    }

    private void MovePivot(Vector3 pivot)
    {
        if (pivot == _pivot) return;

        _pivot = pivot;
        foreach (var shape in _shapes) shape.Pivot = pivot;
        // The object stays in place while its centre of mass shifts, so the solver's position has
        // to be written anew.
        Write(_now);
    }

    private void Wake()
    {
        _solved!.SetActivationState(true);
        foreach (var shape in _shapes) ContactPairs.NoteRestless(shape);
    }

    private void NotifyColliders()
    {
        foreach (var collider in Object.GetAllBelow<Collider>()) collider.Changed();
    }
}
