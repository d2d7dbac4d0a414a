using KorvelEngine;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat.Addons;

/// <summary>Looks for the loot that the fighter needs: a weapon for bare hands, boxes and potions when hurt, else orbs.</summary>
public class AIDetectItems : AIDecisionNearestTarget
{
    public const string BareHands = "Punch";

    public RadiusDetectItem[] Radiuses = [];
    public bool shouldUseRandomRadius;

    /// <summary>Below this share of its health the fighter looks for healing.</summary>
    public float hpLoot = 0.5f;

    /// <summary>What the last decision found.</summary>
    public AI_LOOT_TYPE Type;

    public readonly Dictionary<AI_LOOT_TYPE, float> RadiusLookup = [];

    // Loot at the very edge of the ring is not worth the way.
    private const float RingMargin = 3;

    private WeaponHand _hand = null!;
    private RestrictedArea? _zone;

    public bool IsUnarmed => _hand.CurrentWeapon != null && _hand.CurrentWeapon.Name == BareHands;

    private bool IsHurt => hpLoot > Fighter.Health.CurrentHealth / Fighter.Health.MaximumHealth;

    public AI_LOOT_TYPE GetDetectTargetType() =>
        IsUnarmed ? AI_LOOT_TYPE.WEAPON : !IsHurt ? AI_LOOT_TYPE.EXP : Type == AI_LOOT_TYPE.BOX ? AI_LOOT_TYPE.POTION : AI_LOOT_TYPE.BOX;

    public override bool Decide()
    {
        Type = DetectTarget() ? KindOf(Brain.Target!) : AI_LOOT_TYPE.NONE;
        return Type != AI_LOOT_TYPE.NONE;
    }

    protected override void Initialize()
    {
        _hand = Fighter.GetAbility<WeaponHand>()!;
        _zone = Find.First<RestrictedArea>();
        if (!shouldUseRandomRadius) return;

        foreach (var radius in Radiuses) RadiusLookup.Add(radius.Type, Chance.Shared.Range(radius.Min, radius.Max));
    }

    protected override bool DetectTarget()
    {
        if (shouldUseRandomRadius) Radius = RadiusLookup[GetDetectTargetType()];
        return base.DetectTarget();
    }

    // Loot that it does not want must not hide the wanted loot behind it.
    protected override bool Accepts(SceneObject candidate) =>
        KindOf(candidate) != AI_LOOT_TYPE.NONE && (_zone == null || _zone.IsSafe(candidate.Position, RingMargin));

    private AI_LOOT_TYPE KindOf(SceneObject loot)
    {
        if (IsUnarmed && loot.Has<CustomPickableWeapon>()) return AI_LOOT_TYPE.WEAPON;
        if (!IsHurt) return loot.Has<PickableExp>() ? AI_LOOT_TYPE.EXP : AI_LOOT_TYPE.NONE;
        return loot.Has<PickableLootBox>() ? AI_LOOT_TYPE.BOX : loot.Has<PickablePotion>() ? AI_LOOT_TYPE.POTION : AI_LOOT_TYPE.NONE;
    }
}

public enum AI_LOOT_TYPE { NONE = 0, WEAPON = 1, BOX = 2, POTION = 3, EXP = 4 }

/// <summary>The range from which a fighter draws how far it looks for one kind of loot.</summary>
public record RadiusDetectItem(AI_LOOT_TYPE Type, float Min = 10, float Max = 25);
