using Quorrin.Engine;
using Quorrin.Engine.Animation;

namespace Combat;

/// <summary>
/// The states and delays of an attack. Subclasses say what a use does; the two skills are in the other half of the class.
/// </summary>
public abstract partial class Weapon : Script
{
    public WeaponTypes WeaponType;
    public string WeaponID = "";

    /// <summary>In seconds, as is the next.</summary>
    public float DelayBeforeUse;
    public float TimeBetweenUses = 1;

    public bool CanInterruptDelayBeforeUse = true;
    public bool CanInterruptDelayBetweenUses;

    /// <summary>A weapon with 0 cannot be reloaded.</summary>
    public float ReloadSeconds;

    /// <summary>An impact on the owner at each use, backwards.</summary>
    public float RecoilForce;

    /// <summary>The distance at which the computer likes to use it.</summary>
    public float PreferredRange = 1.5f;

    /// <summary>Played when an attack begins.</summary>
    public FeedbackList? StartFeedback;

    public FeedbackList? UsedFeedback;

    private FighterFacing? _facing;
    private Animator? _ownerAnimator;
    private float _untilUse;
    private float _untilReady;
    private float _untilReloaded;

    public StateMachine<WeaponState> State { get; } = new();
    public Fighter? Owner { get; private set; }
    public WeaponHand? Hand { get; private set; }
    public WeaponAim Aim { get; private set; } = null!;

    public bool IsIdle => State.Current == WeaponState.Idle;
    public bool IsReloading => State.Current is WeaponState.ReloadStart or WeaponState.Reload or WeaponState.ReloadStop;

    protected override void OnCreate()
    {
        Aim = Get<WeaponAim>()!;
        State.Changed.Add(SetSkillFlags);
    }

    protected override void OnLateFrame()
    {
        if (Time.Delta <= 0) return;

        _untilReady -= Time.Delta;
        StepAttack();
        StepReload();
        StepSkills();
    }

    protected override void OnDestroy() => SetSkillFlags(WeaponState.Idle);

    public virtual void SetOwner(Fighter newOwner, WeaponHand handleWeapon)
    {
        Owner = newOwner;
        Hand = handleWeapon;
        _facing = newOwner.GetAbility<FighterFacing>();
        _ownerAnimator = newOwner.Model.GetBelow<Animator>();
    }

    /// <summary>False while it is busy, and until the time between uses is over, however the last attack ended.</summary>
    public bool TryAttack()
    {
        if (!IsIdle || _untilReady > 0) return false;

        FaceAim();
        State.Change(WeaponState.Start);
        return true;
    }

    /// <summary>Keeps an idle weapon busy for <see cref="ReloadSeconds"/>.</summary>
    public void Reload()
    {
        if (IsIdle && ReloadSeconds > 0) State.Change(WeaponState.ReloadStart);
    }

    public void TurnOff()
    {
        if (!IsIdle) State.Change(WeaponState.Stop);
    }

    /// <summary>Also ends what an attack or a skill has begun.</summary>
    public virtual void Interrupt()
    {
        if (FirstSkill != null) FirstSkill.Cancel();
        if (SecondSkill != null) SecondSkill.Cancel();
        State.Change(WeaponState.Interrupted);
    }

    public virtual void WeaponUse()
    {
        ApplyRecoil();
        UsedFeedback?.Play(Position);
        EventBus.Raise(new WeaponUseEvent(this));
    }

    protected virtual void ApplyRecoil()
    {
        if (RecoilForce > 0 && Owner != null) Owner.Body.Impact(-Owner.Forward, RecoilForce);
    }

    // A player's attack goes where they pointed, however they stood; the computer has to turn first.
    private void FaceAim()
    {
        if (_facing != null && Owner!.IsPlayer) _facing.Face(Aim.Direction);
    }

    // One frame may lead through several states, so that an attack without delay begins in the frame of the click.
    private void StepAttack()
    {
        if (State.Current == WeaponState.Start)
        {
            StartFeedback?.Play(Position);
            _untilUse = DelayBeforeUse;
            State.Change(WeaponState.DelayBeforeUse);
        }

        if (State.Current == WeaponState.DelayBeforeUse)
        {
            _untilUse -= Time.Delta;
            if (_untilUse <= 0) State.Change(WeaponState.Use);
        }

        if (State.Current == WeaponState.Use)
        {
            WeaponUse();
            _untilReady = TimeBetweenUses;
            State.Change(WeaponState.DelayBetweenUses);
        }

        if (State.Current == WeaponState.DelayBetweenUses && _untilReady <= 0) TurnOff();
        if (State.Current is WeaponState.Stop or WeaponState.Interrupted) State.Change(WeaponState.Idle);
    }

    private void StepReload()
    {
        if (State.Current == WeaponState.ReloadStart)
        {
            _untilReloaded = ReloadSeconds;
            State.Change(WeaponState.Reload);
        }

        if (State.Current == WeaponState.Reload)
        {
            _untilReloaded -= Time.Delta;
            if (_untilReloaded <= 0) State.Change(WeaponState.ReloadStop);
        }

        if (State.Current == WeaponState.ReloadStop) State.Change(WeaponState.Idle);
    }
}

public enum WeaponTypes { Punch = 0, Bow = 1, Spear = 2, Staff = 3, Sword = 4 }

public enum WeaponState
{
    Idle = 0,
    Start = 1,
    DelayBeforeUse = 2,
    Use = 3,
    DelayBetweenUses = 4,
    Stop = 5,
    ReloadStart = 6,
    Reload = 7,
    ReloadStop = 8,
    Interrupted = 10,
    WeaponFirstSkillUse = 11,
    WeaponSecondSkillUse = 12,
    WeaponWaitUntilFirstSkillFinish = 13,
    WeaponWaitUntilSecondSkillFinish = 14,
}
