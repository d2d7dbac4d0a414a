/*
 * Decides whether the player may attack a Destructible, and works out damage, range, strikes and
 * timing. Nothing is cached: the equipped weapon and the inventory are read again for each
 * question, so a change of gear or ammunition counts at once. Damage, range and strikes against a
 * target go through WeaponFor, which yields null when the weapon cannot hit it, and then the
 * bare-hand values apply. Strikes and cooldown asked without a target take the weapon in hand,
 * whether or not it could hit.
 */
using System.Numerics;
using Quorrin.Maths;

namespace KorvelEngine;

// What may be attacked, and how hard. Where the weapon is of no use, the bare hands count.
public partial class PlayerCharacterCombat
{
    public bool can_attack = true;
    public int hand_damage = 5;
    public float attack_range = 1.2f;

    /// <summary>Seconds between two attacks.</summary>
    public float attack_cooldown = 1f;

    private const float ShortestInterval = 0.01f;

    private ItemData? Weapon => _character.EquipData.GetEquippedWeaponData();

    private ItemData? Ammunition =>
        Weapon is { } weapon && weapon.IsRangedWeapon() ? _character.Inventory.FindSpendableInGroup(weapon.projectile_group) : null;

    public bool CanAttack(Destructible? target)
    {
        if (!can_attack || target == null || !target.CanBeAttacked()) return false;

        // A required item replaces the group check: whoever has it equipped may attack even an
        // ally, and without it even an enemy is refused.
        return target.required_item == null
            ? target.attack_group != AttackGroup.Ally
            : _character.EquipData.HasItemInGroup(target.required_item);
    }

    /// <summary>Whether a click attacks it instead of using it.</summary>
    public bool CanAutoAttack(Destructible? target) => target != null && CanAttack(target)
        && (target.required_item != null || target.attack_group == AttackGroup.Enemy || !target.GetSelectable().CanAutoInteract());

    public bool HasRangedWeapon() => Weapon?.IsRangedWeapon() == true;
    public bool HasRangedProjectile() => Ammunition != null;
    public bool CanWeaponAttackRanged(Destructible? target) => target != null && target.CanAttackRanged() && HasRangedProjectile();
    public bool CanWeaponHitTarget(Destructible? target) =>
        Weapon is { } weapon && (weapon.IsMeleeWeapon() || CanWeaponAttackRanged(target));

    /// <summary>
    /// With a boost of 0.2, a bow of damage 20 deals 24, but only 6 (1.2 times the hand's 5) once
    /// its ammunition is gone.
    /// </summary>
    public int GetAttackDamage(Destructible target) =>
        Vectors.Round((1 + _characterAttr.GetBonusEffectTotal(BonusType.AttackBoost)) * (WeaponFor(target)?.damage ?? hand_damage));

    public float GetAttackRange(Destructible target) => WeaponFor(target)?.range ?? attack_range;
    public float GetTargetAttackRange(Destructible target) => GetAttackRange(target) + target.hit_range;
    public bool IsAttackTargetInRange(Destructible target) => Vector3.Distance(Position, target.Position) < GetTargetAttackRange(target);

    public int GetAttackStrikes(Destructible target) => Math.Max(WeaponFor(target)?.strike_per_attack ?? 0, 1);
    public int GetAttackStrikes() => Math.Max(Weapon?.strike_per_attack ?? 0, 1);
    public float GetAttackStikesInterval(Destructible target) => MathF.Max(WeaponFor(target)?.strike_interval ?? 0, ShortestInterval);
    public float GetAttackStikesInterval() => MathF.Max(Weapon?.strike_interval ?? 0, ShortestInterval);

    /// <summary>
    /// An attack multiplier of 2 cuts a cooldown of 1 second to 0.5, and GetAttackAnimSpeed doubles
    /// with it.
    /// </summary>
    public float GetAttackCooldown() => (Weapon?.attack_cooldown ?? attack_cooldown) / _characterAttr.GetAttackMult();

    public float GetAttackAnimSpeed() =>
        _characterAttr.GetAttackMult() * (Weapon is { attack_anim_speed: > 0.01f } weapon ? weapon.attack_anim_speed : 1f);

    private ItemData? WeaponFor(Destructible target) => CanWeaponHitTarget(target) ? Weapon : null;
}
