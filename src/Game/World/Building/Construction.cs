/*
 * A construction is followed here from ghost to saved record and back. CreateBuildMode copies the
 * template and Adopt attaches the data; when the Buildable finishes, its onBuild signal runs
 * OnBuild, which writes the record and takes over its uid. Spawn goes the other way, from a record
 * to a copy. OnDeath drops the record again. The shared list holds ghosts and dead ones too, so
 * searches for standing ones filter with IsBuilt.
 */
using System.Numerics;
using KorvelEngine.Editor;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that a player builds. It is saved from the moment at which its <see cref="Buildable"/> is finished.</summary>
public class Construction : Craftable
{
    public ConstructionData? data;

    /// <summary>It was built or restored while the game ran; the scene did not bring it.</summary>
    public bool was_spawned;

    private const float FriendRange = 25;
    private const string ToldKey = "told_that_friends_miss_it";

    private static readonly List<Construction> s_constructList = Statics.List<Construction>();

    private Selectable? _selectable;
    private Destructible? _destruct;
    private Buildable _buildable = null!;
    private UniqueID _uniqueId = null!;
    /// <summary>
    /// The cells whose count Mow raised, kept so that OnDestroy can lower the same ones.
    /// </summary>
    private List<CubeInfoHolder> _mown = [];

    public BuiltConstructionData? SaveData => PlayerData.LoadLast().GetConstructed(GetUID());

    public override IdData? GetData() => data;
    public Selectable? GetSelectable() => _selectable;
    public Destructible? GetDestructible() => _destruct;
    public Buildable GetBuildable() => _buildable;
    public string GetUID() => _uniqueId.unique_id;
    public bool HasUID() => _uniqueId.HasUID();
    public bool IsDead() => _destruct != null && _destruct.IsDead();
    public bool IsBuilt() => !IsDead() && !_buildable.IsBuilding();
    public bool HasGroup(GroupData? group) => data?.HasGroup(group) == true || (_selectable != null && _selectable.HasGroup(group));

    public static new List<Construction> GetAll() => s_constructList;
    /// <summary>
    /// Ghosts and dead ones are included here, unlike in the range counts below.
    /// </summary>
    public static List<Construction> GetAllOf(ConstructionData data) => s_constructList.FindAll(one => one.data == data);
    public static Construction? GetByUID(string? uid) => string.IsNullOrEmpty(uid) ? null : FindByUID<Construction>(uid);

