/*
 * Turns skill settings kept in fields into modifier objects that can then be applied to a fighter,
 * a weapon or a projectile. A concrete class overrides GetSkillModifier and picks the modifier
 * type; the plain ones go through Make, which passes icon, value and unit on. Value and unit are
 * read at the moment of the call, so a later change of the fields doesn't reach modifiers that
 * exist already.
 */
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Combat.Addons;

/// <summary>The description of a skill. Every call makes a new modifier, so a skill that is taken twice counts twice.</summary>
public class SkillData
{
    public string skillName = "";
    public Icon? skillIcon;
    public float modifyValue;
    public ModifyValueUnit modifyValueUnit;

    public virtual ISkillModifier? GetSkillModifier() => null;

    /// <summary>For a skill that acts without a modifier. Those of the game all have one.</summary>
    public virtual void Apply(SceneObject target) { }

    /// <summary>
    /// The new() constraint needs a constructor without parameters, so a modifier that takes
    /// arguments, such as ProjectileTypeModifier, has to be built by hand.
    /// </summary>
    protected T Make<T>() where T : ISkillModifier, new() =>
        new() { SkillIcon = skillIcon, ModifyValue = modifyValue, ModifyValueUnit = modifyValueUnit };
}

public class PlayerSkillData : SkillData;

public class WeaponSkillData : SkillData;

public class ProjectileSkillData : SkillData;

public class HealthModifierData : PlayerSkillData
{
    public override ISkillModifier GetSkillModifier() => Make<HealthModifier>();
}

public class PlayerSpeedModifierData : PlayerSkillData
{
    public override ISkillModifier GetSkillModifier() => Make<PlayerSpeedModifier>();
}

public class ReloadSpeedModifierData : WeaponSkillData
{
    public override ISkillModifier GetSkillModifier() => Make<ReloadSpeedModifier>();
}

public class DamageModifierData : ProjectileSkillData
{
    public override ISkillModifier GetSkillModifier() => Make<DamageModifier>();
}

public class ProjectileLifeTimeModifierData : ProjectileSkillData
{
    public override ISkillModifier GetSkillModifier() => Make<ProjectileLifeTimeModifier>();
}

public class ProjectileSpeedModifierData : ProjectileSkillData
{
    public override ISkillModifier GetSkillModifier() => Make<ProjectileSpeedModifier>();
}

public class ProjectileTypeData : ProjectileSkillData
{
    public ElementType elementType;
    public Icon[] skillIconsOnLevel = [];

    /// <summary>
    /// Value and unit aren't passed on, so modifyValue has no influence here. The icon array is
    /// shared with the modifier, not copied.
    /// </summary>
    public override ISkillModifier GetSkillModifier() =>
        new ProjectileTypeModifier(elementType) { SkillIcon = skillIcon, SkillIconsOnLevel = skillIconsOnLevel };
}
