using System.Numerics;
using Quorrin.Engine;
using Quorrin.Engine.Animation;
using Quorrin.Maths;

namespace Combat;

/// <summary>What can be hurt, healed and killed.</summary>
public class Health : Script
{
    public float CurrentHealth;
    public float InitialHealth = 100;
    public float MaximumHealth = 100;

    /// <summary>Can be neither hurt nor killed.</summary>
    public bool IsImmune;

    /// <summary>Cannot be hurt.</summary>
    public bool IsInvulnerable;

    /// <summary>Makes this a part of a larger whole: damage and healing go to the master, and it is the master who dies.</summary>
    public Health? MasterHealth;

    /// <summary>Gets the triggers "Damage" and "Death", and a "DeathIndex" from 1 to 3 to choose among death clips.</summary>
    public Animator? TargetAnimator;

    public int PointsWhenDestroyed;
    public float KnockbackMultiplier = 1;

    /// <summary>Who hurts this takes no damage from doing so.</summary>
    public bool PreventsSelfDamage;

    /// <summary>The damage feedback gets the damage as its intensity, in the place of 1.</summary>
    public bool IsFeedbackProportional;

    public bool DisablesChildCollidersOnDeath;
    public int? LayerOnDeath;
    public bool ChangesChildLayersOnDeath;
    public bool HidesModelOnDeath;
    public bool DestroysOnDeath = true;
    public float SecondsBeforeDestruction;
    public FeedbackList? DamageFeedback;
    public FeedbackList? DeathFeedback;

    private const int DeathClipCount = 3;

    private readonly List<(DamageType? Type, Routine Routine)> _interruptible = [];
    private List<Collider> _switchedOff = [];
    private int _livingLayer;
    private double _invincibleUntil;
    private double _destroyAt = double.PositiveInfinity;

    public Signal OnHit { get; } = new();
    public Signal OnDeath { get; } = new();

    /// <summary>Null on a thing that is no fighter.</summary>
    public Fighter? Fighter { get; private set; }

    public float LastDamage { get; private set; }
    public Vector3 LastDamageDirection { get; private set; }
    public SceneObject? LastInstigator { get; private set; }
    public bool IsDead { get; private set; }

    /// <summary>For how many seconds the last hit asked the model to flicker.</summary>
    public float LastFlickerDuration { get; private set; }

    public bool CanTakeDamage => Enabled && !IsDead && !IsImmune && !IsInvulnerable && Time.Now >= _invincibleUntil && Match.RunsRules
        && (MasterHealth == null || MasterHealth.CanTakeDamage);

    /// <summary>The health whose values count: the master, or this one.</summary>
    protected Health Holder => MasterHealth != null ? MasterHealth.Holder : this;

    protected override void OnCreate()
    {
        Fighter = Get<Fighter>();
        InitializeCurrentHealth();
    }

    protected override void OnFrame()
    {
        if (Time.Now >= _destroyAt) Object.Destroy();
    }

    public virtual void InitializeCurrentHealth()
    {
        if (MasterHealth != null) CopyFromMaster();
        else Change(InitialHealth);
    }

    public virtual void ResetHealthToMaxHealth() => Change(MaximumHealth);

    public virtual void ReceiveHealth(float health, SceneObject? instigator)
    {
        if (MasterHealth != null) MasterHealth.ReceiveHealth(health, instigator);
        else Change(Math.Clamp(CurrentHealth + health, 0, MaximumHealth));
        CopyFromMaster();
    }

    /// <summary>Announces a value that the caller has assigned.</summary>
    public virtual void SetHealth(float newValue) => EventBus.Raise(new HealthChangeEvent(this, newValue));

    public void MakeInvincibleFor(float seconds) => _invincibleUntil = Math.Max(_invincibleUntil, Time.Now + seconds);

    /// <summary>One hit. Without an instigator nothing happens.</summary>
    public void Damage(float damage, SceneObject? instigator, float flickerDuration = 0, float invincibilityDuration = 0,
        Vector3 damageDirection = default, List<TypedDamage>? typedDamages = null)
    {
        if (!CanTakeDamage || instigator == null) return;

        damage = RollDamage(damage, typedDamages);
        var previousHealth = Holder.Deduct(damage, instigator);
        CopyFromMaster();
        LastFlickerDuration = flickerDuration;
        if (invincibilityDuration > 0) MakeInvincibleFor(invincibilityDuration);
        ShowHit(damage, instigator, damageDirection, previousHealth);
        if (Fighter != null && typedDamages != null)
            foreach (var typed in typedDamages) typed.Afflict(Fighter);
        if (CurrentHealth <= 0) Holder.Kill(instigator);
    }

    /// <summary>Raises the events of a hit that was already deducted, here or on a server.</summary>
    public void ShowHit(float damage, SceneObject? instigator, Vector3 damageDirection, float previousHealth)
    {
        LastDamage = damage;
        LastDamageDirection = damageDirection;
        LastInstigator = instigator;
        OnHit.Raise();
        EventBus.Raise(new DamageTakenEvent(Fighter, instigator, CurrentHealth, damage, previousHealth));
        if (TargetAnimator != null) TargetAnimator.SetTrigger("Damage");
        DamageFeedback?.Play(Position, IsFeedbackProportional ? damage : 1);
    }

