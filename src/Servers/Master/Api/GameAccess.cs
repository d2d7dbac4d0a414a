using System.Net;

namespace Quorrin.Servers.Master;

/// <summary>Whether the game may come in at all: not during maintenance, and not when it is too old.</summary>
internal static class GameAccess
{
    public static Task<object> CheckMaintenance(MasterServer server)
    {
        if (server.Settings.Maintenance != "") throw new Refusal(server.Settings.Maintenance, StatusCodes.Status503ServiceUnavailable);

        return Task.FromResult<object>(new ClientResponseGameMaintenance { access = true });
    }

    public static Task<object> CheckVersion(MasterServer server, ClientRequestGameVersion request)
    {
        var oldest = server.Settings.OldestVersion;
        var number = request.version?.Split('+', '-')[0];   // without the mark of the build
        var welcome = oldest == null || (Version.TryParse(number, out var version) && version >= oldest);
        return Task.FromResult<object>(new ClientResponseGameVersion { access = welcome });
    }

    /// <summary>Another game on this machine uses this server, which will not end before it.</summary>
    public static Task<object> Join(MasterServer server, HttpContext http)
    {
        var isHere = http.Connection.RemoteIpAddress is { } caller && IPAddress.IsLoopback(caller);
        if (!isHere || !int.TryParse(http.Request.Query["process"], out var process))
            throw new Refusal("Only games on this machine can join.");
        if (!server.Games.TryJoin(process)) throw new Refusal("This server is closing.", StatusCodes.Status503ServiceUnavailable);

        return Task.FromResult<object>(new Done());
    }
}
