using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace Combat.Addons;

/// <summary>A skill that is offered or was taken: a small lasting change of a fighter, its weapon or what the weapon sends out.</summary>
public interface ISkillModifier
{
    Icon? SkillIcon { get; set; }
    float ModifyValue { get; set; }
    ModifyValueUnit ModifyValueUnit { get; set; }

    /// <summary>One line in English on what it is good for.</summary>
    string Description { get; }

    /// <summary>Whether a fighter with this weapon would notice it; with null, whether one would with any weapon.</summary>
    bool IsUsefulWith(Weapon? weapon);

    /// <summary>A target without the component that it acts on stays as it is.</summary>
    void Apply(SceneObject target);

    string GetSkillName();
    Icon? GetSkillIcon();
}

/// <summary>Acts on the fighter, once.</summary>
public interface IPlayerModifier : ISkillModifier;

/// <summary>Acts on every weapon that the fighter holds.</summary>
public interface IWeaponModifier : ISkillModifier;

/// <summary>Acts on every projectile and on the area of every melee attack.</summary>
public interface IProjectileModifier : ISkillModifier;

public interface IProjectileElementTypeModifier : ISkillModifier
{
    Icon GetSkillIconOnLevel(Dictionary<ElementType, byte> elementLevels);
}
