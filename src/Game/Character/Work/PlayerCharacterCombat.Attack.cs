/*
 * Runs an avatar's attacks from the decision to strike until it is free again. OnFrame turns the
 * local avatar to its automatic target and calls DoAttack after the cooldown, while
 * DoAttackNoTarget shoots without a target. Both go through Begin, which marks the avatar as busy
 * and starts RunAttack with the action to perform at each strike. End must follow every Begin, at
 * the close of RunAttack or through CancelAttack, because a busy avatar is refused a new attack.
 */
using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

// An attack winds up, strikes once or several times, and winds out. The avatar is busy all that time.
public partial class PlayerCharacterCombat
{
    /// <summary>Seconds from the start of an attack to its first strike.</summary>
    public float attack_windup = 0.7f;

    /// <summary>Seconds after the last strike.</summary>
    public float attack_windout = 0.4f;

    public float attack_energy = 1f;

    private const float AimDistance = 10f;

    private Routine? _attackRoutine;
    /// <summary>
    /// Seconds since the last attack ended. Frames in which the avatar is busy or the game is
    /// paused do not count, because OnFrame returns before adding them.
    /// </summary>
    private float _attackTimer;
    private bool _isAttacking;

    /// <summary>An attack begins: its target, if it has one, and whether it is a shot.</summary>
    public Signal<Destructible?, bool> onAttack { get; } = new();

    /// <summary>A blow has landed.</summary>
    public Signal<Destructible> onAttackHit { get; } = new();

    public bool IsAttacking() => _isAttacking;

    /// <summary>
    /// A faster animation shortens the wait: 0.7 seconds at speed 2 become 0.35, so the strike
    /// stays in step with the movement.
    /// </summary>
    public float GetAttackWindup() => (OwnTiming == null ? attack_windup : OwnTiming.attack_windup) / GetAttackAnimSpeed();
    public float GetAttackWindout() => (OwnTiming == null ? attack_windout : OwnTiming.attack_windout) / GetAttackAnimSpeed();

    public Vector3 GetProjectileSpawnPos()
    {
        var hand = Weapon is { } weapon ? _character.Inventory.GetEquipAttachment(weapon.equip_slot, weapon.equip_side) : null;
        // Without a weapon or a place to hold it, shots start one unit above the avatar's
        // position.
        return hand == null ? Position + Vector3.UnitY : hand.Position;
    }

    /// <summary>The visual of the weapon, when it keeps a time of its own.</summary>
    private EquipItem? OwnTiming
    {
        get
        {
            var visual = _character.Inventory.GetEquippedWeaponMesh();
            return visual != null && visual.override_timing ? visual : null;
        }
    }

    /// <summary>
    /// Null unless the camera rotates freely; shots without a target then go where the avatar
    /// faces.
    /// </summary>
    private static TheCamera? AimingCamera => TheCamera.Get() != null && TheCamera.Get()!.IsFreeRotation() ? TheCamera.Get() : null;

    protected override void OnFrame()
    {
        if (_isDead || !_character.IsLocal || _character.IsDoingAction() || TheGame.IsPausedNow()) return;

        // Counted before the target is looked for, so the cooldown also passes while nothing is in
        // range.
        _attackTimer += Time.Delta;
        var target = _character.GetAutoAttackTarget();
        if (target == null || !IsAttackTargetInRange(target)) return;

        _character.FaceTorward(target.Position);
        _character.PauseAutoMove();
        if (_attackTimer > GetAttackCooldown() && CanAttack(target)) DoAttack(target);
    }

    public void DoAttack(Destructible target)
    {
        if (_character.IsDoingAction()) return;

        var isRanged = CanWeaponAttackRanged(target);
        _character.FaceTorward(target.Position);
        // Whether the attack is ranged is settled once for all its strikes, so a shot that is no
        // longer possible is left out and does not become a blow.
        Begin(target, isRanged, GetAttackStrikes(target), GetAttackStikesInterval(target), () => Strike(target, isRanged));
    }

