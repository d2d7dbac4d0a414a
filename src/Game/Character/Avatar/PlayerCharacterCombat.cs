using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>The side of a player that can be hurt.</summary>
public class PlayerCharacterCombat : Script
{
    public Signal onDamaged { get; } = new();

    public void TakeDamage(int damage)
    {
        var needs = Get<PlayerCharacterAttribute>()!;
        needs.AddAttribute(AttributeType.Health, -damage);
        onDamaged.Raise();
        if (needs.GetAttributeValue(AttributeType.Health) <= 0) Get<PlayerCharacter>()!.Kill();
    }
}