    /// <summary>The same hit a number of times, the first at once.</summary>
    public virtual void DamageOverTime(float damage, SceneObject? instigator, float flickerDuration, float invincibilityDuration,
        Vector3 damageDirection, List<TypedDamage>? typedDamages, int amountOfRepeats, float durationBetweenRepeats, bool interruptible,
        DamageType? damageType) =>
        RepeatDamage(() => Damage(damage, instigator, flickerDuration, invincibilityDuration, damageDirection, typedDamages),
            amountOfRepeats, durationBetweenRepeats, interruptible, damageType);

    public void InterruptDamageOverTime(DamageType? damageType)
    {
        foreach (var (type, routine) in _interruptible)
            if (type == damageType) routine.Stop();
    }

    /// <summary>Kills once; the dead and the immune are left alone.</summary>
    public void Kill(SceneObject? instigator = null)
    {
        if (IsImmune || IsDead) return;

        IsDead = true;
        StopRoutines();
        if (Fighter != null)
        {
            Fighter.Condition.Change(FighterCondition.Dead);
            Fighter.Reset();
            if (Fighter.IsPlayer) MatchEvent.Trigger(MatchEventType.PlayerDeath, Fighter);
        }

        Empty();
        DeathFeedback?.Play(Position);
        OnKilled(instigator);
        AnimateDeath();
        StopColliding();
        OnDeath.Raise();
        EventBus.Raise(new LifeEvent(this, LifeEventType.Death));
        if (HidesModelOnDeath && Fighter != null) Fighter.Model.SetActive(false);
        if (!DestroysOnDeath) return;

        if (SecondsBeforeDestruction > 0) _destroyAt = Time.Now + SecondsBeforeDestruction;
        else Object.Destroy();
    }

    public void Revive()
    {
        if (!IsDead) return;

        IsDead = false;
        _destroyAt = double.PositiveInfinity;
        if (Fighter != null)
        {
            Fighter.Condition.Change(FighterCondition.Normal);
            Fighter.Body.SetSolid(true);
            if (HidesModelOnDeath) Fighter.Model.SetActive(true);
        }

        if (Fighter == null && Get<Collider>().IsAlive(out var own)) own.Enabled = true;
        _switchedOff.ForEach(static collider => collider.Enabled = true);
        if (LayerOnDeath != null) SetLayer(_livingLayer);
        InitializeCurrentHealth();
        EventBus.Raise(new LifeEvent(this, LifeEventType.Revive));
    }

    /// <summary>Takes the damage off and returns the health before.</summary>
    protected virtual float Deduct(float damage, SceneObject instigator)
    {
        var previous = CurrentHealth;
        Change(MathF.Max(0, CurrentHealth - damage));
        return previous;
    }

    /// <summary>Raises no events. Does nothing without a master.</summary>
    protected virtual void CopyFromMaster()
    {
        if (MasterHealth != null) CurrentHealth = Holder.CurrentHealth;
    }

    protected virtual void Empty() => Change(0);

    /// <summary>After the death feedback, before the event of the death.</summary>
    protected virtual void OnKilled(SceneObject? instigator)
    {
        if (PointsWhenDestroyed != 0) EventBus.Raise(new AddPointsEvent(PointsWhenDestroyed));
    }

    protected static float RollDamage(float damage, List<TypedDamage>? typedDamages)
    {
        if (typedDamages == null) return damage;

        foreach (var typed in typedDamages) damage += typed.Roll();
        return damage;
    }

    protected void RepeatDamage(Action hit, int times, float secondsBetween, bool interruptible, DamageType? damageType)
    {
        var routine = StartRoutine(async () =>
        {
            for (var i = 0; i < times; i++)
            {
                hit();
                await Wait.Seconds(secondsBetween);
            }
        });
        _interruptible.RemoveAll(static entry => !entry.Routine.IsRunning);
        if (interruptible) _interruptible.Add((damageType, routine));
    }

    private void AnimateDeath()
    {
        if (TargetAnimator == null) return;

        TargetAnimator.SetTrigger("Death");
        TargetAnimator.Set("DeathIndex", Chance.Shared.Range(1, DeathClipCount + 1));
    }

    private void StopColliding()
    {
        if (Fighter != null) Fighter.Body.SetSolid(false);
        else if (Get<Collider>().IsAlive(out var own)) own.Enabled = false;

        if (DisablesChildCollidersOnDeath)
        {
            _switchedOff = Object.GetAllBelow<Collider>().FindAll(static collider => collider.Enabled);
            _switchedOff.ForEach(static collider => collider.Enabled = false);
        }

        _livingLayer = Object.Layer;
        if (LayerOnDeath is { } layer) SetLayer(layer);
    }

    private void SetLayer(int layer)
    {
        if (ChangesChildLayersOnDeath) Object.SetLayerOfAll(layer);
        else Object.Layer = layer;
    }

    private void Change(float health)
    {
        CurrentHealth = health;
        SetHealth(health);
    }
}
