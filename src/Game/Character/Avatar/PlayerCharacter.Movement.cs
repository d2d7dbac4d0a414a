using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// The physics step: feel the ground, choose a velocity, turn.
public partial class PlayerCharacter
{
    public float move_speed = 4f;

    /// <summary>How quickly the velocity becomes the one that is asked for, per second.</summary>
    public float move_accel = 8f;

    /// <summary>Degrees a second.</summary>
    public float rotate_speed = 180f;

    /// <summary>Degrees for each unit of the mouse's axis, while it is dragged round in a menu.</summary>
    public float character_rotate_speed = 30f;

    public float fall_speed = 20f;
    public float fall_gravity = 40f;
    public float slope_angle_max = 45f;

    /// <summary>The share of its speed from which it counts as moving. Twice as many metres from its goal, a walk has arrived.</summary>
    public float moving_threshold = 0.15f;

    /// <summary>How far below the feet ground still counts.</summary>
    public float ground_detect_dist = 0.1f;

    public int ground_layer = Layers.AllMask;

    /// <summary>Where it wants to look, on the flat.</summary>
    public Vector3 facing = Vector3.UnitZ;

    private const float FrontReach = 0.5f;
    private const float ShoulderReach = 0.15f;
    private const int Fixed = 1 << Layers.Default | 1 << Layers.Structure | 1 << Layers.Wall;

    // Both are missing on a figure that only stands for show.
    private Body? _rigid;
    private CapsuleCollider? _collide;

    private Vector3 _move, _prevPos, _fallVect;
    private Vector3 _groundNormal = Vector3.UnitY;
    private bool _isGrounded, _isFronted;
    private float _speedBonus;

    public Vector3 GetMove() => _move;
    public Vector3 GetFacing() => facing;

    /// <summary>What is left of <see cref="GetMove"/> after all that stood in the way.</summary>
    public Vector3 GetRealMove() => _rigid == null ? _move : _rigid.Velocity;
    public bool IsGrounded() => _isGrounded;

    /// <summary>Something stands right in front of it.</summary>
    public bool IsFronted() => _isFronted;

    public float GetMoveSpeed() =>
        (IsSwimming() ? Swimming!.swim_speed : move_speed) * (1f + _speedBonus) * (Attributes == null ? 1f : Attributes.GetSpeedMult());

    public bool IsMoving() => GetMount().IsAlive(out var mount) ? mount.IsMoving()
        : IsClimbing() ? Climbing!.IsMoving()
        : _move.Flat().Length() > GetMoveSpeed() * moving_threshold;

    /// <summary>The velocity as a share of full speed.</summary>
    public Vector3 GetMoveNormalized() => _move.Normalized() * MathF.Min(_move.Length() / GetMoveSpeed(), 1f);

    public Vector3 GetColliderCenter() => _collide == null ? Position : _collide.Position + _collide.Center * Transform.WorldScale;

    /// <summary>From the centre down to where ground still counts.</summary>
    public float GetColliderHeightRadius() => HalfHeight + ground_detect_dist;

    public float GetColliderRadius() => _collide == null ? 0 : (Transform.WorldScale.X + Transform.WorldScale.Y) * _collide.Radius / 2;

    private bool CanWalk => !IsHeld && !IsDead();

    private float HalfHeight => _collide == null ? 0 : Transform.WorldScale.Y * _collide.Height / 2;

    protected override void OnPhysicsStep()
    {
        if (_rigid == null || TheGame.IsPausedNow()) return;

        Walk.FollowTarget();
        DetectGround();
        DetectObstacle();

        var wanted = controls_menu_enabled ? Vector3.Zero : FindMovementDirection();
        _move = Vectors.Lerp(_move, wanted, move_accel * Time.Step);
        if (_isGrounded && !IsJumping()) _move -= _groundNormal * MathF.Min(0, Vector3.Dot(_move, _groundNormal));
        if (IsSwung)
        {
            _rigid.Velocity = Vector3.Zero;
            _vault!.Steer(_move);
        }
        else
        {
            _rigid.Velocity = controls_menu_enabled ? _move : _move + PullToGround();
        }

        TurnToFacing(_rigid);

        _prevPos = Position;
        Walk.WatchPace(CanWalk && !IsSwung);
        CancelInterrupted();
    }

    // Physics steps come twice in a frame or not at all; the mouse moves once in each.
    protected override void OnLateFrame()
    {
        var mouse = PlayerControlsMouse.Get();
        if (!controls_menu_enabled || mouse == null || IsHalted || !mouse.IsMouseHoldPlayer()) return;

        Transform.Rotate(new Vector3(0, -character_rotate_speed * mouse.GetMouseDelta().X, 0));
    }

    public void SetFallVect(Vector3 fall) => _fallVect = fall;
    public void EnableCollider() => SwitchCollider(true);
    public void DisableCollider() => SwitchCollider(false);

    /// <summary>Stops at once, without slowing down first.</summary>
    public void StopMove()
    {
        StopAutoMove();
        _move = Vector3.Zero;
        if (_rigid != null) _rigid.Velocity = Vector3.Zero;
    }

    private void FindBody()
    {
        _rigid = Get<Body>();
        _collide = GetBelow<CapsuleCollider>();
        facing = Transform.Forward;
        _prevPos = Position;
        _fallVect = -Vector3.UnitY * fall_speed;

        // Players pass through each other. A copy yields to nothing, so it could block a bridge or press somebody through the ground.
        Physics.SetLayersCollide(Layers.Player, Layers.Player, false);
    }

