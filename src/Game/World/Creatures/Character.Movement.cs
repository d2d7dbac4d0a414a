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

    public bool avoid_obstacles = true;
    public bool use_navmesh;

    /// <summary>0 for what flies.</summary>
    public float fall_speed = 20f;

    public float slope_angle_max = 45f;
    public float ground_detect_dist = 0.1f;
    public int ground_layer = Layers.AllMask;

    /// <summary>Seconds between two looks at the ground and ahead.</summary>
    public float ground_refresh_rate = 0.2f;

    private const float Acceleration = 10f;
    private const float PathPauseSeconds = 0.5f;
    private const float StuckShare = 0.3f, StuckSeconds = 0.5f;

    // It stops this far before the edge of the awake chunks, which is farther than it gets between two looks.
    private const float EdgeMargin = 2f;

    private Vector3[] nav_paths = [];
    private Body rigid = null!;
    private List<Collider> colliders = null!;
    private Vector3 bounds_extent, bounds_center_offset;
    private Vector3 moving, facing, move_target_avoid, move_average, prev_pos, path_destination;
    private Vector3 ground_normal = Vector3.UnitY;
    private bool is_stuck, is_grounded, is_fronted_center, is_fronted_left, is_fronted_right;
    private float front_dist, avoid_angle, avoid_side, ground_refesh_timer;
    private float navmesh_timer = float.PositiveInfinity;
    private int path_index;
    private bool _isGroundReady, _isHeld;
    private float _hover;

    public Vector3 GetMove() => moving;
    public Vector3 GetFacing() => facing;
    public bool IsMoving() => is_moving && moving.Flat().Length() > moving_threshold;
    public bool IsGrounded() => is_grounded;
    public bool IsStuck() => is_stuck;
    public bool IsFronted() => is_fronted_center || is_fronted_left || is_fronted_right;
    public bool IsFrontedLeft() => is_fronted_left;
    public bool IsFrontedRight() => is_fronted_right;

    /// <summary>The chunks around it are awake and have arrived, so that rays find what is really there.</summary>
    public bool IsGroundReady() => _isGroundReady;

    /// <summary>A walker rests without ground, and a mount without a rider as soon as it stands.</summary>
    public bool IsResting() => (!_isGroundReady && !Flies) || (animal_ride != null && !animal_ride.CanMove() && is_grounded);

    private bool Flies => fall_speed < 0.01f;

    protected override void OnPhysicsStep()
    {
        SetHeld(!move_enabled || IsHalted() || IsResting());
        if (_isHeld) return;

        UpdateSteeringPoint();
        var walk = FindWalk();
        moving = Vectors.Lerp(moving, AlongGround(walk), Acceleration * Time.Step);
        if (!is_moving && moving.LengthSquared() < 1e-4f) moving = Vector3.Zero;
        rigid.Velocity = moving - Vector3.UnitY * SinkTowardsGround();

        if (IsMoving()) facing = moving.Flat().Normalized();
        if (Vector3.Dot(Transform.Forward, facing) < 0.99999f)
            rigid.TurnTo(Angles.TurnToward(Rotation, Angles.Look(facing), rotate_speed * Time.Step));

        move_average = Vectors.MoveToward(move_average, Position - prev_pos, 2 * Time.Step);
        prev_pos = Position;
        is_stuck = is_moving && move_timer > StuckSeconds
            && move_average.Length() < StuckShare * MathF.Max(walk.Length(), moving_threshold) * Time.Step;
    }

    protected override void OnDisable() => SetHeld(true);

    /// <summary>Without walking there.</summary>
    public void PutAt(Vector3 place)
    {
        Position = place;
        prev_pos = place;
        moving = Vector3.Zero;
        ProbeSurroundings();
    }

    private void FindBody()
    {
        rigid = Get<Body>()!;
        colliders = Object.GetAllBelow<Collider>();
        foreach (var collider in colliders)
        {
            var bounds = collider.Bounds;
            if (collider.IsTrigger || bounds.Extents.Length() <= bounds_extent.Length()) continue;

            bounds_extent = bounds.Extents;
            bounds_center_offset = bounds.Center - Position;
        }

        avoid_side = Chance.Shared.Hits(0.5f) ? 1 : -1;
        use_navmesh &= move_enabled;
        facing = Transform.Forward;
        move_target = Position;
        move_target_avoid = Position;
        prev_pos = Position;
        SetHeld(true);
    }

    // A body that nobody steers must neither slide on nor be pushed away.
    private void SetHeld(bool isHeld)
    {
        if (isHeld == _isHeld || rigid == null) return;

        _isHeld = isHeld;
        moving = Vector3.Zero;
        rigid.Velocity = Vector3.Zero;
        rigid.IsKinematic = isHeld;
    }

    private void ProbeSurroundings()
    {
        // Animals that were made together look in different frames.
        ground_refesh_timer = Chance.Shared.Range(-0.02f, 0.02f);
        _isGroundReady = Footing.IsReadyAt(Position + new Vector3(EdgeMargin, 0, EdgeMargin))
            && Footing.IsReadyAt(Position + new Vector3(-EdgeMargin, 0, EdgeMargin))
            && Footing.IsReadyAt(Position + new Vector3(EdgeMargin, 0, -EdgeMargin))
            && Footing.IsReadyAt(Position + new Vector3(-EdgeMargin, 0, -EdgeMargin));
        if (!_isGroundReady) return;

        if (!Flies)
        {
            // The island may have been rebuilt since it was saved here.
            if (NearestLand.TryRescue(Position, swims: Layers.Contains(ground_layer, Layers.Water), out var land)) Position = land;
            DetectGround();
        }

        DetectFronted();
    }

    private void DetectGround()
    {
        var centre = Position + (bounds_center_offset with { Y = bounds_extent.Y });
        var spread = (bounds_extent.X + bounds_extent.Z) / 2;
        var isFound = PhysicsTool.DetectGround(
            Object, centre, bounds_extent.Y + ground_detect_dist, spread * 0.9f, ground_layer, out var rise, out ground_normal);
        is_grounded = isFound && Angles.Between(ground_normal, Vector3.UnitY) <= slope_angle_max;
        _hover = is_grounded && rise < -0.02f ? -rise : 0;
    }

    // Ground is detected a little above it, where the animal would hover after every kerb. Returns the speed that lowers it.
    private float SinkTowardsGround()
    {
        var metres = MathF.Min(_hover, 0.02f);
        _hover -= metres;
        return metres / Time.Step;
    }

    private void DetectFronted()
    {
        is_fronted_center = false;
        is_fronted_left = false;
        is_fronted_right = false;
        front_dist = 0;
        if (!is_moving) return;

        var ahead = (move_target_avoid - Position).Normalized() * (2 * destruct.hit_range);
        var hits = 0;
        var distances = 0f;
        is_fronted_center = IsBlocked(ahead, ref hits, ref distances);
        is_fronted_left = IsBlocked(Turned(ahead, -45), ref hits, ref distances);
        is_fronted_right = IsBlocked(Turned(ahead, 45), ref hits, ref distances);
        if (hits > 0) front_dist = distances / hits;
    }

    /// <summary>Also counts what the ray has hit, walkable or not, and adds up how far away that was.</summary>
    private bool IsBlocked(Vector3 way, ref int hits, ref float distances)
    {
        if (!PhysicsTool.RaycastCollision(destruct.GetCenter(), way, out var hit)) return false;

        distances += hit.Distance;
        hits++;
        var isWalkable = Angles.Between(hit.Normal, Vector3.UnitY) <= slope_angle_max;
        return hit.Object != target && !isWalkable && Physics.DoLayersCollide(Object.Layer, hit.Layer);
    }

    private static Vector3 Turned(Vector3 way, float degrees) => Vector3.Transform(way, Angles.FromEuler(0, degrees, 0));

    private void UpdateAvoidance()
    {
        if (!avoid_obstacles || direct_move) return;

        if (is_fronted_left != is_fronted_right) avoid_side = is_fronted_left ? 1 : -1;
        else if (is_fronted_left && is_fronted_center && target != null) ChooseSideOfTarget(target);

        var closeness = IsFronted() ? MathF.Max(0, 1 - front_dist / destruct.hit_range) : 1;
        avoid_angle = Vectors.MoveToward(avoid_angle, IsFronted() ? avoid_side * 90 : 0, (150 * closeness + 50) * Time.Delta);
    }

    private void ChooseSideOfTarget(SceneObject whom)
    {
        var toTheRight = Vector3.Dot((whom.Position - Position).Normalized(), Transform.Right) * (is_escaping ? -1 : 1);
        if (MathF.Abs(toTheRight) > 0.5f) avoid_side = MathF.Sign(toTheRight);
    }

    private void UpdateSteeringPoint()
    {
        move_target_avoid = move_target;
        if (!is_moving || direct_move) return;

        if (use_navmesh) FollowPath();
        else if (avoid_obstacles && !HasReachedMoveTarget(1)) move_target_avoid = Position + Turned(move_target - Position, avoid_angle);
    }

    private void FollowPath()
    {
        if (path_index < nav_paths.Length)
        {
            move_target_avoid = nav_paths[path_index];
            if (Vectors.FlatDistance(Position, move_target_avoid) < 2 * moving_threshold) path_index++;
        }

        if (Vector3.Dot((path_destination - Position).Normalized(), (move_target - Position).Normalized()) < 0.7f) RequestPath();
    }

    private void RequestPath()
    {
        if (!use_navmesh || navmesh_timer <= PathPauseSeconds) return;

        navmesh_timer = 0;
        path_index = 0;
        path_destination = move_target;
        NavMeshTool.CalculatePath(Position, move_target, Navigation.Walkable, way => nav_paths = way.success ? way.path : []);
    }

    // It slows down over the last metre.
    private Vector3 FindWalk() => is_moving
        ? (move_target_avoid - Position).Normalized() * (MathF.Min(Vector3.Distance(Position, move_target), 1) * move_speed)
        : Vector3.Zero;

    private Vector3 AlongGround(Vector3 walk)
    {
        if (Flies) return walk;

        var isTooSteep = Vector3.Dot(Transform.Forward, ground_normal) < -0.1f
            && Angles.Between(ground_normal, Vector3.UnitY) > slope_angle_max;
        if (isTooSteep) walk = Vector3.Zero;
        if (!is_grounded) return walk - Vector3.UnitY * fall_speed;

        walk.Y = MathF.Max(walk.Y, 0);
        return (walk - ground_normal * Vector3.Dot(walk, ground_normal)).Normalized() * walk.Length();
    }
}
