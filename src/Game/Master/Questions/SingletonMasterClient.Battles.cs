/*
 * Carries the battle questions to the master server: where to join a match, a room that did not
 * answer, the start and end of an offline game, the player's own rankings, the leaderboards and
 * random usernames. Callers use the static methods. Some hand the task of an instance method to
 * RunTask, which turns it into an outcome and takes the optional callback; others go straight to
 * Ask or Request. Nothing is remembered here between the start and the end of a game, so keeping
 * the two in order is up to the caller.
 */
namespace KorvelEngine.Game;

// Battles and their rankings.
public partial class SingletonMasterClient
{
    /// <summary>Where a match can be joined, in the order to try. The token gives up the search.</summary>
    public static Task<ResultWrapper<ClientResponseGetBattleRoyaleServerSuccess>> GetAvailableMinigameServer(
        CancellationToken cancellationToken) =>
        Ask<ClientResponseGetBattleRoyaleServerSuccess>(Endpoints.BattleServers, token: cancellationToken);

    /// <summary>Tells whoever hosts the room that it has not answered this game.</summary>
    public static Task<Exception?> ReportMissedRoom(ServerUpdateBattleRoyaleServer room) =>
        RunTask(Instance.Request(Endpoints.MissedRoom, room));

    /// <summary>
    /// The server's answer carries no data for the caller, so the outcome is a bare Exception, null
    /// on success, instead of a ResultWrapper.
    /// </summary>
    public static Task<Exception?> StartNewOfflineBattleRoyaleGame(Action<Exception?>? finish = null) =>
        RunTask(Instance.StartNewOfflineBattleRoyaleGameAsync(), finish);

    /// <summary>
    /// What the server learns about the finished game must be in the request, because nothing is
    /// kept here from the start call.
    /// </summary>
    public static Task<Exception?> EndOfflineBattleRoyaleGame(
        ClientBattleRoyaleRequestEndGame request, Action<Exception?>? finish = null) =>
        RunTask(Instance.EndOfflineBattleRoyaleGameAsync(request), finish);

    public static Task<ResultWrapper<ClientBattleRoyaleResponseUserRankingWonPoints>> GetBattleRoyaleUserRankingWonPoints(
        Finish<ClientBattleRoyaleResponseUserRankingWonPoints>? finish = null) =>
        RunTask(Instance.GetBattleRoyaleGetUserRankingWonPointsAsync(), finish);

    public static Task<ResultWrapper<ClientBattleRoyaleResponseUserRankingVictories>> GetBattleRoyaleUserRankingVictories(
        Finish<ClientBattleRoyaleResponseUserRankingVictories>? finish = null) =>
        RunTask(Instance.GetBattleRoyaleGetUserRankingVictoriesAsync(), finish);

    /// <summary>
    /// The count travels in the endpoint and not in a body: a call with 10 asks
    /// BattleLeaderboardWonPoints.For(10). There is no callback, so the caller has to await the
    /// wrapper.
    /// </summary>
    public static Task<ResultWrapper<List<ClientBattleRoyaleResponseLeaderboardWonPoints>>> BattleRoyaleGetLeaderboardWonPoints(
        int topPlayerCount) =>
        Ask<List<ClientBattleRoyaleResponseLeaderboardWonPoints>>(Endpoints.BattleLeaderboardWonPoints.For(topPlayerCount));

    public static Task<ResultWrapper<List<ClientBattleRoyaleResponseLeaderboardVictories>>> BattleRoyaleGetLeaderboardVictories(
        int topPlayerCount) =>
        Ask<List<ClientBattleRoyaleResponseLeaderboardVictories>>(Endpoints.BattleLeaderboardVictories.For(topPlayerCount));

    public static Task<ResultWrapper<ClientBattleRoyaleUsernamesResponse>> FetchRandomUsernames(
        ClientBattleRoyaleUsernamesRequest request, Finish<ClientBattleRoyaleUsernamesResponse>? finish = null) =>
        RunTask(Instance.FetchRandomUsernamesAsync(request), finish);

    public Task StartNewOfflineBattleRoyaleGameAsync() => Request(Endpoints.StartNewOfflineBattleRoyaleGame);

    public Task EndOfflineBattleRoyaleGameAsync(ClientBattleRoyaleRequestEndGame request) =>
        Request(Endpoints.EndOfflineBattleRoyaleGame, request);

    /// <summary>
    /// Hands back the bare task. Only the static method above, through RunTask, delivers a failure
    /// as a value beside the reply.
    /// </summary>
    public Task<ClientBattleRoyaleResponseUserRankingWonPoints?> GetBattleRoyaleGetUserRankingWonPointsAsync() =>
        Request<ClientBattleRoyaleResponseUserRankingWonPoints>(Endpoints.BattleRankingWonPoints);

    public Task<ClientBattleRoyaleResponseUserRankingVictories?> GetBattleRoyaleGetUserRankingVictoriesAsync() =>
        Request<ClientBattleRoyaleResponseUserRankingVictories>(Endpoints.BattleRankingVictories);

    private Task<ClientBattleRoyaleUsernamesResponse?> FetchRandomUsernamesAsync(ClientBattleRoyaleUsernamesRequest request) =>
        Request<ClientBattleRoyaleUsernamesResponse>(Endpoints.FetchRandomUsernames, request);
}
