/*
 * Tells whether a looting run is over by checking the brain's target, or the fighter's hands,
 * according to the kind of loot that AIDetectItems found last.
 */
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>True when the loot that the fighter went for has been taken.</summary>
public class AIDecisionLootedItems : AIDecision
{
    public AIDetectItems aIDetectItems = null!;

    /// <summary>
    /// WEAPON does not look at the target: anything held other than bare hands counts, wherever it
    /// came from.
    /// </summary>
    public override bool Decide() => aIDetectItems.Type switch
    {
        AI_LOOT_TYPE.NONE => false,
        AI_LOOT_TYPE.WEAPON => !aIDetectItems.IsUnarmed,
        AI_LOOT_TYPE.BOX => Loot<PickableLootBox>().IsAlive(out var box) && box.Picked,
        AI_LOOT_TYPE.POTION => Loot<PickablePotion>().IsAlive(out var potion) && potion.Picked,
        AI_LOOT_TYPE.EXP => Loot<PickableExp>().IsAlive(out var orb) && orb.Picked,
        _ => true,
    };

    private T? Loot<T>() where T : Pickable => Brain.Target != null ? Brain.Target.Get<T>() : null;
}
