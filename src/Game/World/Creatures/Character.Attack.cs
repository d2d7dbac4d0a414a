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

    private Destructible? attack_target;
    private PlayerCharacter? attack_player;
    private float attack_timer;
    private bool is_attacking, attack_hit;

    /// <summary>A strike begins.</summary>
    public Signal onAttack { get; } = new();

    public SceneObject? GetAttackTarget() =>
        attack_player != null ? attack_player.Object : attack_target != null ? attack_target.Object : null;

    public bool HasAttackTarget() => attack_enabled && target != null && GetAttackTarget() != null;
    public float GetAttackTargetHitRange() => attack_range + (attack_target != null ? attack_target.hit_range : 0);

    /// <summary>Its foe is within reach.</summary>
    public bool IsAttacking() => HasAttackTarget() && Vector3.Distance(Position, target!.Position) < GetAttackTargetHitRange();

    public void Attack(Destructible? foe)
    {
        if (!attack_enabled || foe == null || foe == destruct || !foe.CanBeAttacked()) return;

        SetOff(foe.Position, foe.Object);
        attack_target = foe;
        RequestPath();
    }

    public void Attack(PlayerCharacter? foe)
    {
        if (!attack_enabled || foe == null || foe.IsDead()) return;

        SetOff(foe.Position, foe.Object);
        attack_player = foe;
        RequestPath();
    }

    private void UpdateAttack()
    {
        if (!HasAttackTarget())
        {
            if (is_attacking) Stop();
            return;
        }

        var distance = Vector3.Distance(Position, target!.Position);
        if (!is_attacking && attack_timer > attack_cooldown && IsAttacking()) BeginStrike();
        if (is_attacking) ContinueStrike();

        if ((attack_target != null && attack_target.IsDead()) || (attack_player != null && attack_player.IsDead())) Stop();
        else if (distance < CloseShare * GetAttackTargetHitRange()) StopMove();
        else if (!is_moving && !is_attacking && !IsAttacking()) is_moving = HasAttackTarget();   // it stepped away between two strikes
    }

    private void BeginStrike()
    {
        is_attacking = true;
        is_moving = false;
        attack_hit = false;
        attack_timer = 0;
        onAttack.Raise();
    }

    private void ContinueStrike()
    {
        move_target = Position;
        FaceTorward(target!.Position);
        if (!attack_hit && attack_timer > attack_windup) Strike();
        if (attack_timer <= attack_duration) return;

        is_attacking = false;
        attack_timer = 0;
        if (attack_target != null) Attack(attack_target);
        else Attack(attack_player);
    }

    private void Strike()
    {
        attack_hit = true;
        if (selectable.IsNearCamera(AudibleRange)) TheAudio.SFX("character", GameSounds.Get(attack_audio));
        if (!IsAttacking()) return;

        if (attack_target != null) attack_target.TakeDamage(this, attack_damage);
        else if (attack_player != null && attack_player.Combat != null) attack_player.Combat.TakeDamage(attack_damage);
    }
}
