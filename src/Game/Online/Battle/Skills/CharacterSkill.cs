/*
 * Sorts a fighter's skills by what they modify and applies each kind at its own time. Player
 * modifiers act once, when added; weapon modifiers act on the weapon in hand and again when the
 * weapon changes; projectile modifiers wait until ApplyModifierToDamageOnTouch gets a target.
 * Apart from that, a new level raises the fighter's health. Initialize must run before weapon
 * skills are added, as it sets _hand.
 */
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Keeps the skills that a fighter has taken and applies them, and gives the health that comes with a new level.</summary>
public class CharacterSkill : FighterAbility
{
    public const float HealthPerLevel = 20;

    public int currentLevel = 1;
    public FeedbackList? LevelUpFeedback;

    public readonly List<IPlayerModifier> playerModifiers = [];
    public readonly List<IWeaponModifier> weaponModifiers = [];
    public readonly List<IProjectileModifier> damageOnTouchModifiers = [];

    private WeaponHand _hand = null!;
    /// <summary>
    /// The weapon that OnWeaponChanged treated last; a repeated event for it must not apply the
    /// modifiers twice.
    /// </summary>
    private Weapon? _modified;

    public Signal<ISkillModifier> SkillAdded { get; } = new();

    public int GetCurrentLevel() => currentLevel;

    public void AddSkill(ISkillModifier? newSkill)
    {
        // The first matching case wins, so a skill of several kinds is handled as one only. Null
        // falls to the default and raises no signal.
        switch (newSkill)
        {
            case IPlayerModifier forFighter: AddCharacterSkill(forFighter); break;
            case IWeaponModifier forWeapon: AddWeaponSkill(forWeapon); break;
            case IProjectileModifier forAttacks: damageOnTouchModifiers.Add(forAttacks); break;
            default: return;
        }

        SkillAdded.Raise(newSkill);
    }

    public void AddCharacterSkill(IPlayerModifier newPlayerSkill)
    {
        newPlayerSkill.Apply(Fighter.Object);
        playerModifiers.Add(newPlayerSkill);
    }

    public void AddWeaponSkill(IWeaponModifier newWeaponSkill)
    {
        // Without a weapon the skill is only stored, and OnWeaponChanged applies it once there is
        // one.
        if (_hand.CurrentWeapon != null) newWeaponSkill.Apply(_hand.CurrentWeapon.Object);
        weaponModifiers.Add(newWeaponSkill);
    }

    /// <summary>For a projectile or a melee area that has just been reset to its base values.</summary>
    public void ApplyModifierToDamageOnTouch(SceneObject target)
    {
        foreach (var modifier in damageOnTouchModifiers) modifier.Apply(target);
    }

    protected override void Initialize()
    {
        _hand = Fighter.GetAbility<WeaponHand>()!;
        EventBus.Listen<CharacterLevelEvent>(this, OnLevel);
        EventBus.Listen<CharacterChangeWeaponEvent>(this, OnWeaponChanged);
    }

    private void OnLevel(CharacterLevelEvent level)
    {
        if (level.Owner != Fighter.Object || level.CurrentLevel == currentLevel) return;

        var health = (CustomHealth)Fighter.Health;
        // The maximum rises before the clamp so that the gain has room: 100 of 100 becomes 120 of
        // 120, and 50 of 100 becomes 70 of 120. The shield is passed on unchanged.
        health.MaximumHealth += HealthPerLevel;
        health.SetForHPShield(health.ClampHP(health.CurrentHealth + HealthPerLevel), health.CurrentShield);
        currentLevel = level.CurrentLevel;
        LevelUpFeedback?.Play(Position);
    }

    private void OnWeaponChanged(CharacterChangeWeaponEvent changed)
    {
        if (changed.Owner != Fighter || _hand.CurrentWeapon == null || _hand.CurrentWeapon == _modified) return;

        _modified = _hand.CurrentWeapon;
        foreach (var modifier in weaponModifiers) modifier.Apply(_hand.CurrentWeapon.Object);
    }
}
