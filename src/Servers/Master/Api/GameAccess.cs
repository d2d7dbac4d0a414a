namespace Quorrin.Servers.Master;

/// <summary>Whether the game may come in at all: not during maintenance, and not when it is too old.</summary>
internal static class GameAccess
{
    public static Task<object> CheckMaintenance(MasterServer server)
    {
        if (server.Settings.Maintenance != "") throw new Refusal(server.Settings.Maintenance, StatusCodes.Status503ServiceUnavailable);

        return Task.FromResult<object>(new ClientResponseGameMaintenance(access: true));
    }

    public static Task<object> CheckVersion(MasterServer server, ClientRequestGameVersion request)
    {
        var oldest = server.Settings.OldestVersion;
        var number = request.version?.Split('+', '-')[0];   // without the mark of the build
        var welcome = oldest == null || (Version.TryParse(number, out var version) && version >= oldest);
        return Task.FromResult<object>(new ClientResponseGameVersion(welcome));
    }
}

internal sealed record ClientResponseGameMaintenance(bool access);

internal sealed record ClientRequestGameVersion(string? version);

internal sealed record ClientResponseGameVersion(bool access);
