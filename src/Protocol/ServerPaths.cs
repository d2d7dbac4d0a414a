namespace KorvelEngine.Game;

/// <summary>What region and room servers can ask of the master server. All of it stands below <see cref="Root"/>.</summary>
public static class ServerPaths
{
    public const string Root = "/v1/dev";

    public const string BattleRoyaleUpdateServer = "/battle_royale_update_server";
    public const string FetchRandomUsernames = "/fetch_random_usernames";

    public const string RegionUpdateServer = "/region_update_server";
    public const string FindPlayer = "/find_player";
    public const string ForeignPrizes = "/foreign_prizes";
    public const string PlayerRights = "/player_rights";
    public const string EndedSessions = "/ended_sessions";
    public const string UpdatePlaces = "/update_places";
    public const string ReachDiamonds = "/reach_diamonds";
    public const string ClaimCopies = "/claim_copies";
    public const string InventoryUpdate = "/inventory_update";
    public const string MapChanges = "/map_changes";
}
