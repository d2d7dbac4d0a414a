namespace KorvelEngine.Game;

// The check-in calendar, the event shop and the hunt for diamonds.
public partial class SingletonMasterClient
{
    public static Task<ResultWrapper<ClientResponseCheckIn>> DailyCheckIn(Finish<ClientResponseCheckIn>? finish = null) =>
        Ask(Endpoints.DailyCheckIn, null, finish);

    public static Task<Exception?> LateCheckIn(ClientRequestLateCheckIn request, Action<Exception?>? finish = null) =>
        Tell(Endpoints.LateCheckIn, request, finish);

    public static Task<ResultWrapper<ClientResponseSpecialCheckIn>> SpecialCheckIn(
        ClientRequestSpecialCheckIn request, Finish<ClientResponseSpecialCheckIn>? finish = null) =>
        Ask(Endpoints.SpecialCheckIn, request, finish);

    public static Task<ResultWrapper<ClientResponseCheckIn>> FetchCheckInData(Finish<ClientResponseCheckIn>? finish = null) =>
        Ask(Endpoints.FetchCheckInData, null, finish);

    public static Task<ResultWrapper<ClientResponseEventCheckInData>> FetchEventData(
        Finish<ClientResponseEventCheckInData>? finish = null) =>
        Ask(Endpoints.FetchEventData, null, finish);

    public static Task<ResultWrapper<ClientEventShopResponsePrizes>> EventShopGetData(
        Finish<ClientEventShopResponsePrizes>? finish = null) =>
        Ask(Endpoints.EventShopGetData, null, finish);

    public static Task<Exception?> EventShopBuyItem(ClientEventShopRequestBuyItem request, Action<Exception?>? finish = null) =>
        Tell(Endpoints.EventShopBuyItem, request, finish);

    public static Task<ResultWrapper<ClientMinigameDiamondHunterResponseUserData>> DiamondHunterGetUserData(
        ClientMinigameDiamondHunterRequest request, Finish<ClientMinigameDiamondHunterResponseUserData>? finish = null) =>
        Ask(Endpoints.DiamondHunterGetUserData, request, finish);

    public static Task<ResultWrapper<ClientResponseUpdate>> DiamondHunterActivateProgress(
        ClientMinigameDiamondHunterRequest request, Finish<ClientResponseUpdate>? finish = null) =>
        Ask(Endpoints.DiamondHunterActivateProgress, request, finish);

    public static Task<ResultWrapper<ClientMinigameDiamondHunterResponseUserData>> DiamondHunterUpdateProgress(
        ClientMinigameDiamondHunterRequestUpdateProgress request, Finish<ClientMinigameDiamondHunterResponseUserData>? finish = null) =>
        Ask(Endpoints.DiamondHunterUpdateProgress, request, finish);

    public static Task<ResultWrapper<ClientMinigameDiamondHunterResponseEventData>> GetMinigameDiamondHunterEventData(
        Finish<ClientMinigameDiamondHunterResponseEventData>? finish = null) =>
        Ask(Endpoints.DiamondHunterEventData, null, finish);
}
