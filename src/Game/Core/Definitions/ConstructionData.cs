namespace KorvelEngine;

/// <summary>Something that players build.</summary>
public class ConstructionData : CraftData
{
    /// <summary>The name of its template.</summary>
    [TemplateName] public string construction_prefab = "";

    /// <summary>What the player gets when taking it up again.</summary>
    public ItemData? take_item_data;

    public DurabilityType durability_type;
    public float durability;

    /// <summary>What a hammer has to take off it.</summary>
    public int hp = 16;

    public bool on_grid;

    /// <summary>False for what is walked over or into.</summary>
    public bool is_solid = true;

    /// <summary>Above 0 its body is round; else it is the box around its model.</summary>
    public float radius;

    /// <summary>Above 0 its body ends at this height.</summary>
    public float solid_height;

    /// <summary>Said to somebody who clicks it and has nothing to use on it.</summary>
    public string hint = "";

    // What it does. Each of the following adds one component or action to its template, unless it is left out.
    public List<GroupData> craft_groups = [];
    public List<ItemData> recipes = [];
    public int storage_size;
    public int batch_size;
    public float start_fuel;
    public float fuel_per_hour = 60f;
    public float wood_add_fuel = 3f;
    public float drink_thirst;
    public float sleep_energy_hour;
    public float sleep_hp_hour;
    public int trap_damage;
    public float lure_range;
    /// <summary>It joins its like on the grid. Unless it is a door, its model needs the pieces "_corner", "_tee" and "_cross".</summary>
    public bool is_fence;

    public bool is_door;
    public bool is_ladder;
    public bool is_soil;
    public float water_range;

    private static readonly DefinitionTable<ConstructionData> s_constructionData = new();

    public static void Set(IEnumerable<ConstructionData> constructions) => s_constructionData.Set(constructions);
    public static new void Load(string folder = "") => Set(GameContent.Get().FindInFolder<ConstructionData>(folder));
    public static new ConstructionData? Get(string? id) => s_constructionData.Get(id);
    public static new List<ConstructionData> GetAll() => s_constructionData.All;

    public bool HasDurability() => IsDurabilityEnabled() && durability_type != DurabilityType.None && durability >= 0.1f;

    internal static bool IsDurabilityEnabled() => TheGameplay.Get().constructionDurabilityEnabled;
}
