/*
 * Holds the settings of one kind of damage and turns them into typed damage for a single hit.
 * ToTypedDamage fills a new object at each call, so changing one entry leaves the others and these
 * settings alone.
 */
namespace Combat.Addons;

/// <summary>Everything that one kind of damage does; the <see cref="SkillDatabase"/> lists them by id.</summary>
public class CustomDamageType : DamageType
{
    public string id = "";
    public string description = "";
    public DamageTypeMode mode;
    public float minDamageCaused;
    public float maxDamageCaused;
    public bool forceCharacterCondition;
    public FighterCondition forcedCondition;
    public float forcedConditionDuration;
    public bool resetControllerForces;
    public bool applyMovementMultiplier;
    public float movementMultiplier;
    public float movementMultiplierDuration;
    public bool applyDamageOverTime;
    public float damageOverTime;
    public float durationBetweenRepeat;
    public int amountOfRepeats;
    /// <summary>
    /// Not part of the typed damage: CustomProjectile.ProcessTypedDamage reads it with its unit and
    /// adds the result to the speed, so 0 means no change.
    /// </summary>
    public float projectileSpeedMultiplier;
    public ModifyValueUnit projectileSpeedMultiplierUnit;
    public bool applyKnockbackMultiplier;
    /// <summary>
    /// Counts only with the flag above. It starts at 0, which would bring the whole knockback
    /// factor to 0, so set both together.
    /// </summary>
    public float knockbackForceMultiplier;

    /// <summary>
    /// Id, description, mode and the projectile speed stay behind; a new field has to be added here
    /// to reach the hit.
    /// </summary>
    public CustomTypedDamage ToTypedDamage() => new()
    {
        AssociatedDamageType = this,
        MinDamageCaused = minDamageCaused,
        MaxDamageCaused = maxDamageCaused,
        ForcesCondition = forceCharacterCondition,
        ForcedCondition = forcedCondition,
        ForcedConditionSeconds = forcedConditionDuration,
        ResetsForces = resetControllerForces,
        ScalesSpeed = applyMovementMultiplier,
        SpeedFactor = movementMultiplier,
        SpeedFactorSeconds = movementMultiplierDuration,
        ApplyDamageOverTime = applyDamageOverTime,
        DamageOverTime = damageOverTime,
        DurationBetweenRepeats = durationBetweenRepeat,
        AmountOfRepeats = amountOfRepeats,
        ApplyKnockbackMultiplier = applyKnockbackMultiplier,
        KnockbackForceMultiplier = knockbackForceMultiplier,
    };
}

public enum DamageTypeMode { BaseDamage = 0, TypedDamage = 1 }
