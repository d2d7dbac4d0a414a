using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that a player sowed.</summary>
public class Plant : Craftable
{
    public PlantData? data;
    public int growth_stage;

    public override IdData? GetData() => data;

    public static SceneObject? Create(PlantData data, Vector3 pos) =>
        Spawn(PlayerData.LoadLast().AddPlant(data.id, SceneNav.GetCurrentScene(), pos, Quaternion.Identity, 0).uid, null);

    /// <summary>Puts a saved one back at its stage. Null when it grows in another scene or its definition is gone.</summary>
    public static SceneObject? Spawn(string uid, SceneObject? parent)
    {
        if (PlayerData.LoadLast().GetSowedPlant(uid) is not { } saved || PlantData.Get(saved.plant_id) is not { } data) return null;

        var restored = Restore(data.GetStagePrefab(saved.growth_stage), uid, saved.scene, saved.pos, saved.rot, parent);
        if (restored == null) return null;

        var plant = restored.Get<Plant>()!;
        plant.data = data;
        plant.growth_stage = saved.growth_stage;
        return restored;
    }
}