    /// <summary>
    /// What is not built gets an infinite distance, so a ghost being placed is not taken for the
    /// nearest.
    /// </summary>
    public static new Construction? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_constructList, range, pos,
        static (one, from) => one.IsBuilt() ? Vector3.Distance(one.Position, from) : float.PositiveInfinity);

    public static int CountInRange(Vector3 pos, float range) => s_constructList.Count(one => one.StandsWithin(pos, range));

    public static int CountInRange(ConstructionData data, Vector3 pos, float range) =>
        s_constructList.Count(one => one.data == data && one.StandsWithin(pos, range));

    /// <summary>A copy of which nothing is saved yet.</summary>
    public static Construction CreateBuildMode(ConstructionData data, Vector3 pos)
    {
        var template = Template.Get(data.construction_prefab)
            ?? throw new InvalidOperationException($"There is no template '{data.construction_prefab}'.");
        return Adopt(template.Make(pos), data);
    }

    /// <summary>A finished one that is saved with the game.</summary>
    public static Construction Create(ConstructionData data, Vector3 pos) => Create(data, pos, Quaternion.Identity);

    /// <inheritdoc cref="Create(ConstructionData, Vector3)"/>
    public static Construction Create(ConstructionData data, Vector3 pos, Quaternion rot)
    {
        var construction = CreateBuildMode(data, pos);
        // The rotation has to be set before FinishBuild, because that raises onBuild and OnBuild
        // saves the pose as it is then.
        construction.Rotation = rot;
        construction._buildable.FinishBuild();
        return construction;
    }

    /// <summary>Puts a saved one back. Null when it stands in another scene or its definition is gone.</summary>
    public static Construction? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetConstructed(uid) is not { } saved) return null;
        if (ConstructionData.Get(saved.construction_id) is not { } data) return null;

        var restored = Restore(data.construction_prefab, uid, saved.scene, saved.pos, saved.rot, parent);
        return restored == null ? null : Adopt(restored, data);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_constructList.Add(this);
        _selectable = Get<Selectable>();
        _destruct = Get<Destructible>();
        _buildable = Get<Buildable>()!;
        _uniqueId = Get<UniqueID>()!;

        _buildable.onBuild.Add(OnBuild);
        if (_selectable != null) _selectable.onDestroy.Add(OnDeath);
    }

    protected override void OnFirstFrame()
    {
        // The scene brings its own constructions again, so one that was removed earlier is
        // recognised by its uid and destroyed. Spawned ones skip this, since they come from a
        // record or were just built.
        if (!was_spawned && PlayerData.LoadLast().IsObjectRemoved(GetUID())) Object.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        s_constructList.Remove(this);
        foreach (var cell in _mown)
            if (cell != null) cell.CountThings(-1, isFlat: true);
    }

    public override void StandAt(Vector3 place)
    {
        // The old place is noted before the move because the soil needs it afterwards. A fence
        // moves through its joint instead of having its position set directly.
        var before = Position;
        if (Get<FenceJoint>().IsAlive(out var fence)) fence.StandAt(place);
        else Position = place;
        if (Get<Soil>().IsAlive(out var soil)) soil.LeavePlace(before);
    }

    public override void SavePlace()
    {
        // Only the position is updated, and without a record, as for a ghost, nothing is written.
        if (SaveData is { } saved) saved.pos = Position;
    }

    /// <summary>Grass would grow through it. Along a fence it may stay.</summary>
    public void Mow()
    {
        // The pattern fails for missing data as well as for a fence, so both leave the grass
        // alone.
        if (data is not { is_fence: false } || MakeGrid.current == null) return;

        // The cells are remembered rather than looked up again, so the counts are taken back from
        // the right ones even if the construction has moved since.
        _mown = MakeGrid.current.GetCellsBelow(Position);
        foreach (var cell in _mown) cell.CountThings(1, isFlat: true);
    }

    public void Kill()
    {
        if (_destruct != null)
        {
            _destruct.Kill();
        }
        else if (_selectable != null)
        {
            _selectable.Destroy(0);
        }
        else
        {
            // Without a Selectable there is no onDestroy signal to run OnDeath, so it is called
            // directly before the object goes.
            OnDeath();
            Object.Destroy();
        }
    }

    /// <summary>
    /// Once in a game, when another player is near: what one crafts belongs to one's own game, and friends invite each other to look at it.
    /// </summary>
    public void TellThatFriendsMissIt()
    {
        var game = PlayerData.LoadLast();
        // The first player is left out, and the distance must be under 25: a friend at 24 counts,
        // one at exactly 25 does not.
        var isFriendNear = PlayerCharacter.GetAll()
            .Exists(player => player != PlayerCharacter.GetFirst() && Vector3.Distance(player.Position, Position) < FriendRange);
        if (!isFriendNear || game.GetCustomInt(ToldKey) != 0) return;

        game.SetCustomInt(ToldKey, 1);
        PlayerMessage.Show("Only you can see what you craft and grow. Houses from the map editor are there for everybody.");
    }

    private static Construction Adopt(SceneObject copy, ConstructionData data)
    {
        var construction = copy.Get<Construction>()!;
        // This has to happen before the build is finished, since OnBuild saves nothing while data
        // is null.
        construction.data = data;
        construction.was_spawned = true;
        return construction;
    }

    private bool StandsWithin(Vector3 pos, float range) => IsBuilt() && Vector3.Distance(Position, pos) < range;

    private void OnBuild()
    {
        if (data == null) return;

        // The record comes first because it supplies the uid. Once that is set, SaveData finds the
        // record through it.
        var record = PlayerData.LoadLast().AddConstruction(data.id, SceneNav.GetCurrentScene(), Position, Rotation, data.durability);
        _uniqueId.SetUID(record.uid);
        Mow();
        foreach (var animal in Character.GetAll()) animal.StepAside(this);
    }

    private void OnDeath()
    {
        var player = PlayerCharacter.GetFirst();
        if (data != null && player != null) player.Data.AddKillCount(data.id, 1);

        // A construction of the scene is flagged as such, because OnFirstFrame must later be able
        // to tell that it was removed.
        PlayerData.LoadLast().Forget(GetUID(), isOfScene: !was_spawned);
    }
}
