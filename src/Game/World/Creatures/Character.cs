using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
using Quorrin.Engine.Interface;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>
/// The body of an animal. It decides nothing: a behaviour beside it tells it where to go, whom to flee and whom to attack.
/// </summary>
public partial class Character : Craftable, IRoamer
{
    public CharacterData? data;
    public string nftcharacter_id = "";

    /// <summary>A follower stops so far from whom it follows.</summary>
    public float follow_distance = 3f;

    /// <summary>It has a record of its own in the saved game, and does not belong to the scene.</summary>
    public bool was_spawned;

    /// <summary>A follower that is farther away is put beside whom it follows.</summary>
    public const float LostRange = 20f;

    /// <summary>Where it belongs. It strolls around that, and comes back there after its death.</summary>
    public Vector3 Home { get; private set; }

    private const float FleeMetres = 4f;

    private Selectable _selectable = null!;
    private Destructible _destruct = null!;
    private UniqueID _uniqueId = null!;
    private Buildable? _buildable;
    private AnimalRide? _animalRide;
    private string _currentScene = "";

    private SceneObject? _target;
    private Vector3 _moveTarget;
    private float _moveTimer;
    private long _askedToWait = -2;
    private bool _isMoving, _isEscaping, _directMove, _isForgotten;

    // The placed object of the island that it came from.
    private MapObjectControl? _home;

    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();

    public TrainedCharacterData? SaveData => PlayerData.LoadLast().GetCharacter(GetUID());

    public override IdData? GetData() => data;
    public Selectable GetSelectable() => _selectable;
    public Destructible GetDestructible() => _destruct;
    public Buildable? GetBuildable() => _buildable;

    public bool HasUID() => _uniqueId.HasUID();
    public string GetUID() => _uniqueId.unique_id;
    public string GetSubUID(string tag) => _uniqueId.GetSubUID(tag);
    public bool HasNftcharacterId() => nftcharacter_id != "";
    public string GetNftcharacterId() => nftcharacter_id;
    public bool HasGroup(GroupData? group) => (data != null && data.HasGroup(group)) || _selectable.HasGroup(group);

    public bool IsDead() => _destruct.IsDead();
    public bool HasTarget() => _target != null;
    public bool IsTryMoving() => _isMoving;
    public bool HasReachedMoveTarget() => HasReachedMoveTarget(2 * moving_threshold);
    public bool HasReachedMoveTarget(float distance) => Vector3.Distance(Position, _moveTarget) < distance;

    /// <summary>
    /// Where somebody stands, but off their middle: the two then part sideways, and neither is lifted. Beside the bed of who sleeps.
    /// </summary>
    public void PutBeside(Vector3 feet)
    {
        PutAt(feet + (Position - feet).Flat().Normalized() * 0.25f);
        StepAside();
    }

    /// <summary>Paused, dead, asked to wait or being placed.</summary>
    public bool IsHalted() =>
        TheGame.IsPausedNow() || IsDead() || Time.FrameCount - _askedToWait <= 1 || (_buildable != null && _buildable.IsBuilding());

    /// <summary>Call it in each frame in which it shall.</summary>
    public void StandStill() => _askedToWait = Time.FrameCount;

    protected override void OnCreate()
    {
        base.OnCreate();
        s_characterList.Add(this);
        _selectable = Get<Selectable>()!;
        _destruct = Get<Destructible>()!;
        _uniqueId = Get<UniqueID>()!;
        _buildable = Get<Buildable>();
        _animalRide = Get<AnimalRide>();
        _currentScene = SceneNav.GetCurrentScene();
        Home = Position;
        FindBody();

        _destruct.onDamaged.Add(this, onDamaged.Raise);
        _destruct.onDeath.Add(Die);
        _selectable.onDestroy.Add(Forget);
        if (_buildable != null) _buildable.onBuild.Add(SettleHere);
    }

    protected override void OnFirstFrame()
    {
        var game = PlayerData.LoadLast();
        if (!was_spawned && game.IsObjectRemoved(GetUID()))
        {
            _isForgotten = true;
            Object.Destroy();
            return;
        }

        if (game.GetSceneObject(GetUID()) is { } saved && saved.scene == _currentScene) Transform.SetPose(saved.pos, saved.rot);
        StepAside();
        _facing = Transform.Forward.Flat().Normalized();
        if (!_isMoving) _moveTarget = Position;
        ProbeSurroundings();
    }

