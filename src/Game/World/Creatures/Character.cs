using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;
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

    private const float FleeMetres = 4f;

    private Selectable selectable = null!;
    private Destructible destruct = null!;
    private UniqueID unique_id = null!;
    private Buildable? buildable;
    private AnimalRide? animal_ride;
    private string current_scene = "";

    private SceneObject? target;
    private Vector3 move_target;
    private float move_timer;
    private bool is_moving, is_escaping, direct_move, _isForgotten;

    // The placed object of the island that it came from.
    private MapObjectControl? _home;

    public Signal onDamaged { get; } = new();
    public Signal onDeath { get; } = new();

    public TrainedCharacterData? SaveData => PlayerData.LoadLast().GetCharacter(GetUID());

    public override IdData? GetData() => data;
    public Selectable GetSelectable() => selectable;
    public Destructible GetDestructible() => destruct;
    public Buildable? GetBuildable() => buildable;

    public bool HasUID() => unique_id.HasUID();
    public string GetUID() => unique_id.unique_id;
    public string GetSubUID(string tag) => unique_id.GetSubUID(tag);
    public bool HasNftcharacterId() => nftcharacter_id != "";
    public string GetNftcharacterId() => nftcharacter_id;
    public bool HasGroup(GroupData? group) => (data != null && data.HasGroup(group)) || selectable.HasGroup(group);

    public bool IsDead() => destruct.IsDead();
    public bool HasTarget() => target != null;
    public bool IsTryMoving() => is_moving;
    public bool HasReachedMoveTarget() => HasReachedMoveTarget(2 * moving_threshold);
    public bool HasReachedMoveTarget(float distance) => Vector3.Distance(Position, move_target) < distance;

    /// <summary>Where somebody stands, but off their middle: the two then part sideways, and neither is lifted.</summary>
    public Vector3 FindPlaceAt(Vector3 feet) => feet + (Position - feet).Flat().Normalized() * 0.25f;

    /// <summary>Paused, dead or being placed.</summary>
    public bool IsHalted() => TheGame.IsPausedNow() || IsDead() || (buildable != null && buildable.IsBuilding());

    protected override void OnCreate()
    {
        base.OnCreate();
        character_list.Add(this);
        selectable = Get<Selectable>()!;
        destruct = Get<Destructible>()!;
        unique_id = Get<UniqueID>()!;
        buildable = Get<Buildable>();
        animal_ride = Get<AnimalRide>();
        current_scene = SceneNav.GetCurrentScene();
        FindBody();

        destruct.onDamaged.Add(this, onDamaged.Raise);
        destruct.onDeath.Add(Die);
        selectable.onDestroy.Add(Forget);
        if (buildable != null) buildable.onBuild.Add(AddRecord);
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

        if (game.GetSceneObject(GetUID()) is { } saved && saved.scene == current_scene) Transform.SetPose(saved.pos, saved.rot);
        facing = Transform.Forward.Flat().Normalized();
        if (!is_moving) move_target = Position;
        ProbeSurroundings();
    }

    protected override void OnFrame()
    {
        if (!ReferenceEquals(_home, null) && _home == null) Object.Destroy();
        if (IsHalted()) return;

        ground_refesh_timer += Time.Delta;
        if (ground_refesh_timer > ground_refresh_rate) ProbeSurroundings();
        if (IsResting()) return;

        attack_timer += Time.Delta;
        move_timer += Time.Delta;
        navmesh_timer += Time.Delta;
        SavePosition();
        if (is_moving && target == null && HasReachedMoveTarget()) Stop();

        FollowOrFlee();
        UpdateAttack();
        UpdateAvoidance();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        character_list.Remove(this);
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
        direct_move = true;
    }

    public void DirectMoveToward(Vector3 dir) => DirectMoveTo(Position + dir.Normalized());

    public void Follow(SceneObject? followed)
    {
        if (followed == null) return;

        SetOff(followed.Position, followed);
        if (Vector3.Distance(Position, move_target) > LostRange) PutAt(FindPlaceAt(move_target));
        RequestPath();
    }

    public void Escape(SceneObject threat)
    {
        SetOff(Position - (threat.Position - Position), threat);
        is_escaping = true;
    }

    public void FaceTorward(Vector3 pos)
    {
        var way = (pos - Position).Flat();
        if (way.Length() > 0.01f) facing = way.Normalized();
    }

    public void Stop()
    {
        ClearTargets();
        StopMove();
        rigid.Velocity = Vector3.Zero;
        is_attacking = false;
        direct_move = false;
        move_timer = 0;
    }

    /// <summary>Stands still and keeps its target.</summary>
    public void StopMove()
    {
        move_target = Position;
        is_moving = false;
    }

    public void Kill() => destruct.Kill();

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
        game.RemoveCharacter(GetUID());
        game.scene_objects.Remove(GetUID());
        if (!was_spawned) game.RemoveObject(GetUID());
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
        target = whom;
        move_target = goal;
        move_target_avoid = goal;
        move_timer = 0;
        is_moving = true;
        is_escaping = false;
        is_stuck = false;
        direct_move = false;
    }

    private void ClearTargets()
    {
        target = null;
        attack_target = null;
        attack_player = null;
    }

    private void FollowOrFlee()
    {
        if (target == null || is_attacking) return;

        if (is_escaping)
        {
            move_target = Position + (Position - target.Position).Flat().Normalized() * FleeMetres;
            return;
        }

        if (!is_moving) return;

        move_target = target.Position;
        var isThere = GetAttackTarget() != null
            ? Vectors.FlatDistance(Position, move_target) < CloseShare * GetAttackTargetHitRange()
            : HasReachedMoveTarget(follow_distance);
        if (isThere) StopMove();
    }

    private void SavePosition()
    {
        if (HasUID() && !_isForgotten) PlayerData.LoadLast().SetCharacterPosition(GetUID(), current_scene, Position, Rotation);
    }

    private void AddRecord()
    {
        if (data == null) return;

        unique_id.SetUID(PlayerData.LoadLast().AddCharacter(data.id, current_scene, Position, Rotation).uid);
        was_spawned = true;
        _isForgotten = false;
        facing = Transform.Forward.Flat().Normalized();
        _home = null;
    }

    private void Die()
    {
        Stop();
        SetHeld(true);
        foreach (var collider in colliders) collider.Enabled = false;
        onDeath.Raise();

        var player = PlayerCharacter.GetFirst();
        if (data != null && player != null) player.Data.AddKillCount(data.id, 1);
        Forget();
    }
}
