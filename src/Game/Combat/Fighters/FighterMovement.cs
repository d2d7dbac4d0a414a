using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Walking, by the player's input or where a brain says.</summary>
public class FighterMovement : FighterAbility
{
    /// <summary>In metres a second.</summary>
    public float WalkSpeed = 5.5f;

    public float MovementSpeed;
    public float SpeedMultiplier = 1;
    public bool IsForbidden;

    /// <summary>To the east and to the north; anything longer than 1 counts as 1.</summary>
    public Vector2 Direction;

    private float _slowFactor = 1;
    private double _slowUntil;

    public override void HandleInput() => Direction = Fighter.Input!.PrimaryMovement;

    public override void ProcessAbility()
    {
        if (Fighter.Movement.Current == MovementState.Dashing) return;

        var canWalk = !IsForbidden && Fighter.Condition.Current is FighterCondition.Normal or FighterCondition.UsingSkill;
        var direction = !canWalk ? Vector2.Zero : Direction.LengthSquared() > 1 ? Direction.Normalized() : Direction;
        var speed = MovementSpeed * SpeedMultiplier * (Time.Now < _slowUntil ? _slowFactor : 1);
        Fighter.Body.WantedVelocity = new Vector3(direction.X, 0, direction.Y) * speed;
        Fighter.Movement.Change(direction == Vector2.Zero ? MovementState.Idle : MovementState.Walking);
    }

    public override void ResetAbility() => Stop();

    public void WalkAlong(Vector3 way) => Direction = new Vector2(way.X, way.Z);

    /// <summary>Whether the fighter would bump into something within a distance, walking on as it does.</summary>
    public bool IsHeadingInto(int obstacles, float distance)
    {
        // Slimmer than the fighter: a cast passes over a wall that it touches from the start.
        var bounds = Fighter.Body.Collider.Bounds;
        var half = bounds.Extents / 2;
        var way = new Vector3(Direction.X, 0, Direction.Y);
        return Physics.SweepBox(bounds.Center, half, Rotation, way, out _, distance + half.X, obstacles);
    }

    public void Stop() => Direction = Vector2.Zero;

    /// <summary>On top of <see cref="SpeedMultiplier"/>; a new factor replaces the last.</summary>
    public void ScaleSpeedFor(float factor, float seconds)
    {
        _slowFactor = factor;
        _slowUntil = Time.Now + seconds;
    }

    protected override void Initialize() => MovementSpeed = WalkSpeed;
}
