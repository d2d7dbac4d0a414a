using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace Combat;

/// <summary>Hurts what touches it: a weapon's area, a projectile, a zone. Each victim is hit once until it is armed anew.</summary>
public class TouchDamage : Script
{
    /// <summary>Who is to blame; without one it is this object.</summary>
    public SceneObject? Owner;

    public int TargetLayerMask = 1 << Layers.Fighter;
    public float MinDamageCaused = 10;
    public float MaxDamageCaused = 10;
    public List<TypedDamage> TypedDamages = [];
    public float InvincibilityDuration;
    public KnockbackStyle Knockback;

    /// <summary>The strength of the impact along each axis of the world.</summary>
    public Vector3 KnockbackForce;

    /// <summary>Where victims are pushed; zero pushes them away from the owner.</summary>
    public Vector3 KnockbackDirection;

    /// <summary>Above 0, who keeps touching it is hit again after so many seconds.</summary>
    public float RepeatSeconds;

    /// <summary>What the owner takes at every touch, and on top of that when it has hurt somebody.</summary>
    public float DamageTakenEveryTime;
    public float DamageTakenDamageable;

    public FeedbackList? HitDamageableFeedback;
    public FeedbackList? HitNonDamageableFeedback;
    public FeedbackList? HitAnythingFeedback;

    private readonly List<SceneObject> _ignored = [];
    private readonly Dictionary<Health, double> _hitAt = [];

    protected SceneObject Instigator => Owner != null ? Owner : Object;

    protected override void OnEnable() => Arm();
    protected override void OnTriggerBegin(Collider other) => Touch(other);
    protected override void OnTriggerStay(Collider other) => Touch(other);

    /// <summary>Forgets whom it has hit.</summary>
    public void Arm() => _hitAt.Clear();

    public void Ignore(SceneObject ignored)
    {
        if (!_ignored.Contains(ignored)) _ignored.Add(ignored);
    }

    public void ClearIgnored() => _ignored.Clear();

    /// <summary>False for what it passes through: ignored objects, other layers, and who cannot be hurt just now.</summary>
    public bool Touch(Collider other)
    {
        var touched = other.Object;
        if (!Enabled || !Layers.Contains(TargetLayerMask, touched.Layer) || _ignored.Contains(touched)) return false;

        var health = touched.Get<Health>();
        if (health == null)
        {
            HitNonDamageableFeedback?.Play(Position);
            HurtOwner(DamageTakenEveryTime);
        }
        else
        {
            if (!health.CanTakeDamage || WasJustHit(health)) return false;

            _hitAt[health] = Time.Now;
            OnCollideWithDamageable(health);
            if (!health.PreventsSelfDamage) HurtOwner(DamageTakenEveryTime + DamageTakenDamageable);
        }

        HitAnythingFeedback?.Play(Position);
        return true;
    }

    protected virtual void OnCollideWithDamageable(Health health)
    {
        HitDamageableFeedback?.Play(Position);
        var damage = RollDamage();
        ApplyKnockback(health, damage, TypedDamages);
        health.Damage(damage, Instigator, InvincibilityDuration, InvincibilityDuration, DirectionTo(health), TypedDamages);
    }

    protected virtual void ApplyKnockback(Health health, float damage, List<TypedDamage> typedDamages) => Push(health, damage, 1);

    protected float RollDamage() => Chance.Shared.Range(MinDamageCaused, MathF.Max(MinDamageCaused, MaxDamageCaused));

    protected Vector3 DirectionTo(Health health) =>
        (KnockbackDirection != Vector3.Zero ? KnockbackDirection : health.Position - Instigator.Position).Flat().Normalized();

    protected void Push(Health health, float damage, float factor)
    {
        if (Knockback != KnockbackStyle.AddForce || damage <= 0 || health.Fighter == null) return;

        var force = DirectionTo(health) * KnockbackForce * (health.KnockbackMultiplier * factor);
        health.Fighter.Body.Impact(force, force.Length());
    }

    private void HurtOwner(float damage)
    {
        if (damage > 0 && Instigator.Get<Health>().IsAlive(out var own)) own.Damage(damage, Object);
    }

    private bool WasJustHit(Health health) =>
        _hitAt.TryGetValue(health, out var at) && (RepeatSeconds <= 0 || Time.Now - at < RepeatSeconds);
}

public enum KnockbackStyle { None = 0, AddForce = 1 }
