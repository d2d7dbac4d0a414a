using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// The saved game: its clock, its players, what they own and what they changed in the world. One of them is current for the whole program.
/// </summary>
public partial class PlayerData
{
    // The fields, their order and their types are those of the save file.
    public string filename;
    public string version = App.Version;
    public DateTime last_save = Time.Local;
    public int world_seed;
    public string current_scene = "";

    /// <summary>
    /// Where players enter the next scene: -1 at their saved positions, from 1 on at the exit with that number, 0 where the scene puts
    /// them.
    /// </summary>
    public int current_entry_index;

    /// <summary>The device's clock in the last frame that was played.</summary>
    public DateTime currentTime;

    public int day = 1;

    /// <summary>0 to 24.</summary>
    public float day_time;

    /// <summary>Seconds.</summary>
    public double play_time;

    public bool new_day = true;
    public float master_volume = 1f;
    public float music_volume = 1f;
    public float sfx_volume = 1f;

    public Dictionary<string, PlayerCharacterData> player_characters = [];
    public Dictionary<string, InventoryData> inventories = [];
    public Dictionary<string, int> unique_ids = [];
    public Dictionary<string, float> unique_floats = [];
    public Dictionary<string, string> unique_strings = [];
    public Dictionary<string, int> removed_objects = [];
    public Dictionary<string, int> hidden_objects = [];
    public Dictionary<string, DroppedItemData> dropped_items = [];
    public Dictionary<string, BuiltConstructionData> built_constructions = [];
    public Dictionary<string, SowedPlantData> sowed_plants = [];
    public Dictionary<string, TrainedCharacterData> trained_characters = [];
    public Dictionary<string, SpawnedData> spawned_objects = [];
    public Dictionary<string, SceneObjectData> scene_objects = [];
    public Dictionary<string, RegrowthData> world_regrowth = [];

    public PlayerData(string name) => filename = name;

    // For the reader of save files.
    private PlayerData() : this("") { }

    /// <summary>Gives a loaded record the maps that its file left empty, and drops entries that hold nothing.</summary>
    public void FixData()
    {
        player_characters = player_characters.WithoutNulls();
        inventories = inventories.WithoutNulls();
        unique_ids ??= [];
        unique_floats ??= [];
        unique_strings = unique_strings.WithoutNulls();
        removed_objects ??= [];
        hidden_objects ??= [];
        dropped_items = dropped_items.WithoutNulls();
        built_constructions = built_constructions.WithoutNulls();
        sowed_plants = sowed_plants.WithoutNulls();
        trained_characters = trained_characters.WithoutNulls();
        spawned_objects = spawned_objects.WithoutNulls();
        scene_objects = scene_objects.WithoutNulls();
        world_regrowth = world_regrowth.WithoutNulls();
        foreach (var player in player_characters.Values) player.FixData();
        foreach (var inventory in inventories.Values) inventory.FixData();

        // Older saves name the scene that was open last, also when it is no place of the game.
        if (current_scene is SceneNameConfig.MAP_EDITOR_SCENE or SceneNameConfig.MENU_MOBILE_SCENE)
            current_scene = SceneNameConfig.METAVERSE_SCENE;
    }

    /// <summary>The player's record, made when it is missing.</summary>
    public PlayerCharacterData GetPlayerCharacter(string player_id)
    {
        if (!player_characters.TryGetValue(player_id, out var player))
        {
            player = new(player_id);
            player_characters[player_id] = player;
        }

        return player;
    }

    public bool IsWorldGenerated() => world_seed != 0;
    public bool IsNewGame() => play_time < 0.0001f;
    public bool IsVersionValid() => version == App.Version;

    /// <summary>Game hours since the start.</summary>
    public float GetTotalTime() => day_time + (day - 1) * 24f;

    /// <summary>
    /// A number that changes with what the players own or have changed, but not with the clock, their needs or their steps.
    /// </summary>
    public int GetFingerprint()
    {
        var hash = HashCode.Combine(
            removed_objects.Count, hidden_objects.Count, dropped_items.Count, built_constructions.Count, sowed_plants.Count,
            trained_characters.Count, spawned_objects.Count, scene_objects.Count);
        hash += HashCode.Combine(master_volume, music_volume, sfx_volume);
        foreach (var (key, value) in unique_ids) hash += HashCode.Combine(key, value);
        foreach (var (_, player) in player_characters) hash += HashCode.Combine(player.gold, player.unlocked_ids.Count, player.pets.Count);
        foreach (var (uid, inventory) in inventories)
            foreach (var (slot, item) in inventory.items) hash += HashCode.Combine(uid, slot, item.item_id, item.quantity);
        return hash;
    }
}
