/*
 * Runs a small state machine on top of Character, which does the walking and fighting. OnFrame
 * carries out the current state, and ChangeState restarts the timer that the states share.
 * StopAction is the common way out of a task: it clears the targets and the wish to follow, so
 * whoever wants the pet to follow sets that afterwards. The master is kept as a player id, which
 * is saved under the pet's uid unless the pet is worn, and is looked up in the scene when needed.
 */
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

    /// <summary>
    /// Radius of its strolls around _startPos; at 0.1 or less it does not stroll.
    /// </summary>
    public float wander_range = 4f;

    /// <summary>Seconds after which it may give up a fight.</summary>
    public float action_duration = 10f;

    public bool can_attack, can_dig;

    /// <summary>It comes and goes with a piece of equipment, so nothing of it is saved.</summary>
    public bool is_worn;

    private const float RestSeconds = 2f, StrollSeconds = 5f, DigSeconds = 1f, DigTimeoutSeconds = 10f;
    private const float DigReach = 0.7f, HighestFoe = 10f;
    private const float StrollSpeed = 0.9f, SpeedForEachMetre = 2.5f;
    private const float HeelDistance = 0.75f, Elbow = 0.45f;
    private const float LeapSeconds = 0.5f, LeapHeight = 0.9f, LongestLeap = 9f;

    // At heel it is always the nearest thing; the action key takes it only when one steps right up to it.
    private const float KeyHandicap = 3f;

    private Character _character = null!;
    private CreatureLook _look = null!;
    private PetState _state;
    private Vector3 _startPos;
    private Destructible? _attackTarget;
    private DigSpot? _actionTarget;
    /// <summary>
    /// Set means tamed, even while that player is not in the scene and _master is null.
    /// </summary>
    private string? _masterPlayer;
    /// <summary>
    /// _follow is the wish, not the state: it outlasts a fight or a dig until StopAction clears it.
    /// _forceAction keeps a fight from timing out.
    /// </summary>
    private bool _follow, _forceAction, _isDigging;
    private float _stateTimer, _topSpeed, _stuckSeconds;
    private SlowTimer _searchTimer = SlowTimer.Start();
    private PlayerCharacter? _master;

    public Signal onAttack { get; } = new();
    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();
    public Signal onPet { get; } = new();

    public PetState GetState() => _state;
    public bool IsFollow() => _follow;
    public bool IsDead() => _character.IsDead();
    public bool IsMoving() => _character.IsMoving();
    public string GetUID() => _character.GetUID();
    public bool HasMaster() => _masterPlayer != null;

    /// <summary>Null while they are not in the scene.</summary>
    public PlayerCharacter? GetMaster()
    {
        if (_master != null || _masterPlayer == null) return _master;

        foreach (var player in PlayerCharacter.GetAll())
            if (player.player_id == _masterPlayer) _master = player;

        // A destroyed object equals null by the engine's comparison but is still a reference;
        // callers get a real null.
        return _master == null ? null : _master;
    }

    /// <summary>A master who is not there counts as near.</summary>
    public bool PlayerIsFar(float distance) =>
        GetMaster().IsAlive(out var master) && Vector3.Distance(master.Position, Position) > distance;

    private string MasterKey => _character.GetSubUID("master");

    protected override void OnCreate()
    {
        _character = Get<Character>()!;
        _look = Get<CreatureLook>()!;
        // OnFrame overwrites move_speed, so the full speed has to be remembered before the first
        // frame.
        _topSpeed = _character.move_speed;
        Rotation = Angles.FromEuler(0, Chance.Shared.Range(0f, 360f), 0);

        _character.onAttack.Add(this, onAttack.Raise);
        _character.onDamaged.Add(this, onDamaged.Raise);
        _character.onDeath.Add(OnDeath);
    }

    protected override void OnFirstFrame()
    {
        _startPos = _character.Home;
        if (!PlayerData.LoadLast().HasCustomString(MasterKey)) return;

        // Follow does nothing without a master, so the id comes first. A tamed pet starts out
        // following, even if it had been told to stay.
        _masterPlayer = PlayerData.LoadLast().GetCustomString(MasterKey);
        Follow();
    }

    protected override void OnFrame()
    {
        // A leap switches the Character off as well, so no state runs and no timer advances until
        // it lands.
        if (_character.IsHalted() || !_character.Enabled || TheGameplay.Get().isMenuScene) return;

        _stateTimer += Time.Delta;
        _character.GetSelectable().key_handicap = _follow ? KeyHandicap : 0;
        // While following, RunAfter replaces this in the same frame with a speed that suits the
        // distance.
        _character.move_speed = _state == PetState.Idle ? StrollSpeed : _topSpeed;
        switch (_state)
        {
            case PetState.Idle: Idle(); break;
            case PetState.Follow: FollowMaster(); break;
            case PetState.Dig: Dig(); break;
            case PetState.Attack when IsFightOver(): StayBehind(); break;
            // Character may have stopped by itself on arrival; its move target is then where it
            // stands, so this still holds.
            case PetState.MoveTo when _character.HasReachedMoveTarget(): StopAction(); break;
            case PetState.Pet when _stateTimer > RestSeconds: ChangeState(HasMaster() ? PetState.Follow : PetState.Idle); break;
        }
    }

    public void TamePet(PlayerCharacter? player)
    {
        // A pet that is not worn needs data and a uid for its record; a worn one returns before
        // either is used.
        if (player == null || HasMaster() || (!is_worn && (_character.data == null || !_character.HasUID()))) return;

        if (!TheGameplay.Get().isMenuScene) PetPet();
        // PetPet clears _follow through StopAction, so this must come after it. Otherwise the pet
        // would fall back to Idle once the petting is over.
        _follow = true;
        _masterPlayer = player.player_id;
        _master = player;
        if (is_worn) return;

        _character.FaceTorward(player.Position);
        // Adopt may give it a new uid. The player's list and MasterKey are both built on the uid,
        // so they have to come after.
        _character.Adopt();
        player.Data.AddPet(GetUID(), _character.data!.id);
        PlayerData.LoadLast().SetCustomString(MasterKey, _masterPlayer);
    }

    public void UntamePet()
    {
        if (!HasMaster() || !_character.HasUID()) return;

        // While it still has a master, this makes the present place the centre of its strolls, not
        // its home.
        StopAction();
        PlayerCharacterData.Get(_masterPlayer!).RemovePet(GetUID());
        PlayerData.LoadLast().RemoveCustomString(MasterKey);
        _masterPlayer = null;
        _master = null;
    }

    public void Follow()
    {
        if (!HasMaster()) return;

        StopAction();
        _follow = true;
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
        _forceAction = true;
    }

    public void MoveToTarget(Vector3 pos)
    {
        _forceAction = true;
        _attackTarget = null;
        _actionTarget = null;
        ChangeState(PetState.MoveTo);
        _character.MoveTo(pos);
    }

    /// <summary>It stays about here until it is told to follow again.</summary>
    public void StopAction()
    {
        _character.Stop();
        _attackTarget = null;
        _actionTarget = null;
        _forceAction = false;
        _follow = false;
        // A tamed pet stays around the place where it was stopped; a wild one goes back to
        // strolling around its home.
        _startPos = HasMaster() ? Position : _character.Home;
        ChangeState(PetState.Idle);
    }

    public void ChangeState(PetState next)
    {
        _state = next;
        _stateTimer = 0;
        _isDigging = false;
    }

    private void Idle()
    {
        if (_follow && HasMaster() && _stateTimer > RestSeconds)
        {
            ChangeState(PetState.Follow);
        }
        else if (_stateTimer > StrollSeconds && wander_range > 0.1f)
        {
            // A random start puts 4 to 6 seconds between strolls, so that a herd does not move in
            // step.
            _stateTimer = Chance.Shared.Range(-1f, 1f);
            _character.MoveTo(_startPos + Senses.AnyDirection() * Chance.Shared.Range(0f, wander_range));
        }

        if (_character.IsStuck()) _character.Stop();
    }

    private void FollowMaster()
    {
        if (!_follow) ChangeState(PetState.Idle);
        else if (GetMaster().IsAlive(out var master)) RunAfter(master);

        // A pet that lags behind catches up before it looks for work. An absent master counts as
        // near and does not hinder the search.
        if (_follow && (can_attack || can_dig) && _searchTimer.Tick() && !PlayerIsFar(detect_range)) SearchForAction();
    }

    private void RunAfter(PlayerCharacter master)
    {
        // Only a worn pet swims; any other waits ashore.
        if (master.IsSwimming() && !is_worn)
        {
            // StopMove ends the chase without clearing the rest. Once the master is ashore and out
            // of follow_range, Follow starts it anew.
            _character.StopMove();
            return;
        }

        // The nearer, the slower: it falls into its master's pace instead of stopping and starting.
        var distance = Vector3.Distance(master.Position, Position);
        // With a follow_distance of 1.2, a master 2.2 away gives 1 * 2.5 + 0.9 = 3.4.
        var pace = (distance - _character.follow_distance) * SpeedForEachMetre + StrollSpeed;
        _character.move_speed = Math.Clamp(pace, StrollSpeed, _topSpeed);
        // Character keeps up with a moving target by itself, so a new call is needed just to start
        // again, or to be put beside a master out of LostRange.
        if (distance > Character.LostRange || (distance > follow_range && !_character.IsTryMoving())) _character.Follow(master.Object);

        if (is_worn && distance < Elbow && !master.IsMoving()) StepAside(master);

        // Pacing along a fence is as hopeless as standing before it.
        var isHindered = distance > follow_range && (_character.IsStuck() || _character.IsFronted());
        // Hindrance drains at half the rate at which it builds: 0.8 seconds stuck and 0.4 free
        // leave 0.6, so short gaps do not reset it.
        _stuckSeconds = isHindered ? _stuckSeconds + Time.Delta : MathF.Max(0, _stuckSeconds - Time.Delta / 2);
        if (_stuckSeconds > 1 && (master.IsGrounded() || master.IsRiding()))
            CatchUp(master, distance);
    }

    // Nothing pushes it away from its master's feet.
    private void StepAside(PlayerCharacter master)
    {
        if (_character.IsStuck()) _character.Stop();
        if (_character.IsTryMoving() || _stateTimer < RestSeconds) return;

        // Nothing else in the Follow state reads this timer, so it serves as the pause between two
        // side steps.
        _stateTimer = 0;
        var right = master.Transform.Right;
        // It keeps to the side on which it already is, and so does not cross its master's feet.
        var side = Vector3.Dot(Position - master.Position, right) < 0 ? -right : right;
        _character.MoveTo(master.Position + side * HeelDistance);
    }

    /// <summary>Over the fence, or up the bank.</summary>
    private void CatchUp(PlayerCharacter master, float distance)
    {
        _stuckSeconds = 0;
        _character.Stop();
        var start = Position;
        // Moves it there at once to find a free landing place. Beyond LongestLeap it just remains;
        // otherwise it is set back and leaps to the place found.
        _character.PutBeside(master.GetPosition());
        if (distance > LongestLeap) return;

        var goal = Position;
        Position = start;
        StartRoutine(() => Leap(start, goal));
    }

    private async Task Leap(Vector3 from, Vector3 to)
    {
        _character.FaceTorward(to);
        // FaceTorward sets only the wanted direction, and the Character that would turn towards it
        // is about to be switched off.
        Rotation = Angles.Look(_character.GetFacing());
        _character.Enabled = false;
        SwitchColliders(false);
        for (var share = 0f; share < 1; share += Time.Delta / LeapSeconds)
        {
            // The arc is 0 at both ends and highest halfway: 0.9 * 4 * 0.5 * 0.5 = 0.9.
            Position = Vector3.Lerp(from, to, share) + Vector3.UnitY * (LeapHeight * 4 * share * (1 - share));
            await Wait.NextFrame();
        }

        // If it died in the air, its colliders have to stay off.
        SwitchColliders(!IsDead());
        _character.Enabled = true;
        // The loop ends before a share of 1 is drawn, so the last step to the goal is made here.
        _character.PutAt(to);
    }

    private void SwitchColliders(bool on)
    {
        foreach (var collider in Object.GetAllBelow<Collider>()) collider.Enabled = on;
    }

    private void SearchForAction()
    {
        foreach (var thing in Selectable.GetAllActive())
        {
            // The first match in the list wins, not the nearest.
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
        _attackTarget = foe;
        _actionTarget = null;
        _character.Attack(foe);
        ChangeState(PetState.Attack);
    }

    private bool IsFightOver()
    {
        // These end even a forced fight; the time limit below does not.
        if (_attackTarget == null || _attackTarget.IsDead() || _attackTarget.Position.Y > Position.Y + HighestFoe) return true;

        // Time alone is not enough: by default, after 10 seconds the foe must also be over 5 away,
        // or the master over 10.
        return !_forceAction && _stateTimer > action_duration
            && (Vector3.Distance(_attackTarget.Position, Position) > detect_range || PlayerIsFar(2 * detect_range));
    }

    private void GoDigging(DigSpot spot)
    {
        _actionTarget = spot;
        ChangeState(PetState.Dig);
        _character.MoveTo(spot.Position);
    }

    private void Dig()
    {
        // The limit covers the walk to the spot; the timer starts again when the digging begins.
        if (_actionTarget == null || _stateTimer > DigTimeoutSeconds)
        {
            StayBehind();
        }
        else if (_isDigging && _stateTimer > DigSeconds)
        {
            _actionTarget.Dig();
            StayBehind();
        }
        else if (!_isDigging && Vector3.Distance(_actionTarget.Position, Position) < DigReach)
        {
            _isDigging = true;
            // Reset by hand, because ChangeState would also clear _isDigging.
            _stateTimer = 0;
            _character.Stop();
            _character.FaceTorward(_actionTarget.Position);
            _look.Play("Dig");
            PositionalSound.Play("paws", "scrape", Position);
        }
    }

    // Whoever walks on meanwhile would wait for it in vain.
    private void StayBehind()
    {
        StopAction();
        PlayerMessage.Show("Your pet waits here. Click it and choose Follow");
    }

    private void OnDeath()
    {
        // Character raises its death before it forgets its record, so the uid is still valid here.
        // UntamePet ends in Idle, hence Dead is set after it.
        UntamePet();
        ChangeState(PetState.Dead);
        onDeath.Raise();
    }
}

public enum PetState { Idle = 0, Follow = 2, Attack = 5, Dig = 8, Pet = 10, MoveTo = 15, Dead = 20 }
