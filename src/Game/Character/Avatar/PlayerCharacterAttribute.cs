/*
 * Runs the needs of the avatar that this program plays. Each frame takes a portion of game hours,
 * lets every need drift by it, applies the penalties of the empty ones, and then either kills the
 * avatar or lets it rest. Changes go through SetAttribute, which stores them in the character data
 * and reports a need that runs out. The speed and attack factors are not stored but worked out
 * anew each time.
 */
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// A player's needs: they change by the hour, and one that is used up slows, weakens or hurts. The values lie in the saved game; what
/// nothing has changed yet is at its start value.
/// </summary>
public class PlayerCharacterAttribute : Script
{
    public List<AttributeData> attributes = GameContent.Get().Attributes;

    /// <summary>
    /// Anything below this counts as used up, so a remainder of 0.004 is as good as zero.
    /// </summary>
    private const float Empty = 0.01f;
    /// <summary>
    /// Keeps the factors above zero even if an empty need multiplies them by 0.
    /// </summary>
    private const float LeastMult = 0.01f;

    // A bed is where one leaves the avatar for a while: what could make it faint stays at this share there.
    private const float AsleepShare = 0.25f;

    // About a second.
    private Portions _hours = new(0.0003f);

    private PlayerCharacter _character = null!;
    private float _moveSpeedMult = 1f;
    private float _attackMult = 1f;
    private bool _depleting;

    /// <summary>A need has just run out.</summary>
    public Signal<AttributeData> onDepleted { get; } = new();

    public PlayerCharacterData CharacterData => _character.Data;

    public PlayerCharacter GetCharacter() => _character;
    public float GetSpeedMult() => MathF.Max(_moveSpeedMult, LeastMult);
    public float GetAttackMult() => MathF.Max(_attackMult, LeastMult);

    /// <summary>One of them is used up, and that costs health.</summary>
    public bool IsDepletingHP() => _depleting;

    public bool IsUsedUp(AttributeData need) => GetAttributeValue(need.type) < Empty;

    /// <summary>
    /// A type that is neither saved nor listed in attributes gives 0.
    /// </summary>
    public float GetAttributeValue(AttributeType type) =>
        CharacterData.HasAttribute(type) ? CharacterData.GetAttributeValue(type) : GetAttribute(type)?.start_value ?? 0;

    public float GetAttributeMax(AttributeType type) => GetAttribute(type)?.max_value ?? 100;

    public AttributeData? GetAttribute(AttributeType type)
    {
        foreach (var need in attributes)
            if (need.type == type) return need;

        return null;
    }

    /// <summary>From what is worn and from what was eaten.</summary>
    public float GetBonusEffectTotal(BonusType type)
    {
        var total = CharacterData.GetTotalTimedBonus(type) + BonusAura.GetTotal(type, Position);
        foreach (var (_, entry) in _character.EquipData.items)
        {
            if (entry.GetItem() is not { } item) continue;

            foreach (var bonus in item.equip_bonus)
                if (bonus.type == type) total += bonus.value;
        }

        return total;
    }

    private static bool AreEnabled => TheGameplay.Get().playerAttributesEnabled;

    protected override void OnCreate() => _character = Get<PlayerCharacter>()!;

    protected override void OnFrame()
    {
        if (!AreEnabled || !_character.IsLocal || _character.IsDead() || TheGame.IsPausedNow()) return;

        var hours = _hours.Take(TheGame.HoursThisFrame());
        if (hours > 0)
            foreach (var need in attributes) Drift(need, hours);
        // Runs even when hours is 0, so the factors recover in the same frame in which a need is
        // refilled.
        SufferWhatIsEmpty(hours);

        // Checked after drift and penalties, so health lost in this frame counts, and sleep cannot
        // rescue an avatar that has run out.
        if (GetAttributeValue(AttributeType.Health) < Empty) _character.Kill();
        else if (_character.GetSleepTarget() is { } sleep) Rest(sleep, hours);
    }

    public void AddAttribute(AttributeType type, float value) => SetAttribute(type, GetAttributeValue(type) + value);

    public void SetAttribute(AttributeType type, float value)
    {
        // With needs switched off, adding and resetting do nothing either, as both end here.
        if (!AreEnabled) return;

        // Must be worked out before the new value is stored. Going from 0.5 to 0 raises the
        // signal, staying at 0 does not.
        var runsOut = value < Empty && GetAttributeValue(type) >= Empty;
        CharacterData.SetAttributeValue(type, value, GetAttributeMax(type));
        if (runsOut && GetAttribute(type) is { } need) onDepleted.Raise(need);
    }

    public void ResetAttribute(AttributeType type)
    {
        if (GetAttribute(type) is { } need) SetAttribute(type, need.start_value);
    }

    public void GainXP(int xp) => CharacterData.GainXP(xp);

    private void Drift(AttributeData need, float hours)
    {
        // The bonus is a rate per hour too: -2 with a bonus of 0.5 over 0.1 hours gives -0.15.
        var change = hours * (need.value_per_hour + GetBonusEffectTotal(BonusEffectData.GetAttributeBonusType(need.type)));
        // With a maximum of 100 the floor is 25: a sleeper at 25.3 due to lose 1 loses 0.3, and
        // one at 10 loses nothing.
        if (change < 0 && need.deplete_hp_loss < 0 && _character.IsSleeping())
            change = Math.Clamp(need.max_value * AsleepShare - GetAttributeValue(need.type), change, 0);

        AddAttribute(need.type, change);
    }

    private void SufferWhatIsEmpty(float hours)
    {
        _moveSpeedMult = 1f;
        _attackMult = 1f;
        _depleting = false;
        foreach (var need in attributes)
        {
            if (!IsUsedUp(need)) continue;

            // Penalties multiply: two empty needs at 0.5 each leave a quarter.
            _moveSpeedMult *= need.deplete_move_mult;
            _attackMult *= need.deplete_attack_mult;
            // A sleeper keeps the slower factors but loses no health.
            if (_character.IsSleeping()) continue;

            _depleting |= need.deplete_hp_loss < 0;
            AddAttribute(AttributeType.Health, hours * need.deplete_hp_loss);
        }
    }

    private void Rest(ActionSleep sleep, float hours)
    {
        AddAttribute(AttributeType.Health, hours * sleep.sleep_hp_hour);
        AddAttribute(AttributeType.Energy, hours * sleep.sleep_energy_hour);
        AddAttribute(AttributeType.Hunger, hours * sleep.sleep_hunger_hour);
        AddAttribute(AttributeType.Happiness, hours * sleep.sleep_hapiness_hour);
    }
}
