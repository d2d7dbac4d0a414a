/*
 * Carries out the skills: the modifiers that act fetch the components they need from the target
 * and change them there. SkillModifier gives them GainOf, which turns value and unit into an
 * amount, and builds the shown name from NameFormat. Where a gain is added to the quantity itself,
 * repeated percentages compound. Changes to projectiles and melee areas therefore count on the
 * weapon to restore the base values before it applies the skills again.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Combat.Addons;

/// <summary>What all skills share: a value with its unit, an icon, and a name that shows the value.</summary>
public abstract class SkillModifier : ISkillModifier
{
    public Icon? SkillIcon { get; set; }
    public float ModifyValue { get; set; }
    public ModifyValueUnit ModifyValueUnit { get; set; }

    public abstract string Description { get; }

    protected abstract string NameFormat { get; }

    private bool IsPercentage => ModifyValueUnit == ModifyValueUnit.Percentage;

    public abstract void Apply(SceneObject target);

    public virtual bool IsUsefulWith(Weapon? weapon) => true;

    /// <summary>
    /// The format is translated before it is filled, so a translation has to keep both
    /// placeholders: "Damage +{0}{1}" with 10 gives "Damage +10%" as a percentage and "Damage +10"
    /// otherwise.
    /// </summary>
    public string GetSkillName() => string.Format(Languages.Translate(NameFormat), ModifyValue, IsPercentage ? "%" : "");

    public Icon? GetSkillIcon() => SkillIcon;

    /// <summary>By how much this skill lets a quantity grow.</summary>
    protected float GainOf(float quantity) => IsPercentage ? quantity * ModifyValue / 100 : ModifyValue;
}

public class DamageModifier : SkillModifier, IProjectileModifier
{
    public override string Description => "Attacks hurt more";
    protected override string NameFormat => "Damage +{0}{1}";

    public override void Apply(SceneObject target)
    {
        var damage = target.Get<CustomDamageOnTouch>();
        if (damage == null) return;

        // Adds an entry and leaves the base damage as it is, so percentages don't compound: at a
        // base of 50, two skills of 10% add two entries of 5 each.
        damage.TypedDamages.Add(new CustomTypedDamage
        {
            MinDamageCaused = GainOf(damage.MinDamageCaused),
            MaxDamageCaused = GainOf(damage.MaxDamageCaused),
        });
    }
}

public class HealthModifier : SkillModifier, IPlayerModifier
{
    public override string Description => "More health, at once";
    protected override string NameFormat => "Health + {0}{1}";

    public override void Apply(SceneObject target)
    {
        var health = target.Get<CustomHealth>();
        // Percentages are left to the health component, which gets the raw value with its unit.
        // The increase runs while the event's arguments are evaluated, so listeners hear of it
        // afterwards.
        if (health != null) EventBus.Raise(new HealthChangeEvent(health, health.IncreaseMaxAndCurrentHealth(ModifyValue, ModifyValueUnit)));
    }
}

public class PlayerSpeedModifier : SkillModifier, IPlayerModifier
{
    public override string Description => "You run faster";
    protected override string NameFormat => "Speed + {0}{1}";

    public override void Apply(SceneObject target)
    {
        var movement = target.GetBelow<FighterMovement>();
        if (movement == null) return;

        // Each gain builds on the last: a speed of 5 with 20% taken twice becomes 6, then 7.2. The
        // result also overwrites MovementSpeed, whatever that was before.
        movement.WalkSpeed += GainOf(movement.WalkSpeed);
        movement.MovementSpeed = movement.WalkSpeed;
    }
}

public class ProjectileLifeTimeModifier : SkillModifier, IProjectileModifier
{
    public override string Description => "Attacks reach further";
    protected override string NameFormat => "Projectile Distance +{0}{1}";

    public override void Apply(SceneObject target)
    {
        // A target may be a missile or a melee area, so each part is tried by itself.
        var projectile = target.Get<Missile>();
        if (projectile != null) projectile.LifeTime += GainOf(projectile.LifeTime);

        var area = target.Get<CustomDamageArea>();
        if (area == null) return;

        area.Reach += GainOf(area.Reach);
        var weapon = area.GetAbove<CustomMeleeWeapon>();
        if (weapon == null || weapon.attackFX == null) return;

        // The drawn effect has to grow along with the reach: 20% takes a reach of 2 to 2.4 and a
        // scale of 1 to 1.2.
        var scale = weapon.attackFX.LocalScale.X;
        weapon.ApplyAttackFXScale(scale + GainOf(scale));
    }
}

public class ProjectileSpeedModifier : SkillModifier, IProjectileModifier
{
    public override string Description => "Shots fly faster";
    protected override string NameFormat => "Projectile Speed +{0}{1}";

    /// <summary>
    /// False for null too, since the cast then yields null.
    /// </summary>
    public override bool IsUsefulWith(Weapon? weapon) => weapon as ProjectileWeapon != null;

    public override void Apply(SceneObject target)
    {
        var projectile = target.Get<Missile>();
        if (projectile != null) projectile.Speed += GainOf(projectile.Speed);
    }
}

/// <summary>An element for projectiles. It can be offered and taken, and has no effect so far.</summary>
public class ProjectileTypeModifier(ElementType elementType) : SkillModifier, IProjectileElementTypeModifier, IProjectileModifier
{
    public readonly ElementType elementType = elementType;
    public Icon[] SkillIconsOnLevel = [];

    public override string Description => "";
    protected override string NameFormat => elementType.ToString();

    public override void Apply(SceneObject target) { }

    /// <summary>
    /// The level is the index, so level 0 shows the first icon. The dictionary must hold this
    /// element, and its level must be below the array's length, or the lookup throws.
    /// </summary>
    public Icon GetSkillIconOnLevel(Dictionary<ElementType, byte> elementLevels) => SkillIconsOnLevel[elementLevels[elementType]];
}

/// <summary>Shortens the time between uses. Its percentage is one of a second, not of the present time.</summary>
public class ReloadSpeedModifier : SkillModifier, IWeaponModifier
{
    public const float ShortestTimeBetweenUses = 0.25f;

    public override string Description => "Attacks come faster";
    protected override string NameFormat => "Reload +{0}{1}";

    public override bool IsUsefulWith(Weapon? weapon) => weapon != null && weapon.TimeBetweenUses > ShortestTimeBetweenUses;

    public override void Apply(SceneObject target)
    {
        var weapon = target.Get<Weapon>();
        // GainOf(1) makes 10% a tenth of a second: 1 s becomes 0.9 s, and 0.3 s stops at the floor
        // of 0.25 s. A value that is no percentage is taken off as seconds.
        if (weapon != null) weapon.TimeBetweenUses = MathF.Max(ShortestTimeBetweenUses, weapon.TimeBetweenUses - GainOf(1));
    }
}
