/*
 * Turns battle events into a cooldown shown on a touch button. The base class remembers the local
 * player and their weapon, and redraws the button in each frame from one stored Cooldown, which
 * computes the time left from the clock. Subclasses listen for the event of their action and call
 * Start. An override of OnCreate has to call the base, or there is neither button nor player.
 */
using Combat;
using Combat.Addons;
using Quorrin.Engine;
using Quorrin.Engine.Interface;

namespace KorvelEngine.Multiplayer;

/// <summary>Fills the ring of the touch button beside it while an action of the local player cools down.</summary>
public abstract class CooldownButton : Script
{
    /// <summary>
    /// Made once, so that no frame formats a number. The index is the second, and 0 is blank.
    /// </summary>
    private static readonly string[] s_seconds = [.. Enumerable.Range(0, 61).Select(second => second == 0 ? "" : $"{second}")];

    private Cooldown _cooldown;

    protected TouchButton Button { get; private set; } = null!;

    /// <summary>Null until the local player has spawned.</summary>
    protected Fighter? player { get; private set; }

    protected Weapon? playerWeapon { get; private set; }

    protected virtual bool ShowsSeconds => true;

    protected override void OnCreate()
    {
        Button = Get<TouchButton>()!;
        EventBus.Listen<PlayerSpawnedEvent>(this, spawned =>
        {
            if (spawned.isLocalPlayer) player = spawned.newlySpawnedPlayer.Get<Fighter>();
        });
        EventBus.Listen<CharacterChangeWeaponEvent>(this, changed =>
        {
            if (player == null || changed.Owner != player) return;

            // Set before the hook, since overrides read the new weapon from here.
            playerWeapon = changed.NewWeapon;
            OnWeaponChanged();
        });
    }

    protected override void OnFrame()
    {
        Button.Readiness = _cooldown.Readiness;
        // Rounded up, so 2.3 s left reads 3 and the text goes blank only at zero; 75 s is capped
        // at the last entry, 60.
        if (ShowsSeconds) Button.Text = s_seconds[Math.Min((int)MathF.Ceiling(_cooldown.SecondsLeft), s_seconds.Length - 1)];
    }

    protected virtual void OnWeaponChanged() { }

    /// <summary>
    /// Replaces a wait that still runs. Cooldown is internal, so a plain protected method of a
    /// public class could not take it.
    /// </summary>
    private protected void Start(Cooldown cooldown) => _cooldown = cooldown;
}

public class UIButtonFire : CooldownButton
{
    protected override bool ShowsSeconds => false;

    protected override void OnCreate()
    {
        base.OnCreate();
        EventBus.Listen<WeaponUseEvent>(this, used =>
        {
            if (used.Weapon == playerWeapon) Start(Cooldown.Of(used.Weapon));
        });
    }
}

public class UIDashSkillButton : CooldownButton
{
    /// <summary>
    /// Needs a spawned player who has the ability, so it is looked up at each dash and not in
    /// OnCreate.
    /// </summary>
    private FighterDash playerDash => player!.GetAbility<FighterDash>()!;

    protected override void OnCreate()
    {
        base.OnCreate();
        EventBus.Listen<UseDashSkillEvent>(this, dashed =>
        {
            if (dashed.Owner == player) Start(Cooldown.Of(playerDash.CooldownSeconds));
        });
    }
}

/// <summary>Shows a skill of the weapon in the hand. A new weapon comes with its skills ready.</summary>
public abstract class SkillButton<TUseEvent> : CooldownButton
{
    protected override void OnCreate()
    {
        base.OnCreate();
        EventBus.Listen<TUseEvent>(this, _ =>
        {
            if (playerWeapon != null) Start(Cooldown.Of(SecondsOf(playerWeapon)));
        });
    }

    protected override void OnWeaponChanged()
    {
        // Zero seconds give a readiness of 1 and no text. Without a living skill the icon before
        // it stays.
        Start(default);
        if (playerWeapon != null && SkillOf(playerWeapon).IsAlive(out var skill)) Button.Icon = skill.Icon;
    }

    protected abstract WeaponSkill? SkillOf(Weapon weapon);
    protected abstract float SecondsOf(Weapon weapon);
}

public class UIFirstSkillButton : SkillButton<UseFirstSkillEvent>
{
    protected override WeaponSkill? SkillOf(Weapon weapon) => weapon.FirstSkill;
    protected override float SecondsOf(Weapon weapon) => weapon.TimeBetweenFirstSkillUse;
}

public class UISecondSkillButton : SkillButton<UseSecondSkillEvent>
{
    protected override WeaponSkill? SkillOf(Weapon weapon) => weapon.SecondSkill;
    protected override float SecondsOf(Weapon weapon) => weapon.TimeBetweenSecondSkillUse;
}
