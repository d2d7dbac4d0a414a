using System.Numerics;
using Quorrin.Engine;
using Quorrin.Maths;

namespace KorvelEngine;

/// <summary>A thing in the world that was made from a definition.</summary>
public abstract class SObject : Script
{
    public abstract IdData? GetData();

    /// <summary>Makes a new thing from any definition. Null for one that is no thing, and for loot that the dice refuse.</summary>
    public static SceneObject? Create(SData? data, Vector3 pos) => data switch
    {
        CraftData craft => Craftable.Create(craft, pos),
        SpawnData spawn => Spawnable.Create(spawn, pos),
        LootData { item: { } item } loot when Chance.Shared.Hits(loot.probability) => Item.Create(item, pos, loot.quantity).Object,
        _ => null,
    };

    /// <summary>How many of a kind stand in the scene, or strictly nearer to a place than a range.</summary>
    public static int CountSceneObjects(IdData? data, Vector3 pos = default, float range = float.MaxValue) => data switch
    {
        CraftData craft => Craftable.CountSceneObjects(craft, pos, range),
        SpawnData spawn => Spawnable.CountInRange(spawn, pos, range),
        _ => 0,
    };

    /// <summary>Puts a saved thing back into its scene. Null when it belongs to another one.</summary>
    protected static SceneObject? Restore(string prefab, string uid, string scene, Vector3 pos, Quaternion rot, SceneObject? parent)
    {
        if (scene != SceneNav.GetCurrentScene()) return null;
        if (Template.Get(prefab) is not { } template) throw new InvalidOperationException($"There is no template '{prefab}'.");

        var restored = template.Make(pos, rot, parent);
        var id = restored.Get<UniqueID>();
        if (id == null) throw new InvalidOperationException($"Template '{prefab}' has no UniqueID, so nothing made from it can be saved.");

        id.SetUID(uid);
        return restored;
    }

    /// <summary>The living thing of a class with this id, or null.</summary>
    protected static T? FindByUID<T>(string uid) where T : SObject
    {
        var found = UniqueID.GetByID(uid);
        return found == null ? null : found.Get<T>();
    }
}
