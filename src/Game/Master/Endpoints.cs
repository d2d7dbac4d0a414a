namespace KorvelEngine.Game;

/// <summary>All requests that the game can send to the master server.</summary>
internal static class Endpoints
{
    private const double Short = 10;

    // Start and sign-in
    public static readonly Endpoint GameMaintenance = Get("/game_maintenance", "[Master] [Client] Checking game maintenance");
    public static readonly Endpoint GameVersion =
        Post("/game_version", "[Master] [Client] Checking game version", bearer: false) with { NoMessage = "No Error" };
    public static readonly Endpoint Register = Post("/register", "[Master] [Client] Registering", bearer: false);
    public static readonly Endpoint Login = Post("/login", "[Master] [Client] Logging in", bearer: false);
    public static readonly Endpoint GoogleAuthenticate =
        Post("/google_authenticate", "[Master] [Client] Authenticating with Google", bearer: false);
    public static readonly Endpoint GoogleAuthenticateMobile =
        Post("/google_authenticate_mobile", "[Master] [Client] Authenticating with Google", bearer: false);
    public static readonly Endpoint FacebookAuthenticate =
        Post("/facebook_authenticate", "[Master] [Client] Authenticating with Facebook", bearer: false);
    public static readonly Endpoint FacebookAuthenticateMobile =
        Post("/facebook_authenticate_mobile", "[Master] [Client] Authenticating with Facebook", bearer: false);
    public static readonly Endpoint AppleAuthenticate =
        Post("/apple_authenticate", "[Master] [Client] Authenticating with Apple", bearer: false);
    public static readonly Endpoint Refresh = Post("/refresh", "[Master] [Client] Refreshing token", plain: true);
    public static readonly Endpoint Logout = Post("/logout", "[Master] [Client] Logging out", plain: true);

    // Passwords and addresses
    public static readonly Endpoint SetPassword = Post("/set_password", "[Master] [Client] Setting password", plain: true);
    public static readonly Endpoint SetEmail = Post("/set_email", "[Master] [Client] Setting email", plain: true);
    public static readonly Endpoint SendEmailCode = Post("/send_email_code", "[Master] [Client] Sending email code");
    public static readonly Endpoint VerifyEmailCode = Post("/verify_email_code", "[Master] [Client] Verify email code");
    public static readonly Endpoint ForgotPasswordSendEmail =
        Post("/forgotten_password_send_email", "[Master] [Client] Forgot password send email", bearer: false);
    public static readonly Endpoint ForgotPasswordResetPassword = Post("/forgotten_password_reset", bearer: false);

    // The account and what it owns
    public static readonly Endpoint Account = Get("/account", "[Master] [Client] Getting account information");
    public static readonly Endpoint GetUserWonPoints = Get("/get_user_won_points", "[Master] [Client] Get user's won points");
    public static readonly Endpoint GetRefCode = Get("/ref_code", "[Master] [Client] Getting Referral Code");
    public static readonly Endpoint UpdateRefCode = Post("/update_ref_code", "[Master] [Client] Updating Referral Code");
    public static readonly Endpoint LazyMint = Post("/lazy_mint", "[Master] [Client] Lazy Minting");
    public static readonly Endpoint SendAnalytics = Post("/send_analytics", "[Client] Sending analytics", plain: true);
    public static readonly Endpoint InventoryDefinitions =
        Get("/inventory_definitions", "[Master] [Client] Getting inventory definitions", plain: true);
    public static readonly Endpoint InventoryItems = Get("/inventory_items", "[Master] [Client] Getting inventory items", plain: true);
    public static readonly Endpoint InventoryUpdate = Post("/inventory_update", "[Master] [Client] Updating inventory items", plain: true);
    public static readonly Endpoint InventoryUpdateItem = InventoryUpdate with { LogLine = "[Master] [Client] Updating inventory item" };

    // The island
    public static readonly Endpoint Servers = Get("/servers", "[Master] [Client] Getting servers", plain: true);
    public static readonly Endpoint ServersToEnter = Servers with { LogLine = "[Client] Getting servers" };
    public static readonly Endpoint LoadMapCubes = Post("/load_map_cubes", "[Master] [Client] Loading map cubes", plain: true);
    public static readonly Endpoint UpdateMapCubes = Post("/update_map_cubes", "[Master] [Client] Updating map cubes", plain: true);
    public static readonly Endpoint UpdateMapCube = Post("/update_map_cube", "[Master] [Client] Updating map cubes", plain: true);
    public static readonly Endpoint CreateMapObjects = Post("/create_map_objects", "[Master] [Client] Creating map object", plain: true);
    public static readonly Endpoint CreateMapObject = Post("/create_map_object", "[Master] [Client] Creating map object", plain: true);
    public static readonly Endpoint UpdateMapObjects = Post("/update_map_objects", "[Master] [Client] Updating map object", plain: true);
    public static readonly Endpoint DeleteMapObject = Post("/delete_map_object/", "[Master] [Client] Deleting map object ", plain: true);
    public static readonly Endpoint FindMapObject = Get("/find_map_object/", "[Master] [Client] Find map object ", plain: true);
    public static readonly Endpoint LoadMapObjects = Post("/load_map_objects", "[Master] [Client] Loading map objects", plain: true);
    public static readonly Endpoint LoadMapObjectsOfAccount =
        Post("/load_map_objects_of_account", "[Master] [Client] Loading map objects", plain: true);

