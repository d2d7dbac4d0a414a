/*
 * Passes requests for weapon skills on to the weapon in hand, and stops that weapon when the
 * fighter is no longer in its normal state. Players come in through HandleInput, which checks
 * buttons and level; the computer calls HandleUseWeaponSkill. Both need permission, a normal state
 * and a weapon. Initialize has to run first, as it looks up the weapon hand and the skill ability
 * that the rest reads.
 */
namespace Combat.Addons;

/// <summary>Starts the held weapon's skills: for a player by two buttons once the level allows it, for the computer when it asks.</summary>
public class CharacterUseWeaponSkill : FighterAbility
{
    public int levelToUnlockFirstSkill = 3;
    public int levelToUnlockSecondSkill = 5;

    private WeaponHand _characterHandleWeapon = null!;
    private CharacterSkill _characterSkill = null!;

    private Weapon? CurrentWeapon => _characterHandleWeapon.CurrentWeapon;
    private bool CanUseSkills => IsPermitted && IsNormal && CurrentWeapon != null;

    public CustomInputManager? GetCustomInputManager() => Fighter.Input as CustomInputManager;

    /// <summary>
    /// Any index other than 1 gets the level of the second skill.
    /// </summary>
    public int GetLevelUnlockSkill(int index) => index == 1 ? levelToUnlockFirstSkill : levelToUnlockSecondSkill;

    public override void HandleInput()
    {
        var input = GetCustomInputManager();
        if (!CanUseSkills || input == null) return;

        var level = _characterSkill.currentLevel;
        // The two buttons are tested independently, so both starts are called if both go down in
        // one frame.
        if (input.FirstSkillButton.IsDown && level >= levelToUnlockFirstSkill) CurrentWeapon!.WeaponFirstSkillInputStart();
        if (input.SecondSkillButton.IsDown && level >= levelToUnlockSecondSkill) CurrentWeapon!.WeaponSecondSkillInputStart();
    }

    /// <summary>For the computer, which looks at its level itself.</summary>
    public void HandleUseWeaponSkill(int indexSkill)
    {
        if (!CanUseSkills) return;

        if (indexSkill == 1) CurrentWeapon!.AIWeaponFirstSkillInputStart();
        if (indexSkill == 2) CurrentWeapon!.AIWeaponSecondSkillInputStart();
    }

    public override void ProcessAbility() => HandleCharacterState();

    public void HandleCharacterState()
    {
        if (!IsNormal) WeaponSkillsStop();
    }

    /// <summary>Stops the weapon where it may be stopped; a running skill finishes.</summary>
    public void WeaponSkillsStop()
    {
        var weapon = CurrentWeapon;
        // A reload isn't broken off here.
        if (!IsPermitted || weapon == null || weapon.IsReloading) return;

        // The two delays end only if the weapon allows it, and the waits for a skill to finish are
        // left to run out. A state not named here is stopped, so a new state that must run on
        // needs its own line.
        var canStop = weapon.State.Current switch
        {
            WeaponState.Idle or WeaponState.Use => false,
            WeaponState.WeaponWaitUntilFirstSkillFinish or WeaponState.WeaponWaitUntilSecondSkillFinish => false,
            WeaponState.DelayBeforeUse => weapon.CanInterruptDelayBeforeUse,
            WeaponState.DelayBetweenUses => weapon.CanInterruptDelayBetweenUses,
            _ => true,
        };
        if (canStop) ForceStop();
    }

    /// <summary>
    /// Skips the checks of WeaponSkillsStop, and plays the feedback even with no weapon in hand.
    /// </summary>
    public void ForceStop()
    {
        StopFeedback?.Play(Position);
        if (CurrentWeapon != null) CurrentWeapon.TurnOff();
    }

    protected override void Initialize()
    {
        _characterHandleWeapon = Fighter.GetAbility<WeaponHand>()!;
        _characterSkill = Fighter.GetAbility<CharacterSkill>()!;
    }
}
