using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>An animal that lives free. By its temperament it flees or attacks, when it sees somebody or only when it is hurt.</summary>
public class AnimalWild : Animal
{
    public AnimalBehavior behavior = AnimalBehavior.PassiveEscape;
    public float wander_speed = 2f;
    public float run_speed = 5f;

    /// <summary>Its cone of view in degrees.</summary>
    public float detect_angle = 360f;

    /// <summary>So near it notices what is behind it too.</summary>
    public float detect_360_range = 1f;

    public float reaction_time = 0.5f;

    /// <summary>Seconds after which it may give up a chase or a flight.</summary>
    public float action_duration = 10f;

    private const float WidestLureCircle = 8f;
    private const float BusySeconds = 2f;

    private AnimalState _state;
    private PlayerCharacter? _playerTarget;
    private Destructible? _attackTarget;
    private float _lureInterest = WidestLureCircle;
    private bool _forceAction;
    private bool _sparesPlayer;

    public AnimalState GetState() => _state;
    public bool HasAttackBehavior() =>
        behavior is AnimalBehavior.PassiveDefense or AnimalBehavior.Aggressive or AnimalBehavior.VeryAggressive;
    public bool HasEscapeBehavior() => behavior is AnimalBehavior.Escape or AnimalBehavior.PassiveEscape;

    /// <summary>Whom it flees or attacks; null when they are dead.</summary>
    public SceneObject? GetTarget() => _playerTarget != null && !_playerTarget.IsDead() ? _playerTarget.Object
        : _attackTarget != null && !_attackTarget.IsDead() ? _attackTarget.Object : null;

    protected override bool IsAtLeisure => _state == AnimalState.Wander;

    // One that has given up far from home goes back first, or it would hunt its way from the forest to the farm.
    private bool CanDetectThreats => behavior is AnimalBehavior.Escape or AnimalBehavior.VeryAggressive
        || (behavior == AnimalBehavior.Aggressive && Vector3.Distance(Position, character.Home) < wander_range + detect_range);

    private bool MayGiveUp => !_forceAction && state_timer > action_duration;

    protected override void OnFirstFrame()
    {
        var destruct = character.GetDestructible();
        destruct.onDamagedByPlayer.Add(this, player => OnHurt(player, null));
        destruct.onDamagedByCharacter.Add(this, attacker => OnHurt(null, attacker.GetDestructible()));

        // It was here before the player, who may have come back to where they fainted.
        _sparesPlayer = HasAttackBehavior() && PlayerCharacter.GetFirst() == null;
    }

    // These orders are never given up.
    public void AttackTarget(PlayerCharacter? target) => Order(AnimalState.Attack, target, null);
    public void AttackTarget(Destructible? target) => Order(AnimalState.Attack, null, target);
    public void EscapeTarget(PlayerCharacter? target) => Order(AnimalState.Escape, target, null);
    public void EscapeTarget(Destructible? target) => Order(AnimalState.Escape, null, target);

    public void MoveToTarget(Vector3 pos, bool run)
    {
        is_running = run;
        _forceAction = true;
        ChangeState(AnimalState.MoveTo);
        character.MoveTo(pos);
    }

    public void StopAction()
    {
        character.Stop();
        is_running = false;
        _forceAction = false;
        Aim(null, null);
        ChangeState(AnimalState.Wander);
    }

    public void ChangeState(AnimalState next)
    {
        _state = next;
        state_timer = 0;
        _lureInterest = WidestLureCircle;
    }

    protected override void Act()
    {
        if (behavior == AnimalBehavior.None) return;

        if (_state != AnimalState.MoveTo) is_running = _state is AnimalState.Escape or AnimalState.Attack;
        character.move_speed = is_running ? run_speed : wander_speed;

        if (_state == AnimalState.Wander) Wander();
        else if (IsOver()) StopAction();
        else if (_state == AnimalState.Alerted) WatchTarget();
    }

    protected override void Think()
    {
        if (_state == AnimalState.Wander && CanDetectThreats && DetectThreat())
        {
            character.Stop();
            ChangeState(AnimalState.Alerted);
            look.Call();
        }
        else if (_state == AnimalState.Attack && character.IsStuck() && !character.IsAttacking() && state_timer > 1)
        {
            // The clock of the chase runs on, or it would besiege a fence for ever.
            if (!_forceAction) DetectThreat();
            Pursue();
        }
    }

