namespace KorvelEngine;

/// <summary>Something that players sow.</summary>
public class PlantData : CraftData
{
    /// <summary>The name of its template, for plants without stages.</summary>
    [TemplateName] public string plant_prefab = "";

    /// <summary>A template for each stage, from seedling to ripe.</summary>
    [TemplateName] public List<string> growth_stage_prefabs = [];

    /// <summary>The wait of each watered stage, and for new fruit: game hours, or days for a tree.</summary>
    public float grow_time = 1f;

    /// <summary>It grows by days and on any lawn, and its trunk is solid.</summary>
    public bool is_tree;

    /// <summary>What the last stage bears. Without one the ripe plant is cut, and grows again.</summary>
    public ItemData? fruit;
    public bool death_on_harvest;

    /// <summary>The id of a table of <c>loot.json</c>, for the ripe plant.</summary>
    public string loot = "";

    /// <summary>A model that fills the whole cell, shown instead of the last stage's own.</summary>
    public string field_model = "";

    private static readonly DefinitionTable<PlantData> s_plantData = new();

    public static void Set(IEnumerable<PlantData> plants) => s_plantData.Set(plants);
    public static new void Load(string folder = "") => Set(GameContent.Get().FindInFolder<PlantData>(folder));
    public static new PlantData? Get(string? id) => s_plantData.Get(id);
    public static new List<PlantData> GetAll() => s_plantData.All;

    public string GetStagePrefab(int stage) =>
        stage >= 0 && stage < growth_stage_prefabs.Count ? growth_stage_prefabs[stage] : plant_prefab;
}
