namespace KorvelEngine;

/// <summary>An animal that players can set free in the world.</summary>
public class CharacterData : CraftData
{
    /// <summary>The name of its template.</summary>
    [TemplateName] public string character_prefab = "";

    /// <summary>What the player gets when taking it up again.</summary>
    public ItemData? take_item_data;

    /// <summary>The name of its sound.</summary>
    public string voice = "";

    public int hp = 100;
    public int xp;

    /// <summary>The id of a table of loot.</summary>
    public string loot = "";

    /// <summary>Another one comes so long after its death; 0 for never.</summary>
    public float regrow_hours;

    public float walk_speed = 0.6f;
    public float run_speed = 4f;
    public float wander_range = 2f;
    public float wander_interval = 10f;

    /// <summary>How far it notices food, threats and dig spots.</summary>
    public float detect_range = 7f;

    /// <summary>0 for a peaceful one.</summary>
    public int attack_damage;

    public float attack_cooldown = 2f;

    /// <summary>0 when it cannot be ridden.</summary>
    public float ride_speed;

    // Its way of life: one of these, or none.
    public LivestockData? livestock;
    public WildData? wild;
    public BirdData? bird;
    public PetData? pet;

    public bool IsTame => wild == null && bird == null;

    private static readonly DefinitionTable<CharacterData> s_characterData = new();

    public static void Set(IEnumerable<CharacterData> characters) => s_characterData.Set(characters);
    public static new void Load(string folder = "") => Set(GameContent.Get().FindInFolder<CharacterData>(folder));
    public static new CharacterData? Get(string? id) => s_characterData.Get(id);
    public static new List<CharacterData> GetAll() => s_characterData.All;
}
