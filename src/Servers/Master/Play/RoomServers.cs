using System.Net;
using System.Net.Sockets;

namespace Quorrin.Servers.Master;

/// <summary>The servers that host battle matches. They report themselves, and are forgotten when they fall silent.</summary>
internal static class RoomServers
{
    private static readonly TimeSpan Silence = TimeSpan.FromMinutes(10);

    /// <summary>The fullest come first, so that players meet instead of waiting alone.</summary>
    public static ClientResponseGetBattleRoyaleServerSuccess Show(Visit visit) => new()
    {
        servers = visit.Data.All(
            "SELECT ip, port, players FROM room_servers WHERE reported_at >= ?1 ORDER BY players DESC",
            row => Describe(row.GetString(0), row.GetInt32(1), row.GetInt32(2)), visit.Now - Silence),
    };

    public static ServerUpdateBattleRoyaleServer Report(
        DatabaseConnection data, IPAddress caller, DateTime now, ServerUpdateBattleRoyaleServer report)
    {
        // A server that does not know its own address yet is where the report came from.
        var ip = string.IsNullOrEmpty(report.ip) ? caller.MapToIPv4() : IPAddress.TryParse(report.ip, out var given) ? given : null;
        if (ip is not { AddressFamily: AddressFamily.InterNetwork }) throw new Refusal($"'{report.ip}' is no IPv4 address.");
        if (report.port is < 1 or > ushort.MaxValue) throw new Refusal($"There is no port {report.port}.");

        var accepted = Describe(ip.ToString(), report.port, Math.Max(0, report.connectedPlayerCount));
        data.Run("DELETE FROM room_servers WHERE reported_at < ?1", now - Silence);
        data.Run(
            "INSERT OR REPLACE INTO room_servers (ip, port, players, reported_at) VALUES (?1, ?2, ?3, ?4)",
            accepted.ip, accepted.port, accepted.connectedPlayerCount, now);
        return accepted;
    }

    private static ServerUpdateBattleRoyaleServer Describe(string ip, int port, int players) =>
        new() { ip = ip, port = port, connectedPlayerCount = players };
}
