using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>A short burst of speed in which nothing hurts, followed by a cooldown.</summary>
public class FighterDash : FighterAbility
{
    public float Distance = 4.5f;
    public float Seconds = 0.22f;

    /// <summary>From the start of one dash to the next.</summary>
    public float CooldownSeconds = 2.5f;

    private double _readyAt;

    public float CooldownLeft => (float)Math.Max(0, _readyAt - Time.Now);

    public override void HandleInput()
    {
        if (Fighter.Input!.DashButton.IsDown) TryDash(Fighter.Input.PrimaryMovement);
    }

    public override void ProcessAbility()
    {
        if (Fighter.Movement.Current != MovementState.Dashing || Fighter.Condition.Current == FighterCondition.Dashing) return;

        Fighter.Body.SetVelocity(Fighter.Body.WantedVelocity / 4);
        Fighter.Movement.Change(MovementState.Idle);
        StopFeedback?.Play(Position);
    }

    /// <summary>Without a direction it goes straight ahead. False during the cooldown and in any condition but the normal one.</summary>
    public bool TryDash(Vector2 direction)
    {
        if (!IsPermitted || !IsNormal || CooldownLeft > 0) return false;

        if (direction != Vector2.Zero) Fighter.Body.Heading = new Vector3(direction.X, 0, direction.Y).Normalized();
        _readyAt = Time.Now + CooldownSeconds;
        Fighter.SetConditionFor(FighterCondition.Dashing, Seconds, resetForces: true);
        Fighter.Movement.Change(MovementState.Dashing);
        Fighter.Body.SetVelocity(Fighter.Body.Heading * (Distance / Seconds));
        Fighter.Health.MakeInvincibleFor(Seconds);
        StartFeedback?.Play(Position);
        UseDashSkillEvent.Trigger(Fighter);
        return true;
    }
}

public record struct UseDashSkillEvent(Fighter Owner)
{
    public static void Trigger(Fighter owner) => EventBus.Raise(new UseDashSkillEvent(owner));
}
