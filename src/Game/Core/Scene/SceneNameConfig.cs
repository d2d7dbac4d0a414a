/*
 * Holds the scene names as constants for comparing and loading. Because saves store these texts in
 * current_scene, a changed value no longer matches older files.
 */
namespace KorvelEngine;

/// <summary>The names of the scenes; they stand in saved games too.</summary>
public static class SceneNameConfig
{
    public const string LOGIN_SCENE = "Login";
    public const string MENU_PC_SCENE = "Menu PC";
    /// <summary>
    /// PlayerData.FixData replaces this name and MAP_EDITOR_SCENE with METAVERSE_SCENE, so a loaded
    /// game doesn't resume there.
    /// </summary>
    public const string MENU_MOBILE_SCENE = "Menu Mobile";
    public const string MAP_EDITOR_SCENE = "Map Editor";
    public const string METAVERSE_SCENE = "Metaverse";
    public const string ITEM_MAKER = "Item Maker";
    public const string MODEL_SELECTION = "Model Selection";
    public const string WARDROBE_SCENE = "Wardrobe";
    public const string ITEM_MAKER_MENU = "Item Maker Menu";
    public const string MINIGAME_BATTLEROYALE_SCENE = "Minigame BattleRoyale";
    public const string NETWORK_ROOM_CLIENT_SIDE = "NetworkRoomClientSide";
    public const string ROOM_SERVER = "Room Server";
    public const string MINIGAME_MENU = "Minigame Menu";
}
