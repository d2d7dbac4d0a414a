/*
 * Runs two skills on the state machine that also drives attacks and reloads. A request moves the
 * weapon to a use state; StepSkills, the last step of the late frame, then executes the skill,
 * starts its cooldown and moves on to a waiting state. When the execution time is over the weapon
 * is turned off, and the attack step brings it back to idle in the next frame. Requests for a
 * player also turn the owner to the aim and raise an event.
 */
using Combat.Addons;
using Quorrin.Engine;

namespace Combat;

// The two skills of a weapon: who may start them when, their cooldowns and their states.
public abstract partial class Weapon
{
    public WeaponSkill? FirstSkill;
    public WeaponSkill? SecondSkill;

    /// <summary>Seconds from one start to the next.</summary>
    public float TimeBetweenFirstSkillUse = 6;
    public float TimeBetweenSecondSkillUse = 10;

    /// <summary>Flags of the owner's animator that are true in the frame in which the skill starts. Empty sets none.</summary>
    public string FirstSkillUseAnimationParameter = "";
    public string SecondSkillUseAnimationParameter = "";

    public FeedbackList? FirstSkillUsedFeedback;
    public FeedbackList? SecondSkillUsedFeedback;

    /// <summary>
    /// Both cooldowns start at 0, so the skills are ready at once.
    /// </summary>
    private float _delayBetweenFirstSkillUsesCounter;
    private float _delayBetweenSecondSkillUsesCounter;
    private float _timeUntilFirstSkillFinishCounter;
    private float _timeUntilSecondSkillFinishCounter;

    public bool IsFirstSkillRunning => State.Current == WeaponState.WeaponWaitUntilFirstSkillFinish;
    public bool IsSecondSkillRunning => State.Current == WeaponState.WeaponWaitUntilSecondSkillFinish;

    /// <summary>Seconds of cooldown left; it comes to rest just below 0.</summary>
    public float GetDelayBetweenFirstSkillUsesCounter() => _delayBetweenFirstSkillUsesCounter;
    public float GetDelayBetweenSecondSkillUsesCounter() => _delayBetweenSecondSkillUsesCounter;

    public void ReSetDelayBetweenFirstSkillUsesCounter() => _delayBetweenFirstSkillUsesCounter = TimeBetweenFirstSkillUse;
    public void ReSetDelayBetweenSecondSkillUsesCounter() => _delayBetweenSecondSkillUsesCounter = TimeBetweenSecondSkillUse;

    /// <summary>
    /// SetOwner does not pass the owner on to the skills, so this is a separate call.
    /// </summary>
    public void SetSkillsOwner(Fighter newOwner)
    {
        if (FirstSkill != null) FirstSkill.SetOwner(newOwner);
        if (SecondSkill != null) SecondSkill.SetOwner(newOwner);
    }

    public void WeaponFirstSkillInputStart()
    {
        // Idle is not asked for, so a skill can replace an attack that is still in its delay,
        // which is then not carried out.
        if (!IsFirstSkillRunning && !IsSecondSkillRunning && _delayBetweenFirstSkillUsesCounter <= 0) TurnWeaponFirstSkillOn();
    }

    public void WeaponSecondSkillInputStart()
    {
        if (!IsFirstSkillRunning && !IsSecondSkillRunning && _delayBetweenSecondSkillUsesCounter <= 0) TurnWeaponSecondSkillOn();
    }

    /// <summary>The computer may start one skill while the other runs.</summary>
    public void AIWeaponFirstSkillInputStart()
    {
        if (!IsFirstSkillRunning && _delayBetweenFirstSkillUsesCounter <= 0) AITurnWeaponFirstSkillOn();
    }

    public void AIWeaponSecondSkillInputStart()
    {
        if (!IsSecondSkillRunning && _delayBetweenSecondSkillUsesCounter <= 0) AITurnWeaponSecondSkillOn();
    }

    /// <summary>
    /// Does not look at the cooldown, which the input method has done. A missing skill leaves the
    /// state alone, and StepSkills relies on that when it uses the skill without a null check.
    /// </summary>
    public void TurnWeaponFirstSkillOn()
    {
        if (FirstSkill == null) return;

        FaceAim();
        UseFirstSkillEvent.Trigger();
        State.Change(WeaponState.WeaponFirstSkillUse);
    }

    public void TurnWeaponSecondSkillOn()
    {
        if (SecondSkill == null) return;

        FaceAim();
        UseSecondSkillEvent.Trigger();
        State.Change(WeaponState.WeaponSecondSkillUse);
    }

    public void AITurnWeaponFirstSkillOn()
    {
        if (FirstSkill != null) State.ChangeStateForUsingSkill(WeaponState.WeaponFirstSkillUse);
    }

