/*
 * Describes a bonus by kind and strength, and finds the kind that belongs to a player's attribute.
 * Heat is answered with ColdResist, while attributes without a line of their own, such as
 * Attribute5, give None.
 */
namespace KorvelEngine;

/// <summary>
/// Content files give these by name in exact case, so renaming one breaks the files that use it.
/// </summary>
public enum BonusType
{
    None = 0,
    SpeedBoost = 5,
    AttackBoost = 7,
    ArmorBoost = 8,
    HealthUp = 10,
    HungerUp = 11,
    ThirstUp = 12,
    HappyUp = 13,
    EnergyUp = 14,
    Invulnerable = 20,
    ColdResist = 30,
}

/// <summary>What wearing or eating something does for the player.</summary>
public class BonusEffectData : SData
{
    public string effect_id = "";
    public BonusType type;
    [Signed] public float value;

    /// <summary>The bonus that raises an attribute.</summary>
    public static BonusType GetAttributeBonusType(AttributeType attribute) => attribute switch
    {
        AttributeType.Health => BonusType.HealthUp,
        AttributeType.Energy => BonusType.EnergyUp,
        AttributeType.Happiness => BonusType.HappyUp,
        AttributeType.Hunger => BonusType.HungerUp,
        AttributeType.Thirst => BonusType.ThirstUp,
        AttributeType.Heat => BonusType.ColdResist,
        _ => BonusType.None,
    };
}
