/*
 * Asks the master server about daily, late and special check-ins, the event shop and the diamond
 * hunt. A static method starts the request through an instance method, which picks the endpoint
 * and the reply type, and RunTask then wraps the task and serves the optional callback. No
 * calendar, shop or hunt data is stored here, so a screen keeps what it receives and asks again
 * when it needs newer data.
 */
namespace KorvelEngine.Game;

// The check-in calendar, the event shop and the hunt for diamonds.
public partial class SingletonMasterClient
{
    /// <summary>
    /// Gives the same reply type as FetchCheckInData, so a screen can show the outcome of a
    /// check-in with the code that shows the fetched data.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseCheckIn>> DailyCheckIn(Finish<ClientResponseCheckIn>? finish = null) =>
        RunTask(Instance.DailyCheckInAsync(), finish);

    /// <summary>
    /// Reports success or failure only. A caller who needs the check-in data afterwards has to ask
    /// for it with FetchCheckInData.
    /// </summary>
    public static Task<Exception?> LateCheckIn(ClientRequestLateCheckIn request, Action<Exception?>? finish = null) =>
        RunTask(Instance.LateCheckInAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseSpecialCheckIn>> SpecialCheckIn(
        ClientRequestSpecialCheckIn request, Finish<ClientResponseSpecialCheckIn>? finish = null) =>
        RunTask(Instance.SpecialCheckInAsync(request), finish);

    public static Task<ResultWrapper<ClientResponseCheckIn>> FetchCheckInData(Finish<ClientResponseCheckIn>? finish = null) =>
        RunTask(Instance.FetchCheckInDataAsync(), finish);

    public static Task<ResultWrapper<ClientResponseEventCheckInData>> FetchEventData(
        Finish<ClientResponseEventCheckInData>? finish = null) =>
        RunTask(Instance.FetchEventDataAsync(), finish);

    public static Task<ResultWrapper<ClientEventShopResponsePrizes>> EventShopGetData(
        Finish<ClientEventShopResponsePrizes>? finish = null) =>
        RunTask(Instance.EventShopGetDataAsync(), finish);

    /// <summary>
    /// Null means the purchase went through. The outcome holds no prizes, so a shop that is open
    /// must call EventShopGetData to show the state after buying.
    /// </summary>
    public static Task<Exception?> EventShopBuyItem(ClientEventShopRequestBuyItem request, Action<Exception?>? finish = null) =>
        RunTask(Instance.EventShopBuyItemAsync(request), finish);

    public static Task<ResultWrapper<ClientMinigameDiamondHunterResponseUserData>> DiamondHunterGetUserData(
        ClientMinigameDiamondHunterRequest request, Finish<ClientMinigameDiamondHunterResponseUserData>? finish = null) =>
        RunTask(Instance.GetUserDataAsync(request), finish);

    /// <summary>
    /// Takes the same request type as DiamondHunterGetUserData but replies with a
    /// ClientResponseUpdate. The user's data after activation is therefore a separate question.
    /// </summary>
    public static Task<ResultWrapper<ClientResponseUpdate>> DiamondHunterActivateProgress(
        ClientMinigameDiamondHunterRequest request, Finish<ClientResponseUpdate>? finish = null) =>
        RunTask(Instance.DiamondHunterActivateProgressAsync(request), finish);

    /// <summary>
    /// Unlike the activation, this replies with the user's data, so the caller can go on from the
    /// reply without asking a second time.
    /// </summary>
    public static Task<ResultWrapper<ClientMinigameDiamondHunterResponseUserData>> DiamondHunterUpdateProgress(
        ClientMinigameDiamondHunterRequestUpdateProgress request, Finish<ClientMinigameDiamondHunterResponseUserData>? finish = null) =>
        RunTask(Instance.DiamondHunterUpdateProgressAsync(request), finish);

    /// <summary>
    /// Concerns the hunt alone and has its own endpoint; FetchEventData asks another one and gets
    /// the check-in data of an event.
    /// </summary>
    public static Task<ResultWrapper<ClientMinigameDiamondHunterResponseEventData>> GetMinigameDiamondHunterEventData(
        Finish<ClientMinigameDiamondHunterResponseEventData>? finish = null) =>
        RunTask(Instance.GetMinigameDiamondHunterEventDataAsync(), finish);

    public Task<ClientResponseCheckIn?> DailyCheckInAsync() => Request<ClientResponseCheckIn>(Endpoints.DailyCheckIn);

    /// <summary>
    /// Uses the Request without a type argument, since there is no reply to read. The task then
    /// tells only whether the request succeeded.
    /// </summary>
    public Task LateCheckInAsync(ClientRequestLateCheckIn request) => Request(Endpoints.LateCheckIn, request);

    public Task<ClientResponseSpecialCheckIn?> SpecialCheckInAsync(ClientRequestSpecialCheckIn request) =>
        Request<ClientResponseSpecialCheckIn>(Endpoints.SpecialCheckIn, request);

    public Task<ClientResponseCheckIn?> FetchCheckInDataAsync() => Request<ClientResponseCheckIn>(Endpoints.FetchCheckInData);

    public Task<ClientResponseEventCheckInData?> FetchEventDataAsync() => Request<ClientResponseEventCheckInData>(Endpoints.FetchEventData);

    public Task<ClientEventShopResponsePrizes?> EventShopGetDataAsync() =>
        Request<ClientEventShopResponsePrizes>(Endpoints.EventShopGetData);

    public Task EventShopBuyItemAsync(ClientEventShopRequestBuyItem request) => Request(Endpoints.EventShopBuyItem, request);

    /// <summary>
    /// Belongs to the diamond hunt in spite of its general name: the endpoint is
    /// DiamondHunterGetUserData. It is private, so callers come in through the static method of
    /// that name.
    /// </summary>
    private Task<ClientMinigameDiamondHunterResponseUserData?> GetUserDataAsync(ClientMinigameDiamondHunterRequest request) =>
        Request<ClientMinigameDiamondHunterResponseUserData>(Endpoints.DiamondHunterGetUserData, request);

    private Task<ClientResponseUpdate?> DiamondHunterActivateProgressAsync(ClientMinigameDiamondHunterRequest request) =>
        Request<ClientResponseUpdate>(Endpoints.DiamondHunterActivateProgress, request);

    private Task<ClientMinigameDiamondHunterResponseUserData?> DiamondHunterUpdateProgressAsync(
        ClientMinigameDiamondHunterRequestUpdateProgress request) =>
        Request<ClientMinigameDiamondHunterResponseUserData>(Endpoints.DiamondHunterUpdateProgress, request);

    private Task<ClientMinigameDiamondHunterResponseEventData?> GetMinigameDiamondHunterEventDataAsync() =>
        Request<ClientMinigameDiamondHunterResponseEventData>(Endpoints.DiamondHunterEventData);
}
