using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that a player builds. It is saved from the moment at which its <see cref="Buildable"/> is finished.</summary>
public class Construction : Craftable
{
    public ConstructionData? data;

    /// <summary>It was built or restored while the game ran; the scene did not bring it.</summary>
    public bool was_spawned;

    private static readonly List<Construction> construct_list = Statics.List<Construction>();

    private Selectable? selectable;
    private Destructible? destruct;
    private Buildable buildable = null!;
    private UniqueID unique_id = null!;

    public BuiltConstructionData? SaveData => PlayerData.LoadLast().GetConstructed(GetUID());

    public override IdData? GetData() => data;
    public Selectable? GetSelectable() => selectable;
    public Destructible? GetDestructible() => destruct;
    public Buildable GetBuildable() => buildable;
    public string GetUID() => unique_id.unique_id;
    public bool HasUID() => unique_id.HasUID();
    public bool IsDead() => destruct != null && destruct.IsDead();
    public bool IsBuilt() => !IsDead() && !buildable.IsBuilding();
    public bool HasGroup(GroupData? group) => data?.HasGroup(group) == true || (selectable != null && selectable.HasGroup(group));

    public static new List<Construction> GetAll() => construct_list;
    public static List<Construction> GetAllOf(ConstructionData data) => construct_list.FindAll(one => one.data == data);
    public static Construction? GetByUID(string? uid) => string.IsNullOrEmpty(uid) ? null : FindByUID<Construction>(uid);

    public static new Construction? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(construct_list, range, pos,
        static (one, from) => one.IsBuilt() ? Vector3.Distance(one.Position, from) : float.PositiveInfinity);

    public static int CountInRange(Vector3 pos, float range) => construct_list.Count(one => one.StandsWithin(pos, range));

    public static int CountInRange(ConstructionData data, Vector3 pos, float range) =>
        construct_list.Count(one => one.data == data && one.StandsWithin(pos, range));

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
        construction.Rotation = rot;
        construction.buildable.FinishBuild();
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
        construct_list.Add(this);
        selectable = Get<Selectable>();
        destruct = Get<Destructible>();
        buildable = Get<Buildable>()!;
        unique_id = Get<UniqueID>()!;

        buildable.onBuild.Add(OnBuild);
        if (selectable != null) selectable.onDestroy.Add(OnDeath);
    }

    protected override void OnFirstFrame()
    {
        if (!was_spawned && PlayerData.LoadLast().IsObjectRemoved(GetUID())) Object.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        construct_list.Remove(this);
    }

    public void Kill()
    {
        if (destruct != null)
        {
            destruct.Kill();
        }
        else if (selectable != null)
        {
            selectable.Destroy(0);
        }
        else
        {
            OnDeath();
            Object.Destroy();
        }
    }

    private static Construction Adopt(SceneObject copy, ConstructionData data)
    {
        var construction = copy.Get<Construction>()!;
        construction.data = data;
        construction.was_spawned = true;
        return construction;
    }

    private bool StandsWithin(Vector3 pos, float range) => IsBuilt() && Vector3.Distance(Position, pos) < range;

    private void OnBuild()
    {
        if (data == null) return;

        var record = PlayerData.LoadLast().AddConstruction(data.id, SceneNav.GetCurrentScene(), Position, Rotation, data.durability);
        unique_id.SetUID(record.uid);
    }

    private void OnDeath()
    {
        var player = PlayerCharacter.GetFirst();
        if (data != null && player != null) player.Data.AddKillCount(data.id, 1);

        PlayerData.LoadLast().RemoveConstruction(GetUID());
        if (!was_spawned) PlayerData.LoadLast().RemoveObject(GetUID());
    }
}
