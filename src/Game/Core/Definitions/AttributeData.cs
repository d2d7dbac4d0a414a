namespace KorvelEngine;

public enum AttributeType
{
    None = 0,
    Health = 2,
    Energy = 3,
    Happiness = 4,
    Hunger = 6,
    Thirst = 8,
    Heat = 10,
    Attribute5 = 50,
    Attribute6 = 60,
    Attribute7 = 70,
    Attribute8 = 80,
    Attribute9 = 90,
}

/// <summary>How one of the player's needs behaves.</summary>
public class AttributeData : SData
{
    public AttributeType type;
    public string title = "";

    /// <summary>Told to the player when it runs out.</summary>
    public string warning = "";

    public float start_value = 100f;
    public float max_value = 100f;

    /// <summary>Per game hour.</summary>
    [Signed] public float value_per_hour = -100f;

    /// <summary>Change of health per game hour while it is used up.</summary>
    [Signed] public float deplete_hp_loss = -100f;

    public float deplete_move_mult = 1f;
    public float deplete_attack_mult = 1f;
}
