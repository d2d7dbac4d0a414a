/*
 * Handles a hit in a fixed order: one damage roll serves first for the push and then for the
 * health, which also receives the typed damages.
 */
namespace Combat.Addons;

/// <summary>Touch damage whose typed damages may last and multiply the knockback.</summary>
public class CustomDamageOnTouch : TouchDamage
{
    protected override void OnCollideWithDamageable(Health health)
    {
        HitDamageableFeedback?.Play(Position);
        var damage = RollDamage();
        ApplyKnockback(health, damage, TypedDamages);
        health.DamageOverTime(
            damage, Instigator, InvincibilityDuration, InvincibilityDuration, DirectionTo(health), TypedDamages, 1, 0, true, null);
    }

    protected override void ApplyKnockback(Health health, float damage, List<TypedDamage> typedDamages)
    {
        // Factors multiply: 1.5 and 2 push three times as hard. Entries without the flag count as
        // 1.
        var factor = 1f;
        foreach (var typed in typedDamages)
            if (typed is CustomTypedDamage { ApplyKnockbackMultiplier: true } strong) factor *= strong.KnockbackForceMultiplier;
        Push(health, damage, factor);
    }
}
