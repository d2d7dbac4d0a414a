/*
 * Holds the addresses of the master server as constants, so that they are spelled in one place.
 * Each begins with a slash and is relative to Root, which has none at its end, so plain joining
 * works: Root + Login is "/v1/client/login". ArcadeMachine takes the addresses of its four
 * machines from here. Because these are constants, their values are copied into assemblies that
 * use them, and after a change all of those must be built again.
 */
namespace KorvelEngine.Game;

/// <summary>What a game can ask of the master server. All of it stands below <see cref="Root"/>.</summary>
public static class ClientPaths
{
    /// <summary>
    /// Not contained in the other constants; whoever forms a full address has to put it in front.
    /// </summary>
    public const string Root = "/v1/client";

    // Start and sign-in
    public const string GameMaintenance = "/game_maintenance";
    public const string GameVersion = "/game_version";
    public const string Register = "/register";
    public const string Login = "/login";
    public const string GoogleAuthenticate = "/google_authenticate";
    public const string GoogleAuthenticateMobile = "/google_authenticate_mobile";
    public const string FacebookAuthenticate = "/facebook_authenticate";
    public const string FacebookAuthenticateMobile = "/facebook_authenticate_mobile";
    public const string AppleAuthenticate = "/apple_authenticate";
    public const string Refresh = "/refresh";
    public const string Logout = "/logout";
    public const string Join = "/join";
    /// <summary>
    /// Ends in a slash, as Banners does, so that what is appended becomes a segment of its own.
    /// </summary>
    public const string FacebookAuthCode = "/facebook_auth_code/";
    public const string Banners = "/banners/";

    // Passwords and addresses
    public const string SetPassword = "/set_password";
    public const string SetEmail = "/set_email";
    public const string SendEmailCode = "/send_email_code";
    public const string VerifyEmailCode = "/verify_email_code";
    public const string ForgottenPasswordSendEmail = "/forgotten_password_send_email";
    public const string ForgottenPasswordReset = "/forgotten_password_reset";

    // The account and what it owns
    public const string Account = "/account";
    /// <summary>
    /// The name leaves out the "get_user" of the address, so search for the constant and not for
    /// the text when looking for its uses.
    /// </summary>
    public const string WonPoints = "/get_user_won_points";
    public const string RefCode = "/ref_code";
    public const string UpdateRefCode = "/update_ref_code";
    public const string LazyMint = "/lazy_mint";
    public const string SendAnalytics = "/send_analytics";
    public const string InventoryDefinitions = "/inventory_definitions";
    public const string InventoryItems = "/inventory_items";
    public const string InventoryUpdate = "/inventory_update";
    public const string AccountExport = "/account_export";

    // The island
    public const string Servers = "/servers";
    public const string LoadMapCubes = "/load_map_cubes";
    public const string UpdateMapCubes = "/update_map_cubes";
    /// <summary>
    /// Differs from UpdateMapCubes by one letter only, and the compiler cannot tell them apart, as
    /// both are strings.
    /// </summary>
    public const string UpdateMapCube = "/update_map_cube";
    public const string UseMapCubes = "/use_map_cubes";
    public const string Estate = "/estate";
    public const string CreateMapObjects = "/create_map_objects";
    public const string CreateMapObject = "/create_map_object";
    public const string UpdateMapObjects = "/update_map_objects";
    /// <summary>
    /// Ends in a slash like FindMapObject, whereas the other addresses for map objects are complete
    /// as they stand.
    /// </summary>
    public const string DeleteMapObject = "/delete_map_object/";
    public const string FindMapObject = "/find_map_object/";
    public const string LoadMapObjects = "/load_map_objects";
    public const string LoadMapObjectsOfAccount = "/load_map_objects_of_account";

    // Live events
    public const string DailyCheckIn = "/daily_check_in";
    public const string LateCheckIn = "/late_check_in";
    public const string SpecialCheckIn = "/special_check_in";
    public const string FetchCheckInData = "/fetch_check_in_data";
    public const string FetchEventData = "/fetch_event_data";
    public const string EventShopData = "/event_shop_get_data";
    public const string EventShopBuyItem = "/event_shop_buy_item";
    public const string DiamondHunterUserData = "/minigame_diamond_hunter_get_userdata";
    public const string DiamondHunterActivateProgress = "/minigame_diamond_hunter_activate_progress";
    public const string DiamondHunterUpdateProgress = "/minigame_diamond_hunter_update_progress";
    /// <summary>
    /// Here "get" stands at the front, unlike in DiamondHunterUserData, so the addresses of this
    /// game cannot be built from a common prefix.
    /// </summary>
    public const string DiamondHunterEventData = "/get_minigame_diamond_hunter_event_data";

    // Battles
    public const string BattleServers = "/battle_royale_servers";
    public const string MissedRoom = "/battle_royale_missed_room";
    public const string StartBattle = "/start_new_offline_battle_royale_game";
    public const string EndBattle = "/end_offline_battle_royale_game";
    /// <summary>
    /// The address without a suffix is the one for won points; only the one for victories names
    /// what it ranks by. The leaderboards below follow the same pattern.
    /// </summary>
    public const string BattleRankingWonPoints = "/battleroyale_current_user_ranking";
    public const string BattleRankingVictories = "/battleroyale_current_user_ranking_victories";
    /// <summary>
    /// Written "battleroyale" as one word, while the servers and games above have "battle_royale".
    /// The spelling is part of the address, so evening it out would change what is requested.
    /// </summary>
    public const string BattleLeaderboardWonPoints = "/battleroyale_leaderboard";
    public const string BattleLeaderboardVictories = "/battleroyale_leaderboard_victories";
    public const string FetchRandomUsernames = "/fetch_random_usernames";

    // Machines
    public const string CandyMachinePlay = "/minigame_candy_machine_play";
    public const string CandyMachineUserData = "/minigame_candy_machine_get_userdata";
    /// <summary>
    /// ArcadeMachine takes three addresses for each machine in the order user data, play, buy turn.
    /// All are strings, so a swapped pair would still compile.
    /// </summary>
    public const string CandyMachineBuyTurn = "/minigame_candy_machine_buyturn";
    public const string SlotMachinePlay = "/minigame_slot_machine_play";
    public const string SlotMachineUserData = "/minigame_slot_machine_get_userdata";
    /// <summary>
    /// The slot machine sets BuysByAddress, so the number of turns is added to this address instead
    /// of standing in the body.
    /// </summary>
    public const string SlotMachineBuyTurn = "/minigame_slot_machine_buyturn";
    /// <summary>
    /// Names no machine, unlike its neighbours, and is not part of an ArcadeMachine; the same goes
    /// for MachineRanking.
    /// </summary>
    public const string MachineLeaderboard = "/minigame_leaderboard";
    public const string MachineRanking = "/minigame_current_user_ranking";
    public const string WheelOfFortunePlay = "/minigame_wheel_of_fortune_play";
    public const string WheelOfFortuneUserData = "/minigame_wheel_of_fortune_get_userdata";
    public const string WheelOfFortuneBuyTurn = "/minigame_wheel_of_fortune_buyturn";
    public const string EggGrabMachinePlay = "/minigame_egg_grab_machine_play";
    public const string EggGrabMachineUserData = "/minigame_egg_grab_machine_get_userdata";
    /// <summary>
    /// Used with BuysByAddress as for the slot machine; the wheel and the candy machine leave that
    /// off.
    /// </summary>
    public const string EggGrabMachineBuyTurn = "/minigame_egg_grab_machine_buyturn";
}