    // From what was eaten and from what is worn.
    private void SumSpeedBonus()
    {
        if (Enabled && Attributes != null) _speedBonus = Attributes.GetBonusEffectTotal(BonusType.SpeedBoost);
    }

    private void SwitchCollider(bool on)
    {
        if (_collide != null) _collide.Enabled = on;
    }

    private void DetectGround()
    {
        var isFound = PhysicsTool.DetectGround(
            Object, GetColliderCenter(), GetColliderHeightRadius(), GetColliderRadius() * 0.9f, ground_layer,
            out _, out _groundNormal);
        _isGrounded = isFound && Angles.Between(_groundNormal, Vector3.UnitY) <= slope_angle_max;
    }

    private void DetectObstacle()
    {
        var centre = GetColliderCenter();
        var rise = Vector3.UnitY * (HalfHeight - 0.02f);
        var reach = facing * (GetColliderRadius() + FrontReach);
        _isFronted = PhysicsTool.RaycastCollision(centre, reach, out _) || PhysicsTool.RaycastCollision(centre + rise, reach, out _)
            || PhysicsTool.RaycastCollision(centre - rise, reach, out _);
    }

    private Vector3 FindMovementDirection()
    {
        if (IsClimbing() || GetMount() != null) return Vector3.Zero;

        var walk = !CanWalk ? Vector3.Zero : SlipPastCorner(Walk.IsUnderWay ? Walk.Steer() : GetSteering() * GetMoveSpeed());
        if (IsSwung) return walk;
        if (IsJumping()) return walk + _fallVect;
        if (_isGrounded) return (walk - _groundNormal * Vector3.Dot(walk, _groundNormal)).Normalized() * walk.Length();

        // Who is busy or has fainted falls too, or would hang in the air.
        _fallVect = Vectors.MoveToward(_fallVect, -Vector3.UnitY * fall_speed, fall_gravity * Time.Step);
        return walk + _fallVect;
    }

    // Only a shoulder catches on the corner of a house or the end of a fence, but that would hold the whole avatar.
    private Vector3 SlipPastCorner(Vector3 walk)
    {
        var isHeld = (Position - _prevPos).Flat().Length() < _move.Flat().Length() * Time.Step / 2;
        if (!isHeld || walk == Vector3.Zero) return walk;

        var heading = walk.Flat().Normalized();
        var toRight = new Vector3(heading.Z, 0, -heading.X);
        var isRightHeld = IsBlocked(heading, toRight);
        if (isRightHeld == IsBlocked(heading, -toRight) || IsBlocked(heading, Vector3.Zero)) return walk;

        return (heading + (isRightHeld ? -toRight : toRight)).Normalized() * walk.Length();
    }

    // Only by things that cannot move. A ball is pushed, not avoided, or a kick would miss it.
    private bool IsBlocked(Vector3 heading, Vector3 side)
    {
        var knee = Position + Vector3.UnitY * AvatarSize.Knee + side * (GetColliderRadius() * 0.9f);
        return Physics.Ray(knee, heading, out _, GetColliderRadius() + ShoulderReach, Fixed);
    }

    /// <summary>Where keys or joystick point in the world, at most 1 long.</summary>
    public Vector3 GetSteering()
    {
        var keys = PlayerControls.Get();
        var mouse = PlayerControlsMouse.Get();
        var camera = TheCamera.Get();
        if (!IsControlsEnabled() || camera == null) return Vector3.Zero;

        var asked = keys == null ? Vector3.Zero : keys.GetMove();
        if (mouse != null && mouse.IsJoystickActive()) asked = OnTheFlat(mouse.GetJoystickDir());
        return Vector3.Transform(asked, camera.GetRotation());
    }

    // Ground is detected a little above it. Without this the avatar would hover there after every kerb and crest.
    private Vector3 PullToGround()
    {
        if (!_isGrounded || IsJumping() || IsClimbing() || GetMount() != null) return Vector3.Zero;

        var slim = GetColliderRadius() * 0.9f;
        if (!Physics.SweepSphere(GetColliderCenter(), slim, -Vector3.UnitY, out var hit, GetColliderHeightRadius(), ground_layer))
            return Vector3.Zero;

        var touching = HalfHeight - GetColliderRadius() + (GetColliderRadius() - slim) / MathF.Max(hit.Normal.Y, 0.5f);
        return -Vector3.UnitY * (MathF.Max(hit.Distance - touching, 0) / 2 / Time.Step);
    }

    private void TurnToFacing(Body body)
    {
        if (controls_menu_enabled) return;

        var wanted = FindFacingDirection();
        if (wanted.Length() > 0.5f) facing = wanted.Normalized();
        body.TurnTo(Angles.TurnToward(Rotation, Angles.Look(facing), rotate_speed * Time.Step));
    }

    private Vector3 FindFacingDirection() => CanWalk && IsMoving() ? _move.Flat().Normalized() : Vector3.Zero;

    private void CancelInterrupted()
    {
        var keys = PlayerControls.Get();
        var mouse = PlayerControlsMouse.Get();
        var isSteered = (keys != null && keys.IsMoving()) || (mouse != null && mouse.IsJoystickActive());

        if (isSteered || (mouse != null && mouse.IsDoubleTouch())) StopAutoMove();
        if (_isAction && (Walk.IsUnderWay || isSteered)) CancelProgressAction();
        if (_isAction || IsMoving()) StopSleep();
    }

    private static Vector3 OnTheFlat(Vector2 stick) => new(stick.X, 0, stick.Y);
}
