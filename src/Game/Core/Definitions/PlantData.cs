namespace KorvelEngine;

/// <summary>Something that players sow.</summary>
public class PlantData : CraftData
{
    /// <summary>The name of its template, for plants without stages.</summary>
    [TemplateName] public string plant_prefab = "";

    /// <summary>A template for each stage, from seedling to ripe.</summary>
    [TemplateName] public List<string> growth_stage_prefabs = [];

    private static readonly DefinitionTable<PlantData> plant_data = new();

    public static void Set(IEnumerable<PlantData> plants) => plant_data.Set(plants);
    public static new PlantData? Get(string? id) => plant_data.Get(id);
    public static new List<PlantData> GetAll() => plant_data.All;

    public string GetStagePrefab(int stage) =>
        stage >= 0 && stage < growth_stage_prefabs.Count ? growth_stage_prefabs[stage] : plant_prefab;
}
