using Combat;
using Combat.Addons;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>A kind of potion.</summary>
public class Potion
{
    public POTION_TYPE Type;

    /// <summary>The health or shield that one restores.</summary>
    public float Resume = 25;

    public int MaxStack = 3;
    public int CostPerUse = 1;
}

public class PotionData
{
    public required Potion Potion;
    public int Count;
}

/// <summary>Counts the potions that a fighter carries. Loot on the ground is drunk at once, so nothing fills it so far.</summary>
public class Potions : Script
{
    public readonly Dictionary<POTION_TYPE, PotionData> potions = [];

    private Fighter _character = null!;

    protected override void OnCreate() => _character = GetAbove<Fighter>()!;
    protected override void OnEnable() => EventBus.Listen<LootEvent>(OnLoot);
    protected override void OnDisable() => EventBus.StopListening<LootEvent>(OnLoot);

    private void OnLoot(LootEvent loot)
    {
        if (loot.Owner != _character) return;

        var type = loot.Potion.Type;
        if (!potions.TryGetValue(type, out var stored))
        {
            stored = new PotionData { Potion = loot.Potion };
            potions[type] = stored;
        }

        stored.Count = Math.Clamp(stored.Count + loot.Count, 0, loot.Potion.MaxStack);
        if (_character.IsPlayer) ChangedPotionCountEvent.Trigger(type, stored.Count, stored.Potion.MaxStack);
    }
}
