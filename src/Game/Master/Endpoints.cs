/*
 * Describes each request to the master server once, as a shared Endpoint with its method, path,
 * log line, token rule, error style and time limit. The Get and Post helpers at the end fill in
 * the defaults, so an entry names only what differs. Endpoint is a record, and its For methods and
 * "with" give changed copies, so a caller can add a name or number without touching the shared
 * entry. Fields are set from top to bottom, so an entry copied from another must stand below it.
 */
namespace KorvelEngine.Game;

/// <summary>All requests that the game can send to the master server.</summary>
internal static class Endpoints
{
    /// <summary>
    /// Seconds, like the other limits here, and counted until the whole answer is there, not just
    /// its beginning.
    /// </summary>
    private const double Short = 10;
    /// <summary>
    /// The default of both helpers: an entry without a limit gives up after 20 seconds.
    /// </summary>
    private const double Usual = 20;

    // The server starts a room first when none is open.
    private const double UntilRoomStarts = 45;

    // The whole island comes over any line, in the time that it needs.
    private const double Unlimited = 0;

    // What one player builds is little, and the editor waits for the answer.
    private const double UntilSaved = 60;

    // Start and sign-in
    public static readonly Endpoint GameMaintenance = Get(ClientPaths.GameMaintenance, "[Master] [Client] Checking game maintenance");
    /// <summary>
    /// NoMessage is no parameter of the helpers, so it is set on a copy. The text differs from the
    /// default "No error" only in its capital E.
    /// </summary>
    public static readonly Endpoint GameVersion =
        Post(ClientPaths.GameVersion, "[Master] [Client] Checking game version", bearer: false) with { NoMessage = "No Error" };
    /// <summary>
    /// The requests with bearer: false are those that a player without a session needs: version
    /// check, registration, the ways to sign in, and the forgotten password. They must work while
    /// there is no token.
    /// </summary>
    public static readonly Endpoint Register = Post(ClientPaths.Register, "[Master] [Client] Registering", bearer: false);
    public static readonly Endpoint Login = Post(ClientPaths.Login, "[Master] [Client] Logging in", bearer: false);
    public static readonly Endpoint GoogleAuthenticate =
        Post(ClientPaths.GoogleAuthenticate, "[Master] [Client] Authenticating with Google", bearer: false);
    /// <summary>
    /// Has a path of its own but the log line of GoogleAuthenticate, so the log alone does not tell
    /// the two apart. The Facebook pair is the same in this.
    /// </summary>
    public static readonly Endpoint GoogleAuthenticateMobile =
        Post(ClientPaths.GoogleAuthenticateMobile, "[Master] [Client] Authenticating with Google", bearer: false);
    public static readonly Endpoint FacebookAuthenticate =
        Post(ClientPaths.FacebookAuthenticate, "[Master] [Client] Authenticating with Facebook", bearer: false);
    public static readonly Endpoint FacebookAuthenticateMobile =
        Post(ClientPaths.FacebookAuthenticateMobile, "[Master] [Client] Authenticating with Facebook", bearer: false);
    public static readonly Endpoint AppleAuthenticate =
        Post(ClientPaths.AppleAuthenticate, "[Master] [Client] Authenticating with Apple", bearer: false);
    /// <summary>
    /// Carries the session token, unlike the sign-in requests above, so it has to be sent while a
    /// token is still held. Logout has the same need.
    /// </summary>
    public static readonly Endpoint Refresh = Post(ClientPaths.Refresh, "[Master] [Client] Refreshing token", plain: true);
    public static readonly Endpoint Logout = Post(ClientPaths.Logout, "[Master] [Client] Logging out", plain: true);

