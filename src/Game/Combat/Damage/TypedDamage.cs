using Quorrin.Maths;

namespace Combat;

/// <summary>A kind of damage, such as fire.</summary>
public class DamageType;

/// <summary>Damage on top of a hit's own, which may also force a condition on the victim or slow it.</summary>
public class TypedDamage
{
    public DamageType? AssociatedDamageType;
    public float MinDamageCaused;
    public float MaxDamageCaused;

    public bool ForcesCondition;
    public FighterCondition ForcedCondition;
    public float ForcedConditionSeconds;
    public bool ResetsForces;

    public bool ScalesSpeed;
    public float SpeedFactor = 1;
    public float SpeedFactorSeconds;

    public float Roll() => Chance.Shared.Range(MinDamageCaused, MathF.Max(MinDamageCaused, MaxDamageCaused));

    public void Afflict(Fighter fighter)
    {
        if (ForcesCondition) fighter.SetConditionFor(ForcedCondition, ForcedConditionSeconds, ResetsForces);
        if (!ScalesSpeed) return;

        var movement = fighter.GetAbility<FighterMovement>();
        if (movement != null) movement.ScaleSpeedFor(SpeedFactor, SpeedFactorSeconds);
    }
}