    // Live events
    public static readonly Endpoint DailyCheckIn = Post("/daily_check_in", "[Client] Process daily check in");
    public static readonly Endpoint LateCheckIn = Post("/late_check_in", "[Client] Process late check in");
    public static readonly Endpoint SpecialCheckIn = Post("/special_check_in", "[Client] Process special check in");
    public static readonly Endpoint FetchCheckInData = Post("/fetch_check_in_data", "[Client] Fetching check in data");
    public static readonly Endpoint FetchEventData = Get("/fetch_event_data", "[Client] Fetching event data");
    public static readonly Endpoint EventShopGetData = Get("/event_shop_get_data");
    public static readonly Endpoint EventShopBuyItem = Post("/event_shop_buy_item");
    public static readonly Endpoint DiamondHunterGetUserData =
        Post("/minigame_diamond_hunter_get_userdata", "[Client] Get minigame user data");
    public static readonly Endpoint DiamondHunterActivateProgress =
        Post("/minigame_diamond_hunter_activate_progress", "[Client] Activate progress");
    public static readonly Endpoint DiamondHunterUpdateProgress =
        Post("/minigame_diamond_hunter_update_progress", "[Client] Update progress");
    public static readonly Endpoint DiamondHunterEventData =
        Get("/get_minigame_diamond_hunter_event_data", "[Client] Getting diamond hunter event data");

    // Battles
    public static readonly Endpoint BattleServers = Get("/battle_royale_servers", plain: true);
    public static readonly Endpoint StartNewOfflineBattleRoyaleGame =
        Post("/start_new_offline_battle_royale_game", "[Client] Starting new offline battle royale game", plain: true);
    public static readonly Endpoint EndOfflineBattleRoyaleGame =
        Post("/end_offline_battle_royale_game", "[Client] Ending offline battle royale game", plain: true);
    public static readonly Endpoint BattleRankingWonPoints =
        Get("/battleroyale_current_user_ranking", "[Client] Getting user's battle royale ranking by won points");
    public static readonly Endpoint BattleRankingVictories =
        Get("/battleroyale_current_user_ranking_victories", "[Client] Getting user's battle royale ranking by victories");
    public static readonly Endpoint BattleLeaderboardWonPoints = Get("/battleroyale_leaderboard?topPlayerCount=", limit: Short);
    public static readonly Endpoint BattleLeaderboardVictories = Get("/battleroyale_leaderboard_victories?topPlayerCount=", limit: Short);
    public static readonly Endpoint FetchRandomUsernames = Post("/fetch_random_usernames", "[Client] Fetch random usernames");

    // Machines
    public static readonly Endpoint CandyMachinePlay = Post("/minigame_candy_machine_play", "[Client] Play candy machine", limit: Short);
    public static readonly Endpoint CandyMachineGetUserData = Get("/minigame_candy_machine_get_userdata", plain: true, limit: Short);
    public static readonly Endpoint CandyMachineBuyTurn = Post("/minigame_candy_machine_buyturn", limit: Short);
    public static readonly Endpoint PlaySlotMachine = Post("/minigame_slot_machine_play", "[Client] Play slot machine", limit: Short);
    public static readonly Endpoint SlotMachineGetUserData = Get("/minigame_slot_machine_get_userdata", plain: true, limit: Short);
    public static readonly Endpoint SlotMachineBuyTurn = Post("/minigame_slot_machine_buyturn?requestTurnToBuy=", limit: Short);
    public static readonly Endpoint SlotMachineGetLeaderboard = Get("/minigame_leaderboard?topPlayerCount=", limit: Short);
    public static readonly Endpoint SlotMachineUserRanking =
        Get("/minigame_current_user_ranking", "[Client] Getting user's battle royale ranking");
    public static readonly Endpoint PlayWheelOfFortune = Post("/minigame_wheel_of_fortune_play", limit: Short);
    public static readonly Endpoint WheelOfFortuneGetUserData = Get("/minigame_wheel_of_fortune_get_userdata", plain: true, limit: Short);
    public static readonly Endpoint WheelOfFortuneBuyTurn = Post("/minigame_wheel_of_fortune_buyturn", limit: Short);
    public static readonly Endpoint PlayEggGrabMachine =
        Post("/minigame_egg_grab_machine_play", "[Client] Play Egg Grab machine", limit: Short);
    public static readonly Endpoint EggGrabGetUserData = Get("/minigame_egg_grab_machine_get_userdata", plain: true, limit: Short);
    public static readonly Endpoint EggGrabMachineBuyTurn = Post("/minigame_egg_grab_machine_buyturn?requestTurnToBuy=", limit: Short);

    private static Endpoint Get(string path, string logLine = "", bool plain = false, double limit = 0) =>
        new("GET", path, logLine) { IsPlain = plain, LimitSeconds = limit };

    private static Endpoint Post(string path, string logLine = "", bool bearer = true, bool plain = false, double limit = 0) =>
        new("POST", path, logLine) { HasBearer = bearer, IsPlain = plain, LimitSeconds = limit };
}
