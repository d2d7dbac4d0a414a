/*
 * Plays the candy machine, the slot machine, the wheel of fortune and the egg grab, and asks for
 * turns, user data and rankings. Plays of three machines pass through a private instance method
 * and RunTask, which allows a callback; the wheel and most other questions use Ask and can only be
 * awaited. Prizes come in the reply and nothing is drawn or counted here, so the number of turns
 * left has to be read from the server's answers.
 */
namespace KorvelEngine.Game;

// The four machines of the arcade. The server draws the prizes.
public partial class SingletonMasterClient
{
    /// <summary>
    /// Takes the request type of the slot machine, although the prize type is the candy machine's
    /// own. A change to ClientMiniGameSlotMachineRequest therefore reaches this machine and the
    /// wheel too.
    /// </summary>
    public static Task<ResultWrapper<ClientMinigameCandyMachineResponsePrize>> CandyMachinePlay(
        ClientMiniGameSlotMachineRequest request, Finish<ClientMinigameCandyMachineResponsePrize>? finish = null) =>
        RunTask(Instance.CandyMachinePlayAsync(request), finish);

    public static Task<ResultWrapper<ClientMinigameCandyMachineResponseUserData>> CandyMachineGetUserData() =>
        Ask<ClientMinigameCandyMachineResponseUserData>(Endpoints.CandyMachineGetUserData);

    /// <summary>
    /// Buys with a body, as the wheel does, whereas the slot machine and the egg grab put the
    /// number of turns into the endpoint.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseCreate>> CandyMachineBuyTurn(ClientMiniGameCandyMachineRequest request) =>
        Ask<ClientResponseCreate>(Endpoints.CandyMachineBuyTurn, request);

    public static Task<ResultWrapper<ClientMinigameSlotMachineResponsePrize>> PlaySlotMachine(
        ClientMiniGameSlotMachineRequest request, Finish<ClientMinigameSlotMachineResponsePrize>? finish = null) =>
        RunTask(Instance.PlaySlotMachineAsync(request), finish);

    public static Task<ResultWrapper<ClientMinigameSlotMachineResponseUserData>> SlotMachineGetUserData() =>
        Ask<ClientMinigameSlotMachineResponseUserData>(Endpoints.SlotMachineGetUserData);

    /// <summary>
    /// The number of turns goes in through For: buying 3 asks SlotMachineBuyTurn.For(3), without a
    /// body.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseCreate>> SlotMachineBuyTurn(int requestTurnToBuy) =>
        Ask<ClientResponseCreate>(Endpoints.SlotMachineBuyTurn.For(requestTurnToBuy));

    public static Task<ResultWrapper<List<ClientMinigameSlotMachineResponseLeaderboard>>> SlotMachineGetLeaderboard(int topPlayerCount) =>
        Ask<List<ClientMinigameSlotMachineResponseLeaderboard>>(Endpoints.SlotMachineGetLeaderboard.For(topPlayerCount));

    public static Task<ResultWrapper<ClientSlotMachineResponseUserRanking>> GetSlotMachineUserRanking(
        Finish<ClientSlotMachineResponseUserRanking>? finish = null) =>
        RunTask(Instance.GetSlotMachineGetUserRankingAsync(), finish);

    /// <summary>
    /// Shares both request and prize type with PlaySlotMachine, so only the endpoint keeps the two
    /// games apart.
    /// </summary>
    public static Task<ResultWrapper<ClientMinigameSlotMachineResponsePrize>> PlayWheelOfFortune(
        ClientMiniGameSlotMachineRequest request) =>
        Ask<ClientMinigameSlotMachineResponsePrize>(Endpoints.PlayWheelOfFortune, request);

    public static Task<ResultWrapper<ClientMinigameSlotMachineResponseUserData>> WheelOfFortuneGetUserData() =>
        Ask<ClientMinigameSlotMachineResponseUserData>(Endpoints.WheelOfFortuneGetUserData);

    public static Task<ResultWrapper<ClientResponseCreate>> WheelOfFortuneBuyTurn(ClientMinigameWheelOfFortuneRequest request) =>
        Ask<ClientResponseCreate>(Endpoints.WheelOfFortuneBuyTurn, request);

    public static Task<ResultWrapper<ClientMiniGameEggGrabMachineResponsePrize>> PlayEggGrabMachine(
        ClientMiniGameEggGrabMachineRequest request, Finish<ClientMiniGameEggGrabMachineResponsePrize>? finish = null) =>
        RunTask(Instance.PlayEggGrabAsync(request), finish);

    public static Task<ResultWrapper<ClientMiniGameEggGrabMachineResponseUserData>> EggGrabGetUserData() =>
        Ask<ClientMiniGameEggGrabMachineResponseUserData>(Endpoints.EggGrabGetUserData);

    /// <summary>
    /// Follows the slot machine's pattern, with the number in the endpoint, and replies with the
    /// same ClientResponseCreate as the other three purchases.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseCreate>> EggGrabMachineBuyTurn(int requestTurnToBuy) =>
        Ask<ClientResponseCreate>(Endpoints.EggGrabMachineBuyTurn.For(requestTurnToBuy));

    /// <summary>
    /// The one public instance method among the machines; the plays below are private and reached
    /// through their static methods.
    /// </summary>
    public Task<ClientSlotMachineResponseUserRanking?> GetSlotMachineGetUserRankingAsync() =>
        Request<ClientSlotMachineResponseUserRanking>(Endpoints.SlotMachineUserRanking);

    private Task<ClientMinigameCandyMachineResponsePrize?> CandyMachinePlayAsync(ClientMiniGameSlotMachineRequest request) =>
        Request<ClientMinigameCandyMachineResponsePrize>(Endpoints.CandyMachinePlay, request);

    private Task<ClientMinigameSlotMachineResponsePrize?> PlaySlotMachineAsync(ClientMiniGameSlotMachineRequest request) =>
        Request<ClientMinigameSlotMachineResponsePrize>(Endpoints.PlaySlotMachine, request);

    private Task<ClientMiniGameEggGrabMachineResponsePrize?> PlayEggGrabAsync(ClientMiniGameEggGrabMachineRequest request) =>
        Request<ClientMiniGameEggGrabMachineResponsePrize>(Endpoints.PlayEggGrabMachine, request);
}
