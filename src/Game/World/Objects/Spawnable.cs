using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>Something that the world grew by itself.</summary>
public class Spawnable : SObject
{
    public SpawnData? data;

    private static readonly List<Spawnable> s_spawnableList = Statics.List<Spawnable>();

    public override IdData? GetData() => data;
    public string GetUID() => Object.Has<UniqueID>() ? Get<UniqueID>()!.unique_id : "";

    public static List<Spawnable> GetAll() => s_spawnableList;
    public static List<Spawnable> GetAllOf(SpawnData data) => s_spawnableList.FindAll(one => one.data == data);
    public static Spawnable? GetByUID(string? uid) => string.IsNullOrEmpty(uid) ? null : s_spawnableList.Find(one => one.GetUID() == uid);

    public static int CountInRange(SpawnData data, Vector3 pos, float range) =>
        s_spawnableList.Count(one => one.data == data && Vector3.Distance(one.Position, pos) < range);

    protected override void OnCreate() => s_spawnableList.Add(this);
    protected override void OnDestroy() => s_spawnableList.Remove(this);

    /// <summary>Turned to the camera as it first stands.</summary>
    public static SceneObject? Create(SpawnData data, Vector3 pos) => Create(data, pos, Angles.FromEuler(0, 180, 0), 1f);

    public static SceneObject? Create(SpawnData data, Vector3 pos, Quaternion rot, float scale) =>
        Spawn(PlayerData.LoadLast().AddSpawnedObject(data.id, SceneNav.GetCurrentScene(), pos, rot, scale).uid, null);

    /// <summary>Puts a saved one back. Null when it stands in another scene or its definition is gone.</summary>
    public static SceneObject? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetSpawnedObject(uid) is not { } saved || SpawnData.Get(saved.id) is not { } data) return null;

        return Place(data, uid, saved.scene, saved.pos, saved.rot, saved.scale, parent);
    }

    /// <summary>Puts back what belongs to the scene, under its own id and without a record.</summary>
    internal static SceneObject? Revive(SpawnData data, RegrowthData felled) =>
        Place(data, felled.uid, felled.scene, felled.pos, felled.rot, felled.scale, null);

    private static SceneObject? Place(
        SpawnData data, string uid, string scene, Vector3 pos, Quaternion rot, float scale, SceneObject? parent)
    {
        var restored = Restore(data.prefab, uid, scene, pos, rot, parent);
        if (restored == null) return null;

        restored.Get<Spawnable>()!.data = data;
        restored.Transform.LocalScale *= scale;
        return restored;
    }
}
