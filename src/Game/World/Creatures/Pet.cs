using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>An animal that a player tames. It follows or stays as it is told, and while it follows it may fight and dig.</summary>
public class Pet : Script
{
    /// <summary>It sets off when its master is farther away.</summary>
    public float follow_range = 3f;

    /// <summary>How far it looks for enemies and dig spots.</summary>
    public float detect_range = 5f;

    public float wander_range = 4f;

    /// <summary>Seconds after which it may give up a fight.</summary>
    public float action_duration = 10f;

    public bool can_attack, can_dig;

    /// <summary>It comes and goes with a piece of equipment, so nothing of it is saved.</summary>
    public bool is_worn;

    private const float RestSeconds = 2f, StrollSeconds = 5f, DigSeconds = 1f, DigTimeoutSeconds = 10f;
    private const float DigReach = 0.7f, HighestFoe = 10f;
    private const float StrollSpeed = 0.9f, SpeedForEachMetre = 2.5f;
    private const float LeapSeconds = 0.5f, LeapHeight = 0.9f, LongestLeap = 9f;

    // At heel it is always the nearest thing; the action key takes it only when one steps right up to it.
    private const float KeyHandicap = 3f;

    private Character character = null!;
    private CreatureLook _look = null!;
    private PetState state;
    private Vector3 start_pos;
    private Destructible? attack_target;
    private DigSpot? action_target;
    private string? master_player;
    private bool follow, force_action, _isDigging;
    private float state_timer, _topSpeed, _stuckSeconds;
    private SlowTimer _searchTimer;
    private PlayerCharacter? _master;

    public Signal onAttack { get; } = new();
    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();
    public Signal onPet { get; } = new();

    public PetState GetState() => state;
    public bool IsFollow() => follow;
    public bool IsDead() => character.IsDead();
    public bool IsMoving() => character.IsMoving();
    public string GetUID() => character.GetUID();
    public bool HasMaster() => master_player != null;

    /// <summary>Null while they are not in the scene.</summary>
    public PlayerCharacter? GetMaster()
    {
        if (_master != null || master_player == null) return _master;

        foreach (var player in PlayerCharacter.GetAll())
            if (player.player_id == master_player) _master = player;

        return _master == null ? null : _master;
    }

    /// <summary>A master who is not there counts as near.</summary>
    public bool PlayerIsFar(float distance) =>
        GetMaster().IsAlive(out var master) && Vector3.Distance(master.Position, Position) > distance;

    private string MasterKey => character.GetSubUID("master");

    protected override void OnCreate()
    {
        character = Get<Character>()!;
        _look = Get<CreatureLook>()!;
        _topSpeed = character.move_speed;
        Rotation = Angles.FromEuler(0, Chance.Shared.Range(0f, 360f), 0);

        character.onAttack.Add(this, onAttack.Raise);
        character.onDamaged.Add(this, onDamaged.Raise);
        character.onDeath.Add(OnDeath);
    }

    protected override void OnFirstFrame()
    {
        start_pos = Position;
        if (!PlayerData.LoadLast().HasCustomString(MasterKey)) return;

        master_player = PlayerData.LoadLast().GetCustomString(MasterKey);
        Follow();
    }

    protected override void OnFrame()
    {
        if (character.IsHalted() || !character.Enabled || TheGameplay.Get().isMenuScene) return;

        state_timer += Time.Delta;
        character.GetSelectable().key_handicap = follow ? KeyHandicap : 0;
        character.move_speed = state == PetState.Idle ? StrollSpeed : _topSpeed;
        switch (state)
        {
            case PetState.Idle: Idle(); break;
            case PetState.Follow: FollowMaster(); break;
            case PetState.Dig: Dig(); break;
            case PetState.Attack when IsFightOver(): StopAction(); break;
            case PetState.MoveTo when character.HasReachedMoveTarget(): StopAction(); break;
            case PetState.Pet when state_timer > RestSeconds: ChangeState(HasMaster() ? PetState.Follow : PetState.Idle); break;
        }
    }

    public void TamePet(PlayerCharacter? player)
    {
        if (player == null || HasMaster() || (!is_worn && (character.data == null || !character.HasUID()))) return;

        if (!TheGameplay.Get().isMenuScene) PetPet();
        follow = true;
        master_player = player.player_id;
        _master = player;
        if (is_worn) return;

        character.FaceTorward(player.Position);
        character.Adopt();
        player.Data.AddPet(GetUID(), character.data!.id);
        PlayerData.LoadLast().SetCustomString(MasterKey, master_player);
    }

    public void UntamePet()
    {
        if (!HasMaster() || !character.HasUID()) return;

        StopAction();
        PlayerCharacterData.Get(master_player!).RemovePet(GetUID());
        PlayerData.LoadLast().RemoveCustomString(MasterKey);
        master_player = null;
        _master = null;
    }

    public void Follow()
    {
        if (!HasMaster()) return;

        StopAction();
        follow = true;
        ChangeState(PetState.Follow);
    }

    public void StopFollow() => StopAction();

    public void PetPet()
    {
        StopAction();
        ChangeState(PetState.Pet);
        _look.Play("Pet");
        _look.Call();
        onPet.Raise();
    }

    /// <summary>It does not give this fight up.</summary>
    public void AttackTarget(Destructible? target)
    {
        if (target == null) return;

        Attack(target);
        force_action = true;
    }

