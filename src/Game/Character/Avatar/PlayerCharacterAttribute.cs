using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A player's needs as the saved game has them. What nothing has changed yet is at its start value.</summary>
public class PlayerCharacterAttribute : Script
{
    public List<AttributeData> attributes = GameContent.Get().Attributes;

    private PlayerCharacterData Record => Get<PlayerCharacter>()!.Data;

    /// <summary>One of them is used up, and that costs health.</summary>
    public bool depleting
    {
        get
        {
            foreach (var need in attributes)
                if (need.deplete_hp_loss < 0 && GetAttributeValue(need.type) < 0.01f) return true;
            return false;
        }
    }

    public float GetAttributeValue(AttributeType type) =>
        Record.HasAttribute(type) ? Record.GetAttributeValue(type) : GetAttribute(type)?.start_value ?? 0;

    public float GetAttributeMax(AttributeType type) => GetAttribute(type)?.max_value ?? 100;

    public void AddAttribute(AttributeType type, float value) =>
        Record.SetAttributeValue(type, GetAttributeValue(type) + value, GetAttributeMax(type));

    public void ResetAttribute(AttributeType type) => Record.attributes.Remove(type);

    private AttributeData? GetAttribute(AttributeType type)
    {
        foreach (var need in attributes)
            if (need.type == type) return need;
        return null;
    }
}
