using System.Numerics;
using Quorrin.Engine;

namespace KorvelEngine;

// How plants are made and found.
public partial class Plant
{
    private static readonly List<Plant> s_plantList = Statics.List<Plant>();

    public static new List<Plant> GetAll() => s_plantList;

    public static List<Plant> GetAllOf(PlantData data) => s_plantList.FindAll(plant => plant.data == data);

    public static Plant? GetByUID(string? uid) => string.IsNullOrEmpty(uid) ? null : FindByUID<Plant>(uid);

    public static new Plant? GetNearest(Vector3 pos, float range = 999f) => Nearest.Among(s_plantList, range, pos,
        static (plant, from) => plant.IsBuilt() ? Vector3.Distance(plant.Position, from) : float.PositiveInfinity);

    public static int CountInRange(Vector3 pos, float range) => s_plantList.Count(plant => plant.StandsWithin(pos, range));

    public static int CountInRange(PlantData data, Vector3 pos, float range) =>
        s_plantList.Count(plant => plant.data == data && plant.StandsWithin(pos, range));

    /// <summary>A copy of which nothing is saved until its <see cref="Buildable"/> is finished. Stage -1 is the plain template.</summary>
    public static Plant CreateBuildMode(PlantData data, Vector3 pos, int stage)
    {
        var name = data.GetStagePrefab(stage);
        var template = Template.Get(name) ?? throw new InvalidOperationException($"There is no template '{name}'.");
        return Adopt(template.Make(pos), data, stage);
    }

    /// <summary>A finished one that is saved with the game.</summary>
    public static Plant Create(PlantData data, Vector3 pos, int stage) => Create(data, pos, Quaternion.Identity, stage);

    /// <inheritdoc cref="Create(PlantData, Vector3, int)"/>
    public static Plant Create(PlantData data, Vector3 pos, Quaternion rot, int stage)
    {
        var plant = CreateBuildMode(data, pos, stage);
        plant.Rotation = rot;
        plant._buildable.FinishBuild();
        return plant;
    }

    /// <summary>Puts a saved one back at its stage. Null when it grows in another scene or its definition is gone.</summary>
    public static Plant? Spawn(string uid, SceneObject? parent)
    {
        if (Saved.GetSowedPlant(uid) is not { } saved || PlantData.Get(saved.plant_id) is not { } data) return null;

        var restored = Restore(data.GetStagePrefab(saved.growth_stage), uid, saved.scene, saved.pos, saved.rot, parent);
        return restored == null ? null : Adopt(restored, data, saved.growth_stage);
    }

    private static Plant Adopt(SceneObject copy, PlantData data, int stage)
    {
        var plant = copy.Get<Plant>()!;
        plant.data = data;
        plant.was_spawned = true;
        if (stage >= 0 && stage < data.growth_stage_prefabs.Count) plant.growth_stage = stage;
        return plant;
    }

    private bool StandsWithin(Vector3 pos, float range) => IsBuilt() && Vector3.Distance(Position, pos) < range;
}