    public void MoveToTarget(Vector3 pos)
    {
        force_action = true;
        attack_target = null;
        action_target = null;
        ChangeState(PetState.MoveTo);
        character.MoveTo(pos);
    }

    /// <summary>It stays about here until it is told to follow again.</summary>
    public void StopAction()
    {
        character.Stop();
        attack_target = null;
        action_target = null;
        force_action = false;
        follow = false;
        start_pos = Position;
        ChangeState(PetState.Idle);
    }

    public void ChangeState(PetState next)
    {
        state = next;
        state_timer = 0;
        _isDigging = false;
    }

    private void Idle()
    {
        if (follow && HasMaster() && state_timer > RestSeconds)
        {
            ChangeState(PetState.Follow);
        }
        else if (state_timer > StrollSeconds && wander_range > 0.1f)
        {
            state_timer = Chance.Shared.Range(-1f, 1f);
            character.MoveTo(start_pos + Senses.AnyDirection() * Chance.Shared.Range(0f, wander_range));
        }

        if (character.IsStuck()) character.Stop();
    }

    private void FollowMaster()
    {
        if (!follow) ChangeState(PetState.Idle);
        else if (GetMaster().IsAlive(out var master)) RunAfter(master);

        if (follow && (can_attack || can_dig) && _searchTimer.Tick() && !PlayerIsFar(detect_range)) SearchForAction();
    }

    private void RunAfter(PlayerCharacter master)
    {
        // Only a worn pet swims; any other waits ashore.
        if (master.IsSwimming() && !is_worn)
        {
            character.StopMove();
            return;
        }

        // The nearer, the slower: it falls into its master's pace instead of stopping and starting.
        var distance = Vector3.Distance(master.Position, Position);
        character.move_speed = Math.Clamp((distance - character.follow_distance) * SpeedForEachMetre + StrollSpeed, StrollSpeed, _topSpeed);
        if (distance > Character.LostRange || (distance > follow_range && !character.IsTryMoving())) character.Follow(master.Object);

        // Pacing along a fence is as hopeless as standing before it.
        var isHindered = distance > follow_range && (character.IsStuck() || character.IsFronted());
        _stuckSeconds = isHindered ? _stuckSeconds + Time.Delta : MathF.Max(0, _stuckSeconds - Time.Delta / 2);
        if (_stuckSeconds > 1 && (master.IsGrounded() || master.IsRiding())) CatchUp(character.FindPlaceAt(master.GetPosition()), distance);
    }

    /// <summary>Over the fence, or up the bank.</summary>
    private void CatchUp(Vector3 goal, float distance)
    {
        _stuckSeconds = 0;
        character.Stop();
        if (distance > LongestLeap) character.PutAt(goal);
        else StartRoutine(() => Leap(Position, goal));
    }

    private async Task Leap(Vector3 from, Vector3 to)
    {
        character.FaceTorward(to);
        Rotation = Angles.Look(character.GetFacing());
        character.Enabled = false;
        SwitchColliders(false);
        for (var share = 0f; share < 1; share += Time.Delta / LeapSeconds)
        {
            Position = Vector3.Lerp(from, to, share) + Vector3.UnitY * (LeapHeight * 4 * share * (1 - share));
            await Wait.NextFrame();
        }

        SwitchColliders(!IsDead());
        character.Enabled = true;
        character.PutAt(to);
    }

    private void SwitchColliders(bool on)
    {
        foreach (var collider in Object.GetAllBelow<Collider>()) collider.Enabled = on;
    }

    private void SearchForAction()
    {
        foreach (var thing in Selectable.GetAllActive())
        {
            if (Vector3.Distance(thing.Position, Position) >= detect_range || thing.Object == Object) continue;
            if (!thing.Get<Destructible>().IsAlive(out var other) || other.IsDead()) continue;

            if (can_attack && other.attack_group == AttackGroup.Enemy && other.required_item == null) Attack(other);
            else if (can_dig && thing.Get<DigSpot>().IsAlive(out var spot)) GoDigging(spot);
            else continue;

            _look.Call();
            return;
        }
    }

    private void Attack(Destructible foe)
    {
        attack_target = foe;
        action_target = null;
        character.Attack(foe);
        ChangeState(PetState.Attack);
    }

    private bool IsFightOver()
    {
        if (attack_target == null || attack_target.IsDead() || attack_target.Position.Y > Position.Y + HighestFoe) return true;

        return !force_action && state_timer > action_duration
            && (Vector3.Distance(attack_target.Position, Position) > detect_range || PlayerIsFar(2 * detect_range));
    }

    private void GoDigging(DigSpot spot)
    {
        action_target = spot;
        ChangeState(PetState.Dig);
        character.MoveTo(spot.Position);
    }

    private void Dig()
    {
        if (action_target == null || state_timer > DigTimeoutSeconds)
        {
            StopAction();
        }
        else if (_isDigging && state_timer > DigSeconds)
        {
            action_target.Dig();
            StopAction();
        }
        else if (!_isDigging && Vector3.Distance(action_target.Position, Position) < DigReach)
        {
            _isDigging = true;
            state_timer = 0;
            character.Stop();
            character.FaceTorward(action_target.Position);
            _look.Play("Dig");
            PositionalSound.Play("paws", "scrape", Position);
        }
    }

    private void OnDeath()
    {
        UntamePet();
        ChangeState(PetState.Dead);
        onDeath.Raise();
    }
}

public enum PetState { Idle = 0, Follow = 2, Attack = 5, Dig = 8, Pet = 10, MoveTo = 15, Dead = 20 }
