using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Gives a bonus to whoever is near it.</summary>
public class BonusAura : Script
{
    public BonusEffectData? effect;
    public float range = 5f;

    private static readonly List<BonusAura> s_auraList = Statics.List<BonusAura>();

    public static List<BonusAura> GetAll() => s_auraList;

    /// <summary>Of all auras that reach a place and are switched on.</summary>
    public static float GetTotal(BonusType type, Vector3 pos)
    {
        var total = 0f;
        foreach (var aura in s_auraList)
            if (aura.effect?.type == type && aura.IsActiveAndEnabled && Vector3.Distance(aura.Position, pos) < aura.range)
                total += aura.effect.value;

        return total;
    }

    protected override void OnCreate() => s_auraList.Add(this);
    protected override void OnDestroy() => s_auraList.Remove(this);
}
