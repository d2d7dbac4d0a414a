/*
 * Turns each use of a weapon into a short window in which a collider with TouchDamage is on. The
 * base class calls the use from its late frame; that only notes when to open, and the frame hook
 * here opens the area and closes it later. Subclasses build the collider and its damage unless an
 * existing one is given, and both must be there before an owner is set.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat;

/// <summary>A weapon that switches a damage area on for a moment of each attack.</summary>
public abstract class MeleeWeapon : Weapon
{
    public MeleeDamageAreaModes MeleeDamageAreaMode;
    public TouchDamage? ExistingDamageArea;
    public MeleeDamageAreaShapes DamageAreaShape = MeleeDamageAreaShapes.Sphere;
    public Vector3 AreaSize = Vector3.One;
    public Vector3 AreaOffset = Vector3.UnitZ;

    /// <summary>Seconds from the use until the area is on, and how long it stays on.</summary>
    public float InitialDelay = 0.12f;
    public float ActiveDuration = 0.1f;

    public int TargetLayerMask = 1 << Layers.Fighter;
    public float MinDamageCaused = 10;
    public float MaxDamageCaused = 10;
    public KnockbackStyle Knockback = KnockbackStyle.AddForce;
    public Vector3 KnockbackForce;
    public float InvincibilityDuration;
    public bool CanDamageOwner;

    /// <summary>Played when the area goes on.</summary>
    public FeedbackList? StrikeFeedback;

    public FeedbackList? HitDamageableFeedback;
    public FeedbackList? HitNonDamageableFeedback;

    private double _enableAt = double.PositiveInfinity;
    private double _disableAt = double.PositiveInfinity;

    protected Collider AreaCollider { get; set; } = null!;
    protected TouchDamage AreaDamage { get; set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Existing mode without an area assigned falls through to building one.
        if (MeleeDamageAreaMode == MeleeDamageAreaModes.Existing && ExistingDamageArea != null)
        {
            AreaDamage = ExistingDamageArea;
            AreaCollider = AreaDamage.Get<Collider>()!;
        }
        else
        {
            CreateDamageArea();
        }

        // Needs the collider that either branch has set, and keeps the area off until the first
        // use.
        DisableDamageArea();
    }

    protected override void OnFrame()
    {
        if (Time.Now >= _disableAt) DisableDamageArea();
        if (Time.Now < _enableAt) return;

        _enableAt = double.PositiveInfinity;
        // Counted from the frame that opens the area, not from the planned time: a use at 5.00
        // plans 5.12, a frame at 5.13 opens it, and it closes in the first frame from 5.23.
        _disableAt = Time.Now + ActiveDuration;
        EnableDamageArea();
        StrikeFeedback?.Play(Position);
    }

    public override void SetOwner(Fighter newOwner, WeaponHand handleWeapon)
    {
        base.SetOwner(newOwner, handleWeapon);
        AreaDamage.Owner = newOwner.Object;
        if (!CanDamageOwner) AreaDamage.Ignore(newOwner.Object);
    }

    public override void WeaponUse()
    {
        base.WeaponUse();
        _enableAt = Time.Now + InitialDelay;
    }

    public override void Interrupt()
    {
        base.Interrupt();
        // Without this a strike still waiting for its InitialDelay would open after the
        // interruption.
        _enableAt = double.PositiveInfinity;
        DisableDamageArea();
    }

    /// <summary>Sets <see cref="AreaCollider"/> and <see cref="AreaDamage"/>.</summary>
    protected abstract void CreateDamageArea();

    protected virtual void EnableDamageArea()
    {
        AreaDamage.Arm();
        AreaCollider.Enabled = true;
    }

    private void DisableDamageArea()
    {
        _disableAt = double.PositiveInfinity;
        AreaCollider.Enabled = false;
    }
}
