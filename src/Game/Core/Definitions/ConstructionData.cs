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

    private static readonly DefinitionTable<ConstructionData> construction_data = new();

    public static void Set(IEnumerable<ConstructionData> constructions) => construction_data.Set(constructions);
    public static new ConstructionData? Get(string? id) => construction_data.Get(id);
    public static new List<ConstructionData> GetAll() => construction_data.All;

    public bool HasDurability() => IsDurabilityEnabled() && durability_type != DurabilityType.None && durability >= 0.1f;

    internal static bool IsDurabilityEnabled() => TheGameplay.Get().constructionDurabilityEnabled;
}
