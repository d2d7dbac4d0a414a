using System.Net;
using System.Net.Sockets;

namespace Quorrin.Servers.Master;

/// <summary>The servers that host battle matches. They report themselves, and are forgotten when they fall silent.</summary>
internal static class RoomServers
{
    private const int MostMembers = 100;

    private static readonly TimeSpan s_silence = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan s_longestWait = TimeSpan.FromSeconds(25);
    private static readonly TimeSpan s_pause = TimeSpan.FromMilliseconds(250);

    // Each asks the database four times a second.
    private static readonly RequestTurns s_searches = new(atOnce: 1);

    /// <summary>When no room is open, the answer waits for the next one: this server starts it, or a match ends.</summary>
    public static async Task<object> ShowAsync(MasterServer server, HttpContext http)
    {
        var caller = new Caller(server, http);
        var account = caller.Read(context => context.AccountId);
        using var turn = await s_searches.TakeAsync(account, http.RequestAborted);
        for (var waited = TimeSpan.Zero; ; waited += s_pause)
        {
            server.RoomPlaces.NoteSearch(account, caller.Sender);
            var (open, hasRooms) = caller.Read(context => (FindOpen(context), HasRooms(context)));
            var areAllBusy = hasRooms && open.Count == 0;
            if (open.Count > 0 || waited >= s_longestWait || !(server.LocalRooms.TryProvide() || areAllBusy))
            {
                if (open is [var first, ..]) server.RoomPlaces.NoteSent(account, $"{first.ip}:{first.port}");
                return caller.Read(context => new ClientResponseGetBattleRoyaleServerSuccess
                {
                    servers = open.ConvertAll(room => FindWay(context, room)),
                    ticket = IssueTicket(server, context),
                    areAllBusy = areAllBusy,
                });
            }

            await Task.Delay(s_pause, http.RequestAborted);
        }
    }

    public static ServerResponseBattleRoyaleRoom Report(
        MasterServer server, DatabaseConnection data, IPAddress caller, ServerUpdateBattleRoyaleRoom report)
    {
        // A server that does not know its own address yet is where the report came from.
        var ip = string.IsNullOrEmpty(report.ip) ? caller.MapToIPv4() : IPAddress.TryParse(report.ip, out var given) ? given : null;
        if (ip is not { AddressFamily: AddressFamily.InterNetwork }) throw new Refusal($"'{report.ip}' is no IPv4 address.");
        if (report.port is < 1 or > ushort.MaxValue) throw new Refusal($"There is no port {report.port}.");

        var accounts = RequestList.Check(report.accountIds, MostMembers);
        var accepted = new ServerResponseBattleRoyaleRoom
        {
            ip = ip.ToString(),
            port = report.port,
            connectedPlayerCount = Math.Max(0, report.connectedPlayerCount),
            refusedAccountIds = server.RoomPlaces.Note($"{ip}:{report.port}", accounts),
            expectedAccountIds = server.RoomPlaces.FindExpected($"{ip}:{report.port}"),
            awaitedAccountIds = server.RoomPlaces.FindAwaited(),
        };
        data.Run("DELETE FROM room_servers WHERE reported_at < ?1", server.Now - s_silence);
        data.Run(
            "INSERT OR REPLACE INTO room_servers (ip, port, players, is_closed, reported_at) VALUES (?1, ?2, ?3, ?4, ?5)",
            accepted.ip, accepted.port, accepted.connectedPlayerCount, report.isClosed, server.Now);
        if (ip.Equals(server.Settings.PublicAddress)) server.LocalRooms.NoteReport(report.port, report.isClosed);
        return accepted;
    }

    /// <summary>For rooms of this machine that are known to be gone; without a port, all of them.</summary>
    public static int ForgetLocal(MasterServer server, DatabaseConnection data, int? port = null) =>
        data.Run("DELETE FROM room_servers WHERE ip = ?2 AND (?1 IS NULL OR port = ?1)", port, $"{server.Settings.PublicAddress}");

    private static string IssueTicket(MasterServer server, RequestContext context) => RoomTicket.Issue(
        ServerToken.Read(server.Settings.Folder), context.AccountId,
        context.Data.Text("SELECT username FROM accounts WHERE id = ?1", context.AccountId)!, context.Now);

    /// <summary>As they have reported. The fullest come first, so that players meet instead of waiting alone.</summary>
    private static List<ServerUpdateBattleRoyaleServer> FindOpen(RequestContext context) => context.Data.All(
        "SELECT ip, port, players FROM room_servers WHERE reported_at >= ?1 AND NOT is_closed ORDER BY players DESC, port",
        row => Describe(row.GetString(0), row.GetInt32(1), row.GetInt32(2)), context.Now - s_silence);

    private static bool HasRooms(RequestContext context) =>
        context.Data.Number("SELECT EXISTS (SELECT 1 FROM room_servers WHERE reported_at >= ?1)", context.Now - s_silence) > 0;

    /// <summary>Behind many routers a machine does not reach its own public address.</summary>
    private static ServerUpdateBattleRoyaleServer FindWay(RequestContext context, ServerUpdateBattleRoyaleServer room) =>
        room.ip == $"{context.Server.Settings.PublicAddress}" && context.Server.LocalRooms.Has(room.port)
            && WebServer.IsSameMachine(context.Http)
            ? Describe($"{IPAddress.Loopback}", room.port, room.connectedPlayerCount)
            : room;

    private static ServerUpdateBattleRoyaleServer Describe(string ip, int port, int players) =>
        new() { ip = ip, port = port, connectedPlayerCount = players };
}
