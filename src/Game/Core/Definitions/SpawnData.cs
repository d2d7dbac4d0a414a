namespace KorvelEngine;

/// <summary>Something that the world grows by itself: a tree, a rock.</summary>
public class SpawnData : IdData
{
    /// <summary>The name of its template.</summary>
    [TemplateName] public string prefab = "";

    public string title = "";
    public string desc = "";
    public Stuff stuff;
    public int hp = 30;
    public int xp = 1;

    /// <summary>What has to be in the hand; left out, the bare hands will do.</summary>
    public GroupData? tool;

    /// <summary>The id of a table of <c>loot.json</c>.</summary>
    public string loot = "";

    /// <summary>Of its trunk or body.</summary>
    public float radius = 0.2f;

    /// <summary>Game hours until it is back in its place.</summary>
    public float regrow_hours = 0.17f;

    /// <summary>One reach of the hand takes it, whatever its hit points.</summary>
    public bool is_picked;

    /// <summary>A shovel or a dog opens it; nobody can hit it.</summary>
    public bool is_buried;
    public bool can_be_shot;

    private static readonly DefinitionTable<SpawnData> s_spawnData = new();

    public static void Set(IEnumerable<SpawnData> resources) => s_spawnData.Set(resources);
    public static void Load(string folder = "") => Set(GameContent.Get().FindInFolder<SpawnData>(folder));
    public static SpawnData? Get(string? id) => s_spawnData.Get(id);
    public static List<SpawnData> GetAll() => s_spawnData.All;
}

/// <summary>Decides how it sounds, what flies off it, and whether it falls over.</summary>
public enum Stuff { Tree, Wood, Stone, Leaves }