    protected override void OnDeath()
    {
        ChangeState(AnimalState.Dead);
        base.OnDeath();
    }

    // It circles a lure more closely with every stroll.
    protected override Vector3 FindWanderTarget(Vector3 direction)
    {
        var lure = Lure.GetNearestInRange(Position);
        if (lure == null) return base.FindWanderTarget(direction);

        var centre = _lureInterest < WidestLureCircle / 2 ? lure.Position : Position + (lure.Position - Position).Flat() / 2;
        var radius = MathF.Max(1, MathF.Min(_lureInterest, wander_range));
        _lureInterest = _lureInterest / 2 > 0.2f ? _lureInterest / 2 : WidestLureCircle;
        return centre + direction * radius;
    }

    private bool IsOver()
    {
        if (_state == AnimalState.MoveTo) return character.HasReachedMoveTarget();
        if (!GetTarget().IsAlive(out var target)) return true;

        return MayGiveUp && _state switch
        {
            AnimalState.Escape => Vectors.FlatDistance(Position, target.Position) > detect_range,
            AnimalState.Attack => behavior != AnimalBehavior.VeryAggressive
                && MathF.Max(Vector3.Distance(Position, target.Position), Vector3.Distance(Position, character.Home)) > detect_range,
            _ => false,
        };
    }

    private void WatchTarget()
    {
        character.FaceTorward(GetTarget()!.Position);
        if (state_timer > reaction_time) React();
    }

    /// <summary>Aims at the nearest threat that it sees. False, and the old aim stays, without any.</summary>
    private bool DetectThreat()
    {
        var range = detect_range;
        var player = PlayerCharacter.GetFirst();
        if (player != null && !player.IsDead() && !Spares(player) && CanDetect(player.Position, ref range)) Aim(player, null);

        foreach (var thing in Selectable.GetAllActive())
            if (Vector3.Distance(thing.Position, Position) < range && GetThreat(thing).IsAlive(out var threat)
                && CanDetect(thing.Position, ref range))
                Aim(null, threat);

        return range < detect_range;
    }

    /// <summary>Until they have been far apart once, or the player hurts it.</summary>
    private bool Spares(PlayerCharacter player)
    {
        if (Vector3.Distance(player.Position, Position) > 2 * detect_range) _sparesPlayer = false;
        return _sparesPlayer;
    }

    private bool CanDetect(Vector3 place, ref float range)
    {
        var distance = Vector3.Distance(place, Position);
        if (distance >= range || !Senses.Sees(Transform, place, detect_angle, detect_360_range)) return false;

        range = distance;
        return true;
    }

    private Destructible? GetThreat(Selectable thing)
    {
        if (thing.Object == Object || !thing.Get<Destructible>().IsAlive(out var other) || other.IsDead()) return null;

        var isThreat = HasAttackBehavior()
            ? other.attack_group == AttackGroup.Ally
                || (other.attack_group == AttackGroup.Enemy && other.team_group != character.GetDestructible().team_group)
            : thing.GetCharacter().IsAlive(out var creature) && Senses.IsDangerous(creature, to: character);
        return isThreat ? other : null;
    }

    private void OnHurt(PlayerCharacter? player, Destructible? creature)
    {
        if (player != null) _sparesPlayer = false;

        // A hail of blows must not make it begin anew with each.
        if (IsDead() || (_state is AnimalState.Attack or AnimalState.Escape && state_timer < BusySeconds)) return;

        Aim(player, creature);
        React();
    }

    private void React()
    {
        if (GetTarget() == null || behavior == AnimalBehavior.None) return;

        ChangeState(HasAttackBehavior() ? AnimalState.Attack : AnimalState.Escape);
        Pursue();
    }

    private void Order(AnimalState next, PlayerCharacter? player, Destructible? thing)
    {
        if (player == null && thing == null) return;

        Aim(player, thing);
        _forceAction = true;
        ChangeState(next);
        Pursue();
    }

    private void Aim(PlayerCharacter? player, Destructible? thing)
    {
        _playerTarget = player;
        _attackTarget = thing;
    }

    private void Pursue()
    {
        if (!GetTarget().IsAlive(out var target)) return;

        if (_state == AnimalState.Escape) character.Escape(target);
        else if (_playerTarget != null) character.Attack(_playerTarget);
        else character.Attack(_attackTarget);
    }
}

public enum AnimalState { Wander = 0, Alerted = 2, Escape = 4, Attack = 6, MoveTo = 10, Dead = 20 }
