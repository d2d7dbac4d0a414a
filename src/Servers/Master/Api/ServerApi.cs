using System.Security.Cryptography;
using System.Text;

namespace Quorrin.Servers.Master;

/// <summary>
/// What the game's other servers may ask, below /v1/dev: who a player is, and what happened to players who are with them.
/// They prove themselves with the <see cref="ServerToken"/>.
/// </summary>
internal sealed class ServerApi
{
    private readonly MasterServer _server;
    private readonly Endpoints _endpoints;
    private readonly byte[] _token;

    private ServerApi(Routes routes, MasterServer server)
    {
        _server = server;
        _endpoints = new(routes, server, "/v1/dev", caller => IsServer(caller) ? "server" : null);
        _token = Encoding.UTF8.GetBytes(ServerToken.Read(server.Settings.Folder));
    }

    public static void Map(Routes routes, MasterServer server)
    {
        var api = new ServerApi(routes, server);

        api.Post<ServerUpdateBattleRoyaleRoom>(
            "/battle_royale_update_server", (data, caller, report) => RoomServers.Report(server, data, caller.Address, report));
        api.Post<ClientBattleRoyaleUsernamesRequest>("/fetch_random_usernames", (_, _, request) => FighterNames.Draw(request));
        api.Post<ClientResponseServer>("/region_update_server", (_, _, report) => server.Regions.Report(report));

        api.Post<PlayerQuestion>("/find_player", (data, _, question) => Players.Find(server, data, question));
        api.Post<AccountQuestion>("/foreign_prizes", (data, _, question) => server.Prizes.FindForeign(data, question.accountId));
        api.Post<RightsQuestion>("/player_rights", (data, _, question) => Players.FindRights(server, data, question));
        api.Post<SessionsQuestion>("/ended_sessions", (data, _, question) => Players.FindEndedSessions(server, data, question));
        api.Post<PlayerPlaces>("/update_places", (data, _, places) => Players.Move(server, data, places));
        api.Post<CopyClaim>("/claim_copies", (_, _, claim) => server.CopyClaims.Claim(claim));
        api.Post<PlayerItemUpdate>("/inventory_update", (data, _, update) => Players.UpdateItem(server, data, update));
        api.Post<MapChangesQuestion>("/map_changes", (data, _, question) => MapObjects.ChangesAfter(server, data, question.after));
    }

    private void Post<TRequest>(string path, Func<DatabaseConnection, Caller, TRequest, object> answer) =>
        _endpoints.PostSlow<TRequest>(path, async (caller, request) =>
        {
            if (!IsServer(caller)) throw Refusal.NotProven("The server's token is wrong.");

            return await _server.Data.ChangeAsync(data => answer(data, caller, request));
        });

    private bool IsServer(Caller caller) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(caller.Token), _token);
}
