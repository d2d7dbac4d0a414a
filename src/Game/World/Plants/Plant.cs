using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>Something that a player sowed.</summary>
public class Plant : Craftable
{
    public PlantData? data;
    public int growth_stage;

    public override IdData? GetData() => data;

    /// <summary>A copy at a stage, of which nothing is saved until its <see cref="Buildable"/> is finished.</summary>
    public static Plant CreateBuildMode(PlantData data, Vector3 pos, int stage)
    {
        var plant = Template.Get(data.GetStagePrefab(Math.Max(stage, 0)))!.Make(pos).Get<Plant>()!;
        plant.data = data;
        plant.growth_stage = Math.Max(stage, 0);
        plant.Get<Buildable>()!.onBuild.Add(plant, plant.OnBuild);
        return plant;
    }

    public static Plant Create(PlantData data, Vector3 pos, int stage)
    {
        var plant = CreateBuildMode(data, pos, stage);
        plant.Get<Buildable>()!.FinishBuild();
        return plant;
    }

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

    private void OnBuild() =>
        Get<UniqueID>()!.SetUID(PlayerData.LoadLast().AddPlant(data!.id, SceneNav.GetCurrentScene(), Position, Rotation, growth_stage).uid);
}
