/*
 * Keeps health and shield together and works out how both share one label. Nearly all changes go
 * through SetForHPShield, which stores both values before it announces them, health first, because
 * the shield's segment starts where the health's ends. Damage arrives in Deduct, which sends it
 * through the shield or past it. A health with a master passes gifts on to it and copies the
 * result back. On death the event goes out first, and the killer is then rewarded where the match
 * runs its rules.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>Health with a shield in front of it, which only the ring gets past. It also rewards the killer.</summary>
public class CustomHealth : Health
{
    public FeedbackList? regenHealthFeedbacks;
    public FeedbackList? regenShieldFeedbacks;
    public int ExpWhenDestroyed;

    /// <summary>The killer gets back this percentage of their own maximum health.</summary>
    public int HPWhenDestroyed;

    public float InitialShield;
    public float MaximumShield = 50;
    public float CurrentShield;

    /// <summary>The share of a health label that a full shield takes.</summary>
    public float PercentageShieldUI = 0.2f;

    public float CurrentHPForUI;

    /// <summary>Where the shield's segment ends on the label.</summary>
    public float CurrentShieldForUI;

    /// <summary>Instigators on these layers ignore the shield.</summary>
    public int layerRing;

    public Signal<float> Healed { get; } = new();
    public Signal<float> Shielded { get; } = new();

    public float LastHeal { get; private set; }
    public float LastShield { get; private set; }

    /// <summary>
    /// With a maximum of 50, a shield of 50 takes 0.2 of the label and one of 25 takes 0.1.
    /// Answering zero first also avoids dividing zero by zero when the maximum is 0.
    /// </summary>
    private float ShieldShare => CurrentShield == 0 ? 0 : CurrentShield / MaximumShield * PercentageShieldUI;

    public override void InitializeCurrentHealth()
    {
        if (MasterHealth != null) CopyFromMaster();
        else SetForHPShield(InitialHealth, InitialShield);
    }

    /// <summary>
    /// The shield goes back to its initial value, not to its maximum.
    /// </summary>
    public override void ResetHealthToMaxHealth() => SetForHPShield(MaximumHealth, InitialShield);

    public override void SetHealth(float newValue)
    {
        // Makes room for the shield: 50 health beside a full shield is drawn as 40. It reads
        // CurrentHealth, which SetForHPShield has stored before this call.
        CurrentHPForUI = CurrentHealth * (1 - ShieldShare);
        base.SetHealth(newValue);
    }

    public void SetShield()
    {
        // Builds on the value that SetHealth has just worked out. With 50 of 100 health and a full
        // shield, the segment runs from 40 to 60.
        CurrentShieldForUI = CurrentHPForUI + MaximumHealth * ShieldShare;
        ShieldChangeEvent.Trigger(this, CurrentShieldForUI, 0, MaximumHealth);
    }

    /// <summary>Takes both values as they are and announces them.</summary>
    public void SetForHPShield(float newHp, float newShield)
    {
        CurrentHealth = newHp;
        CurrentShield = newShield;
        SetHealth(newHp);
        SetShield();
    }

    public float ClampShield(float v) => Math.Clamp(v, 0, MaximumShield);
    public float ClampHP(float v) => Math.Clamp(v, 0, MaximumHealth);

    public override void ReceiveHealth(float health, SceneObject? instigator)
    {
        // An arrow may still kill after its archer has fallen.
        if (IsDead) return;

        // Set before the feedback plays, because FloatingTextHeal reads it. It is the amount
        // given, even if the maximum cuts off a part of it.
        LastHeal = health;
        if (MasterHealth != null) MasterHealth.ReceiveHealth(health, instigator);
        else SetForHPShield(ClampHP(CurrentHealth + health), CurrentShield);
        CopyFromMaster();
        regenHealthFeedbacks?.Play(Position);
        Healed.Raise(health);
    }

    public void ReceiveShield(float shieldToGive)
    {
        // The amount given, before clamping; FloatingTextShield shows it.
        LastShield = shieldToGive;
        if (MasterHealth == null) SetForHPShield(CurrentHealth, ClampShield(CurrentShield + shieldToGive));
        else if ((Holder as CustomHealth).IsAlive(out var master)) master.ReceiveShield(shieldToGive);
        CopyFromMaster();
        regenShieldFeedbacks?.Play(Position);
        Shielded.Raise(shieldToGive);
    }

    /// <summary>Returns by how much both grew.</summary>
    public float IncreaseMaxAndCurrentHealth(float value, ModifyValueUnit valueUnit)
    {
        // At a maximum of 100 and a current health of 40, 20 percent gives 120 and 60. The shield
        // stays as it is.
        var increase = valueUnit == ModifyValueUnit.Percentage ? MaximumHealth * value / 100 : value;
        MaximumHealth += increase;
        SetForHPShield(CurrentHealth + increase, CurrentShield);
        return increase;
    }

    /// <summary>One hit, and the repeats that its typed damages bring along; the call's own repeats do not count.</summary>
    public override void DamageOverTime(float damage, SceneObject? instigator, float flickerDuration, float invincibilityDuration,
        Vector3 damageDirection, List<TypedDamage>? typedDamages, int amountOfRepeats, float durationBetweenRepeats, bool interruptible,
        DamageType? damageType)
    {
        // A roll of zero ends the call before the hit, so no lasting damage starts either.
        if (RollDamage(damage, typedDamages) == 0) return;

        Damage(damage, instigator, flickerDuration, invincibilityDuration, damageDirection, typedDamages);
        // A target that the first hit has killed gets no repeats.
        if (typedDamages == null || IsDead) return;

        foreach (var typed in typedDamages)
            if (typed is CustomTypedDamage { ApplyDamageOverTime: true } lasting)
                StartRepeats(lasting, instigator, flickerDuration, invincibilityDuration, damageDirection, interruptible);
    }

    /// <summary>Takes from the shield first. Returns the health before.</summary>
    public float StackDamage(float damage, float previousHealth)
    {
        // A shield of 30 hit for 50 absorbs 30 and passes 20 on to the health; hit for 20, it
        // keeps 10 and the health is untouched.
        var absorbed = MathF.Min(CurrentShield, damage);
        if (absorbed > 0) SetForHPShield(CurrentHealth, ClampShield(CurrentShield - absorbed));
        return damage > absorbed ? OnlyDamageHP(damage - absorbed, previousHealth) : previousHealth;
    }

    /// <summary>Leaves the shield alone. Returns the health before.</summary>
    public float OnlyDamageHP(float damage, float previousHealth)
    {
        SetForHPShield(ClampHP(CurrentHealth - damage), CurrentShield);
        return previousHealth;
    }

    /// <summary>
    /// The instigator's own layer decides, so whatever deals ring damage has to be on a layer in
    /// layerRing.
    /// </summary>
    protected override float Deduct(float damage, SceneObject instigator) =>
        Layers.Contains(layerRing, instigator.Layer) ? OnlyDamageHP(damage, CurrentHealth) : StackDamage(damage, CurrentHealth);

    protected override void CopyFromMaster()
    {
        base.CopyFromMaster();
        // A master of another kind has no shield to copy, so this one shows none.
        if (MasterHealth != null) CurrentShield = (Holder as CustomHealth).IsAlive(out var master) ? master.CurrentShield : 0;
    }

    protected override void Empty() => SetForHPShield(0, 0);

    protected override void OnKilled(SceneObject? instigator)
    {
        // Sent for each death of a fighter, also without an instigator; FightPace times the next
        // fight by it.
        if (Fighter != null) CharacterDeathEvent.Trigger(Fighter, instigator != null ? instigator.Get<Fighter>() : null);
        base.OnKilled(instigator);
        if (instigator == null || !Match.RunsRules) return;

        var killer = instigator.Get<Health>();
        // A killer who has died in the meantime gets nothing, while an instigator without health
        // can still earn experience.
        if (killer != null && killer.IsDead) return;

        if (ExpWhenDestroyed != 0) ExpEvent.Trigger(ExpMethods.Add, ExpWhenDestroyed, instigator);
        if (HPWhenDestroyed != 0 && killer != null) killer.ReceiveHealth(killer.MaximumHealth * HPWhenDestroyed / 100, instigator);
    }

    /// <summary>
    /// Each repeat calls Damage without typed damages, so it cannot start further repeats.
    /// </summary>
    private void StartRepeats(
        CustomTypedDamage lasting, SceneObject? instigator, float flicker, float invincibility, Vector3 direction, bool interruptible) =>
        RepeatDamage(() => Damage(lasting.DamageOverTime, instigator, flicker, invincibility, direction), lasting.AmountOfRepeats,
            lasting.DurationBetweenRepeats, interruptible, lasting.AssociatedDamageType);
}
