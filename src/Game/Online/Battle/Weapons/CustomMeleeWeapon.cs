/*
 * Builds the damage area of a melee weapon and prepares it afresh whenever it is enabled.
 * CreateDamageArea sets up the object with its collider and damage; EnableDamageArea then resets
 * reach, typed damages and effect scale, and lets the owner's CharacterSkill apply its modifiers.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>A melee weapon whose area gets the owner's skills at every attack, starting from its base values.</summary>
public class CustomMeleeWeapon : MeleeWeapon
{
    /// <summary>Its scale is how much larger than usual the attack's effect is drawn.</summary>
    public Transform? attackFX;

    private CustomDamageArea? _damageAreaComponent;

    public void ResetCurrentModifier(CustomDamageArea damageArea)
    {
        damageArea.ResetModifier();
        ResetAttackFX();
    }

    public void ApplyModifier(CustomDamageArea damageArea)
    {
        // Without an owner, or with one that lacks the ability, the area keeps its base values.
        var skills = Owner != null ? Owner.GetAbility<CharacterSkill>() : null;
        if (skills != null) skills.ApplyModifierToDamageOnTouch(damageArea.Object);
    }

    public void ResetAttackFX() => ApplyAttackFXScale(1);

    public void ApplyAttackFXScale(float scaleValue)
    {
        if (attackFX != null) attackFX.LocalScale = new Vector3(scaleValue);
    }

    protected override void CreateDamageArea()
    {
        var area = new SceneObject(Name + "DamageArea", Object) { Layer = Object.Layer };
        AreaCollider = AreaShapes.AddCollider(area, DamageAreaShape, AreaSize, AreaOffset);
        AreaDamage = area.Add<CustomDamageOnTouch>();
        AreaDamage.TargetLayerMask = TargetLayerMask;
        AreaDamage.MinDamageCaused = MinDamageCaused;
        AreaDamage.MaxDamageCaused = MaxDamageCaused;
        AreaDamage.Knockback = Knockback;
        AreaDamage.KnockbackForce = KnockbackForce;
        AreaDamage.InvincibilityDuration = InvincibilityDuration;
        AreaDamage.HitDamageableFeedback = HitDamageableFeedback;
        AreaDamage.HitNonDamageableFeedback = HitNonDamageableFeedback;
        // Comes after the collider and the damage component, because CustomDamageArea looks both
        // up in OnCreate and remembers the collider's size there.
        _damageAreaComponent = area.Add<CustomDamageArea>();
    }

    protected override void EnableDamageArea()
    {
        base.EnableDamageArea();
        if (_damageAreaComponent == null) return;

        // The reset must come first. Otherwise a 20% skill would take a reach of 2 to 2.4 at one
        // attack and 2.88 at the next.
        ResetCurrentModifier(_damageAreaComponent);
        ApplyModifier(_damageAreaComponent);
    }
}
