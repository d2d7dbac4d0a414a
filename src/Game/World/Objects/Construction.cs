/*
 * Ties a built thing to its record in the saved game. Create writes the record first and lets
 * Spawn make the object from it, so new and reloaded constructions take the same path, and Kill
 * takes away both record and object.
 */
using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that a player built.</summary>
public class Construction : Craftable
{
    public ConstructionData? data;

    public override IdData? GetData() => data;

    public static SceneObject? Create(ConstructionData data, Vector3 pos) => Spawn(
        PlayerData.LoadLast().AddConstruction(data.id, SceneNav.GetCurrentScene(), pos, Quaternion.Identity, data.durability).uid, null);

    /// <summary>Puts a saved one back. Null when it stands in another scene or its definition is gone.</summary>
    public static SceneObject? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetConstructed(uid) is not { } saved || ConstructionData.Get(saved.construction_id) is not { } data)
            return null;

        var restored = Restore(data.construction_prefab, uid, saved.scene, saved.pos, saved.rot, parent);
        if (restored != null) restored.Get<Construction>()!.data = data;
        return restored;
    }

    public static Construction? GetByUID(string uid) => FindByUID<Construction>(uid);

    public void Kill()
    {
        // Without this, Spawn would still find the record under its uid and could put the thing
        // back.
        PlayerData.LoadLast().RemoveConstruction(Object.Get<UniqueID>()!.unique_id);
        Object.Destroy();
    }
}
