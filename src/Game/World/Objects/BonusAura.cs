using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Gives a bonus to whoever is near it.</summary>
public class BonusAura : Script
{
    public BonusEffectData? effect;
    public float range = 5f;

    private static readonly List<BonusAura> aura_list = Statics.List<BonusAura>();

    public static List<BonusAura> GetAll() => aura_list;

    /// <summary>Of all auras that reach a place and are switched on.</summary>
    public static float GetTotal(BonusType type, Vector3 pos)
    {
        var total = 0f;
        foreach (var aura in aura_list)
            if (aura.effect?.type == type && aura.IsActiveAndEnabled && Vector3.Distance(aura.Position, pos) < aura.range)
                total += aura.effect.value;

        return total;
    }

    protected override void OnCreate() => aura_list.Add(this);
    protected override void OnDestroy() => aura_list.Remove(this);
}
