using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that the world grew by itself.</summary>
public class Spawnable : SObject
{
    public SpawnData? data;

    public override IdData? GetData() => data;

    public static SceneObject? Create(SpawnData data, Vector3 pos, Quaternion rot, float scale) =>
        Spawn(PlayerData.LoadLast().AddSpawnedObject(data.id, SceneNav.GetCurrentScene(), pos, rot, scale).uid, null);

    /// <summary>Puts a saved one back. Null when it stands in another scene or its definition is gone.</summary>
    public static SceneObject? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetSpawnedObject(uid) is not { } saved || SpawnData.Get(saved.id) is not { } data) return null;

        var restored = Restore(data.prefab, uid, saved.scene, saved.pos, saved.rot, parent);
        if (restored == null) return null;

        restored.Get<Spawnable>()!.data = data;
        restored.Transform.LocalScale *= saved.scale;
        return restored;
    }
}
