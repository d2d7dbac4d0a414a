namespace KorvelEngine;

/// <summary>Something that the world grows by itself: a tree, a rock.</summary>
public class SpawnData : IdData
{
    /// <summary>The name of its template.</summary>
    [TemplateName] public string prefab = "";

    private static readonly DefinitionTable<SpawnData> spawn_data = new();

    public static void Set(IEnumerable<SpawnData> resources) => spawn_data.Set(resources);
    public static SpawnData? Get(string? id) => spawn_data.Get(id);
    public static List<SpawnData> GetAll() => spawn_data.All;
}