    /// <summary>Shoots straight ahead.</summary>
    public void DoAttackNoTarget()
    {
        if (_character.IsDoingAction() || !HasRangedWeapon()) return;

        if (AimingCamera != null) _character.FaceTorward(Position + AimingCamera.GetFacingFront());
        Begin(null, true, GetAttackStrikes(), GetAttackStikesInterval(), ShootAhead);
    }

    public void CancelAttack()
    {
        // Stopping the routine also skips the End at its close, so End is called here. The energy
        // taken by Begin stays spent.
        if (!_isAttacking) return;

        _attackRoutine?.Stop();
        _character.StopAutoMove();
        End();
    }

    private void Begin(Destructible? target, bool isRanged, int strikes, float interval, Action strike)
    {
        _characterAttr.AddAttribute(AttributeType.Energy, -attack_energy);
        _character.CancelAction();
        _character.SetDoingAction(true);
        _isAttacking = true;
        // Raised before the wind-up, so listeners also hear of an attack that is cancelled before
        // its first strike.
        onAttack.Raise(target, isRanged);
        _attackRoutine = StartRoutine(() => RunAttack(strikes, interval, strike));
    }

    /// <summary>
    /// The interval is waited after the last strike too. With a wind-up of 0.7, two strikes 0.3
    /// apart and a wind-out of 0.4, the strikes fall at 0.7 and 1.0 seconds and the avatar is free
    /// at 1.7.
    /// </summary>
    private async Task RunAttack(int strikes, float interval, Action strike)
    {
        await TheGame.Played(GetAttackWindup());
        for (var count = 0; count < strikes; count++)
        {
            strike();

            // After the blow, or a tool would break before its last one.
            if (count == 0) _character.Inventory.UpdateAllEquippedItemsDurability(weapon: true, -1);
            await TheGame.Played(interval);
        }

        await TheGame.Played(GetAttackWindout());
        End();

        // An animal may have run off meanwhile.
        var target = _character.GetAutoAttackTarget();
        // A target still in range needs nothing here, since OnFrame strikes it again after the
        // cooldown. OnFrame passes over one out of range, so the attack is ordered anew.
        if (target != null && !IsAttackTargetInRange(target)) _character.Attack(target);
    }

    private void End()
    {
        _isAttacking = false;
        _attackTimer = 0;
        _character.SetDoingAction(false);
    }

    private void Strike(Destructible target, bool isRanged)
    {
        // The target may have been destroyed during the waits before this strike.
        if (target == null) return;

        if (isRanged)
        {
            // Range and aim are taken afresh at each strike, so later shots follow a moving
            // target.
            if (CanWeaponAttackRanged(target)) Shoot((target.GetCenter() - GetProjectileSpawnPos()).Normalized());
        }
        else if (IsAttackTargetInRange(target))
        {
            target.TakeDamage(_character, GetAttackDamage(target));
            onAttackHit.Raise(target);
        }
    }

    private void ShootAhead()
    {
        var camera = AimingCamera;
        var shot = Shoot(camera == null ? Transform.Forward : camera.GetFacingDir());
        if (shot != null && camera != null) shot.SetInitialCurve(camera.GetAimDir(_character, AimDistance), AimDistance);
    }

    /// <summary>Null without ammunition.</summary>
    private Projectile? Shoot(Vector3 direction)
    {
        // Both are checked before UseItem, so ammunition without a projectile template is not used
        // up.
        if (Ammunition is not { } ammunition || Template.Get(ammunition.projectile_prefab) is not { } template) return null;

        _character.Inventory.UseItem(ammunition, 1);
        var shot = template.Make(GetProjectileSpawnPos(), Angles.Look(direction)).Get<Projectile>()!;
        shot.shooter = _character;
        shot.dir = direction;
        // A shot carries the weapon's own damage, whereas a blow in Strike asks GetAttackDamage
        // for its target.
        shot.damage = Weapon!.damage;
        return shot;
    }
}