    // Passwords and addresses
    public static readonly Endpoint SetPassword = Post(ClientPaths.SetPassword, "[Master] [Client] Setting password", plain: true);
    public static readonly Endpoint SetEmail = Post(ClientPaths.SetEmail, "[Master] [Client] Setting email", plain: true);
    /// <summary>
    /// Not plain, unlike SetPassword and SetEmail: a failure gives the server's own message instead
    /// of the status line and body. VerifyEmailCode does the same.
    /// </summary>
    public static readonly Endpoint SendEmailCode = Post(ClientPaths.SendEmailCode, "[Master] [Client] Sending email code");
    public static readonly Endpoint VerifyEmailCode = Post(ClientPaths.VerifyEmailCode, "[Master] [Client] Verify email code");
    public static readonly Endpoint ForgotPasswordSendEmail =
        Post(ClientPaths.ForgottenPasswordSendEmail, "[Master] [Client] Forgot password send email", bearer: false);
    /// <summary>
    /// Gives no log line, so LogLine is "". The same holds for other entries below that name only a
    /// path.
    /// </summary>
    public static readonly Endpoint ForgotPasswordResetPassword = Post(ClientPaths.ForgottenPasswordReset, bearer: false);

    // The account and what it owns
    public static readonly Endpoint Account = Get(ClientPaths.Account, "[Master] [Client] Getting account information");
    public static readonly Endpoint GetUserWonPoints = Get(ClientPaths.WonPoints, "[Master] [Client] Get user's won points");
    public static readonly Endpoint GetRefCode = Get(ClientPaths.RefCode, "[Master] [Client] Getting Referral Code");
    public static readonly Endpoint UpdateRefCode = Post(ClientPaths.UpdateRefCode, "[Master] [Client] Updating Referral Code");
    public static readonly Endpoint LazyMint = Post(ClientPaths.LazyMint, "[Master] [Client] Lazy Minting");
    /// <summary>
    /// Needs the token, which is why Analytics sends its minutes only when AuthToken is not null.
    /// It also drops the result, so this limit delays nobody there.
    /// </summary>
    public static readonly Endpoint SendAnalytics = Post(ClientPaths.SendAnalytics, "[Client] Sending analytics", plain: true);
    public static readonly Endpoint InventoryDefinitions =
        Get(ClientPaths.InventoryDefinitions, "[Master] [Client] Getting inventory definitions", plain: true);
    public static readonly Endpoint InventoryItems =
        Get(ClientPaths.InventoryItems, "[Master] [Client] Getting inventory items", plain: true);
    public static readonly Endpoint InventoryUpdate =
        Post(ClientPaths.InventoryUpdate, "[Master] [Client] Updating inventory items", plain: true);
    /// <summary>
    /// Differs from InventoryUpdate in the log line alone; path, token, error style and limit are
    /// copied. Above InventoryUpdate it would copy from null, and the whole class would fail to
    /// initialize.
    /// </summary>
    public static readonly Endpoint InventoryUpdateItem = InventoryUpdate with { LogLine = "[Master] [Client] Updating inventory item" };