    public void AITurnWeaponSecondSkillOn()
    {
        if (SecondSkill != null) State.ChangeStateForUsingSkill(WeaponState.WeaponSecondSkillUse);
    }

    /// <summary>
    /// Called by StepSkills, which then sets the cooldown and the state; calling it alone executes
    /// the skill without either.
    /// </summary>
    public void WeaponFirstSkillUse()
    {
        TriggerWeaponFirstSkillUsedFeedback();
        FirstSkill!.Execute();
        EventBus.Raise(new WeaponSkillUseEvent(this, 1));
    }

    public void WeaponSecondSkillUse()
    {
        TriggerWeaponSecondSkillUsedFeedback();
        SecondSkill!.Execute();
        EventBus.Raise(new WeaponSkillUseEvent(this, 2));
    }

    public void TriggerWeaponFirstSkillUsedFeedback() => FirstSkillUsedFeedback?.Play(Position);
    public void TriggerWeaponSecondSkillUsedFeedback() => SecondSkillUsedFeedback?.Play(Position);

    private void StepSkills()
    {
        // Counted down before the switch, so a cooldown set below keeps its full length until the
        // next frame. At exactly 0 it still loses one step: with frames of 0.25 it goes from 0 to
        // -0.25 and rests there.
        if (_delayBetweenFirstSkillUsesCounter >= 0) _delayBetweenFirstSkillUsesCounter -= Time.Delta;
        if (_delayBetweenSecondSkillUsesCounter >= 0) _delayBetweenSecondSkillUsesCounter -= Time.Delta;

        switch (State.Current)
        {
            case WeaponState.WeaponFirstSkillUse:
                WeaponFirstSkillUse();
                // The cooldown includes the execution: with 6 seconds and a skill that takes 1.5,
                // about 4.5 are left when it ends. An interruption before this step costs no
                // cooldown.
                ReSetDelayBetweenFirstSkillUsesCounter();
                _timeUntilFirstSkillFinishCounter = FirstSkill!.ExecutionTime;
                WaitFor(FirstSkill, WeaponState.WeaponWaitUntilFirstSkillFinish);
                break;
            case WeaponState.WeaponSecondSkillUse:
                WeaponSecondSkillUse();
                ReSetDelayBetweenSecondSkillUsesCounter();
                _timeUntilSecondSkillFinishCounter = SecondSkill!.ExecutionTime;
                WaitFor(SecondSkill, WeaponState.WeaponWaitUntilSecondSkillFinish);
                break;
            case WeaponState.WeaponWaitUntilFirstSkillFinish:
                // One case runs in a frame, so even a skill with an ExecutionTime of 0 waits until
                // the next frame before it ends.
                _timeUntilFirstSkillFinishCounter -= Time.Delta;
                if (_timeUntilFirstSkillFinishCounter <= 0) TurnOff();
                break;
            case WeaponState.WeaponWaitUntilSecondSkillFinish:
                _timeUntilSecondSkillFinishCounter -= Time.Delta;
                if (_timeUntilSecondSkillFinishCounter <= 0) TurnOff();
                break;
        }
    }

    private void WaitFor(WeaponSkill skill, WeaponState waiting)
    {
        State.Change(waiting);
        if (Owner != null) Owner.SetConditionFor(FighterCondition.UsingSkill, skill.ExecutionTime, resetForces: true);
    }

    /// <summary>
    /// Runs on each change of state, so the flag set by a use state falls when StepSkills moves on
    /// to waiting. OnDestroy passes Idle to clear both.
    /// </summary>
    private void SetSkillFlags(WeaponState state)
    {
        SetFlag(FirstSkillUseAnimationParameter, state == WeaponState.WeaponFirstSkillUse);
        SetFlag(SecondSkillUseAnimationParameter, state == WeaponState.WeaponSecondSkillUse);
    }

    private void SetFlag(string parameter, bool value)
    {
        // There is no animator before SetOwner has run or when the owner's model has none.
        if (parameter.Length > 0 && _ownerAnimator != null) _ownerAnimator.Set(parameter, value);
    }
}

/// <summary>A player's weapon turned its first skill on.</summary>
public record struct UseFirstSkillEvent
{
    /// <summary>
    /// Comes with the request; WeaponSkillUseEvent follows when the skill is executed.
    /// </summary>
    public static void Trigger() => EventBus.Raise(new UseFirstSkillEvent());
}

/// <summary>A player's weapon turned its second skill on.</summary>
public record struct UseSecondSkillEvent
{
    public static void Trigger() => EventBus.Raise(new UseSecondSkillEvent());
}
