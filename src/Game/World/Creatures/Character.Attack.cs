/*
 * Carries an attack from choosing a foe to the last strike. Attack sets the animal off and
 * remembers the foe; UpdateAttack then starts strikes, carries them on and decides between
 * approaching, standing and giving up. _attackTimer serves both the pause and the strike, being
 * zeroed at the start and the end of a strike. When a strike ends, Attack is called again with the
 * same foe, which keeps the fight going.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

// Closing in on a foe and striking, again and again until it is dead.
public partial class Character
{
    public bool attack_enabled = true;
    public int attack_damage = 10;

    /// <summary>Counts in addition to the size of what it attacks.</summary>
    public float attack_range = 1f;

    /// <summary>Seconds: between two strikes, from the start of one to its hit, and of a whole one.</summary>
    public float attack_cooldown = 3f, attack_windup = 0.5f, attack_duration = 1f;

    public string attack_audio = "";

    // Of its reach: so near it stops approaching.
    private const float CloseShare = 0.8f;
    private const float AudibleRange = 20f;

    /// <summary>
    /// At most one of these two should be set: GetAttackTarget looks at the player first, Strike at
    /// the Destructible.
    /// </summary>
    private Destructible? _attackTarget;
    private PlayerCharacter? _attackPlayer;
    private float _attackTimer;
    /// <summary>
    /// _isAttacking means that a strike is under way, whereas IsAttacking() tells whether the foe
    /// is within reach. _attackHit limits a strike to one hit.
    /// </summary>
    private bool _isAttacking, _attackHit;

    /// <summary>A strike begins.</summary>
    public Signal onAttack { get; } = new();

    public SceneObject? GetAttackTarget() =>
        _attackPlayer != null ? _attackPlayer.Object : _attackTarget != null ? _attackTarget.Object : null;

    public bool HasAttackTarget() => attack_enabled && _target != null && GetAttackTarget() != null;
    /// <summary>
    /// With a range of 1 and a hit_range of 0.5 it reaches 1.5 metres; against a player just 1.
    /// </summary>
    public float GetAttackTargetHitRange() => attack_range + (_attackTarget != null ? _attackTarget.hit_range : 0);

    /// <summary>Its foe is within reach.</summary>
    public bool IsAttacking() => HasAttackTarget() && Vector3.Distance(Position, _target!.Position) < GetAttackTargetHitRange();

    public void Attack(Destructible? foe)
    {
        if (!attack_enabled || foe == null || foe == _destruct || !foe.CanBeAttacked()) return;

        SetOff(foe.Position, foe.Object);
        _attackTarget = foe;
        RequestPath();
    }

    public void Attack(PlayerCharacter? foe)
    {
        if (!attack_enabled || foe == null || foe.IsDead()) return;

        SetOff(foe.Position, foe.Object);
        _attackPlayer = foe;
        RequestPath();
    }

    private void UpdateAttack()
    {
        if (!HasAttackTarget())
        {
            if (_isAttacking) Stop();
            return;
        }

        var distance = Vector3.Distance(Position, _target!.Position);
        // The timer was zeroed as the last strike ended, so with a cooldown of 3 and a duration of
        // 1 strikes begin about 4 seconds apart.
        if (!_isAttacking && _attackTimer > attack_cooldown && IsAttacking()) BeginStrike();
        if (_isAttacking) ContinueStrike();

        // Against a player, with a range of 1, it halts below 0.8 metres and walks again from 1.
        // The gap between the two keeps it from starting and stopping at every small step of the
        // foe.
        if ((_attackTarget != null && _attackTarget.IsDead()) || (_attackPlayer != null && _attackPlayer.IsDead())) Stop();
        else if (distance < CloseShare * GetAttackTargetHitRange()) StopMove();
        else if (!_isMoving && !_isAttacking && !IsAttacking()) _isMoving = HasAttackTarget();   // it stepped away between two strikes
    }

    private void BeginStrike()
    {
        _isAttacking = true;
        _isMoving = false;
        _attackHit = false;
        _attackTimer = 0;
        onAttack.Raise();
    }

    private void ContinueStrike()
    {
        // Pins the goal to where it stands, so that it doesn't walk during the strike.
        _moveTarget = Position;
        FaceTorward(_target!.Position);
        if (!_attackHit && _attackTimer > attack_windup) Strike();
        if (_attackTimer <= attack_duration) return;

        _isAttacking = false;
        _attackTimer = 0;
        // Sets off anew towards where the foe is now. A foe that can no longer be attacked is
        // turned down there.
        if (_attackTarget != null) Attack(_attackTarget);
        else Attack(_attackPlayer);
    }

    private void Strike()
    {
        // Set before the reach is checked, so a miss uses up the strike, too. The sound is played
        // either way.
        _attackHit = true;
        if (_selectable.IsNearCamera(AudibleRange)) TheAudio.SFX("character", GameSounds.Get(attack_audio));
        // The foe had the whole windup to step out of reach.
        if (!IsAttacking()) return;

        if (_attackTarget != null) _attackTarget.TakeDamage(this, attack_damage);
        else if (_attackPlayer != null && _attackPlayer.Combat != null) _attackPlayer.Combat.TakeDamage(attack_damage);
    }
}