    // The island
    public static readonly Endpoint Servers = Get(ClientPaths.Servers, "[Master] [Client] Getting servers", plain: true);
    /// <summary>
    /// The same request as Servers under another log line, so a change to the path or limit of
    /// Servers reaches this one too. It must stay below Servers.
    /// </summary>
    public static readonly Endpoint ServersToEnter = Servers with { LogLine = "[Client] Getting servers" };
    public static readonly Endpoint LoadMapCubes =
        Post(ClientPaths.LoadMapCubes, "[Master] [Client] Loading map cubes", plain: true, limit: Unlimited);
    /// <summary>
    /// Ends after 60 seconds, while UpdateMapCube waits without limit. Both write the same log
    /// line, so look at the path to know which one was sent.
    /// </summary>
    public static readonly Endpoint UpdateMapCubes =
        Post(ClientPaths.UpdateMapCubes, "[Master] [Client] Updating map cubes", plain: true, limit: UntilSaved);
    public static readonly Endpoint UpdateMapCube =
        Post(ClientPaths.UpdateMapCube, "[Master] [Client] Updating map cubes", plain: true, limit: Unlimited);
    public static readonly Endpoint UseMapCubes =
        Post(ClientPaths.UseMapCubes, "[Master] [Client] Telling which map cubes are in use", plain: true);
    public static readonly Endpoint Estate = Get(ClientPaths.Estate, "[Master] [Client] Getting the size of the estate", plain: true);
    /// <summary>
    /// The plural form has the limit of 60 seconds and CreateMapObject has none. Keep that in mind
    /// before exchanging one for the other, since their log lines are equal.
    /// </summary>
    public static readonly Endpoint CreateMapObjects =
        Post(ClientPaths.CreateMapObjects, "[Master] [Client] Creating map object", plain: true, limit: UntilSaved);
    public static readonly Endpoint CreateMapObject =
        Post(ClientPaths.CreateMapObject, "[Master] [Client] Creating map object", plain: true, limit: Unlimited);
    public static readonly Endpoint UpdateMapObjects =
        Post(ClientPaths.UpdateMapObjects, "[Master] [Client] Updating map object", plain: true, limit: UntilSaved);
    /// <summary>
    /// The log line ends with a space so that a name added by For(string) stands apart. For("tree
    /// 1") logs "... Deleting map object tree 1" and puts "tree%201" at the end of the path.
    /// FindMapObject is built alike.
    /// </summary>
    public static readonly Endpoint DeleteMapObject =
        Post(ClientPaths.DeleteMapObject, "[Master] [Client] Deleting map object ", plain: true, limit: Unlimited);
    public static readonly Endpoint FindMapObject =
        Get(ClientPaths.FindMapObject, "[Master] [Client] Find map object ", plain: true, limit: Unlimited);
    public static readonly Endpoint LoadMapObjects =
        Post(ClientPaths.LoadMapObjects, "[Master] [Client] Loading map objects", plain: true, limit: Unlimited);
    /// <summary>
    /// Shares its log line with LoadMapObjects but stops after 60 seconds, where that one waits for
    /// as long as the answer takes.
    /// </summary>
    public static readonly Endpoint LoadMapObjectsOfAccount =
        Post(ClientPaths.LoadMapObjectsOfAccount, "[Master] [Client] Loading map objects", plain: true, limit: UntilSaved);

    // Live events
    public static readonly Endpoint DailyCheckIn = Post(ClientPaths.DailyCheckIn, "[Client] Process daily check in");
    public static readonly Endpoint LateCheckIn = Post(ClientPaths.LateCheckIn, "[Client] Process late check in");
    public static readonly Endpoint SpecialCheckIn = Post(ClientPaths.SpecialCheckIn, "[Client] Process special check in");
    public static readonly Endpoint FetchCheckInData = Post(ClientPaths.FetchCheckInData, "[Client] Fetching check in data");
    public static readonly Endpoint FetchEventData = Get(ClientPaths.FetchEventData, "[Client] Fetching event data");
    public static readonly Endpoint EventShopGetData = Get(ClientPaths.EventShopData);
    public static readonly Endpoint EventShopBuyItem = Post(ClientPaths.EventShopBuyItem);
    public static readonly Endpoint DiamondHunterGetUserData =
        Post(ClientPaths.DiamondHunterUserData, "[Client] Get minigame user data");
    public static readonly Endpoint DiamondHunterActivateProgress =
        Post(ClientPaths.DiamondHunterActivateProgress, "[Client] Activate progress");
    public static readonly Endpoint DiamondHunterUpdateProgress =
        Post(ClientPaths.DiamondHunterUpdateProgress, "[Client] Update progress");
    public static readonly Endpoint DiamondHunterEventData =
        Get(ClientPaths.DiamondHunterEventData, "[Client] Getting diamond hunter event data");

    // Battles
    public static readonly Endpoint BattleServers = Get(ClientPaths.BattleServers, plain: true, limit: UntilRoomStarts);
    public static readonly Endpoint MissedRoom = Post(ClientPaths.MissedRoom, plain: true);
    public static readonly Endpoint StartNewOfflineBattleRoyaleGame =
        Post(ClientPaths.StartBattle, "[Client] Starting new offline battle royale game", plain: true);
    public static readonly Endpoint EndOfflineBattleRoyaleGame =
        Post(ClientPaths.EndBattle, "[Client] Ending offline battle royale game", plain: true);
    public static readonly Endpoint BattleRankingWonPoints =
        Get(ClientPaths.BattleRankingWonPoints, "[Client] Getting user's battle royale ranking by won points");
    public static readonly Endpoint BattleRankingVictories =
        Get(ClientPaths.BattleRankingVictories, "[Client] Getting user's battle royale ranking by victories");
    /// <summary>
    /// Unfinished until For(int) adds the count: For(10) ends the address in "?topPlayerCount=10".
    /// The query must stay last in the path, since For only appends. The log line stays as it is.
    /// </summary>
    public static readonly Endpoint BattleLeaderboardWonPoints =
        Get(ClientPaths.BattleLeaderboardWonPoints + "?topPlayerCount=", limit: Short);
    public static readonly Endpoint BattleLeaderboardVictories =
        Get(ClientPaths.BattleLeaderboardVictories + "?topPlayerCount=", limit: Short);
    public static readonly Endpoint FetchRandomUsernames = Post(ClientPaths.FetchRandomUsernames, "[Client] Fetch random usernames");

