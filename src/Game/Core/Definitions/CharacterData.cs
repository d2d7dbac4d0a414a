namespace KorvelEngine;

/// <summary>An animal that players can set free in the world.</summary>
public class CharacterData : CraftData
{
    /// <summary>The name of its template.</summary>
    [TemplateName] public string character_prefab = "";

    /// <summary>What the player gets when taking it up again.</summary>
    public ItemData? take_item_data;

    private static readonly DefinitionTable<CharacterData> character_data = new();

    public static void Set(IEnumerable<CharacterData> characters) => character_data.Set(characters);
    public static new CharacterData? Get(string? id) => character_data.Get(id);
    public static new List<CharacterData> GetAll() => character_data.All;
}
