/*
 * Turns the goal in _moveTarget into the velocity and rotation of a rigid body. ProbeSurroundings
 * looks at the ground and ahead, and UpdateAvoidance turns what it found into an angle. In
 * OnPhysicsStep, UpdateSteeringPoint picks the point to head for, from the path or from that
 * angle; FindWalk makes a velocity of it and AlongGround fits that to the slope. FindBody has to
 * run before any of this, as it supplies the body and its measurements.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// Sensing the ground and what is ahead, and steering the rigid body.
public partial class Character
{
    public bool move_enabled = true;
    public float move_speed = 2f;

    /// <summary>Degrees a second.</summary>
    public float rotate_speed = 250f;

    /// <summary>The speed from which it counts as moving. Twice as many metres from its goal, it has arrived.</summary>
    public float moving_threshold = 0.15f;

    /// <summary>
    /// Has no effect on the steering while use_navmesh is on, since the path then sets the point to
    /// head for.
    /// </summary>
    public bool avoid_obstacles = true;
    public bool use_navmesh;

    /// <summary>0 for what flies.</summary>
    public float fall_speed = 20f;

    /// <summary>
    /// Degrees from level. Steeper ground doesn't carry it, and steeper surfaces ahead count as
    /// obstacles.
    /// </summary>
    public float slope_angle_max = 45f;
    public float ground_detect_dist = 0.1f;
    public int ground_layer = Layers.AllMask;

    /// <summary>Seconds between two looks at the ground and ahead.</summary>
    public float ground_refresh_rate = 0.2f;

    /// <summary>
    /// The share of the gap to the wanted velocity closed per second: a fifth in a step of 0.02
    /// seconds.
    /// </summary>
    private const float Acceleration = 10f;
    private const float PathPauseSeconds = 0.5f;
    private const float StuckShare = 0.3f, StuckSeconds = 0.5f;

    // The edge of a field or a deck is lower than this, and yet would hold an animal with a small round body.
    private const float HighestKerb = 0.15f;
    private const float ClimbingSpeed = 1f;

    // It stops this far before the edge of the awake chunks, which is farther than it gets between two looks.
    private const float EdgeMargin = 2f;

    private Vector3[] _navPaths = [];
    private Body _rigid = null!;
    private List<Collider> _colliders = null!;
    private Vector3 _boundsExtent, _boundsCenterOffset;
    /// <summary>
    /// _moveTargetAvoid is the point it heads for at the moment, _moveTarget the goal behind it.
    /// _moveAverage is in metres per physics step, not per second.
    /// </summary>
    private Vector3 _moving, _facing, _moveTargetAvoid, _moveAverage, _prevPos, _pathDestination;
    private Vector3 _groundNormal = Vector3.UnitY;
    private bool _isStuck, _isGrounded, _isFrontedCenter, _isFrontedLeft, _isFrontedRight;
    private float _frontDist, _avoidAngle, _avoidSide, _groundRefeshTimer;
    /// <summary>
    /// Infinite, so that the first request for a path needn't wait out the pause.
    /// </summary>
    private float _navmeshTimer = float.PositiveInfinity;
    private int _pathIndex;
    private bool _isGroundReady, _isHeld;
    /// <summary>
    /// Metres it still has to sink; refilled by DetectGround and used up by SinkTowardsGround.
    /// </summary>
    private float _hover;

    public Vector3 GetMove() => _moving;
    public Vector3 GetFacing() => _facing;
    /// <summary>
    /// Both the intention to move and real speed over the ground are needed; falling doesn't count.
    /// </summary>
    public bool IsMoving() => _isMoving && _moving.Flat().Length() > moving_threshold;
    public bool IsGrounded() => _isGrounded;
    public bool IsStuck() => _isStuck;
    public bool IsFronted() => _isFrontedCenter || _isFrontedLeft || _isFrontedRight;
    public bool IsFrontedLeft() => _isFrontedLeft;
    public bool IsFrontedRight() => _isFrontedRight;

    /// <summary>The chunks around it are awake and have arrived, so that rays find what is really there.</summary>
    public bool IsGroundReady() => _isGroundReady;

    /// <summary>A walker rests without ground, and a mount without a rider as soon as it stands.</summary>
    public bool IsResting() => (!_isGroundReady && !Flies) || (_animalRide != null && !_animalRide.CanMove() && _isGrounded);

    private bool Flies => fall_speed < 0.01f;

    protected override void OnPhysicsStep()
    {
        SetHeld(!move_enabled || IsHalted() || IsResting());
        if (_isHeld) return;

        // The order matters: FindWalk needs the new steering point, and IsHeldByKerb compares the
        // last step's _moving and _prevPos, which are overwritten further down.
        UpdateSteeringPoint();
        var rising = IsHeldByKerb() ? ClimbingSpeed : -SinkTowardsGround();
        var walk = FindWalk();
        _moving = Vectors.Lerp(_moving, AlongGround(walk), Acceleration * Time.Step);
        // Interpolating approaches zero without reaching it, so below 0.01 metres a second the
        // rest is dropped.
        if (!_isMoving && _moving.LengthSquared() < 1e-4f) _moving = Vector3.Zero;
        // The climbing or sinking speed stays out of _moving; otherwise it would carry over into
        // the next step.
        _rigid.Velocity = _moving + Vector3.UnitY * rising;

        // When it stands, the old direction is kept, as a tiny velocity gives no reliable one.
        if (IsMoving()) _facing = _moving.Flat().Normalized();
        // Skips turns of less than about a quarter of a degree.
        if (Vector3.Dot(Transform.Forward, _facing) < 0.99999f)
            _rigid.TurnTo(Angles.TurnToward(Rotation, Angles.Look(_facing), rotate_speed * Time.Step));

        _moveAverage = Vectors.MoveToward(_moveAverage, Position - _prevPos, 2 * Time.Step);
        _prevPos = Position;
        // At 2 metres a second and a step of 0.02 seconds it should get 0.04 metres; below 0.012
        // it is stuck. The threshold serves as a floor when it walks slowly near its goal.
        _isStuck = _isMoving && _moveTimer > StuckSeconds
            && _moveAverage.Length() < StuckShare * MathF.Max(walk.Length(), moving_threshold) * Time.Step;
    }

    /// <summary>
    /// No physics step follows that could brake it.
    /// </summary>
    protected override void OnDisable() => SetHeld(true);

    /// <summary>Without walking there.</summary>
    public void PutAt(Vector3 place)
    {
        Position = place;
        // Otherwise the jump would pass for a very fast step.
        _prevPos = place;
        _moving = Vector3.Zero;
        ProbeSurroundings();
    }

    private void FindBody()
    {
        _rigid = Get<Body>()!;
        _colliders = Object.GetAllBelow<Collider>();
        // Measures the animal by its largest solid collider; triggers, such as a wide sensing
        // zone, would make it seem too big.
        foreach (var collider in _colliders)
        {
            var bounds = collider.Bounds;
            if (collider.IsTrigger || bounds.Extents.Length() <= _boundsExtent.Length()) continue;

            _boundsExtent = bounds.Extents;
            _boundsCenterOffset = bounds.Center - Position;
        }

        _avoidSide = Chance.Shared.Hits(0.5f) ? 1 : -1;
        use_navmesh &= move_enabled;
        _facing = Transform.Forward;
        // Goal and steering point begin where it stands, so that it doesn't head for the origin of
        // the world.
        _moveTarget = Position;
        _moveTargetAvoid = Position;
        _prevPos = Position;
        // Held until the first physics step that finds it free to move.
        SetHeld(true);
    }

    // A body that nobody steers must neither slide on nor be pushed away.
    private void SetHeld(bool isHeld)
    {
        // The body is still missing if it is disabled before FindBody has run.
        if (isHeld == _isHeld || _rigid == null) return;

        _isHeld = isHeld;
        _moving = Vector3.Zero;
        _rigid.Velocity = Vector3.Zero;
        _rigid.IsKinematic = isHeld;
    }

    private void ProbeSurroundings()
    {
        // Animals that were made together look in different frames.
        _groundRefeshTimer = Chance.Shared.Range(-0.02f, 0.02f);
        // Tests the corners of a square reaching 2 metres to each side.
        _isGroundReady = Footing.IsReadyAt(Position + new Vector3(EdgeMargin, 0, EdgeMargin))
            && Footing.IsReadyAt(Position + new Vector3(-EdgeMargin, 0, EdgeMargin))
            && Footing.IsReadyAt(Position + new Vector3(EdgeMargin, 0, -EdgeMargin))
            && Footing.IsReadyAt(Position + new Vector3(-EdgeMargin, 0, -EdgeMargin));
        // Rays would miss ground that hasn't arrived, and the animal would seem to be in the air.
        if (!_isGroundReady) return;

        if (!Flies)
        {
            // The island may have been rebuilt since it was saved here.
            if (NearestLand.TryRescue(Position, swims: Layers.Contains(ground_layer, Layers.Water), out var land)) Position = land;
            DetectGround();
        }

        // Comes after a possible rescue, because it looks from the new position.
        DetectFronted();
    }

    private void DetectGround()
    {
        // Half the body's height above the feet, wherever the collider's own centre lies. The
        // length of that half plus ground_detect_dist then ends just below the feet.
        var centre = Position + (_boundsCenterOffset with { Y = _boundsExtent.Y });
        var spread = (_boundsExtent.X + _boundsExtent.Z) / 2;
        var isFound = PhysicsTool.DetectGround(
            Object, centre, _boundsExtent.Y + ground_detect_dist, spread * 0.9f, ground_layer, out var rise, out _groundNormal);
        _isGrounded = isFound && Angles.Between(_groundNormal, Vector3.UnitY) <= slope_angle_max;
        // A gap of up to 2 centimetres is left as it is.
        _hover = _isGrounded && rise < -0.02f ? -rise : 0;
    }

    // Ground is detected a little above it, where the animal would hover after every kerb. Returns the speed that lowers it.
    private float SinkTowardsGround()
    {
        // At most 2 centimetres a step: a gap of 0.05 metres closes in three, by 0.02, 0.02 and
        // 0.01.
        var metres = MathF.Min(_hover, 0.02f);
        _hover -= metres;
        return metres / Time.Step;
    }

    private bool IsHeldByKerb()
    {
        var way = _moving.Flat();
        if (!_isMoving || !_isGrounded || way.Length() < moving_threshold) return false;
        // Held means it got half as far as its speed promised, or less: at 2 metres a second and a
        // step of 0.02 seconds, 0.02 metres or less.
        if ((Position - _prevPos).Flat().Length() > way.Length() * Time.Step / 2) return false;

        var width = MathF.Max(_boundsExtent.X, _boundsExtent.Z);
        // Looks down from kerb height just beyond the body. The ray ends a centimetre above the
        // feet, so level ground isn't taken for a kerb.
        var ahead = Position + way.Normalized() * (width + 0.05f) + Vector3.UnitY * HighestKerb;
        return Physics.Ray(ahead, -Vector3.UnitY, out var kerb, HighestKerb - 0.01f, ground_layer)
            && FreeSpot.HasRoom(kerb.Point, width, Object);
    }

    private void DetectFronted()
    {
        // Cleared even when it stands, which lets UpdateAvoidance turn the angle back to zero.
        _isFrontedCenter = false;
        _isFrontedLeft = false;
        _isFrontedRight = false;
        _frontDist = 0;
        if (!_isMoving) return;

        // Heads for the steering point, so the rays follow the way it really takes, detour
        // included. They reach twice its hit_range.
        var ahead = (_moveTargetAvoid - Position).Normalized() * (2 * _destruct.hit_range);
        var hits = 0;
        var distances = 0f;
        _isFrontedCenter = IsBlocked(ahead, ref hits, ref distances);
        _isFrontedLeft = IsBlocked(Turned(ahead, -45), ref hits, ref distances);
        _isFrontedRight = IsBlocked(Turned(ahead, 45), ref hits, ref distances);
        if (hits > 0) _frontDist = distances / hits;
    }

    /// <summary>Also counts what the ray has hit, walkable or not, and adds up how far away that was.</summary>
    private bool IsBlocked(Vector3 way, ref int hits, ref float distances)
    {
        if (!PhysicsTool.RaycastCollision(_destruct.GetCenter(), way, out var hit)) return false;

        distances += hit.Distance;
        hits++;
        var isWalkable = Angles.Between(hit.Normal, Vector3.UnitY) <= slope_angle_max;
        // What it is walking to must not count as an obstacle, or it would turn away from its own
        // goal.
        return hit.Object != _target && !isWalkable && Physics.DoLayersCollide(Object.Layer, hit.Layer);
    }

    private static Vector3 Turned(Vector3 way, float degrees) => Vector3.Transform(way, Angles.FromEuler(0, degrees, 0));

    private void UpdateAvoidance()
    {
        if (!avoid_obstacles || _directMove) return;

        // One blocked side sends it to the other. With both or neither blocked the earlier side
        // stands, unless a target helps to choose.
        if (_isFrontedLeft != _isFrontedRight) _avoidSide = _isFrontedLeft ? 1 : -1;
        else if (_isFrontedLeft && _isFrontedCenter && _target != null) ChooseSideOfTarget(_target);

        // 0 from a whole hit_range away, 1 at contact. The angle thus grows by 50 to 200 degrees a
        // second, 125 at half a hit_range, and returns at 200 once the way is free.
        var closeness = IsFronted() ? MathF.Max(0, 1 - _frontDist / _destruct.hit_range) : 1;
        _avoidAngle = Vectors.MoveToward(_avoidAngle, IsFronted() ? _avoidSide * 90 : 0, (150 * closeness + 50) * Time.Delta);
    }

    private void ChooseSideOfTarget(SceneObject whom)
    {
        // Positive if the target is to the right; mirrored for fleeing, which leads away from it.
        var toTheRight = Vector3.Dot((whom.Position - Position).Normalized(), Transform.Right) * (_isEscaping ? -1 : 1);
        // Within 30 degrees of straight ahead or behind, the side is kept, so that it doesn't
        // waver between the two.
        if (MathF.Abs(toTheRight) > 0.5f) _avoidSide = MathF.Sign(toTheRight);
    }

    private void UpdateSteeringPoint()
    {
        // Stays the goal itself if nothing below changes it, as on a direct move or with the path
        // used up.
        _moveTargetAvoid = _moveTarget;
        if (!_isMoving || _directMove) return;

        // Close to the goal the detour ends, as an angled point would lead it around the goal
        // instead of to it.
        if (use_navmesh) FollowPath();
        else if (avoid_obstacles && !HasReachedMoveTarget(1)) _moveTargetAvoid = Position + Turned(_moveTarget - Position, _avoidAngle);
    }

    private void FollowPath()
    {
        if (_pathIndex < _navPaths.Length)
        {
            _moveTargetAvoid = _navPaths[_pathIndex];
            // With the default threshold a corner counts as reached within 0.3 metres; height is
            // ignored.
            if (Vectors.FlatDistance(Position, _moveTargetAvoid) < 2 * moving_threshold) _pathIndex++;
        }

        // The goal has shifted by more than about 45 degrees as seen from here, so the path leads
        // the wrong way. RequestPath itself limits how often this searches.
        if (Vector3.Dot((_pathDestination - Position).Normalized(), (_moveTarget - Position).Normalized()) < 0.7f) RequestPath();
    }

    private void RequestPath()
    {
        if (!use_navmesh || _navmeshTimer <= PathPauseSeconds) return;

        _navmeshTimer = 0;
        _pathIndex = 0;
        _pathDestination = _moveTarget;
        // A failed search leaves an empty path, and FollowPath then heads straight for the goal.
        NavMeshTool.CalculatePath(Position, _moveTarget, Navigation.Walkable, way => _navPaths = way.success ? way.path : []);
    }

    // It slows down over the last metre.
    private Vector3 FindWalk() => _isMoving
        ? (_moveTargetAvoid - Position).Normalized() * (MathF.Min(Vector3.Distance(Position, _moveTarget), 1) * move_speed)
        : Vector3.Zero;

    private Vector3 AlongGround(Vector3 walk)
    {
        if (Flies) return walk;

        // A negative product means the slope rises before it; it may still walk down or off a
        // steep one.
        var isTooSteep = Vector3.Dot(Transform.Forward, _groundNormal) < -0.1f
            && Angles.Between(_groundNormal, Vector3.UnitY) > slope_angle_max;
        if (isTooSteep) walk = Vector3.Zero;
        if (!_isGrounded) return walk - Vector3.UnitY * fall_speed;

        // Drops a downward part, which comes from a goal lying lower; the projection below
        // supplies the descent.
        walk.Y = MathF.Max(walk.Y, 0);
        // Lays the walk onto the slope and restores its length, so that it is as fast uphill as on
        // the level.
        return (walk - _groundNormal * Vector3.Dot(walk, _groundNormal)).Normalized() * walk.Length();
    }
}
