using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Looks for a target, but not for a while after its state was entered.</summary>
public class AIDecisionDetectTargetRadius3DWithCooldown : AIDecisionNearestTarget
{
    /// <summary>In seconds.</summary>
    public float CooldownTime = 3;
    public float cooldownTimeCounter;

    /// <summary>Asking counts it down by one frame.</summary>
    public bool IsOnCooldown() => (cooldownTimeCounter -= Time.Delta) > 0;

    public override void OnEnterState()
    {
        base.OnEnterState();
        if (cooldownTimeCounter <= 0) cooldownTimeCounter = CooldownTime;
    }

    protected override bool DetectTarget() => !IsOnCooldown() && base.DetectTarget();
}

/// <summary>The same with the held weapon's time between uses as the cooldown.</summary>
public class CustomAIDecisionDetectTargetRadius3DWithCooldown : AIDecisionDetectTargetRadius3DWithCooldown
{
    protected override void OnEnable() => EventBus.Listen<CharacterChangeWeaponEvent>(OnWeaponChanged);
    protected override void OnDisable() => EventBus.StopListening<CharacterChangeWeaponEvent>(OnWeaponChanged);

    private void OnWeaponChanged(CharacterChangeWeaponEvent changed)
    {
        if (changed.Owner == Fighter && changed.NewWeapon != null) CooldownTime = changed.NewWeapon.TimeBetweenUses;
    }
}