    protected override void OnFrame()
    {
        if (!ReferenceEquals(_home, null) && _home == null) Object.Destroy();
        if (IsHalted()) return;

        _groundRefeshTimer += Time.Delta;
        if (_groundRefeshTimer > ground_refresh_rate) ProbeSurroundings();
        if (IsResting()) return;

        _attackTimer += Time.Delta;
        _moveTimer += Time.Delta;
        _navmeshTimer += Time.Delta;
        SavePosition();
        if (_isMoving && _target == null && HasReachedMoveTarget()) Stop();

        FollowOrFlee();
        UpdateAttack();
        UpdateAvoidance();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_characterList.Remove(this);
    }

    public void MoveTo(Vector3 pos)
    {
        SetOff(pos, null);
        RequestPath();
    }

    /// <summary>Straight there, without a path and without going round anything.</summary>
    public void DirectMoveTo(Vector3 pos)
    {
        SetOff(pos, null);
        _directMove = true;
    }

    public void DirectMoveToward(Vector3 dir) => DirectMoveTo(Position + dir.Normalized());

    public void Follow(SceneObject? followed)
    {
        if (followed == null) return;

        SetOff(followed.Position, followed);
        if (Vector3.Distance(Position, _moveTarget) > LostRange) PutBeside(_moveTarget);
        RequestPath();
    }

    public void Escape(SceneObject threat)
    {
        SetOff(Position - (threat.Position - Position), threat);
        _isEscaping = true;
    }

    public void FaceTorward(Vector3 pos)
    {
        var way = (pos - Position).Flat();
        if (way.Length() > 0.01f) _facing = way.Normalized();
    }

    public void Stop()
    {
        ClearTargets();
        StopMove();
        _rigid.Velocity = Vector3.Zero;
        _isAttacking = false;
        _directMove = false;
        _moveTimer = 0;
    }

    /// <summary>Stands still and keeps its target.</summary>
    public void StopMove()
    {
        _moveTarget = Position;
        _isMoving = false;
    }

    public void Kill() => _destruct.Kill();

    /// <summary>From now on it is the player's, with a record and a uid of its own. The scene's copy does not come back.</summary>
    public void Adopt()
    {
        if (SaveData != null) return;

        Forget();
        AddRecord();
    }

    /// <summary>Takes it out of the saved game.</summary>
    public void Forget()
    {
        var game = PlayerData.LoadLast();
        _isForgotten = true;
        game.Forget(GetUID(), isOfScene: !was_spawned);
    }

    // It may be far from home when that chunk falls asleep.
    void IRoamer.LeaveHome(MapObjectControl home)
    {
        _home = home;
        Object.SetParent(null);
    }

    private void SetOff(Vector3 goal, SceneObject? whom)
    {
        ClearTargets();
        _target = whom;
        _moveTarget = goal;
        _moveTargetAvoid = goal;
        _moveTimer = 0;
        _isMoving = true;
        _isEscaping = false;
        _isStuck = false;
        _directMove = false;
    }

    private void ClearTargets()
    {
        _target = null;
        _attackTarget = null;
        _attackPlayer = null;
    }

    private void FollowOrFlee()
    {
        if (_target == null || _isAttacking) return;

        if (_isEscaping)
        {
            _moveTarget = Position + (Position - _target.Position).Flat().Normalized() * FleeMetres;
            return;
        }

        if (!_isMoving) return;

        _moveTarget = _target.Position;
        var isThere = GetAttackTarget() != null
            ? Vectors.FlatDistance(Position, _moveTarget) < CloseShare * GetAttackTargetHitRange()
            : HasReachedMoveTarget(follow_distance);
        if (isThere) StopMove();
    }

    private void SavePosition()
    {
        if (HasUID() && !_isForgotten) PlayerData.LoadLast().SetCharacterPosition(GetUID(), _currentScene, Position, Rotation);
    }

    private void SettleHere()
    {
        Home = Position;
        AddRecord();
    }

    private void AddRecord()
    {
        if (data == null) return;

        _uniqueId.SetUID(AddRecord(data, Position, Rotation, Home).uid);
        was_spawned = true;
        _isForgotten = false;
        _facing = Transform.Forward.Flat().Normalized();
        _home = null;
    }

    private void Die()
    {
        Stop();
        SetHeld(true);
        foreach (var collider in _colliders) collider.Enabled = false;
        onDeath.Raise();

        var player = PlayerCharacter.GetFirst();
        if (data != null && player != null) player.Data.AddKillCount(data.id, 1);
        if (data is { IsTame: true, regrow_hours: > 0 }) TellOfReturn(data);
        Forget();
    }

    private static void TellOfReturn(CharacterData animal) => PlayerMessage.ShowBad(string.Format(
        Languages.Translate("{0}: badly hurt, and gone home to rest. Back there in {1} hours."),
        animal.GetTitle(), MathF.Ceiling(animal.regrow_hours)));
}
