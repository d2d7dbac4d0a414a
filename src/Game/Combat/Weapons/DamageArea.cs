/*
 * Opens a trigger collider for a short window so that its TouchDamage can hit what touches it.
 * Creation either adopts an existing TouchDamage or builds one on this object, so it has to come
 * before an owner or a damage override is set. Executing notes when the window opens, the frame
 * hook compares that with the clock, and opening notes when it closes again. An area meant for the
 * world is first detached and placed from the owner's model.
 */
using System.Numerics;
using Quorrin.Engine;

namespace Combat.Addons;

/// <summary>A trigger that hurts for a moment when a skill executes it, on the fighter or left standing in the world.</summary>
public class DamageArea : Script
{
    public int MinDamageCaused = 10;
    public int MaxDamageCaused = 10;
    public int TargetLayerMask = 1 << Layers.Fighter;
    public KnockbackStyle Knockback;
    public Vector3 KnockbackForce;
    public float InvincibilityDuration;
    public bool CanDamageOwner;

    public MeleeDamageAreaModes MeleeDamageAreaMode;
    public TouchDamage? ExistingDamageArea;
    public MeleeDamageAreaShapes DamageAreaShape;
    public Vector3 AreaSize = new(1, 1, 0);
    public Vector3 AreaOffset = new(1, 0, 0);

    /// <summary>Seconds from the execution until it hurts, and for how long it does.</summary>
    public float InitialDelay;
    public float ActiveDuration = 0.1f;
    public bool ShouldSpawnInWorld;

    public FeedbackList? EnableFeedback;
    public FeedbackList? HitDamageableFeedback;
    public FeedbackList? HitNonDamageableFeedback;
    public FeedbackList? HitAnythingFeedback;
    public FeedbackList? DisableFeedback;
    public bool ShouldPlayFeedbackAtDisable;

    private TouchDamage _damageOnTouch = null!;
    private Collider _collider = null!;
    private Vector3 _position;
    private Quaternion _rotation;
    /// <summary>
    /// Infinity means that nothing is due, as the clock cannot reach it.
    /// </summary>
    private double _enableAt = double.PositiveInfinity;
    private double _disableAt = double.PositiveInfinity;

    public Fighter? Owner { get; private set; }

    protected override void OnCreate() => Create();

    protected override void OnFrame()
    {
        // Closing comes before opening: with an ActiveDuration of 0 the area still stays on until
        // the next frame, and a window that opens in the frame in which the last one ends stays
        // open.
        if (Time.Now >= _disableAt) Disable();
        if (Time.Now >= _enableAt) Enable();
    }

    public void SetOwner(Fighter newOwner)
    {
        Owner = newOwner;
        _damageOnTouch.Owner = newOwner.Object;
        if (!CanDamageOwner) _damageOnTouch.Ignore(newOwner.Object);
    }

    public void OverrideDamage(int minDamageCaused, int maxDamageCaused)
    {
        _damageOnTouch.MinDamageCaused = minDamageCaused;
        _damageOnTouch.MaxDamageCaused = maxDamageCaused;
    }

    public void Execute()
    {
        // The place is taken now, not when the delay ends, so the owner can walk away from an area
        // that is still to open.
        if (ShouldSpawnInWorld) Reposition();
        if (InitialDelay > 0) _enableAt = Time.Now + InitialDelay;
        else Enable();
    }

    public void Cancel()
    {
        _enableAt = double.PositiveInfinity;
        // An area that was only waiting is not disabled, so it plays no closing feedback.
        if (_collider.Enabled) Disable();
    }

    /// <summary>Takes its place on the owner as they stand now, and stays there when they move on.</summary>
    public void Reposition()
    {
        if (Owner == null) return;

        var model = Owner.Model.Transform;
        Object.SetParent(null);
        Transform.SetPose(model.ToWorldPoint(_position), model.Rotation * _rotation);
    }

    public void Enable()
    {
        _enableAt = double.PositiveInfinity;
        _disableAt = Time.Now + ActiveDuration;
        _damageOnTouch.Arm();
        _collider.Enabled = true;
        EnableFeedback?.Play(Position);
    }

    public void Disable()
    {
        _disableAt = double.PositiveInfinity;
        _collider.Enabled = false;
        if (ShouldPlayFeedbackAtDisable) DisableFeedback?.Play(Position);
    }

    public void Create()
    {
        // Kept because Reposition detaches the object, after which its local pose no longer tells
        // where it belongs on the owner.
        _position = Transform.LocalPosition;
        _rotation = Transform.LocalRotation;
        if (MeleeDamageAreaMode == MeleeDamageAreaModes.Existing && ExistingDamageArea != null)
        {
            // Damage, layers, knockback and feedback set on this script are not copied here; the
            // existing area keeps its own.
            _damageOnTouch = ExistingDamageArea;
            _collider = ExistingDamageArea.Get<Collider>()!;
            _collider.Enabled = false;
            return;
        }

        Object.Layer = Layers.Projectile;
        _collider = AreaShapes.AddCollider(Object, DamageAreaShape, AreaSize, AreaOffset);
        _damageOnTouch = Object.Add<TouchDamage>();
        _damageOnTouch.TargetLayerMask = TargetLayerMask;
        _damageOnTouch.Knockback = Knockback;
        _damageOnTouch.KnockbackForce = KnockbackForce;
        _damageOnTouch.InvincibilityDuration = InvincibilityDuration;
        _damageOnTouch.HitDamageableFeedback = HitDamageableFeedback;
        _damageOnTouch.HitNonDamageableFeedback = HitNonDamageableFeedback;
        _damageOnTouch.HitAnythingFeedback = HitAnythingFeedback;
        OverrideDamage(MinDamageCaused, MaxDamageCaused);
    }
}
