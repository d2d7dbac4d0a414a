using Quorrin.Engine;

namespace KorvelEngine;

/// <summary>
/// What the menu scenes know about players, so that they can show them dressed without a saved game. It lasts as long as one visit.
/// </summary>
public class CustomPlayerData
{
    public Dictionary<string, CustomPlayerCharacterData> player_characters = [];
    public Dictionary<string, CustomInventoryData> inventories = [];

    private static CustomPlayerData? s_playerData;

    static CustomPlayerData() => Statics.OnReset(() => s_playerData = null);

    public static CustomPlayerData? Get() => s_playerData;
    public static CustomPlayerData GetOrNew() => s_playerData ?? NewCustomPlayerData();
    public static CustomPlayerData NewCustomPlayerData() => s_playerData = new();

    public string GetPlayerUID(string player_id) => "player_" + player_id;
    public string GetPlayerEquipUID(string player_id) => "player_equip_" + player_id;

    /// <summary>The inventory with this key, made when it is missing. Null without a key.</summary>
    public CustomInventoryData? GetInventoryData(InventoryType type, string inventory_uid)
    {
        if (string.IsNullOrEmpty(inventory_uid))
        {
            Log.Info($"<color=red>Type = {type}. Uid = {inventory_uid}</color>");
            return null;
        }

        if (!inventories.TryGetValue(inventory_uid, out var inventory))
        {
            inventory = new(type, inventory_uid);
            inventories[inventory_uid] = inventory;
        }

        return inventory;
    }

    public CustomInventoryData GetInventory(InventoryType type, string player_id) => GetInventoryData(type, GetPlayerUID(player_id))!;
    public CustomInventoryData GetEquipInventory(InventoryType type, string player_id) =>
        GetInventoryData(type, GetPlayerEquipUID(player_id))!;

    public bool HasInventory(string inventory_uid) => !string.IsNullOrEmpty(inventory_uid) && inventories.ContainsKey(inventory_uid);
    public bool HasEquipInventory(string player_id) => HasInventory(GetPlayerEquipUID(player_id));

    /// <summary>The player's record, made when it is missing.</summary>
    public CustomPlayerCharacterData GetPlayerCharacter(string player_id)
    {
        if (!player_characters.TryGetValue(player_id, out var player))
        {
            player = new(player_id);
            player_characters[player_id] = player;
        }

        return player;
    }
}

/// <summary>A player of the menu scenes.</summary>
public class CustomPlayerCharacterData(string id)
{
    public string player_id = id;

    /// <summary>Made when it is first asked for.</summary>
    public static CustomPlayerCharacterData Get(string player_id) => CustomPlayerData.Get()!.GetPlayerCharacter(player_id);
}
