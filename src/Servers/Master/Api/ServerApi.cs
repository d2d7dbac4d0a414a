/*
 * Offers the other servers' endpoints under one root and lets a request through only with the
 * shared token. Map builds one instance, which lives on in the handlers it registers. A request
 * passes through JsonApi, which reads the body, then PostSlow, which checks the token, and for
 * most endpoints Post, which runs the handler in a write transaction.
 */
using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Servers.Master;

/// <summary>
/// What the game's other servers may ask: who a player is, and what happened to players who are with them. They prove
/// themselves with the <see cref="ServerToken"/>.
/// </summary>
internal sealed class ServerApi
{
    private readonly MasterServer _server;
    private readonly JsonApi _api;
    private readonly byte[] _token;

    private ServerApi(Routes routes, MasterServer server)
    {
        _server = server;
        // Every server gets the same name, so bodies over 64 KiB take turns across all of them: of
        // two with 100 KiB each, the second waits until the first is read. Null refuses a body
        // with a declared length over 1024 bytes before it is read.
        _api = new(routes, server, ServerPaths.Root, caller => IsServer(caller) ? "server" : null);
        _token = Encoding.UTF8.GetBytes(ServerToken.Read(server.Settings.Folder));
    }

    public static void Map(Routes routes, MasterServer server)
    {
        var api = new ServerApi(routes, server);

        api.Post<ServerUpdateBattleRoyaleRoom>(
            ServerPaths.BattleRoyaleUpdateServer, (data, caller, report) => RoomServers.Report(server, data, caller.Address, report));
        api.Post<ClientBattleRoyaleUsernamesRequest>(ServerPaths.FetchRandomUsernames, (_, _, request) => FighterNames.Draw(request));
        api.Post<ClientResponseServer>(ServerPaths.RegionUpdateServer, (_, _, report) => server.Regions.Report(report));

        api.Post<PlayerQuestion>(ServerPaths.FindPlayer, (data, _, question) => Players.Find(server, data, question));
        api.Post<AccountQuestion>(ServerPaths.ForeignPrizes, (data, _, question) => server.Prizes.FindForeign(data, question.accountId));
        api.Post<RightsQuestion>(ServerPaths.PlayerRights, (data, _, question) => Players.FindRights(server, data, question));
        api.Post<SessionsQuestion>(ServerPaths.EndedSessions, (data, _, question) => Players.FindEndedSessions(server, data, question));
        api.Post<PlayerPlaces>(ServerPaths.UpdatePlaces, (data, _, places) => Players.Move(server, data, places));
        api.Post<ReachedDiamonds>(ServerPaths.ReachDiamonds, (data, _, reached) => DiamondHunt.NoteReached(server, data, reached));
        api.Post<CopyClaim>(ServerPaths.ClaimCopies, (_, _, claim) => server.CopyClaims.Claim(claim));
        api.Post<PlayerItemUpdate>(ServerPaths.InventoryUpdate, (data, _, update) => Players.UpdateItem(server, data, update));
        // Its task is awaited outside any transaction, so the database's only writer stays free
        // meanwhile.
        api.PostSlow<MapChangesQuestion>(ServerPaths.MapChanges, (_, question) => server.MapNews.TellAsync(question.after));
    }

    /// <summary>
    /// The handler is synchronous and runs while holding the single writer; an exception from it
    /// rolls back its changes.
    /// </summary>
    private void Post<TRequest>(string path, Func<DatabaseConnection, Caller, TRequest, object> answer) =>
        PostSlow<TRequest>(path, (caller, request) => _server.Data.ChangeAsync(data => answer(data, caller, request)));

    /// <summary>
    /// JsonApi identifies callers only when a body is over 1024 bytes or of undeclared length, so
    /// this check is what stops small requests without the token.
    /// </summary>
    private void PostSlow<TRequest>(string path, Func<Caller, TRequest, Task<object>> answer) =>
        _api.PostSlow<TRequest>(path, (caller, request) =>
            IsServer(caller) ? answer(caller, request) : throw Refusal.NotProven("The server's token is wrong."), isForAnybody: false);

    private bool IsServer(Caller caller) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(caller.Token), _token);
}