    // Machines
    public static readonly Endpoint CandyMachinePlay = Post(ClientPaths.CandyMachinePlay, "[Client] Play candy machine", limit: Short);
    /// <summary>
    /// Plain, while playing and buying turns are not: an error here reads as status line and body.
    /// The other machines' user data follow the same pattern.
    /// </summary>
    public static readonly Endpoint CandyMachineGetUserData = Get(ClientPaths.CandyMachineUserData, plain: true, limit: Short);
    public static readonly Endpoint CandyMachineBuyTurn = Post(ClientPaths.CandyMachineBuyTurn, limit: Short);
    public static readonly Endpoint PlaySlotMachine = Post(ClientPaths.SlotMachinePlay, "[Client] Play slot machine", limit: Short);
    public static readonly Endpoint SlotMachineGetUserData = Get(ClientPaths.SlotMachineUserData, plain: true, limit: Short);
    /// <summary>
    /// A POST whose number of turns travels in the address: For(3) gives "?requestTurnToBuy=3".
    /// EggGrabMachineBuyTurn works this way too, while the candy machine and the wheel have no such
    /// query.
    /// </summary>
    public static readonly Endpoint SlotMachineBuyTurn = Post(ClientPaths.SlotMachineBuyTurn + "?requestTurnToBuy=", limit: Short);
    public static readonly Endpoint SlotMachineGetLeaderboard = Get(ClientPaths.MachineLeaderboard + "?topPlayerCount=", limit: Short);
    public static readonly Endpoint SlotMachineUserRanking =
        Get(ClientPaths.MachineRanking, "[Client] Getting user's battle royale ranking");
    public static readonly Endpoint PlayWheelOfFortune = Post(ClientPaths.WheelOfFortunePlay, limit: Short);
    public static readonly Endpoint WheelOfFortuneGetUserData = Get(ClientPaths.WheelOfFortuneUserData, plain: true, limit: Short);
    public static readonly Endpoint WheelOfFortuneBuyTurn = Post(ClientPaths.WheelOfFortuneBuyTurn, limit: Short);
    public static readonly Endpoint PlayEggGrabMachine =
        Post(ClientPaths.EggGrabMachinePlay, "[Client] Play Egg Grab machine", limit: Short);
    public static readonly Endpoint EggGrabGetUserData = Get(ClientPaths.EggGrabMachineUserData, plain: true, limit: Short);
    public static readonly Endpoint EggGrabMachineBuyTurn = Post(ClientPaths.EggGrabMachineBuyTurn + "?requestTurnToBuy=", limit: Short);

    /// <summary>
    /// Has no bearer parameter, so a GET keeps Endpoint's default and carries the token. One that
    /// should go without needs "with { HasBearer = false }".
    /// </summary>
    private static Endpoint Get(string path, string logLine = "", bool plain = false, double limit = Usual) =>
        new("GET", path, logLine) { IsPlain = plain, LimitSeconds = limit };

    /// <summary>
    /// The optional values are two bools and a number in a row, so name them in calls; a lone true
    /// by position would set bearer, not plain.
    /// </summary>
    private static Endpoint Post(string path, string logLine = "", bool bearer = true, bool plain = false, double limit = Usual) =>
        new("POST", path, logLine) { HasBearer = bearer, IsPlain = plain, LimitSeconds = limit };
}
