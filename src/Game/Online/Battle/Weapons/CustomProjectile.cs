/*
 * Remembers lifetime and knockback when created and restores them, with speed and damage, each
 * time the projectile is enabled.
 */
using System.Numerics;

namespace Combat.Addons;

/// <summary>A projectile that leaves its pool with its base values, whatever skills did to the last shot.</summary>
public class CustomProjectile : Missile
{
    public int baseDamage = 50;
    public Dictionary<ElementType, byte>? ElementLevels;

    private float _initialLifeTime;
    private Vector3 _initialKnockbackForce;

    protected override void OnCreate()
    {
        base.OnCreate();
        _initialLifeTime = LifeTime;
        _initialKnockbackForce = Damage.KnockbackForce;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ResetModifier();
        Damage.MinDamageCaused = baseDamage;
        Damage.MaxDamageCaused = baseDamage;
        Damage.KnockbackForce = _initialKnockbackForce;
    }

    /// <summary>
    /// Leaves base damage and knockback alone; those return only in OnEnable.
    /// </summary>
    public virtual void ResetModifier()
    {
        Speed = InitialSpeed;
        LifeTime = _initialLifeTime;
        Damage.TypedDamages.Clear();
        ElementLevels = null;
    }

    public void ProcessTypedDamage(CustomDamageType damageType)
    {
        Damage.TypedDamages.Add(damageType.ToTypedDamage());
        // The speed change is added, and percentages refer to InitialSpeed, so they don't
        // compound: from 20, types of 50% and -25% give 20 + 10 - 5 = 25.
        Speed += damageType.projectileSpeedMultiplierUnit == ModifyValueUnit.Percentage
            ? InitialSpeed * damageType.projectileSpeedMultiplier / 100
            : damageType.projectileSpeedMultiplier;
    }
}
